#include "devices/keyboards/kaldor_keyboard.h"

#include "contracts/effect_setting.h"
#include "contracts/monitor_kernel.h"
#include "devices/keyboards/brightness_steps.h"
#include "foundation/log.h"
#include "foundation/product_types.h"
#include "keys/led_wiring.h"
#include "platform/clock.h"

namespace
{
using namespace page_effect;

constexpr int speed_at = 5, common_state_at = 8; // in record 13

led_channel::address led_address(const keyboard_model &model)
{
    led_channel::address address = {.usage_page = 1, .usage = 0, .interface_number = -1};
    if (model.light.kind == keyboard_light_kind::colored_keys)
        address.opened_text = "Open %1 LED direct control handle success";
    return address;
}
} // namespace

kaldor_keyboard_c::kaldor_keyboard_c(const keyboard_model &model)
    : table_keyboard_c(model)
    , device_face<os_power_status_listener_i>(this, has_colors())
    , m_leds(*this, led_address(model))
    , m_light(*this, make_light_rules())
{
    m_keys.expect_macros();
    orva_device_base_c &face = m_light.face();
    if (has_colors()) {
        offer_key_effects(face);
    } else {
        face.offer_effects({fully_lit, color_breathing, color_heartbeat, cycle_fully_lit, cycle_breathing,
            cycle_heartbeat, fade, ripple});
        face.set_mode_effect_id(snake, orva_effect::free_snake);
    }
    face.run_waves_over_columns();
    face.set_counts(key_id::last_numbered, 3);

    m_knob_timer.setSingleShot(true);
    m_knob_timer.callOnTimeout([this] { change_common_brightness(); });
}

// The small one is asked for its light, although the stored settings then take its place.
void kaldor_keyboard_c::read_device_info()
{
    table_keyboard_c::read_device_info();
    if (m_model.form.size != keyboard_size::full)
        m_worker.run([profile = current_profile(), record = light_record()](device_link &device) mutable {
            const char select[] = {4, char(profile), '\xB1'};
            device.set_feature(QByteArray(select, sizeof select));
            device.get_feature(record);
        });
}

// --- what the user does on the keyboard ---

void kaldor_keyboard_c::on_hid_report(const QByteArray &bytes)
{
    enum function : quint8 {
        macro_key = 0x03,
        media_key = 0x0B,
        light_level = 0x0C,
        knob = 0xCC,
        typing = 0xFB,
        flip_shift = 0xFD,
    };
    constexpr int size = 5, first_wire = 16;
    if (bytes.size() != size)
        return;
    const function_report report{bytes, 0};
    const quint8 value = report.value();
    switch (report.function()) {
    case macro_key:
        if (value >= 1 && value <= m_macros[current_profile()].size())
            m_keys.play_macro(value - 1, report.state(), m_macros[current_profile()][value - 1]);
        break;
    case media_key: // the keyboard types them itself; here only the sounds of the volume are wanted
        if (value != 38 && value != 39)
            return;
        break;
    case light_level:
        if (shows_common_effect())
            return;
        break;
    case knob:
        if (has_colors() && report.state() <= 1)
            on_knob(value, report.state() == 1);
        break;
    case typing:
        m_light.input().on_key_state(report.state() != 0, key_on_wire(value - first_wire));
        break;
    case flip_shift:
        if (has_colors())
            m_light.input().on_flip_shift(value == 1, key_id::caps_lock);
        break;
    }
    const int mode_before = mode();
    const int profile_before = current_profile();
    table_keyboard_c::on_hid_report(bytes);
    if (current_profile() == profile_before && mode() != mode_before)
        m_light.apply();
}

void kaldor_keyboard_c::on_knob(quint8 direction, bool is_for_brightness)
{
    constexpr int gathering_time = 50; // ms
    if (!is_for_brightness && (direction == 1 || direction == 0xFF))
        m_light.input().on_step_event(direction == 1 ? 2 : -2);
    if (!is_for_brightness || !shows_common_effect())
        return;
    const int step = m_model.form.size == keyboard_size::full ? 5 : 65; // the small one has keys for it
    m_turned += direction == 1 ? step : -step;
    if (!m_knob_timer.isActive())
        m_knob_timer.start(real_ms(gathering_time));
}

void kaldor_keyboard_c::change_common_brightness()
{
    m_light.input().change_brightness(std::exchange(m_turned, 0));
    if (m_model.form.size != keyboard_size::full && shows_common_effect())
        m_worker.run(set_features({light_report(true, m_is_dark)}));
}

// --- who lights the keys ---

// In this mode the keyboard shows the effects that go across devices, in the brightness of all devices.
bool kaldor_keyboard_c::shows_common_effect()
{
    return has_colors() && m_light.effects() && mode() == orva;
}

QByteArray kaldor_keyboard_c::light_report(bool is_by_suite, bool is_dark)
{
    const quint8 level = !has_colors() ? 0
        : m_light.effects()            ? step_of(m_light.effects()->brightness())
                                       : light_value(m_model.light.level_at);
    const char report[] = {19, 8, is_by_suite, 0, is_dark, char(level), 0, 0};
    return QByteArray(report, sizeof report);
}

light_rules kaldor_keyboard_c::make_light_rules()
{
    const bool is_small = m_model.form.size != keyboard_size::full;
    return {
        .product_type = !has_colors() ? 0
            : is_small                ? product::kaldor_tkl_pro
                                      : product::kaldor_100_orva,
        .plan = [this](orva_device_base_c &) { return plan(); },
        .streams = {m_leds.stream(
            [this](const auto &zones) { return has_colors() ? colored_frame(zones) : white_frame(zones); })},
        .outlasts_profile = [this] { return m_shown_mode == orva && mode() == orva; },
    };
}

light_plan kaldor_keyboard_c::plan()
{
    m_shown_mode = mode();
    if (m_is_dark)
        return {.announcement = light_report(true, true)};
    m_lit_keys.describe(m_light.face(), describe_keys());
    m_light.face().set_effect({.mode = mode(), .speed = light_value(speed_at)});

    const QList<int> own_modes = has_colors() ? QList<int>{fully_lit, color_wave}
                                              : QList<int>{fully_lit, color_breathing, color_heartbeat, fade};
    const bool is_by_suite = m_light.effects() && !own_modes.contains(mode());
    light_plan plan = {
        .is_by_suite = is_by_suite, .takes_frames = is_by_suite, .announcement = light_report(is_by_suite)};
    if (mode() == custom)
        plan.zones = m_lit_keys.zones();
    if (has_colors()) {
        plan.common_state = light_value(common_state_at);
        write_log(QString("Kaldor orva start effect = %1").arg(mode()), false);
    }
    return plan;
}

lit_keys::description kaldor_keyboard_c::describe_keys()
{
    constexpr int frame_at = 5; // the record holds a whole frame
    const bool is_small = m_model.form.size != keyboard_size::full;
    lit_keys::description keys = {
        .grid = {is_small ? 20 : key_grid_size.width(), key_grid_size.height()},
        .cells = cells_of(m_model.layout(m_region)),
        .zones = m_key_colors[current_profile()].value(0),
        .gradients = m_key_gradients[current_profile()],
    };
    if (mode() == orva) // these effects count the keys of all countries
        for (const auto &[key, cell] : all_key_cells().toStdMap())
            if (!is_small || cell.x() > 0)
                keys.cells[key] = cell;

    for (const int key : keys.cells.keys()) {
        const int at = kaldor_leds::red_position(key, m_model.form.size);
        const auto part = [&](int channel) {
            return light_value(frame_at + at + channel * kaldor_leds::channel_step);
        };
        if (at > 0)
            keys.colors[key] = has_colors() ? QColor(part(0), part(1), part(2)) : QColor(101, 195, 247);
    }
    for (const int key : has_colors() ? QList<int>{1, 3, 7, 11, 38, 41} : QList<int>{1})
        if (keys.colors.contains(key) && !(is_small && key == 41))
            keys.theme.append(keys.colors[key]);
    return keys;
}

// --- frames ---

QByteArray kaldor_keyboard_c::colored_frame(const orva_device_base_c::zone_map &zones)
{
    const int brightness = mode() == orva ? 255 : brightness_of(light_value(m_model.light.level_at));
    const auto keys = m_lit_keys.keys_in(zones, brightness);
    QMap<int, QColor> lights;
    for (auto key = keys.begin(); key != keys.end(); ++key)
        lights[key.key()] = get_light(*key);
    return kaldor_leds::make_frame(lights, m_model.form.size);
}

// Each of its two pieces begins with its number.
QByteArray kaldor_keyboard_c::white_frame(const orva_device_base_c::zone_map &zones)
{
    constexpr int highest_level = 9;
    QByteArray frame(128, 0);
    frame[0] = 1;
    frame[64] = 2;
    const bool is_dimmed = mode() == snake || mode() == custom || mode() == ripple;
    const int level =
        is_dimmed ? std::min<int>(light_value(m_model.light.level_at), highest_level) : highest_level;
    const auto keys = m_lit_keys.keys_in(zones, 255 * level / highest_level);
    for (auto key = keys.begin(); key != keys.end(); ++key)
        if (const int at = kaldor_leds::white_position(key.key()); at > 0)
            frame[at] = char(to_color(key->color).alpha());
    return frame;
}

// --- the computer's state ---

// With the display the keyboard goes dark.
void kaldor_keyboard_c::on_os_power_status(int state)
{
    enum { off = 0, dimmed = 2 };
    if (state == dimmed || std::exchange(m_is_dark, state == off) == (state == off) || !is_ready())
        return;
    if (!m_is_dark)
        m_worker.run(set_features({light_report(true)}));
    m_light.apply();
}

void kaldor_keyboard_c::activate_driver_status(bool active)
{
    if (!active) {
        m_light.pause();
        m_worker.run(set_features({light_report(false)}));
    }
    table_keyboard_c::activate_driver_status(active);
    if (active && !is_busy())
        m_light.restore();
}

QVector<QByteArray> kaldor_keyboard_c::farewell_reports()
{
    QVector<QByteArray> reports = table_keyboard_c::farewell_reports();
    if (m_shown_mode >= 0)
        reports.prepend(light_report(false));
    return reports;
}
