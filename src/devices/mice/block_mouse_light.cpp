#include "devices/mice/block_mouse_light.h"

#include "devices/base/monitor_device.h"

namespace
{
constexpr int engine_mode = 9; // the spatial effects, which go across devices

// A frame waits for the mouse to take it. A mouse that stays busy has taken it all the same.
bool send_frame(device_link &device, const QByteArray &frame, report_rules rules)
{
    rules.status_delay = 15;
    return device.set_feature(frame, rules) != report_failed;
}

QColor color_of(const QByteArray &record, int at)
{
    return QColor(quint8(record[at + 1]), quint8(record[at + 2]), quint8(record[at + 3]), quint8(record[at]));
}
} // namespace

block_mouse_light::block_mouse_light(monitor_device_c &device, const mouse_model &model,
    const mouse_records &records, const button_numbers &buttons, const commands &own)
    : m_device(device)
    , m_layout(model.light)
    , m_records(records)
    , m_light(device, make_rules(model, buttons, own))
{
    add_leds();
}

light_rules block_mouse_light::make_rules(
    const mouse_model &model, const button_numbers &buttons, const commands &own)
{
    const auto hand_over = [&model](device_link &device, bool is_by_suite) {
        const bool is_suite_there = is_by_suite || !model.light.record_size;
        const char report[] = {14, 6, is_suite_there, is_by_suite, 0, char(0xFF)};
        const bool has_heard = device.set_feature(QByteArray(report, sizeof report)) == report_done;
        if (has_heard || !is_by_suite)
            model.log_step(QString("void %1::illumination_check() ") + (is_by_suite ? "start" : "stop"));
        return has_heard;
    };
    const light_rules::stream leds = {
        .compose = [this](const auto &zones) { return compose(zones); },
        .rest = model.light.frame_gap,
        .send =
            [&model, send = own.send](device_link &device, const QByteArray &frame) {
                if (send)
                    send(device, frame.mid(2));
                return send || send_frame(device, frame, model.rules);
            },
    };
    return {.product_type = model.light.type,
        .buttons = buttons,
        .plan = [this](orva_device_base_c &) { return plan(); },
        .hand_over = own.send ? own.hand_over : hand_over,
        .streams = {leds},
        .waits_after_failure = model.light.is_strict};
}

void block_mouse_light::add_leds()
{
    constexpr std::pair<int, int> effects[] = {{1, 0x0514}, {2, 0x0314}, {3, 0x0214}, {4, 0x0414},
        {6, 0x0814}, {7, 0x0A14}, {8, 0x0714}, {engine_mode, 0x0114}, {10, 0x0614}};
    orva_device_base_c &face = m_light.face();
    for (const auto &[mode, effect] : effects)
        face.set_mode_effect_id(mode, effect);

    const QList<QByteArray> rows = QByteArray(m_layout.leds).split('/');
    face.build_key_layout(-1, rows[0].size(), rows.size());
    for (int row = 0; row < rows.size(); ++row)
        for (int column = 0; column < rows[row].size(); ++column) {
            const char letter = rows[row][column];
            const bool is_led = letter < 'a';
            face.cell(-1, column, row)->enabled = is_led;
            m_places.append({column, row, letter - (is_led ? 'A' : 'a'), is_led});
        }
    face.set_counts(int(std::ranges::count_if(m_places, &place::is_led)), rows.size() > 2 ? 4 : 3);
}

quint8 block_mouse_light::setting(int at) const
{
    return quint8(m_records.m_settings[m_device.current_profile()][at]);
}

quint8 block_mouse_light::light_value(int at) const
{
    return m_layout.record_size ? quint8(m_records.m_lights[m_device.current_profile()][at]) : setting(at);
}

light_plan block_mouse_light::plan()
{
    const int stored = setting(m_layout.mode_at);
    const int mode = stored == m_layout.old_engine_mode ? engine_mode : stored;
    const bool is_by_suite = mode > 31 || !(m_layout.own_modes >> mode & 1);
    describe_effect(mode);
    return {.is_by_suite = is_by_suite,
        .takes_frames = m_layout.streams_all_modes ? is_by_suite : stored == engine_mode,
        .common_state = m_layout.state_at ? light_value(m_layout.state_at) : quint8(0x80)};
}

void block_mouse_light::describe_effect(int mode)
{
    constexpr int speeds[] = {5, 3, 7, 11};
    const int speed = setting(m_layout.speed_at);
    orva_device_base_c &face = m_light.face();
    face.set_effect({.mode = mode,
        .speed = m_layout.has_speed_steps ? speeds[speed < 4 ? speed : 0] : speed,
        .brightness = light_value(m_layout.brightness_at)});

    const int profile = m_device.current_profile();
    const QByteArray &settings = m_records.m_settings[profile];
    QVector<QColor> colors(face.led_count());
    for (int led = 0; led < colors.size(); ++led) {
        colors[led] = color_of(settings, m_layout.colors_at + led * m_layout.color_step);
        colors[led].setAlpha(255);
    }
    face.set_colors(colors);
    for (const place &at : m_places) {
        QColor color = m_layout.record_size
            ? color_of(m_records.m_lights[profile], at.led * m_layout.color_step)
            : color_of(settings, m_layout.colors_at + at.led * m_layout.color_step);
        if (!m_layout.has_intensity)
            color.setAlpha(light_value(m_layout.brightness_at));
        face.cell(-1, at.column, at.row)->color = to_image(color);
    }
}

QByteArray block_mouse_light::compose(const orva_device_base_c::zone_map &zones)
{
    QByteArray frame(m_layout.frame_size, char(m_layout.frame_filler));
    frame[0] = char(m_layout.frame_report);
    frame[1] = char(m_layout.frame_size);
    for (const zone_grid &grid : zones)
        for (const place &at : m_places) {
            if (!at.is_led)
                continue;
            const bool is_told = at.column < grid.size() && at.row < grid[at.column].size();
            const QColor color = is_told ? get_light(grid[at.column][at.row]) : Qt::black;
            const int led = m_layout.from_behind ? m_light.face().led_count() - 1 - at.led : at.led;
            const char parts[] = {char(color.red()), char(color.green()), char(color.blue())};
            frame.replace(2 + m_layout.frame_step * led, 3, parts, 3);
        }
    return frame;
}

void block_mouse_light::hand_back()
{
    m_light.pause();
    m_device.worker().run(set_features({lights_itself()}));
}

void block_mouse_light::stop_effect()
{
    if (m_light.effects())
        m_light.effects()->stop_effect(&m_light.face());
}

void block_mouse_light::on_dpi_stage(int stage)
{
    if (setting(m_layout.mode_at) != engine_mode)
        return;
    const QRgb own = m_layout.stage_colors.at(stage);
    own ? m_light.flash(own) : m_light.flash_dpi_stage(stage);
}

void block_mouse_light::on_buttons_changed(quint16 pressed, const flip_shift_key &keys)
{
    const quint16 changed = pressed ^ std::exchange(m_pressed, pressed);
    for (int button = 0; button < 16; ++button)
        if ((changed >> button & 1) && keys.is_one(button))
            return on_flip_shift(pressed >> button & 1, keys.side(button));
}
