#include "simulated/devices/kaldor2_keyboard.h"

#include "foundation/product_types.h"
#include "simulated/devices/devices.h"

namespace
{
enum report_id : quint8 { version = 9, macro_keys = 11, mini_smart_lights = 19, max_smart_lights = 20 };
constexpr int first_wire = 16;

QColor color_at(const QByteArray &bytes, int at)
{
    return {quint8(bytes[at]), quint8(bytes[at + 1]), quint8(bytes[at + 2])};
}
} // namespace

std::vector<simulated_model> kaldor2_keyboards()
{
    static const pro_keyboard_row max = {.name = "kaldor2_max",
        .type = product::kaldor2_max,
        .region = 1,
        .tables = {{0xA1, 6, 134}, {0xA2, 7, 14}, {0xA3, 10, 181}, {0xA4, 11, 53}, {0xA5, 12, 518},
            {0xB0, 17, 542}, {0xB2, 22, 56}},
        .frame_size = 567,
        .macro_layers = 3,
        .more_reports = {{report_kind::feature, max_smart_lights, 128}},
        .smart_keys = {37, 7, 0, 59, 0, 12, 3, 8, 67, 38, 0, 13, 4, 9, 107, 39, 0, 14, 5, 10, 2, 61, 40, 15,
            6, 11, 0, 60, 0, 16}};
    static const pro_keyboard_row mini = {.name = "kaldor2_mini",
        .type = product::kaldor2_mini,
        .region = 7,
        .tables = {{0xA1, 6, 134}, {0xA2, 7, 11}, {0xA3, 10, 262}, {0xA5, 12, 518}, {0xB0, 17, 332},
            {0xB2, 20, 112}, {0xB3, 22, 123, false}},
        .frame_size = 345,
        .more_reports = {{report_kind::feature, mini_smart_lights, 123}},
        .smart_keys = {1, 27, 32, 54, 45, 90, 23, 28, 33, 55, 107, 94, 24, 29, 34, 56, 88, 95, 25, 30, 59, 38,
            89, 96, 26, 31, 39, 61, 67, 118}};
    static const pro_keyboard_row mk = {.name = "kaldor2_mk",
        .type = product::kaldor2_mk,
        .region = 6,
        .tables = {{0xA1, 6, 134}, {0xA2, 7, 11}, {0xA3, 10, 189}, {0xA4, 11, 53}, {0xA5, 12, 89},
            {0xB0, 17, 377}},
        .frame_size = 394,
        .macro_layers = 3};
    return {max.model<kaldor2_keyboard>(), mini.model<kaldor2_keyboard>(), mk.model<kaldor2_keyboard>()};
}

bool kaldor2_keyboard::is_max() const
{
    return m_model.kaldor2 == pro_keyboard_model::kaldor2_max;
}

bool kaldor2_keyboard::on_set_feature(int interface, const QByteArray &report)
{
    if (report[0] != char(is_max() ? max_smart_lights : mini_smart_lights))
        return pro_keyboard::on_set_feature(interface, report);
    m_is_done = is_max() ? report.size() == 128 && report[1] == '\x80'
                         : report.size() == 123 && report.mid(1, 2) == "\x7B\x1E";
    if (m_is_done)
        m_smart_lights = report.mid(is_max() ? 4 : 3);
    return true;
}

// --- the user's hand ---

// On the large ones Flip-Shift reaches what FN reaches, too.
void kaldor2_keyboard::press_key(int id, bool down)
{
    const auto lock = this->lock();
    if (id == key_id::caps_lock && key_record(pro_keyboard_model::caps_lock).mid(5, 2) == "\x0B\x0A") {
        tell({0xFD, down});
        if (!m_model.is_small())
            hold_fn(m_has_fn = down);
    }
    static const QMap<int, quint16> knobs = {
        {key_id::mute, 0x0306}, {key_id::light_knob, 0x080E}, {key_id::volume_knob, 0x0307}};
    if (knobs.contains(id)) // a notch to the right
        return carry_out_own(knobs[id], id, down);
    pro_keyboard::press_key(id, down);
}

void kaldor2_keyboard::carry_out_own(quint16 code, int slot, bool down)
{
    static const QMap<int, quint16> like_media_keys = {
        {9, 0x0306}, {10, 0x0303}, {11, 0x0302}, {12, 0x0304}, {13, 0x0307}, {14, 0x0308}};
    const int function = code & 0xFF;
    if (function_code::type_of(code) != function_code::smart_key)
        pro_keyboard::carry_out_own(code, slot, down);
    else if (like_media_keys.contains(function))
        pro_keyboard::carry_out_own(like_media_keys[function], slot, down);
    else if (function > 6)
        tell({0xF3, function, first_wire + keyboard_key(slot).wire, 2, down});
    else if (down)
        select_profile(function == 6 ? profile() + 1 : function - 1);
}

void kaldor2_keyboard::record_macro(int key, int layer, const QByteArray &usages)
{
    const auto lock = this->lock();
    const int wire = first_wire + keyboard_key(key).wire;
    QByteArray macro = record(8, profile());
    macro[4] = char(wire);
    macro[5] = char(layer);
    macro.replace(6, 9, "My Macros");
    macro[80] = 1;
    for (int step = 0; step < 2 * usages.size(); ++step) {
        macro[82 + 2 * step] = char(step % 2 ? 0x80 + 20 : 20);
        macro[83 + 2 * step] = usages[step / 2];
    }
    take(sealed(macro, profile()));

    const int place = m_model.zones.macro_keys.indexOf(key) + (layer == 2 ? 6 : 0);
    take(sealed(record(macro_keys, profile()).replace(3 + 4 * place, 4, "\1\1\2\7"), profile()));
    tell({0x04, wire, layer, 3});
}

QStringList kaldor2_keyboard::buttons() const
{
    return pro_keyboard::buttons() + (is_max() ? QStringList{"Record \"hi\" on Ins"} : QStringList());
}

void kaldor2_keyboard::press(const QString &button, bool down)
{
    if (down && button.startsWith("Record"))
        record_macro(37, 3, "\x0B\x0C");
    else
        pro_keyboard::press(button, down);
}

// --- LEDs ---

QColor kaldor2_keyboard::smart_light(int key) const
{
    const auto lock = this->lock();
    const int slot = m_row.smart_keys.indexOf(key);
    if (slot < 0 || feature(13).at(3))
        return {};
    if (shows_frames()) // the LEDs of the smart keys begin at byte 375 or 247, with 24 or 16 bytes of heads
                        // before
        return color_at(m_colors, (is_max() ? 375 - 24 : 247 - 16) + 3 * slot);
    const bool is_active =
        !m_smart_lights.isEmpty() && m_smart_lights[4 * slot] != char(0) && feature(14).at(2);
    return is_active ? color_at(m_smart_lights, 4 * slot + 1) : QColor();
}

QVector<QColor> kaldor2_keyboard::lights() const
{
    const auto lock = this->lock();
    QVector<QColor> colors = pro_keyboard::lights();
    for (int index = 0; const layout_key &key : m_model.lit_layout(m_row.region).keys) {
        if (const QColor own = smart_light(key.id); own.isValid())
            colors[index] = own;
        ++index;
    }
    return colors;
}
