#include "devices/mice/orva_mouse.h"

#include "persistence/record.h"

namespace
{
constexpr int side_keys = 3; // as the effects count the Flip-Shift keys
constexpr int other_keys = 0;
} // namespace

orva_mouse_c::orva_mouse_c(const mouse_model &model)
    : block_mouse_c(model, {.left = 1, .right = 2, .other = 0})
    , device_face<orva_snake_device_i>(this)
{
}

QVector<QPair<int, int>> orva_mouse_c::snake_path(int)
{
    return {{2, 0}, {3, 1}, {3, 2}, {3, 3}, {3, 4}, {1, 4}, {1, 3}, {1, 2}, {1, 1}};
}

void orva_mouse_c::on_hid_report(const QByteArray &report)
{
    const quint8 function = report.size() > 4 ? quint8(report[2]) : 0;
    if (function == 0xEE)
        on_buttons_report(quint16(quint8(report[3]) << 8 | quint8(report[4])));
    if (function == 0xFF)
        on_partner_key(report);
    block_mouse_c::on_hid_report(report);
}

mouse_records orva_mouse_c::as_held() const
{
    mouse_records held = *this;
    for (QVector<macro_data_t> &macros : held.m_macros)
        for (macro_data_t &macro : macros)
            store_block_sum(&macro, offsetof(macro_data_t, reserved));
    return held;
}

// The highest bit stands for the Flip-Shift key of all devices together.
void orva_mouse_c::on_buttons_report(quint16 pressed)
{
    const bool was_held = std::exchange(m_is_flip_shift_held, pressed >> 15);
    const bool is_told = was_held || m_is_flip_shift_held;
    if (is_told)
        m_light->on_flip_shift(m_is_flip_shift_held, side_keys);
    const auto is_flip_shift = [this, is_told](int button) {
        constexpr char function = 0x41;
        return !is_told && m_buttons[current_profile()][m_model.button.place_of(button)] == function;
    };
    m_light->on_buttons_changed(pressed,
        {is_flip_shift, [](int button) { return button >= 7 && button <= 9 ? side_keys : other_keys; }});
}

void orva_mouse_c::on_partner_key(const QByteArray &report)
{
    constexpr quint8 flip_shift = 0x8C;
    const int key = quint8(report[3]);
    if (m_parl_key_infos[current_profile()].value(key - 1).function == flip_shift)
        m_light->on_flip_shift(report[4] == 0, key >= 8 && key <= 10 ? side_keys : other_keys);
}
