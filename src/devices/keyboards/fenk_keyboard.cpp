#include "devices/keyboards/fenk_keyboard.h"

#include "devices/keyboards/frame_report.h"
#include "lighting/key_effects/color_block.h"
#include "platform/clock.h"

namespace
{
enum function : quint8 { frame_lost = 0x12, typing = 0xFB, flip_shift = 0xFD };
constexpr int first_key = 16; // in its reports

bool send_frame(device_link &device, const QByteArray &frame)
{
    constexpr int tries = 5, status_at = 6;
    if (!device.send_feature(frame))
        return false;
    for (int tried = 0; tried < tries && device.pause(15); ++tried)
        if (QByteArray status = light_owner_report(false);
            !device.get_feature(status) || status[status_at] != char(report_busy))
            break;
    return true;
}

QVector<int> absent_keys(int region)
{
    const QVector<int> eastern = {32, 71, 91, 100, 101, 102, 111, 113, 119};
    return region == 0 ? eastern + QVector{67, 85} : region == 1 ? eastern + QVector{56} : QVector<int>();
}
} // namespace

fenk_keyboard_c::fenk_keyboard_c(const keyboard_model &model)
    : preset_keyboard_c(model, send_frame)
    , device_face<master_volume_listener_i>(this)
{
    m_volume_bar.setSingleShot(true);
    m_volume_bar.callOnTimeout([this] { end_volume_bar(); });
}

// The palettes of a frame have room for six values of each channel.
QByteArray fenk_keyboard_c::frame() const
{
    constexpr int lit_at = 2, colors_at = 17, sum_at = 230;
    const auto coarse = [](int value) { return value / 43 * 43; };
    QByteArray frame = empty_frame_report(sum_at + 2);
    std::map<int, QColor> colors;
    for (int index = 0; index < m_presets.lights; ++index) {
        const key_button &key = m_lights.field.keys[index];
        if (key.is_absent)
            continue;
        const QColor light = key.light();
        colors[index] = QColor(coarse(light.red()), coarse(light.green()), coarse(light.blue()));
        frame.data()[lit_at + index / 8] |= char(key.is_lit << index % 8);
    }
    frame.replace(colors_at, color_block_size, pack_color_block(colors));
    store_block_sum(frame.data(), sum_at);
    return frame;
}

// --- effects ---

// The record counts the modes from 2 on the other way round than the effects do.
int fenk_keyboard_c::color_mode()
{
    const int stored = light_value(m_presets.flow_at);
    return stored >= 2 && stored <= 5 ? 7 - stored : stored;
}

void fenk_keyboard_c::prepare_keys()
{
    m_volume_bar.stop();
    const QByteArray &record = table(keyboard_item::key_colors)[current_profile()];
    const QVector<QColor> bars = m_custom.color_bars(current_profile());
    const QVector<int> absent = absent_keys(m_region);
    key_field &field = m_lights.field;
    field.matrix = key_matrix(m_region);
    for (int index = 0; index < m_presets.lights; ++index) {
        key_button &key = field.keys[index];
        key.is_absent = absent.contains(index);
        key.own.colors = field.make_color_list(
            bars, color_mode(), slot_in_block(record.mid(fenk_colors::block_at), index, 0) - 1);
        key.set_base_color(fenk_colors::of_key(light_record(), record, index));
        key.alpha = 255;
    }
}

void fenk_keyboard_c::prepare_effect(key_effect_settings &effect)
{
    effect.wave_flow = color_mode();
    effect.wave_colors = wave_colors(
        effect.wave_flow == key_effect_settings::up || effect.wave_flow == key_effect_settings::down);
}

// The colours of the keys at the keyboard's left or upper edge.
QVector<QColor> fenk_keyboard_c::wave_colors(bool for_rows) const
{
    const key_field &field = m_lights.field;
    QVector<int> keys = {0, 1, 24, 48, 72, 96};
    if (!for_rows) {
        keys.fill(0, key_matrix::columns);
        for (int column = 0; column < key_matrix::columns; ++column)
            for (int row = key_matrix::rows - 1; row >= 0; --row)
                if (const int led = field.matrix.at(row, column).led; led != key_matrix::no_led)
                    keys[column] = led;
    }
    QVector<QColor> colors;
    for (const int key : keys)
        colors.append(field.keys[key].base_color);
    return colors;
}

void fenk_keyboard_c::on_light_input(const function_report &report)
{
    if (report.function() == frame_lost && report.value() == 2)
        show_keys(true);
    else if (report.function() == flip_shift && is_custom())
        m_reactions.set_flip_shift(report.value() != 0);
    else if (report.function() == typing && is_custom())
        m_reactions.on_key(report.value() - first_key, report.state() == 1);
    else if (report.function() == typing && report.state() == 1)
        m_lights.on_press(report.value() - first_key);
}

void fenk_keyboard_c::on_recviving_flipshift(char key_state)
{
    if (is_ready() && is_custom())
        m_reactions.set_flip_shift(key_state != 0);
    preset_keyboard_c::on_recviving_flipshift(key_state);
}

// --- the volume bar ---

void fenk_keyboard_c::on_master_volume_changed(int volume, int)
{
    constexpr int digit_keys[] = {13, 25, 26, 27, 39, 28, 40, 29, 41, 18};
    constexpr int shown_for = 1000; // ms
    if (!is_ready() || is_busy() || !m_common_data[current_profile()].byte)
        return;
    if (!m_volume_bar.isActive()) {
        stop_effects();
        hand_over(true);
    }
    for (key_button &key : m_lights.field.keys)
        key.is_lit = false;
    for (const int index : std::span(digit_keys).first(std::clamp(volume / 10, 0, 10))) {
        key_button &key = m_lights.field.keys[index];
        key.is_lit = true;
        key.alpha = 255;
        if (key.color.value() == 0) // the equalizer leaves them so in silence
            key.show(key.base_color);
    }
    show_keys(true);
    m_volume_bar.start(real_ms(shown_for));
}

void fenk_keyboard_c::end_volume_bar()
{
    if (is_busy())
        return;
    if (!is_by_suite())
        hand_over(false);
    start_effects();
}
