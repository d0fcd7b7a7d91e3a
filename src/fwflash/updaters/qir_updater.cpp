// The Qir headsets and their partners. The main controller is written through its boot loader
// (pic32_reports.h); its new application then writes the other chips: an external flash, a small second
// controller, a Bluetooth chip. Those commands are a code and two bytes that name the unit.

#include "foundation/siblings.h"
#include "fwflash/updaters/qir_bluetooth.h"
#include "fwflash/updaters/updaters.h"

namespace
{
enum command {
    tell_version = 0x0B,
    reset = 0x26,
    power_up = 0x92,
    flash_erase = 0x94,
    flash_write = 0x95,
    attiny_write = 0xDF,
    attiny_init = 0xE8
};
constexpr int longest_attiny_record = 56;

// Where on the bar of 100 a step begins, and how far it goes. Without a span the unit lacks the chip.
struct stretch {
    int from = 0;
    int span = 0;
};

struct qir_unit {
    int type; // and its siblings that have no row before it
    const char *family;
    bool is_headset;
    QByteArray address; // in the commands for the external flash
    stretch main, flash, bluetooth, attiny;
};

const qir_unit units[] = {
    {product::qir_pro_air, "Qir Ror Avo", true, to_bytes({3, 1}), {10, 30}, {45, 30}, {}, {76, 20}},
    {product::qir_pro_air_dongle, "Qir Ror Avo", false, {}, {10, 90}},
    {product::qir_max_air_dock, "Qir Vuz Odu", false, to_bytes({4, 6}), {10, 40}, {65, 30}},
    {product::qir_max_air, "Qir Vuz Odu", true, to_bytes({3, 1}), {10, 20}, {33, 20}, {53, 30}, {84, 12}},
};

QString failure(const QString &what)
{
    return QString("Firmware update failed, %1.").arg(what);
}

class qir_updater_c final : public updater
{
public:
    qir_updater_c(int type, const qir_unit &unit, const update_context &context)
        : updater(type, context)
        , m_unit(unit)
    {
        require(m_files.is_described(), "Firmware update failed, version.txt file is not exist!");
        const auto if_missing = [this](const char *key) {
            return QString("Firmware failed!, can't find %1").arg(m_files.image(key));
        };
        write_log("Load encrypted firmware image.");
        m_main = load_encrypted_hex(m_files.image("FW"), pic32::longest_record, if_missing("FW"));
        if (unit.flash.span)
            m_flash = load_encrypted_flash_text(m_files.image("EXTFLASH"), if_missing("EXTFLASH"));
        if (unit.attiny.span)
            m_attiny =
                load_encrypted_hex(m_files.image("ATTINY"), longest_attiny_record, if_missing("ATTINY"));
        if (unit.bluetooth.span)
            m_bluetooth.emplace(m_files, m_device, m_progress);
    }

    void firmware_update(const update_target &device) override
    {
        require(m_device.open(device.address),
            QString("%1 firmware update failed, can't open hid handle.").arg(m_unit.family));
        if (!device.in_boot_loader && is_like(m_type, {product::qir_pro_air, product::qir_pro_air_dongle}))
            read_current_version();
        m_progress.start(100);
        write_log(QString("Start %1 %2 firmware update.")
                      .arg(m_unit.family, m_unit.is_headset ? "headset" : "dongle"));
        program_image(device.in_boot_loader);
        m_unit.is_headset ? complete_headset() : complete_partner();
        verify_version();
        m_progress.set(100);
    }

private:
    void complete_headset()
    {
        write_log("Now waiting device re-boot from bootloader mode.");
        await_application();
        write_ext_flash();
        if (m_bluetooth) {
            pause(500);
            m_bluetooth->write_bt_mini_driver(m_unit.bluetooth.span / 3);
            m_bluetooth->write_bt_app_layer(m_unit.bluetooth.span / 3);
            m_bluetooth->write_voice_prompts(m_unit.bluetooth.span / 3);
        }
        init_attiny();
        write_attiny();
        reset_device();
        require(m_device.write(pic32::report(to_bytes({power_up, 3, 1}))),
            "Firmware update last step failed, DIAGEX power up Failed.");
        pause(200);
        pause(1000);
    }

    void complete_partner()
    {
        await_application(1000);
        pause(100);
        if (!m_unit.flash.span)
            return;
        write_ext_flash();
        reset_device();
        pause(100);
    }

    // The main controller

    void program_image(bool in_boot_loader)
    {
        const auto [from, span] = m_unit.main;
        m_progress.set(from);
        write_log("Prepare to write main firmware image.");
        if (!in_boot_loader)
            enter_bootloader();
        m_progress.set(from + span / 10);
        exchange(pic32::command_report(pic32::query), "PIC32 Query Device");
        m_progress.set(from + span * 2 / 10);
        erase_device();

        write_log("Prepare to write hex records.");
        for_each_record(m_main, {from + span * 3 / 10, span * 6 / 10}, [this](const hex_record &record) {
            require(pic32::is_written(exchange(pic32::program_report(record), "PIC32 Read Flash")),
                failure("PIC32 Read Flash Read Failed"));
        });
        write_log("Prepare to sign flash.");
        require(m_device.write(pic32::command_report(pic32::sign)),
            failure("PIC32 Sign Flash Write-Verify Failed"));
        pause(10);
        require(!m_device.read_report_retry().isEmpty(), failure("PIC32 Sign Flash Read-Verify Failed"));
        m_progress.set(from + span);

        pause(500);
        write_log("Prepare to switch mode, back to App mode");
        m_device.write(pic32::command_report(pic32::start_application));
        m_device.close();
        write_log("Write main firmware image finish.");
    }

    void enter_bootloader()
    {
        write_log("Headset in app mode, change to bootloader mode.");
        m_device.write(pic32::enter_boot_loader());
        pause(2000);
        require(
            m_progress.wait_for(boot_loader_address(m_type), 100, 50), failure("Reset to DFU mode time out"));
        pause(500);
        require(m_device.open(boot_loader_address(m_type)), failure("Open HID handle Failed"));
    }

    void erase_device()
    {
        write_log("Prepare to erase APP memory.");
        require(
            m_device.write(pic32::command_report(pic32::erase)), failure("PIC32 Erase Device Write Failed"));
        pause(300);
        const bool has_answered = !m_device.read_once().isEmpty();
        if (!has_answered)
            pause(100);
        pause(15000);
        if (!has_answered)
            m_device.read_once(); // a late answer would be taken for that to the first record
    }

    void await_application(int settling = 0)
    {
        pause(5000);
        require(
            m_progress.wait_for(application_address(m_type), 100, 50), failure("reboot to ap mode time out"));
        if (settling)
            pause(settling);
        write_log("Try to reopen app mode hid handle.");
        for (int tries = 1; !m_device.open(application_address(m_type)); ++tries) {
            require(tries < 10, "Open app mode hid handle failed.");
            pause(100);
        }
    }

    void reset_device()
    {
        write_log("Reset.");
        require(m_device.write(pic32::report(to_bytes({reset}))), failure("Reset Failed"));
        pause(200);
        await_application();
    }

    // The other chips

    void write_ext_flash()
    {
        write_log("Erase external flash.");
        write_log("Prepare to erase extflash.");
        exchange(pic32::report(char(flash_erase) + m_unit.address), "PIC32 Erase flash", 2000);
        pause(15000);

        const auto [from, span] = m_unit.flash;
        m_progress.set(from);
        write_log("Write external flash image.");
        for_each_record(m_flash, {from + span / 10, span - span / 10}, [this](const hex_record &record) {
            const QByteArray command = char(flash_write) + m_unit.address + '\0'
                + big_endian(record.address, 4) + char(record.data.size()) + record.data;
            require(number_at(exchange(pic32::report(command), "ExtFlash Write Flash"), 0) == flash_write,
                failure("ExtFlash Write Flash Read Failed"));
        });
    }

    void init_attiny()
    {
        write_log("Init ATTiny flash.");
        require(m_device.write(pic32::report(to_bytes({attiny_init, 3, 1}))),
            failure("ATTiny init attiny Write Failed"));
        pause(300);
        for (int attempt = 1; m_device.read_report_retry().isEmpty(); ++attempt) {
            require(attempt < 7, failure("ATTiny init attiny Read Failed"));
            pause(300);
            write_log(QString("ATTiny init attiny Read Failed. retry:%1").arg(attempt));
        }
        pause(300);
    }

    void write_attiny()
    {
        write_log("Write ATTiny flsah image.");
        for_each_record(m_attiny, m_unit.attiny, [this](const hex_record &record) {
            exchange(
                pic32::report(to_bytes({attiny_write, 3, 1}) + pic32::record_bytes(record)), "ATTiny Flash");
        });
    }

    // Versions come as three digits of text

    int read_current_version() // 0 when the unit does not tell
    {
        const QByteArray answer = ask_version() ? m_device.read_report_retry() : QByteArray();
        write_log(
            answer.isEmpty() ? "Read firmware version failed." : "Current version: " + codes_of(answer));
        return answer.mid(2, 3).toInt();
    }

    void verify_version()
    {
        write_log("Prepare to verify version.");
        require(ask_version(), "Read firmware version failed.");
        QByteArray answer = m_device.read_report_retry();
        for (int replies = 1; number_at(answer, 0) != tell_version; ++replies) {
            require(!answer.isEmpty() && replies < 100, "Read firmware version failed.");
            pause(100);
            answer = m_device.read_report_retry();
        }
        write_log("New version: " + codes_of(answer));
        require(answer.mid(2, 3) == QByteArray::number(m_files.version()).rightJustified(3, '0'),
            "New version is not correct.");
        write_log("New version is correct.");
    }

    bool ask_version() { return m_device.write(pic32::report(to_bytes({tell_version, 0x11}))); }

    static QString codes_of(const QByteArray &answer)
    {
        return QString("%1 %2 %3")
            .arg(number_at(answer, 2))
            .arg(number_at(answer, 3))
            .arg(number_at(answer, 4));
    }

    QByteArray exchange(const QByteArray &report, const QString &step, int wait = 0)
    {
        require(m_device.write(report), failure(step + " Write Failed"));
        if (wait)
            pause(wait);
        const QByteArray answer = m_device.read_report_retry();
        require(!answer.isEmpty(), failure(step + " Read Failed"));
        return answer;
    }

    void for_each_record(
        const hex_records &records, stretch bar, const std::function<void(const hex_record &)> &write)
    {
        m_progress.set(bar.from);
        for (int done = 1; done <= records.size(); ++done) {
            write(records[done - 1]);
            m_progress.set(bar.from + done * bar.span / records.size());
        }
    }

    const qir_unit &m_unit;
    qir_link m_device;
    hex_records m_main, m_flash, m_attiny;
    std::optional<qir_bluetooth> m_bluetooth;
};
} // namespace

std::unique_ptr<updater> make_qir_updater(int type, const update_context &context)
{
    const auto is_it = [type](const qir_unit &unit) { return is_like(type, {unit.type}); };
    return std::make_unique<qir_updater_c>(type, *std::ranges::find_if(units, is_it), context);
}
