// The many products whose chip is written through the vendor's ISP library, and the Pelto FX with an older
// chip of that kind. The boot loader tells where the application and its version record lie. The record is
// erased first and written last: a device without one stays in its boot loader.

#include "foundation/siblings.h"
#include "fwflash/updaters/updaters.h"
#include "fwflash/updaters/vendor_library.h"

#include <future>

namespace
{
constexpr int progress_maximum = 223;
constexpr int longest_version = 128;
enum information {
    flash_size = 1,
    page_size = 2,
    loader_version = 4,
    start_address = 6,
    version_address = 8
};
enum write_mode { compare = 0, program = 1 };

// The lines that a whole update leaves in the log. Files and library were read and checked before the first.
enum log_line { begins = 1, has_library, sends_key, asks_device, has_image, knows_size, writes, is_done };

struct isp_generation {
    const char *tag; // in the log
    bool is_newer; // wants a command key and an authentication, and speaks UTF-16
    int round_pause; // between two looks for the device
    int rounds_to_loader;
    int rounds_to_application;
    int most_equal_readings; // of the progress of a transfer, in a row
};
constexpr isp_generation older = {"Pelto FX update", false, 500, 50, 20, 10};
constexpr isp_generation newer = {"Firmware update", true, 100, 3000, 3000, 10000};

QByteArrayList functions_of(const isp_generation &chip)
{
    QByteArrayList names = {"ISP_IsConnectedToDevice", "ISP_ResetToIAP", "ISP_CloseSerialPortConnect",
        "ISP_GetInformation", "ISP_ReadData", "ISP_ErasePage", "ISP_WriteProgramB", "ISP_GetTransProgress",
        "ISP_Execute"};
    if (chip.is_newer)
        names += {"ISP_SendAuthentication", "ISP_EraseMass", "ISP_Reset", "CRYPT_SetCommandKey",
            "CRYPT_EnableCommandKey", "ISP_CRCCheck"};
    return names;
}

struct flash_layout {
    int start = 0; // of the application
    int record = 0; // of its version
    int record_end = 0; // ranges include their last address
};

class isp_updater_c final : public updater
{
public:
    isp_updater_c(int type, const update_context &context)
        : updater(type, context)
        , m_chip(is_like(type, {product::pelto_fx}) ? older : newer)
        , m_tag(m_chip.is_newer ? global_func_c::get_disp_name(type) + " update" : m_chip.tag)
        , m_image(read_image(m_files.main_image()))
        , m_key(m_chip.is_newer ? read_image(m_files.folder() + "Command_Key.bin", {}, 0xFFFF) : QByteArray())
        , m_library(
              global_func_c::get_product_data_path(type) + "USBCmdLib.dll", m_chip.tag, functions_of(m_chip))
    {
        log_step(1, "CUpdateThread::holtek_firmware_update");
    }
    ~isp_updater_c() override { log_step(4, "CUpdateThread::holtek_firmware_update"); }

    void firmware_update(const update_target &device) override
    {
        log_step(2, "CUpdateThread::holtek_firmware_update");
        log_step(begins);
        m_progress.start(progress_maximum);
        m_progress.step();
        pause(50);
        log_step(has_library);
        log_step(sends_key);
        if (m_chip.is_newer)
            send_command_key();
        log_step(asks_device);
        flash_layout layout;
        try {
            reach_boot_loader(device.in_boot_loader);
            layout = read_device_info();
        } catch (const firmware_failure &) {
            give_back();
            throw;
        }
        for (const log_line line : {has_image, knows_size, writes})
            log_step(line);
        write_firmware(layout);
        write_version_record(layout.record);
        start_application();
        log_step(is_done);
        log_step(3, "CUpdateThread::holtek_firmware_update");
    }

private:
    void log_step(int number, const char *place = "holtek_updater_c::firmware_update") const
    {
        if (m_chip.is_newer)
            write_log(QString("%1 %2").arg(place).arg(number), false);
    }

    void send_command_key()
    {
        check_call(m_library.call("CRYPT_SetCommandKey", m_key.constData(), quint16(m_key.size())),
            "Send Command Key");
        check_call(m_library.call("CRYPT_EnableCommandKey", 1), "Send Command Key Enable");
    }

    void reach_boot_loader(bool is_there)
    {
        const usb_address loader = boot_loader_address(m_type);
        require(wait_for_device(is_there ? loader : application_address(m_type), 10), failure("Find device"));
        if (!is_there) {
            m_library.call("ISP_ResetToIAP", 0);
            m_chip.is_newer ? close_connection() : pause(1000);
            require(wait_for_device(loader, m_chip.rounds_to_loader), failure("Reset to IAP"));
            if (!m_chip.is_newer)
                pause(1000);
        }
        m_progress.step();
        if (m_chip.is_newer) {
            pause(500);
            m_library.call("ISP_SendAuthentication");
        }
    }

    flash_layout read_device_info()
    {
        require(ask(loader_version, "Get FW version").startsWith("IAP"), failure("Reset to IAP"));
        const qint64 size = ask_number(flash_size, "Get flash size");
        if (!m_chip.is_newer)
            ask_number(page_size, "Get page size");
        flash_layout layout;
        layout.start = ask_number(start_address, "Get start address");
        layout.record = ask_number(version_address, "Get AP version address");

        QByteArray record(4 + longest_version, 0);
        check_call(m_library.call("ISP_ReadData", layout.record, layout.record + 3, record.data()),
            "Get AP version length");
        const quint32 stored = number_at(record, 0, 4);
        const bool is_erased = stored == 0xFFFFFFFF;
        layout.record_end = layout.record + 3
            + (is_erased && !m_chip.is_newer ? 0 : int(qMin<quint32>(stored, longest_version)));
        if (!is_erased)
            m_library.call("ISP_ReadData", layout.record + 4, layout.record_end, record.data());
        require(m_image.size() <= size - (layout.start - layout.record),
            m_files.main_image() + " does not fit into the flash");
        return layout;
    }

    // Nothing was erased yet: the firmware that the device has may run again.
    void give_back()
    {
        m_chip.is_newer ? m_library.call("ISP_ResetToIAP", 1) : m_library.call("ISP_Execute");
        close_connection();
        pause(1000);
    }

    void write_firmware(const flash_layout &layout)
    {
        check_call(m_library.call("ISP_ErasePage", layout.record, layout.record_end), "Erase AP version");
        m_progress.step();
        check_call(
            m_library.call("ISP_ErasePage", layout.start, layout.start + m_image.size() - 1), "Erase AP");
        const QByteArray words = up_to_word(m_image, layout.start);
        m_progress.set(18);
        transfer(layout.start, words, program);
        m_progress.step();
        transfer(layout.start, words, compare);
        m_progress.step();
        if (const QString digest = m_files.value("digest").toString(); m_chip.is_newer && !digest.isEmpty()) {
            QByteArray block = padded(little_endian(digest.toUInt(nullptr, 16), 2), 52);
            int result = 0;
            m_library.call("ISP_CRCCheck", 0, 32, &result, block.data());
        }
    }

    // The library's call must have returned before anything is let go; the future sees to that.
    void transfer(int start, const QByteArray &data, write_mode mode)
    {
        const QString name =
            QString("%1 : Write %2, ").arg(m_tag, mode == program ? "ISP_PROGRAM" : "ISP_COMPARE");
        std::future<int> result = std::async(std::launch::async, [&] { return write(start, data, mode); });
        const auto has_returned = [&] {
            return result.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
        };
        pause(50);
        const int base = m_progress.value();
        for (int percent = 0, repeats = 0; percent < 100 && !has_returned();) {
            const int previous = std::exchange(percent, m_library.call("ISP_GetTransProgress"));
            m_progress.set(base + percent);
            pause(200);
            repeats = percent == previous ? repeats + 1 : 0;
            require(repeats % 10 || !m_chip.is_newer || is_attached(boot_loader_address(m_type)),
                name + "device is disconnected.");
            require(repeats <= m_chip.most_equal_readings,
                name
                    + QString("ISP_GetTransProgress stay same progress over %1 times")
                          .arg(m_chip.most_equal_readings));
        }
        require(result.get() == 0,
            QString("%1 : ISP_WriteProgramB %2 image failed")
                .arg(m_tag, mode == program ? "write" : "verify"));
        m_progress.set(base + 100);
    }

    void write_version_record(int address)
    {
        const int version = m_files.version();
        const QByteArray text = QString("V%1.%2").arg(version / 100).arg(version % 100).toLatin1();
        if (!m_chip.is_newer)
            qDebug("curr_ver %s", text.constData());
        const QByteArray record = up_to_word(little_endian(8, 4) + text.leftJustified(8, 0, true), address);
        require(write(address, record, program) == 0, m_tag + " : Program AP versioin failed");
        m_progress.step();
        require(write(address, record, compare) == 0, m_tag + " : Verify AP versioin failed");
    }

    void start_application()
    {
        m_library.call("ISP_Execute");
        m_progress.step();
        pause(500);
        require(wait_for_device(application_address(m_type), m_chip.rounds_to_application),
            failure("Reset to AP mode"));
        close_connection();
        if (!m_chip.is_newer)
            qDebug("final progress %d", m_progress.value());
        m_progress.set(progress_maximum);
    }

    // The library works on the device that it was last asked about.
    bool wait_for_device(usb_address address, int rounds)
    {
        for (int round = 0; round < rounds; ++round) {
            if (m_library.call("ISP_IsConnectedToDevice", address.vendor, address.product, 0xFF00))
                return true;
            pause(m_chip.round_pause);
        }
        return false;
    }

    QByteArray ask(information id, const char *step)
    {
        QByteArray buffer(256, 0);
        int length = 0;
        check_call(m_library.call("ISP_GetInformation", int(id), buffer.data(), &length), step);
        m_progress.step();
        QByteArray text;
        for (int at = 0; at < buffer.size() && buffer.at(at); at += m_chip.is_newer ? 2 : 1)
            text += buffer.at(at);
        return text;
    }

    int ask_number(information id, const char *step)
    {
        constexpr int highest = 0x70000000; // leaves room for an image behind it
        bool is_number = false;
        const int number = ask(id, step).toInt(&is_number);
        require(is_number && number >= 0 && number < highest, failure(step));
        return number;
    }

    int write(int start, const QByteArray &data, write_mode mode) const
    {
        return m_library.call(
            "ISP_WriteProgramB", start, start + data.size() - 1, int(mode), data.constData());
    }

    static QByteArray up_to_word(const QByteArray &data, int start)
    {
        return padded(data, ((start + data.size() + 3) & ~3) - start);
    }
    void close_connection() { m_library.call("ISP_CloseSerialPortConnect"); }
    QString failure(const char *step) const { return QString("%1 : %2 failed").arg(m_chip.tag, step); }

    void check_call(int result, const char *step) const
    {
        require(result == 0,
            m_chip.is_newer ? QString("Firmware update : Ex %1 failed, %2, 0").arg(step).arg(result)
                            : failure(step));
    }

    const isp_generation &m_chip;
    const QString m_tag; // in the log of transfers
    const QByteArray m_image;
    const QByteArray m_key;
    const vendor_library m_library;
};
} // namespace

std::unique_ptr<updater> make_isp_updater(int type, const update_context &context)
{
    return std::make_unique<isp_updater_c>(type, context);
}
