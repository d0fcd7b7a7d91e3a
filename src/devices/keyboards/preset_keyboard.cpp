#include "devices/keyboards/preset_keyboard.h"

#include "devices/keyboards/frame_report.h"

preset_keyboard_c::preset_keyboard_c(const keyboard_model &model, frame_sender send)
    : table_keyboard_c(model)
    , m_presets(model.presets)
    , m_lights(m_presets.style, m_presets.lights, [this] { show_keys(); })
    , m_frames(m_worker, {.gap = frame_report_gap, .send = std::move(send)})
{
    const auto pause = [this] {
        stop_effects();
        m_frames.pause();
    };
    connect(this, &monitor_device_c::apply_started, this, pause);
    connect(this, &monitor_device_c::leaving, this, pause);
    for (const auto change : {&monitor_device_c::apply_finished, &monitor_device_c::reset_finished,
             &monitor_device_c::profile_switched})
        connect(this, change, this, &preset_keyboard_c::apply_light);
}

void preset_keyboard_c::after_read_device_info()
{
    table_keyboard_c::after_read_device_info();
    log_product(product_type(), m_model.steps.lighting);
    apply_light();
}

// After the computer has slept, the keyboard may light itself again.
void preset_keyboard_c::activate_driver_status(bool active)
{
    table_keyboard_c::activate_driver_status(active);
    if (active && !is_busy())
        apply_light();
}

// Without this a keyboard would keep its last frame when the suite ends.
QVector<QByteArray> preset_keyboard_c::farewell_reports()
{
    QVector<QByteArray> reports = table_keyboard_c::farewell_reports();
    if (m_is_painting)
        reports.prepend(light_owner_report(false));
    return reports;
}

void preset_keyboard_c::on_hid_report(const QByteArray &bytes)
{
    constexpr int recording = 0x04;
    enum recording_step { begun = 1, done = 3, cancelled = 4 };
    const function_report report{bytes, 0};
    table_keyboard_c::on_hid_report(bytes);
    if (bytes.size() != 5 || !m_is_painting)
        return;
    if (report.function() != recording || !is_custom())
        on_light_input(report);
    else if (report.state() == begun || report.state() == done || report.state() == cancelled)
        m_reactions.set_recording(report.state() == begun);
}

bool preset_keyboard_c::is_by_suite()
{
    return is_custom() ? m_presets.has_custom_keys
                       : m_presets.by_suite.contains(light_value(m_presets.effect_at));
}

void preset_keyboard_c::apply_light()
{
    if (!is_ready())
        return;
    stop_effects();
    hand_over(is_by_suite());
    start_effects();
    show_keys(true);
}

// Frames wait for the jobs before them.
void preset_keyboard_c::hand_over(bool is_by_suite)
{
    m_is_painting = is_by_suite;
    m_frames.pause();
    m_worker.run(set_features({light_owner_report(is_by_suite)}));
    m_worker.after_jobs([this] {
        if (m_is_painting)
            m_frames.resume();
    });
}

void preset_keyboard_c::start_effects()
{
    prepare_keys();
    if (!is_by_suite())
        return;
    if (is_custom())
        return m_reactions.start(custom_lighting());
    const int profile = current_profile();
    key_effect_settings effect = {
        .effect = m_presets.effects.key(light_value(m_presets.effect_at)),
        .speed = light_value(m_presets.speed_at) + 1 - m_presets.slowest,
        .ring_width = m_custom.sub_value(profile, m_presets.ring_width_at, 1),
        .heat_rate = m_custom.sub_value(profile, m_presets.heat_rate_at),
        .heats_all_keys = m_custom.heats_all_keys(profile),
        .sound_colors = m_custom.sub_value(profile, m_presets.sound_colors_at),
    };
    prepare_effect(effect);
    m_lights.start(effect);
}

custom_key_lighting preset_keyboard_c::custom_lighting() const
{
    return {.chains = m_custom.keys.value(current_profile()),
        .predefined_zones = m_custom.zones_in(m_custom.zone_presets),
        .custom_zones = m_custom.zones_in(m_custom.own_zones),
        .ring_width = m_custom.sub_value(current_profile(), m_presets.ring_width_at, 1),
        .answers_every_release = m_presets.style == key_style::colored_keys};
}

void preset_keyboard_c::show_keys(bool even_if_shown)
{
    if (m_is_painting)
        m_frames.show(frame(), even_if_shown);
}
