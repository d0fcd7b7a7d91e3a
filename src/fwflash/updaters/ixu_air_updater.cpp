// Either unit of the Ixu Air: one enciphered HEX image, through the boot loader of pic32_reports.h.

#include "fwflash/updaters/pic32_reports.h"
#include "fwflash/updaters/updaters.h"

namespace
{
constexpr int progress_maximum = 223;
constexpr int answer_limit = 30000; // erasing takes its time

QString failure(const char *step)
{
    return QString("[HB300]Firmware Update Process: PIC32 %1 Failed").arg(step);
}

class ixu_air_updater_c final : public updater
{
public:
    ixu_air_updater_c(int type, const update_context &context)
        : updater(type, context)
        , m_records(load_encrypted_hex(m_files.main_image(), pic32::longest_record))
    {
    }

    void firmware_update(const update_target &device) override
    {
        m_progress.start(progress_maximum);
        m_progress.set(2);
        const usb_address loader = boot_loader_address(m_type);
        if (!device.in_boot_loader)
            enter_boot_loader(device.address, loader);
        m_device = open_handle(loader.vendor, loader.product, 1, 0xFF00, -1);
        require(bool(m_device), QString("Open %1 handle failed").arg(loader.product));

        exchange(pic32::command_report(pic32::query), "Query Device Write", "Query Device Read");
        exchange(pic32::command_report(pic32::erase), "Erase Device Write", "Erase Device Read", 300);
        program_records();
        exchange(pic32::command_report(pic32::sign), "Sign Flash Write", "Sign Flash Read-Verify");
        pause(500);
        // Signed, it starts at the next plugging, too.
        m_device.write(pic32::command_report(pic32::start_application));
        m_progress.set(progress_maximum);
    }

private:
    void enter_boot_loader(usb_address application, usb_address loader)
    {
        write_log(QString("%1 in normal mode, change to DFU mode").arg(application.product, 16));
        hid_port(open_control_handle(application.vendor, application.product))
            .write(pic32::enter_boot_loader());
        pause(50);
        require(m_progress.wait_for(loader, 100, 50),
            QString("%1 reset to DFU mode time out").arg(application.product, 16));
        pause(2000);
    }

    void program_records()
    {
        for (int i = 0; i < m_records.size(); ++i) {
            const QByteArray answer =
                exchange(pic32::program_report(m_records[i]), "Write Flash Write", "Read Flash Write");
            require(pic32::is_written(answer), failure("Read Flash Write"));
            m_progress.set(qMax(m_progress.value(), i * (progress_maximum - 1) / m_records.size()));
        }
    }

    QByteArray exchange(const QByteArray &report, const char *writing, const char *reading, int wait = 0)
    {
        require(m_device.write(report), failure(writing));
        if (wait)
            pause(wait);
        const QByteArray answer = m_device.read(answer_limit);
        require(!answer.isEmpty(), failure(reading));
        return answer;
    }

    const hex_records m_records;
    hid_port m_device;
};
} // namespace

std::unique_ptr<updater> make_ixu_air_updater(int type, const update_context &context)
{
    return std::make_unique<ixu_air_updater_c>(type, context);
}
