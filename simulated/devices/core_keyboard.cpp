#include "simulated/devices/core_keyboard.h"

#include "foundation/product_types.h"
#include "simulated/devices/devices.h"

std::vector<simulated_model> core_keyboards()
{
    static const pro_keyboard_row rows[] = {
        {"teskor", product::teskor, 1,
            {{0xA1, 6, 134}, {0xA2, 7, 11}, {0xA3, 10, 157}, {0xA5, 12, 85}, {0xB0, 17, 365}}, 378},
        {"solen", product::solen, 0,
            {{0xA1, 6, 150}, {0xA2, 7, 11}, {0xA3, 10, 157}, {0xA5, 12, 85}, {0xB0, 17, 26}}, 18},
        {"solen_mini", product::solen_mini, 1,
            {{0xA1, 6, 150}, {0xA2, 7, 11}, {0xA3, 10, 294}, {0xA5, 12, 61}, {0xB0, 17, 26}}, 18},
    };
    return {rows[0].model<core_keyboard>(), rows[1].model<core_keyboard>(), rows[2].model<core_keyboard>()};
}

void core_keyboard::on_plugged(bool is_plugged)
{
    if (is_plugged)
        return;
    const auto lock = this->lock();
    reset();
    m_colors.clear();
}

bool core_keyboard::on_set_feature(int interface, const QByteArray &report)
{
    constexpr char macro = 8;
    if (report[0] == macro || !pro_keyboard::on_set_feature(interface, report))
        return false;
    for (auto &[place, held] : m_records)
        if (m_is_done && std::get<0>(place) == report[0])
            held = report;
    return true;
}

bool core_keyboard::on_output(int interface, const QByteArray &report)
{
    if (!m_model.is_striped)
        return pro_keyboard::on_output(interface, report);
    if (interface != 3 || report.mid(1, 3) != "\xA1\x01\x40" || report.mid(19) != QByteArray(46, 0))
        return false;
    m_colors = report.mid(4, 15);
    return true;
}

void core_keyboard::carry_out_own(quint16 code, int slot, bool down)
{
    if (code == function_code::macro)
        tell({0x03, 16 + m_model.wire_of(slot), 0, !down});
    else
        pro_keyboard::carry_out_own(code, slot, down);
}
