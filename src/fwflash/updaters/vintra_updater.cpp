// The Vask Air. Its boot loader takes output reports without an id: commands behind 12 44, and numbered
// packets of 60 bytes with a sum. It answers "OK".

#include "fwflash/updaters/reporting_updater.h"
#include "fwflash/updaters/updaters.h"

#include <QSettings>

namespace
{
enum command { boot_mode = 0x81, set_upgrade = 0x82, set_packet_count = 0x85, completed = 0x87 };
constexpr int packet_size = 60;
constexpr int most_packets = 0xFFFF;

QString step(const QString &text)
{
    return "vintra_updater_c::firmware_update " + text;
}

QByteArray command_report(command code, int parameter = 0)
{
    return padded(to_bytes({0, 0x12, 0x44, code}) + big_endian(parameter, 2), 65);
}

class vintra_updater_c final : public reporting_updater
{
public:
    vintra_updater_c(int type, const update_context &context)
        : reporting_updater(type, context, "Vintra")
    {
        write_log(step("1"));
        write_log("vintra_updater_c::openBinFile() start");
        m_image = read_image(
            m_files.main_image(), "vintra_updater_c::openBinFile() false", most_packets * packet_size);
        write_log("vintra_updater_c::openBinFile() true");
        write_log(step("2"));
    }
    ~vintra_updater_c() override { QSettings("Vexlor", "Vintra").clear(); }

    void firmware_update(const update_target &device) override
    {
        const int count = (m_image.size() + packet_size - 1) / packet_size;
        m_progress.start(count + 10);
        m_progress.set(3);
        m_device = open_control_handle(device.address.vendor, device.address.product, 1);
        if (!device.in_boot_loader)
            enter_boot_loader();
        m_progress.set(4);
        write_log(step("5"));
        exchange(command_report(set_upgrade), "Set Upgrade");
        m_progress.set(5);
        exchange(command_report(set_packet_count, count), "Set packet size");
        for (int i = 0; i < count; ++i) {
            const QByteArray packet = '\0' + big_endian(i, 2)
                + m_image.mid(i * packet_size, packet_size).leftJustified(packet_size, char(0xFF));
            exchange(packet + char(sum_of(packet)) + '\0', "Send file packets");
            m_progress.set(6 + i);
        }
        m_progress.set(count + 10);
        require(m_device.write(command_report(completed)), step("Transmission Completed fial"));
    }

private:
    void enter_boot_loader()
    {
        require(m_device.write(command_report(boot_mode)), step("PVT into boot mode handl fial"));
        const usb_address loader = boot_loader_address(m_type);
        m_device = m_progress.wait_for(loader, 3000, 20) ? open_control_handle(loader.vendor, loader.product)
                                                         : nullptr;
        pause(20);
        require(bool(m_device), step("Open boot mode handle fail"));
    }

    void exchange(const QByteArray &report, const QString &name)
    {
        require(m_device.write(report), step(name + " fial"));
        pause(30);
        require(m_device.read(30000).startsWith("OK"), step(name + " Response fial"));
    }

    QByteArray m_image;
    hid_port m_device;
};
} // namespace

std::unique_ptr<updater> make_vintra_updater(int type, const update_context &context)
{
    return std::make_unique<vintra_updater_c>(type, context);
}
