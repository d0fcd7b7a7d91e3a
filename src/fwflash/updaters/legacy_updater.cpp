// The boot loader of the older mice and keyboards. It keeps the product's ids and takes commands in feature
// report 0x1B; report 0x1C tells what became of the last one. The image goes in blocks of 1024 bytes, each
// announced with its number and sum.

#include "foundation/siblings.h"
#include "fwflash/updaters/routes.h"
#include "fwflash/updaters/sensor_rom.h"
#include "fwflash/updaters/updaters.h"

namespace
{
using namespace product;

constexpr int command_report = 0x1B;
constexpr int status_report = 0x1C;
constexpr int block_size = 1024;
constexpr int most_blocks = 128;
constexpr int longest_wait = 60000; // for a device that stays busy
constexpr int most_failed_reads = 10;
constexpr int most_repeats = 50;

enum command {
    dfu_request = 0x00,
    file_size = 0x01,
    erase = 0x02,
    block_header = 0x03,
    block_data = 0x04,
    finish = 0x0F
};
enum status { unread = -1, failed = 2, busy = 3, again = 4 }; // any other: accepted

// What the boot loader wants to see before it obeys.
const QByteArray request_signature = QByteArray::fromHex("5A A5 56 58 44 46 55 21");
const QByteArray command_guard = QByteArray::fromHex("5A A5 C3 3C");
constexpr int erase_code = 0xE7;

void log(const QString &text)
{
    write_log(text, false);
}

class legacy_updater_c final : public updater
{
public:
    legacy_updater_c(int type, const update_context &context)
        : updater(type, context)
        , m_image(read_image(m_files.main_image(), {}, most_blocks * block_size))
        , m_count((m_image.size() + block_size - 1) / block_size)
        , m_is_wide(is_like(type, {pesk}))
    {
        if (is_like(type, {vask_emp}))
            m_rom.emplace(type, 38700);
        write_log(QString("m_file_size = %1").arg(m_image.size()));
        write_log(QString("m_count = %1").arg(m_count));
        write_log(QString("remain_count = %1").arg(m_image.size() % block_size));
    }

    void firmware_update(const update_target &) override
    {
        m_progress.start(m_count + 5 + (m_rom ? m_rom->report_count() - 1 : 0));
        require(open(), "The device can not be opened");
        m_is_wide ? enter_wide_boot_loader() : enter_boot_loader();
        announce_size();
        erase_flash();
        write_blocks();
        finish_download();
        if (m_rom) {
            pause(3000);
            m_rom->write_srom(m_progress);
        }
    }

private:
    void enter_boot_loader()
    {
        log("Start udpate legacy product firmware");
        repeat_while_asked("DFU request", [this] {
            log("AP send DFU request to Firmware");
            if (!m_device.send_feature(report(dfu_request, request_signature)))
                log("AP send DFU request to Firmware fail");
            return await_status(2100, [this] {
                const int status = !find_route(m_type).restarts || open() ? read_status() : unread;
                if (status != unread)
                    log(QString("result.cSettingResult = %1").arg(status));
                return status;
            });
        });
    }

    // This one refuses for a while, or leaves the bus. The next command shows whether it has got there.
    void enter_wide_boot_loader()
    {
        log("AP send DFU request to Firmware");
        m_device.send_feature(report(dfu_request, request_signature));
        for (int retries = 0;; ++retries) {
            const int status = await_status(100, [this] { return qMax(read_status(), 0); });
            if (status != again && (status != failed || retries > 11))
                break;
            require(retries < longest_wait / 100, "DFU request failed");
        }
        pause(2000);
        for (int tries = 0; tries < most_failed_reads; ++tries) {
            open();
            pause(20);
            if (m_device)
                return;
        }
    }

    void announce_size()
    {
        m_progress.set(2);
        log(m_is_wide ? "AiP send the fle size of Bin to Firmware"
                      : "AP send the fle size of Bin to Firmware");
        send_dfu_command(report(file_size, little_endian(m_image.size(), 4) + command_guard));
    }

    void erase_flash()
    {
        m_progress.set(3);
        log("AP send the Erase command to Firmware");
        let_wide_one_rest();
        repeat_while_asked("Erase command", [this] {
            const bool is_sent = m_device.send_feature(report(erase, to_bytes({erase_code})));
            return is_sent ? await_status(2100, [this] { return read_status(); }) : failed;
        });
        let_wide_one_rest();
    }

    void write_blocks()
    {
        m_progress.set(4);
        log("AP send the Program data command to Firmware");
        log(QString("count %1").arg(m_count));
        for (int i = 0; i < m_count; ++i) {
            log(QString("i %1").arg(i));
            const QByteArray block = m_image.mid(i * block_size, block_size);
            send_dfu_command(
                report(block_header, little_endian(i, 2) + little_endian(sum_of(block), 2) + command_guard));
            let_wide_one_rest();
            send_dfu_command(padded(to_bytes({command_report, block_data}) + block, report_size()));
            m_progress.set(i + 5);
            let_wide_one_rest();
        }
    }

    // The device starts anew after it, perhaps before it has confirmed it. So neither that nor a status that
    // cannot be read is a failure, as long as the device comes back.
    void finish_download()
    {
        m_progress.set(m_count + 5);
        log("AP send the Program data finished command to Firmware");
        if (!m_device.send_feature(report(finish, {}))) {
            pause(2000);
            require(m_progress.wait_for(application_address(m_type), 100, 100), "Finish command failed");
            return;
        }
        if (m_is_wide && read_status() == busy)
            await_status(10, [this] { return qMax(read_status(), 0); });
    }

    void send_dfu_command(const QByteArray &command)
    {
        repeat_while_asked("send_dfu_command", [&] {
            int failures = 0;
            for (pause(200); !m_device.send_feature(command); pause(200))
                require(++failures < most_repeats, "send_dfu_command failed");
            log(QString("send_dfu_command try count%1").arg(failures));
            const int status = await_status(150, [this] { return read_status(); });
            log(QString("send_dfu_command result%1").arg(status));
            return status;
        });
    }

    void repeat_while_asked(const QString &name, const std::function<int()> &exchange)
    {
        int status = again;
        for (int repeats = 0; status == again && repeats < most_repeats; ++repeats)
            status = exchange();
        require(status != again && status != failed, name + " failed");
    }

    int await_status(int interval, const std::function<int()> &read)
    {
        for (int waited = 0, failures = 0; waited < longest_wait && failures < most_failed_reads;
             waited += interval) {
            pause(interval);
            const int status = read();
            if (status != busy && status != unread)
                return status;
            failures = status == unread ? failures + 1 : 0;
        }
        throw firmware_failure{"The boot loader stays busy or does not answer"};
    }

    int read_status()
    {
        const QByteArray answer = m_device.get_feature(status_report, 3);
        return answer.isEmpty() ? unread : int(number_at(answer, 1));
    }

    bool open()
    {
        m_device = open_control_handle(maker_vendor_id, global_func_c::get_pid(m_type));
        return bool(m_device);
    }

    void let_wide_one_rest() const
    {
        if (m_is_wide)
            pause(1000);
    }

    int report_size() const { return m_is_wide ? 1027 : 1026; }
    QByteArray report(command code, const QByteArray &content) const
    {
        return padded(to_bytes({command_report, code, 0, 0}) + content, report_size());
    }

    const QByteArray m_image;
    const int m_count; // of blocks
    const bool m_is_wide; // one byte more in each report, and a slower pace
    std::optional<sensor_rom> m_rom;
    hid_port m_device;
};
} // namespace

std::unique_ptr<updater> make_legacy_updater(int type, const update_context &context)
{
    return std::make_unique<legacy_updater_c>(type, context);
}
