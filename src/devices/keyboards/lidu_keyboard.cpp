#include "devices/keyboards/lidu_keyboard.h"

#include "devices/keyboards/frame_report.h"
#include "foundation/product_registry.h"
#include "keys/key_grid.h"
#include "products/keyboards/key_layout_files.h"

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

// Which keys there are, and where ripples find them, depends on the region. Files that come with the product
// say so; without them the keys lie as on any keyboard of that region.
void lidu_keyboard_c::prepare_keys()
{
    if (has_single_light())
        return;
    region_keys listed(m_region);
    listed.load_region_keys(global_func_c::get_keyboard_layout_path(product_type()) + "base/kb_matrix.xml");
    key_field &field = m_lights.field;
    field.own_rows = read_key_rows(
        global_func_c::get_product_data_path(product_type()) + "lidu_mechanical_kb_map.xml", m_region);
    if (field.own_rows.isEmpty())
        field.own_rows = usual_rows();
    for (int light = 0; light < m_presets.lights; ++light)
        field.keys[light].is_absent =
            listed.is_known() ? !listed.has_region_key(light) : !place_of_led(field.own_rows, light);
    dim_keys();
}

key_rows lidu_keyboard_c::usual_rows() const
{
    key_rows rows(key_grid_size.height(), QVector<int>(key_grid_size.width(), key_matrix::no_led));
    for (const auto &[id, cell] : cells_of(m_model.layout(m_region)).toStdMap())
        rows[cell.y()][cell.x()] = m_presets.light_of_key(id);
    return rows;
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

// Without settings of their own, keys answer whichever way the keyboard tells of a press.
void lidu_keyboard_c::on_light_input(const function_report &report)
{
    constexpr int typing = 0xFB, first_key = 16, caps_lock = 5;
    constexpr int others[] = {0x04, 0x12, 0xFD};
    const int key = has_single_light() ? 0 : report.value() - first_key;
    const bool is_pressed = report.state() == 1;
    const bool is_typing = report.function() == typing;
    if (is_custom() && is_typing) {
        if (key == caps_lock)
            m_reactions.set_flip_shift(is_pressed);
        m_reactions.on_key(key, is_pressed);
    } else if (!is_custom() && is_pressed && (is_typing || std::ranges::count(others, report.function()))) {
        m_lights.on_press(key);
    }
}
