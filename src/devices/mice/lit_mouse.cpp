#include "devices/mice/lit_mouse.h"

#include "contracts/monitor_kernel.h"
#include "foundation/log.h"

namespace
{
constexpr int engine_mode = 9; // the spatial effects, which go across devices
constexpr int frame_poll = 15; // ms
const QByteArray lights_itself("\x0E\6\0\0\0\xFF", 6);

// A frame waits for the mouse to take it. One that stays busy has it all the same.
bool send_frame(device_link &device, const QByteArray &frame, report_rules rules)
{
    rules.status_delay = frame_poll;
    return device.set_feature(frame, rules) != report_failed;
}
} // namespace

lit_mouse_c::lit_mouse_c(const mouse_model &model, const button_numbers &buttons)
    : block_mouse_c(model)
    , m_input(
          *static_cast<monitor_device_i *>(this), [this] { return current_profile(); }, buttons)
    , m_light(*static_cast<monitor_device_i *>(this), model.light.type ? model.light.type : model.type,
          [this](const auto &frame) { show_frame(frame); })
    , m_frames(m_worker,
          {.send = [rules = model.rules](device_link &device,
                       const QByteArray &frame) { return send_frame(device, frame, rules); },
              .on_failure = [this] { on_frame_failed(); }})
{
    m_frames.pause();
    add_leds();
}

void *lit_mouse_c::query_interface(const guid &id)
{
    if (id == orva_device_i::iid)
        return static_cast<orva_device_i *>(&m_light);
    if (id == orva_device_listener_i::iid)
        return static_cast<orva_device_listener_i *>(&m_input);
    return block_mouse_c::query_interface(id);
}

void lit_mouse_c::add_leds()
{
    static const struct {
        int mode;
        int effect;
    } effects[] = {{1, 0x0514}, {2, 0x0314}, {3, 0x0214}, {4, 0x0414}, {6, 0x0814}, {7, 0x0A14}, {8, 0x0714},
        {engine_mode, 0x0114}, {10, 0x0614}};
    for (const auto &[mode, effect] : effects)
        m_light.set_mode_effect_id(mode, effect);

    const QList<QByteArray> rows = QByteArray(m_model.light.leds).split('/');
    m_light.build_key_layout(-1, rows[0].size(), rows.size());
    for (int row = 0; row < rows.size(); ++row)
        for (int column = 0; column < rows[row].size(); ++column) {
            const char letter = rows[row][column];
            const bool is_led = letter < 'a';
            m_light.cell(-1, column, row)->enabled = is_led;
            m_places.append({column, row, letter - (is_led ? 'A' : 'a'), is_led});
        }
    const auto leds =
        std::count_if(m_places.begin(), m_places.end(), [](const place &at) { return at.is_led; });
    m_light.set_counts(int(leds), rows.size() > 1 ? 4 : 3);
}

orva_effect_controller_i *lit_mouse_c::effects()
{
    return kernel() ? kernel()->effect_controller() : nullptr;
}

int lit_mouse_c::light_mode() const
{
    const int mode = setting(m_model.light.mode_at);
    return mode == m_model.light.old_engine_mode ? engine_mode : mode;
}

quint8 lit_mouse_c::light_value(int at) const
{
    return m_model.light.record_size ? quint8(m_lights[current_profile()][at]) : setting(at);
}

bool lit_mouse_c::is_lit_by_suite() const
{
    const int mode = light_mode();
    return mode > 31 || !(m_model.light.own_modes >> mode & 1);
}

bool lit_mouse_c::wants_frames() const
{
    return m_model.light.streams_all_modes ? is_lit_by_suite()
                                           : setting(m_model.light.mode_at) == engine_mode;
}

QByteArray lit_mouse_c::control_report(bool by_suite) const
{
    const bool is_suite_there = by_suite || !m_model.light.record_size;
    const char report[] = {14, 6, is_suite_there, by_suite, 0, char(0xFF)};
    return QByteArray(report, sizeof report);
}

// What the effects read when they start.
void lit_mouse_c::describe_effect()
{
    const auto &light = m_model.light;
    const auto color_of = [](const QByteArray &record, int at) {
        return QColor(
            quint8(record[at + 1]), quint8(record[at + 2]), quint8(record[at + 3]), quint8(record[at]));
    };
    constexpr int speeds[] = {5, 3, 7, 11};
    const int speed = setting(light.speed_at);
    m_light.set_effect({.mode = light_mode(),
        .speed = !light.has_speed_steps ? speed
            : speed < 4                 ? speeds[speed]
                                        : speeds[0],
        .brightness = light_value(light.brightness_at)});

    const QByteArray &settings = m_settings[current_profile()];
    QVector<QColor> colors(m_light.led_count());
    for (int led = 0; led < colors.size(); ++led) {
        colors[led] = color_of(settings, light.colors_at + led * light.color_step);
        colors[led].setAlpha(255);
    }
    m_light.set_colors(colors);
    for (const place &at : m_places)
        m_light.cell(-1, at.column, at.row)->color =
            to_image(light.record_size ? color_of(m_lights[current_profile()], at.led * light.color_step)
                                       : color_of(settings, light.colors_at + at.led * light.color_step));
}

void lit_mouse_c::apply_lighting()
{
    const quint8 state = light_value(m_model.light.state_at);
    m_is_lit = true;
    describe_effect();
    if (effects()) {
        effects()->set_enabled(state >> 7);
        effects()->set_value(state & 0x7F);
        if (!is_lit_by_suite())
            effects()->stop_effect(&m_light);
    }
    m_is_lit_anew = true;
    if (wants_frames())
        m_frames.resume();
    else
        m_frames.pause();
    m_worker.run([report = control_report(is_lit_by_suite())](
                     device_link &device) { return device.set_feature(report) == report_done; },
        [this](bool is_done) {
            if (is_done && is_lit_by_suite() && effects())
                effects()->start_effect(&m_light);
        });
}

// The colours of the LEDs, as an effect has computed them. They reach the mouse while its mode asks for them.
void lit_mouse_c::show_frame(const orva_device_base_c::zone_map &zones)
{
    if (is_busy() || !wants_frames())
        return;
    const auto &light = m_model.light;
    QByteArray frame(light.frame_size, 0);
    frame[0] = char(light.frame_report);
    frame[1] = char(light.frame_size);
    for (const zone_grid &grid : zones)
        for (const place &at : m_places) {
            if (!at.is_led || at.column >= grid.size() || at.row >= grid[at.column].size())
                continue;
            const QColor color = get_light(grid[at.column][at.row]);
            const int led = light.from_behind ? m_light.led_count() - 1 - at.led : at.led;
            const char parts[] = {char(color.red()), char(color.green()), char(color.blue())};
            frame.replace(2 + light.frame_step * led, 3, parts, 3);
        }
    m_frames.show(frame, std::exchange(m_is_lit_anew, false));
}

void lit_mouse_c::on_frame_failed()
{
    write_log("post_custom_event(this, CE_CHILD_THREAD_CMD_FAIL, 0)");
    apply_lighting();
    if (m_model.light.is_strict)
        m_frames.pause();
}

// A record 15 with a 2 in front belongs to the programs alone.
device_record_list lit_mouse_c::device_records()
{
    device_record_list records;
    for (const device_record &record : block_mouse_c::device_records())
        if (record.block.report != 15 || record.bytes[2] != char(2))
            records.push_back(record);
    return records;
}

void lit_mouse_c::on_buttons_changed(quint16 pressed, const flip_shift_key &keys)
{
    const quint16 changed = pressed ^ std::exchange(m_pressed, pressed);
    for (int button = 0; button < 16; ++button)
        if ((changed >> button & 1) && keys.is_one(button)) {
            m_input.on_flip_shift(pressed >> button & 1, keys.side(button));
            return;
        }
}

// --- when it is time for it ---

void lit_mouse_c::after_read_device_info()
{
    block_mouse_c::after_read_device_info();
    apply_lighting();
}

void lit_mouse_c::on_profile_id_changed(int profile, bool from_device)
{
    block_mouse_c::on_profile_id_changed(profile, from_device);
    apply_lighting();
}

void lit_mouse_c::after_driver_reset()
{
    block_mouse_c::after_driver_reset();
    apply_lighting();
}

// When the session ends nobody may be left to say farewell. After the computer has slept the mouse lights
// itself, whatever it was told before.
void lit_mouse_c::activate_driver_status(bool active)
{
    if (!active) {
        m_frames.pause();
        m_worker.run([](device_link &device) { device.set_feature(lights_itself); });
    }
    block_mouse_c::activate_driver_status(active);
    if (active && m_is_lit)
        apply_lighting();
}

// With the effects of the suite, another DPI stage shows in a colour of its own for a moment.
bool lit_mouse_c::set_dpi_stage(int stage)
{
    static const QColor colors[] = {{1, 90, 254}, {34, 255, 0}, {253, 252, 1}, {255, 98, 1}, {254, 0, 0}};
    constexpr int flash = 6;
    constexpr int speed = 5;
    if (!block_mouse_c::set_dpi_stage(stage))
        return false;
    if (setting(m_model.light.mode_at) == engine_mode && effects())
        effects()->send_effect_event(&m_light, flash, &colors[stage], speed, 0);
    return true;
}

// --- the end: the mouse lights itself again ---

void lit_mouse_c::stop_filter_thread()
{
    if (effects())
        effects()->stop_effect(&m_light);
    block_mouse_c::stop_filter_thread();
}

QVector<QByteArray> lit_mouse_c::farewell_reports()
{
    return QVector<QByteArray>{lights_itself} + block_mouse_c::farewell_reports();
}
