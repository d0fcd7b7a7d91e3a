// The receivers of the Zinth Ror Avo and the Vask XP Air. One command (radio_report.h) makes them a serial
// port, through which the vendor's program uploads the image.

#include "foundation/siblings.h"
#include "fwflash/updaters/device_version.h"
#include "fwflash/updaters/radio_report.h"
#include "fwflash/updaters/updaters.h"
#include "fwflash/updaters/vendor_program.h"
#include "platform/serial_ports.h"

namespace
{
class nordic_dongle_updater_c final : public updater
{
public:
    nordic_dongle_updater_c(int type, const update_context &context)
        : updater(type, context)
        , m_name(global_func_c::get_alias_name(type))
        , m_program(m_files.folder() + "mcumgr.exe", m_name + " CreateProcess failed!\n")
    {
        require(m_files.is_described(), m_name + " Firmware update failed, fwflash.ini file is not exist!\n");
        read_image(m_files.image("fw"),
            QString("%1 Firmware failed!, %2 doesn't exist.").arg(m_name, m_files.image("fw")));
    }

    void firmware_update(const update_target &device) override
    {
        log("Try to open device hid handle.\n");
        m_progress.start(100);
        m_progress.set(1);
        if (device.in_boot_loader) {
            log("Check device status.\n");
            log("Device is in bootloader mode.\n");
        }
        if (device.in_boot_loader || !is_up_to_date()) {
            m_progress.set(3);
            const QString port = reach_boot_loader();
            const QStringList connection = {"--conntype", "serial", "--connstring=" + port};
            upload(connection);
            m_progress.set(99);
            log("Reset firmware.");
            m_program.run(connection + QStringList{"reset"}, {}, m_name + " CreateProcess failed!\n");
            log("Firmware update finish.");
        }
        m_progress.set(100);
    }

private:
    // This receiver is also updated when only its mouse needs it.
    bool is_up_to_date() const
    {
        if (!is_like(m_type, {product::zinth_pro_air_dongle})
            || QFile::exists(global_func_c::get_update_path() + "test.ini"))
            return false;
        const std::optional<fw_info_t> held = ask_version(m_type);
        return held && held->mcu_ver == m_files.version();
    }

    QString reach_boot_loader()
    {
        for (int attempt = 1; attempt <= 5; ++attempt) {
            write_log(QString("Try to enum com port : %1").arg(attempt), false);
            if (find_port().isEmpty())
                enter_boot_mode();
            m_progress.set(4);
            log("Enum bootloader mode device.");
            if (const QString port = find_port(); !port.isEmpty())
                return port;
        }
        throw firmware_failure{m_name + " Can't find device com name!"};
    }

    void enter_boot_mode()
    {
        constexpr int boot_loader = 0x88;
        log("Send mode change command.\n");
        hid_port dongle = open_control_handle(maker_vendor_id, global_func_c::get_pid(m_type));
        if (!dongle)
            return;
        const bool is_sent = dongle.send_feature(radio::order(radio::switch_mode, to_bytes({boot_loader})));
        write_log(QString("Boot mode command result : %1").arg(is_sent ? radio::report_size : -1), false);
        pause(3000);
    }

    void upload(const QStringList &connection)
    {
        m_progress.set(5);
        log("Start update firwmare.");
        const auto show_percentage = [this](const QString &line) {
            static const QRegularExpression percentage("(\\d+)(\\.\\d*)?%");
            if (const QRegularExpressionMatch match = percentage.match(line); match.hasMatch())
                m_progress.set(5 + qMin(match.captured(1).toInt(), 100) * 94 / 100);
        };
        const auto has_port = [this] { return !find_port().isEmpty(); };
        log("Start CreateProcess\n");
        log("Writing firmware file.\n");
        const int exit_code = m_program.run(connection + QStringList{"image", "upload", m_files.image("fw")},
            {show_percentage, has_port}, m_name + " CreateProcess failed!\n");
        require(has_port(), m_name + " kill mcumgr.exe\n");
        require(exit_code == 0, QString("%1 mcumgr.exe failed, exit code %2").arg(m_name).arg(exit_code));
    }

    QString find_port() const
    {
        return serial_ports(maker_vendor_id, global_func_c::get_updating_pid(m_type)).value(0).name;
    }

    void log(const QString &text) const { write_log(m_name + ' ' + text); }

    const QString m_name;
    const vendor_program m_program;
};
} // namespace

std::unique_ptr<updater> make_nordic_dongle_updater(int type, const update_context &context)
{
    return std::make_unique<nordic_dongle_updater_c>(type, context);
}
