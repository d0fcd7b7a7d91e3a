// The Ostra and its stand. The boot loader takes packets of 64 bytes: a command, a packet number, data. It
// answers each with the packet's byte sum and the next number, and the last one with the sum of the image,
// too.

#include "foundation/siblings.h"
#include "fwflash/updaters/sensor_rom.h"
#include "fwflash/updaters/updaters.h"

namespace
{
constexpr int packet_size = 64;
constexpr int rom_size = 0x8800;

enum command { go_on = 0x00, first_data = 0xA0, synchronise = 0xA4, version = 0xA6, run = 0xAB };
enum application_command { greeting = 0xB0, greeted = 0xC2, jump = 0xD4 };

class ostra_link
{
public:
    explicit ostra_link(hid_port device)
        : m_device(std::move(device))
    {
    }

    bool send(const QByteArray &packet)
    {
        if (m_device.write('\0' + packet))
            return true;
        write_log("hid_write_file fail");
        return false;
    }

    bool exchange(const QByteArray &packet)
    {
        m_reply.clear();
        if (!send(packet))
            return false;
        m_reply = m_device.read(1000);
        if (m_reply.isEmpty())
            write_log("hid_read_file fail");
        return !m_reply.isEmpty();
    }

    QByteArray packet(command code, const QByteArray &data = {}) const
    {
        return padded(little_endian(code, 4) + little_endian(m_number, 4) + data, packet_size);
    }

    bool ask(command code, const QByteArray &data = {})
    {
        const QByteArray sent = packet(code, data);
        if (!exchange(sent) || reply(0, 4) != sum_of(sent) || reply(4, 4) != m_number + 1)
            return false;
        m_number += 2;
        return true;
    }

    bool sync_packet_number() { return ask(synchronise, little_endian(1, 4)); }
    quint32 reply(int at, int size) const { return number_at(m_reply, at, size); }
    int number() const { return int(m_number); }

private:
    hid_port m_device;
    quint32 m_number = 1;
    QByteArray m_reply;
};

void check_step(const char *log_line, bool result)
{
    require(result, QString(log_line).arg(0));
    write_log(QString(log_line).arg(1), false);
}

class ostra_updater_c final : public updater
{
public:
    ostra_updater_c(int type, const update_context &context)
        : updater(type, context)
        , m_image(read_image(m_files.main_image(), {}, rom_size))
    {
        if (!is_like(type, {product::ostra_stand}))
            m_rom.emplace(type, 4094);
    }

    void firmware_update(const update_target &device) override
    {
        write_log(QString("Prepare to update ostra firmware, PID = %1").arg(device.address.product));
        m_progress.start(1245);
        m_progress.set(1);
        write_log(QString("Start update ostra firmware, type = %1").arg(m_type), false);
        ostra_link loader(device.in_boot_loader ? open_boot_loader() : jump_to_isp());

        write_log("Checking package no.", false);
        check_step("Package no checking result %1", loader.sync_packet_number());
        m_progress.set(loader.number());
        write_log("Updating AP rom", false);
        check_step("AP rom update result = %1", update_ap_rom(loader));
        write_log("Sending command to run Ap rom.", false);
        const bool is_told = loader.send(loader.packet(run));
        const auto is_back = [this] { return m_progress.wait_for(application_address(m_type), 100, 100); };
        check_step("Ostra firmware update final result = %1", (is_told && !m_rom) || is_back());

        if (m_rom) {
            write_log("Before write Ostra srom");
            m_rom->write_srom(m_progress);
            write_log("After write Ostra srom, result = 1");
        }
        m_progress.set(1245);
    }

private:
    hid_port jump_to_isp()
    {
        write_log("Try to jump firmware to ISP", false);
        const auto packet = [](int code) { return to_bytes({code}).leftJustified(packet_size, char(0xCC)); };
        ostra_link mouse(open_control_handle(maker_vendor_id, global_func_c::get_pid(m_type), 1));
        const bool has_jumped =
            mouse.exchange(packet(greeting)) && mouse.reply(0, 1) == greeted && mouse.send(packet(jump));
        hid_port loader;
        for (int tries = 0; has_jumped && !loader && tries < 31; ++tries) {
            pause(1000);
            loader = open_boot_loader();
        }
        check_step("Jump firmware to ISP result = %1", bool(loader));
        return loader;
    }

    hid_port open_boot_loader() const
    {
        return open_control_handle(maker_vendor_id, global_func_c::get_updating_pid(m_type));
    }

    bool update_ap_rom(ostra_link &loader)
    {
        constexpr int in_first = 48, in_others = 56;
        if (!loader.ask(
                first_data, little_endian(0, 4) + little_endian(rom_size, 4) + m_image.left(in_first)))
            return false;
        m_progress.set(loader.number());
        for (int sent = in_first; sent < m_image.size(); sent += in_others) {
            if (!loader.ask(go_on, m_image.mid(sent, in_others)))
                return false;
            m_progress.set(loader.number());
        }
        return loader.reply(8, 2) == quint16(sum_of(m_image));
    }

    const QByteArray m_image;
    std::optional<sensor_rom> m_rom;
};
} // namespace

std::unique_ptr<updater> make_ostra_updater(int type, const update_context &context)
{
    return std::make_unique<ostra_updater_c>(type, context);
}

std::optional<fw_info_t> get_ostra_loader_version(usb_address boot_loader)
{
    ostra_link loader(open_control_handle(boot_loader.vendor, boot_loader.product));
    if (!loader.sync_packet_number() || !loader.ask(version))
        return std::nullopt;
    return fw_info_t{.mcu_ver = int(loader.reply(9, 1)), .dfu_ver = int(loader.reply(8, 1))};
}
