#include "devices/keyboards/lidu_keyboard.h"

#include "devices/keyboards/frame_report.h"
#include "keys/key_grid.h"

lidu_keyboard_c::lidu_keyboard_c(const keyboard_model &model)
    : preset_keyboard_c(model, send_frame_report)
{
}

QByteArray lidu_keyboard_c::frame() const
{
    constexpr int lit_at = 2, levels_at = 17, sum_at = 159;
    QByteArray frame = empty_frame_report(sum_at + 2);
    for (int index = 0; index < m_presets.lights; ++index) {
        const key_button &key = m_lights.field.keys[index];
        if (has_single_light()) {
            frame[lit_at] = char(key.is_lit ? 0xFF : 0);
            frame[levels_at] = char(key.alpha * 63 / 255);
        } else if (!key.is_absent) {
            frame.data()[lit_at + index / 8] |= char((key.is_lit && key.brightness > 0) << index % 8);
            frame[levels_at + index] = char(int(key.brightness * key.alpha));
        }
    }
    store_block_sum(frame.data(), sum_at);
    return frame;
}

// Which keys there are, and where ripples find them, follows from the layout of the keyboard's region.
void lidu_keyboard_c::prepare_keys()
{
    if (has_single_light())
        return;
    key_field &field = m_lights.field;
    for (key_button &key : field.keys)
        key.is_absent = true;
    field.own_rows.fill(QVector<int>(key_grid_size.width(), key_matrix::no_led), key_grid_size.height());
    for (const auto &[id, cell] : cells_of(m_model.layout(m_region)).toStdMap())
        if (key_button *key = field.find(m_presets.light_of_key(id))) {
            key->is_absent = false;
            field.own_rows[cell.y()][cell.x()] = m_presets.light_of_key(id);
        }
    dim_keys();
}

void lidu_keyboard_c::dim_keys()
{
    for (key_button &key : m_lights.field.keys)
        key.set_brightness_level(light_value(m_presets.level_at));
}

// The brightness keys count for what the suite paints, too.
void lidu_keyboard_c::tell_light_news(int command)
{
    if (!has_single_light() && !is_custom()) {
        dim_keys();
        show_keys();
    }
    preset_keyboard_c::tell_light_news(command);
}

void lidu_keyboard_c::on_light_input(const function_report &report)
{
    constexpr int typing = 0xFB, first_key = 16, caps_lock = 5;
    if (report.function() != typing)
        return;
    const int key = has_single_light() ? 0 : report.value() - first_key;
    const bool is_pressed = report.state() == 1;
    if (is_custom() && key == caps_lock)
        m_reactions.set_flip_shift(is_pressed);
    if (is_custom())
        m_reactions.on_key(key, is_pressed);
    else if (is_pressed)
        m_lights.on_press(key);
}
