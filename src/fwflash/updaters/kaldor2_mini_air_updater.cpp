// The Kaldor II Mini Air and its receiver. One output report makes them a serial port; the vendor's program
// finds that by its serial number and writes a package.

#include "foundation/siblings.h"
#include "fwflash/updaters/updaters.h"
#include "fwflash/updaters/vendor_program.h"

namespace
{
const QString tag = "kaldor2_mini_air_updater_c";

void log_step(int number)
{
    write_log(QString("%1:update_process_%2").arg(tag).arg(number));
}

class kaldor2_mini_air_updater_c final : public updater
{
public:
    kaldor2_mini_air_updater_c(int type, const update_context &context)
        : updater(type, context)
        , m_program(m_files.folder() + "nrfutil.exe",
              QString("%1 update : nrfutil_exe(%2nrfutil.exe) is not exist").arg(tag, m_files.folder()))
    {
        qDebug("firmware_update_kaldor2_mini_air_filename: %s, f_product_type:%d",
            qPrintable(m_files.image("zip_name")), type);
        read_image(m_files.image("zip_name"));
    }

    void firmware_update(const update_target &device) override
    {
        write_log(QString("%1 update : start FW update, type=%2").arg(tag).arg(m_type));
        const QString attempt = QString("kaldor2_mini_air_firmware_update : FW update %1 ")
                                    .arg(m_is_receiver ? "dongle" : "device");
        try {
            update_process(device);
        } catch (const firmware_failure &failure) {
            write_log(failure.log_line);
            throw firmware_failure{attempt + "fail"};
        }
        write_log(attempt + "success");
    }

private:
    void update_process(const update_target &device)
    {
        m_progress.start(100);
        log_step(0);
        if (!device.in_boot_loader)
            enter_boot_loader(device.address);
        await_port();
        log_step(3);
        const bool is_programmed = run_program();
        const QString result = QString("%1:update_process_99, result:%2").arg(tag).arg(is_programmed);
        require(is_programmed, result);
        write_log(result);
        m_progress.set(100);
    }

    void enter_boot_loader(usb_address address)
    {
        const QString ids = QString("vid=%1 pid=%2").arg(address.vendor, 0, 16).arg(address.product, 0, 16);
        hid_port device;
        for (int tries = 0; !(device = hid_open(address.vendor, address.product, nullptr, 0x00FF, 1, 1));
             ++tries) {
            write_log(QString("%1:firmware_update, open hid fail, %2 try_count=%3").arg(tag, ids).arg(tries));
            pause(200);
            require(tries < 9, QString("%1:firmware_update, total open hid fail, %2").arg(tag, ids));
        }
        log_step(1);
        require(device.write(padded(to_bytes({0x20, 0xA5, 0x27, 0x50, 0x07, 0x25}), 65)),
            tag + " update : hid_write fail, Bootload mode command failed");
        log_step(2);
        device = {};
        pause(3000);
    }

    // The program may still find a port that is late.
    void await_port()
    {
        const usb_address loader = boot_loader_address(m_type);
        for (int tries = 0; tries < 10 && !hid_CheckComPort(loader.vendor, loader.product); ++tries) {
            write_log(QString(
                "%1:firmware_update, check com port fail, updating_vid=%2 updating_pid=%3 try_count=%4")
                          .arg(tag)
                          .arg(loader.vendor, 0, 16)
                          .arg(loader.product, 0, 16)
                          .arg(tries));
            pause(100);
        }
    }

    bool run_program()
    {
        bool is_programmed = false, has_failed = false, has_spoken = false;
        const auto judge = [&](QString line) {
            if (!std::exchange(has_spoken, true))
                log_step(7);
            if (line.contains("Device programmed")) {
                write_log(QString("%1 update : update %2 FW success.").arg(tag).arg(m_type));
                is_programmed = true;
            }
            if (line.contains("Failed")) {
                write_log(QString("%1 update : update %2 FW Failed.").arg(tag).arg(m_type));
                has_failed = true;
            }
            if (const QStringList fields = line.remove(' ').remove('%').split(',');
                line.contains("progress") && fields.size() > 2)
                m_progress.set(fields[2].toInt());
        };
        const char *serial_number = m_is_receiver ? "202211952820" : "202211552833";
        const QStringList arguments = {
            "dfu", "usb-serial", "--package", m_files.image("zip_name"), "-snr", serial_number};
        qDebug("CmdLine:nrfutil %s", qPrintable(arguments.join(' ')));
        log_step(4);
        m_program.run(
            arguments, {judge, [&] { return !has_failed; }}, tag + " update : Start CreateProcess_1 failed!");
        return is_programmed && !has_failed;
    }

    const vendor_program m_program;
    const bool m_is_receiver = is_like(m_type, {product::kaldor2_mini_air_dongle});
};
} // namespace

std::unique_ptr<updater> make_kaldor2_mini_air_updater(int type, const update_context &context)
{
    return std::make_unique<kaldor2_mini_air_updater_c>(type, context);
}
