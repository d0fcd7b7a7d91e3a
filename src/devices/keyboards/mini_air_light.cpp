#include "devices/keyboards/mini_air_light.h"

#include "contracts/effect_setting.h"
#include "contracts/ipc.h"
#include "devices/keyboards/brightness_steps.h"
#include "devices/keyboards/mini_air_commands.h"
#include "foundation/log.h"
#include "foundation/product_types.h"
#include "platform/clock.h"

#include <QDebug>

using namespace mini_air;
using namespace page_effect;

namespace
{
// A frame that fails is followed by the next one.
auto sender_to(zone to)
{
    return [to](device_link &device, const QByteArray &frame) {
        constexpr int rest = 15;
        if (send_frame(device, to, frame))
            device.pause(rest);
        else
            qDebug().nospace() << "Write_led" << int(to) << "_thread_failed";
        return true;
    };
}

quint8 next_level(quint8 level, bool is_up)
{
    static constexpr quint8 levels[] = {0, 6, 10, 15, 20, 25, 30, 35, 40, 55, highest_level};
    const auto index = is_up ? std::ranges::upper_bound(levels, level) - levels
                             : std::ranges::lower_bound(levels, level) - levels - 1;
    return levels[std::clamp<int>(int(index), 0, std::size(levels) - 1)];
}

int common_brightness_step(int brightness, bool is_up)
{
    static constexpr int steps[] = {0, 30, 55, 80, 105, 130, 155, 180, 205, 230, 255};
    constexpr int last = std::size(steps) - 1;
    const int now = std::min(int(std::ranges::lower_bound(steps, brightness) - steps), last);
    return steps[std::clamp(now + (is_up ? 1 : -1), 0, last)] - steps[now];
}
} // namespace

mini_air_light::mini_air_light(
    monitor_device_c &device, mini_air_records &records, std::function<bool()> is_linked)
    : device_face(&device)
    , m_device(device)
    , m_records(records)
    , m_is_linked(std::move(is_linked))
    , m_strip(device.worker(), {.gap = 50, .send = sender_to(strip_zone)})
    , m_light(device,
          {.plan = [this](orva_device_base_c &) { return plan(); },
              .streams = {{.compose = [this](const auto &zones) { return compose(zones); },
                  .send = sender_to(key_zone),
                  .repeats = true}}})
    , m_colors(led_count, Qt::black)
{
    offer_key_effects(m_light.face());
    m_light.face().set_counts(led_count, 3);
    m_light.input().on_brightness = [this](int brightness) { on_common_brightness(brightness); };

    m_strip.pause();
    m_repeat.callOnTimeout([this] { refresh(); });
    m_gathering.setSingleShot(true);
    m_gathering.callOnTimeout([this] { tell_brightness(); });
    QObject::connect(&device, &monitor_device_c::apply_started, &m_repeat, [this] { pause(); });
    QObject::connect(&device, &monitor_device_c::leaving, &m_repeat, [this] { pause(); });
}

void mini_air_light::pause()
{
    m_light.pause();
    m_strip.pause();
    m_repeat.stop();
}

void mini_air_light::on_os_power_status(int state)
{
    enum { display_off = 0, dimmed = 2 };
    if (state != dimmed && std::exchange(m_is_display_off, state == display_off) != (state == display_off))
        restore();
}

// Without the computer the keyboard has only this one of the effects that come in frames.
device_worker::job mini_air_light::farewell() const
{
    const bool keeps_effect =
        !QVector<int>{off, snake, color_breathing, color_heartbeat, orva, custom, fade, ripple}.contains(
            effect());
    return [=, profile = m_device.current_profile(), speed = value(speed_at)](device_link &device) {
        if (!keeps_effect)
            send_effect(device, profile, orva, speed - 1);
    };
}

// --- what the user does on the keyboard ---

void mini_air_light::set_value(backlight_place at, quint8 value)
{
    m_records.m_tables[backlight][m_device.current_profile()][at] = char(value);
}

void mini_air_light::tell_gui(int command)
{
    m_device.send_to_gui(command, write_all(m_records.m_tables[backlight][m_device.current_profile()]));
}

void mini_air_light::step_effect(bool is_forward)
{
    static const QVector<quint8> ring = {
        off, fully_lit, color_heartbeat, color_breathing, fade, ripple, custom, orva, color_wave, snake};
    const int place = ring.indexOf(quint8(effect()));
    take_effect(
        place < 0 ? quint8(effect()) : ring[(place + (is_forward ? 1 : ring.size() - 1)) % ring.size()],
        value(theme_at));
}

void mini_air_light::take_effect(quint8 effect, quint8 theme)
{
    set_value(effect_at, effect);
    set_value(theme_at, theme);
    tell_gui(MSC_GET_BACK_EFFECT);
    m_light.apply();
}

void mini_air_light::take_preset_color(quint8 number)
{
    static const QVector<QColor> presets = {Qt::white, Qt::red, {255, 101, 0}, {255, 175, 0}, {50, 205, 50},
        Qt::green, Qt::cyan, Qt::blue, {128, 0, 255}, Qt::magenta};
    constexpr int color_count = 107;
    const QColor color = presets.value(number - 1);
    if (!color.isValid())
        return;
    const int profile = m_device.current_profile();
    QMap<int, QColor> colors;
    for (int key = 1; key <= key_id::last_numbered; ++key)
        colors[key] = color;
    m_records.set_colors(profile, colors);
    m_records.m_tables[backlight][profile].replace(colors_at, 3 * color_count,
        to_bytes({color.red(), color.green(), color.blue()}).repeated(color_count));
    set_value(theme_at, number);
    tell_gui(MSC_GET_BACK_COLOR);
    m_device.worker().run(keep_own_colors());
    show_strip();
}

void mini_air_light::send_key_colors()
{
    show_strip();
    m_device.worker().run([profile = m_device.current_profile(), keys = to_wire(m_colors)](
                              device_link &device) { send_own_colors(device, key_zone, profile, keys); });
}

// The keyboard changes its own level by itself. The effect across all devices has one for all of them.
void mini_air_light::step_brightness(bool is_up)
{
    if (effect() != orva)
        set_value(level_at, next_level(value(level_at), is_up));
    else if (m_light.effects())
        m_brightness_step = common_brightness_step(m_light.effects()->brightness(), is_up);
    gather_brightness();
}

void mini_air_light::take_brightness(quint8 level, bool is_up)
{
    constexpr int step = 30;
    if (effect() != orva)
        set_value(level_at, level);
    else
        m_brightness_step = is_up ? step : -step;
    gather_brightness();
}

void mini_air_light::gather_brightness()
{
    constexpr int gathering_time = 50; // ms
    if (!m_gathering.isActive())
        m_gathering.start(real_ms(gathering_time));
}

void mini_air_light::tell_brightness()
{
    if (effect() == orva)
        m_light.input().change_brightness(std::exchange(m_brightness_step, 0));
    else
        tell_gui(MSC_GET_BACK_LIGHT);
}

// Frames of the common effect come dimmed already: the keyboard must not dim them again.
void mini_air_light::on_common_brightness(int brightness)
{
    constexpr int least_gap = 5000; // ms
    if (!m_device.is_ready() || effect() != orva || brightness == value(common_level_at)
        || (m_level_sent_at && now_ms() - *m_level_sent_at <= least_gap))
        return;
    m_level_sent_at = now_ms();
    set_value(common_level_at, quint8(brightness));
    m_device.worker().run([profile = m_device.current_profile()](device_link &device) {
        device.pause(short_pause);
        order(device, set_level, to_bytes({profile + 1, highest_level}));
    });
}

// --- effects and frames ---

light_plan mini_air_light::plan()
{
    constexpr int repeat_period = 6000; // ms
    pause();
    if (m_is_display_off || !m_is_linked())
        return {};
    write_log(QString("Kaldor2_mini_air:illumination_check, effect_type= %1").arg(effect()));
    const lit_keys::description keys = describe_keys();
    m_lit_keys.describe(m_light.face(), keys);
    QVector<QColor> second_row;
    for (int key = 45; key <= 59; ++key)
        second_row.append(keys.colors[key]);
    m_light.face().set_colors(second_row);
    m_light.face().set_product_type(
        m_records.m_region == japan ? product::kaldor2_mini_air : product::kaldor2_mini);
    m_light.face().set_effect({.mode = effect(), .speed = value(speed_at)});

    const bool is_still = effect() == off || effect() == fully_lit;
    const bool is_by_suite = !is_still && effect() != color_wave && m_light.effects();
    if (is_still)
        m_repeat.start(real_ms(repeat_period));
    return {.is_by_suite = is_by_suite,
        .takes_frames = is_by_suite,
        .common_state = value(theme_at),
        .zones = effect() == custom ? m_lit_keys.zones() : QVector<int>(),
        .hand_over = [this, announce = announce_effect(), type = m_device.product_type(),
                         is_first = !std::exchange(m_has_started, true)](device_link &device) {
            announce(device);
            if (is_first) {
                log_product(type, "Kaldor2_mini_air:Prepare start %1 LED thread.");
                start_frames(device);
            }
            device.tell([this] {
                m_strip.resume();
                show_strip();
            });
            return true;
        }};
}

lit_keys::description mini_air_light::describe_keys() const
{
    const int profile = m_device.current_profile();
    lit_keys::description keys = {.grid = {17, 5},
        .cells = cells(effect() == orva ? 0 : m_records.m_region),
        .zones = m_records.m_key_colors[profile].value(0),
        .gradients = m_records.m_key_gradients[profile]};
    if (effect() != orva) // that one counts the keys of all countries
        for (const key_layout present = layout(m_records.m_region); const int key : keys.cells.keys())
            if (!present.find(key))
                keys.cells.remove(key);

    const QByteArray &record = m_records.m_tables[backlight][profile];
    for (const auto &[key, at] : color_places().toStdMap())
        keys.colors[key] = QColor(quint8(record[at]), quint8(record[at + 1]), quint8(record[at + 2]));
    for (const int key : {1, 24, 27, 30, 33, 36})
        keys.theme.append(keys.colors[key]);
    return keys;
}

device_worker::job mini_air_light::announce_effect()
{
    const int profile = m_device.current_profile(), mode = effect(), speed = value(speed_at);
    if (mode == fully_lit)
        return [=, keep_colors = keep_own_colors()](device_link &device) {
            send_effect(device, profile, mode, speed);
            device.pause(short_pause);
            order(device, use_own_colors, to_bytes({1}));
            device.pause(short_pause);
            keep_colors(device);
        };
    return [=](device_link &device) {
        if (mode == off) {
            start_frames(device);
            send_black_frames(device);
        }
        send_effect(device, profile, mode, speed);
        device.pause(long_pause);
    };
}

// The keyboard dims them by its level.
device_worker::job mini_air_light::keep_own_colors()
{
    const int profile = m_device.current_profile();
    m_colors.fill(Qt::black);
    for (const kaldor_led_setting_t key : m_records.m_key_colors[profile].value(-1))
        if (const int led = led_of_key(int(key.key), m_records.m_region); led >= 0)
            m_colors[led] = QColor(key.red, key.green, key.blue);
    return [profile, keys = to_wire(m_colors), strip = to_wire(strip_colors())](device_link &device) {
        send_own_colors(device, key_zone, profile, keys);
        device.pause(short_pause);
        send_own_colors(device, strip_zone, profile, strip);
        device.pause(short_pause);
    };
}

// The keyboard dims frames, too; so they have their full strength from a third of the brightness on.
QByteArray mini_air_light::compose(const orva_device_base_c::zone_map &zones)
{
    if (!m_is_linked())
        return {};
    const int strength = effect() == orva ? 255 : 3 * kaldor2_levels.brightness(value(level_at));
    const key_cells by_key = cells(m_records.m_region);
    for (const zone_grid &grid : zones)
        for (auto key = by_key.begin(); key != by_key.end(); ++key) {
            lighting_effect_t cell = grid.value(key->x()).value(key->y());
            if (effect() == orva && !cell.enabled) // it does not know two keys of the Japanese keyboard
                cell = grid.value(key->x() - 1).value(key->y());
            const int led = led_of_key(key.key(), m_records.m_region);
            if (!cell.enabled || led < 0)
                continue;
            QColor color = to_color(cell.color);
            color.setAlpha(std::min(color.alpha() * strength / 255, 255));
            cell.color = to_image(color);
            m_colors[led] = get_light(cell);
        }
    show_strip();
    return to_wire(m_colors);
}

smart_key_panel::rules mini_air_light::rules_of_smart_keys()
{
    return {.function_keys = [this](int profile) { return m_records.m_tables[function_keys][profile]; },
        .on_change = [this] { show_strip(); },
        .on_profile_color =
            [this](int profile, const QColor &color) {
                QByteArray &record = m_records.m_tables[smart_slots][profile];
                record = m_smart_keys.with_profile_color(record, profile, color);
                show_strip();
            },
        .always_bound = {SKF_PROFILE1, SKF_PROFILE2, SKF_PROFILE3, SKF_PROFILE4, SKF_PROFILE5, SKF_VOLUME_UP,
            SKF_VOLUME_DOWN, SKF_MUTE_VOL, SKF_PREV_TRACK, SKF_PLAY_PAUSE, SKF_NEXT_TRACK, SKF_MOUSE_BATTERY,
            SKF_HEADSET_BATTERY}};
}

QVector<QColor> mini_air_light::strip_colors() const
{
    QVector<QColor> colors(strip_led_count, Qt::black);
    for (auto slot = keys_of_strip().begin(); slot != keys_of_strip().end(); ++slot)
        colors[slot.key()] = m_colors[led_of_key(*slot, m_records.m_region)];
    return colors;
}

void mini_air_light::show_strip()
{
    if (effect() == off || effect() == color_wave || m_is_display_off || m_device.is_busy() || !m_is_linked())
        return;
    QVector<QColor> colors = strip_colors();
    const QVector<smart_key_panel::light> smart = m_smart_keys.lights();
    if (keydeck_mgr_i *manager = m_smart_keys.manager())
        colors[profile_slot] = manager->get_function_color(SKF_PROFILE1 + m_device.current_profile());
    for (int slot = 0; slot < smart.size(); ++slot)
        if (smart[slot].is_active)
            colors[slot] = smart[slot].color;
    m_strip.show(to_wire(colors), true);
}

void mini_air_light::refresh()
{
    if (effect() != off)
        show_strip();
    else if (m_is_linked() && !m_device.is_busy())
        m_device.worker().run(send_black_frames);
}
