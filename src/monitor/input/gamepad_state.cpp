#include "monitor/input/gamepad_state.h"

#include "contracts/gamepad.h"
#include "foundation/product_registry.h"
#include "persistence/settings.h"

namespace
{
// The buttons come in the order of their bits in a report, the directions in that of the pad's mask.
enum control {
    a,
    b,
    x,
    y,
    lb,
    rb,
    back,
    start,
    lt,
    rt,
    up,
    down,
    left,
    right,
    rx_left,
    rx_right,
    ry_top,
    ry_bottom
};
constexpr int full_push = 32766;

constexpr void (vexlor_xinput_i::*set_button[])(bool) = {&vexlor_xinput_i::set_btn_a,
    &vexlor_xinput_i::set_btn_b, &vexlor_xinput_i::set_btn_x, &vexlor_xinput_i::set_btn_y,
    &vexlor_xinput_i::set_btn_lb, &vexlor_xinput_i::set_btn_rb, &vexlor_xinput_i::set_btn_back,
    &vexlor_xinput_i::set_btn_start, &vexlor_xinput_i::set_btn_lt, &vexlor_xinput_i::set_btn_rt};

constexpr struct {
    const char *name;
    const char *usage;
    control worked;
} key_map[] = {{"X", "59", x}, {"Y", "5C", y}, {"A", "5A", a}, {"B", "5D", b}, {"LB", "5F", lb},
    {"RB", "60", rb}, {"Back", "2A", back}, {"Start", "28", start}, {"RX_Left", "50", rx_left},
    {"RX_Right", "4F", rx_right}, {"RY_Top", "52", ry_top}, {"RY_Bottom", "51", ry_bottom},
    {"DPAD_Left", "4C", left}, {"DPAD_Up", "4A", up}, {"DPAD_Right", "4E", right}, {"DPAD_Down", "4D", down}};

int farther(int one, int other)
{
    return qAbs(other) > qAbs(one) ? other : one;
}
} // namespace

void gamepad_state::add_report(const report &bytes)
{
    const auto axis = [&](int at) { return qMax<int>(bytes[at], 1) - 128; };
    m_x = farther(m_x, axis(0) * 256);
    m_y = farther(m_y, axis(1) * -256);
    m_right_trigger = qMax(m_right_trigger, axis(2) * -2);
    m_left_trigger = qMax(m_left_trigger, axis(2) * 2);
    m_rx = farther(m_rx, axis(3) * 256);
    m_pressed |= bytes[4] >> 4 << a | (bytes[5] & 0x3F) << lb;
}

void gamepad_state::add_control(int control)
{
    m_pressed |= 1 << control;
}

void gamepad_state::send_to(vexlor_xinput_i &pad) const
{
    const auto held = [this](int control) { return m_pressed >> control & 1; };
    pad.set_axis_x(m_x);
    pad.set_axis_y(m_y);
    pad.set_trigger_r(m_right_trigger);
    pad.set_trigger_l(m_left_trigger);
    pad.set_axis_rx(farther(m_rx, (held(rx_right) - held(rx_left)) * full_push));
    pad.set_axis_ry((held(ry_top) - held(ry_bottom)) * full_push);
    for (int button = a; button <= rt; ++button)
        (pad.*set_button[button])(held(button));
    pad.set_dpad(short(m_pressed >> up & 0xF));
}

void gamepad_keys::load_key_map()
{
    const settings_file file(global_func_c::get_setting_path() + "dinput.ini");
    m_controls.clear();
    for (const auto &key : key_map)
        m_controls.insert(file.plain_value(key.name, key.usage).toString().toInt(nullptr, 16), key.worked);
}

QVector<int> gamepad_keys::controls_of(int usage) const
{
    return m_controls.values(usage).toVector();
}
