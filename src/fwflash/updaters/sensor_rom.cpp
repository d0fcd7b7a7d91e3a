#include "fwflash/updaters/sensor_rom.h"

sensor_rom::sensor_rom(int type, int size)
    : m_type(type)
{
    const QString path = global_func_c::get_firmware_path(type) + "srom.dat";
    const QByteArray text = read_image(path, path + (QFile::exists(path) ? " open fail" : " not exist"));
    for (const QByteArray &piece : text.simplified().split(' ').mid(0, size)) {
        bool is_number = false;
        const uint byte = piece.toUInt(&is_number, 16);
        require(is_number && byte <= 0xFF, path + " is damaged");
        m_bytes += char(byte);
    }
    require(m_bytes.size() == size, path + " is too short");
}

void sensor_rom::write_srom(update_progress &progress) const
{
    constexpr int rom_report = 0x0D, result_report = 4, closing = 0xFF, accepted = 1;
    const hid_port mouse = open_control_handle(maker_vendor_id, global_func_c::get_pid(m_type));
    const auto send = [&](int number, const QByteArray &data) {
        const QByteArray report = to_bytes({rom_report, number}) + padded(data, block_size);
        return send_setting(mouse.handle(), report.constData(), report.size(), result_report, {}, [&] {
            progress.pause(500);
            return true;
        }) == accepted;
    };

    bool is_accepted = true;
    for (int number = 1; number < report_count() && is_accepted; ++number) {
        is_accepted = send(number, m_bytes.mid((number - 1) * block_size, block_size));
        if (is_accepted)
            progress.step();
    }
    send(closing, {});
    require(is_accepted, QString("Sending srom data failed. Failed position = %1").arg(progress.value()));
}
