#include "devices/mice/lit_mouse.h"

#include "contracts/lighting.h"
#include "contracts/monitor_kernel.h"
#include "foundation/log.h"

namespace
{
constexpr int streamed_mode = 9; // an effect of the suite whose colours go to the mouse
constexpr int frame_poll = 15; // ms

// A frame waits for the mouse to take it. One that stays busy has it all the same.
bool send_frame(device_link &device, const QByteArray &frame, report_rules rules)
{
    rules.status_delay = frame_poll;
    return device.set_feature(frame, rules) != report_failed;
}
} // namespace

lit_mouse_c::lit_mouse_c(const mouse_model &model)
    : block_mouse_c(model)
    , m_frames(m_worker,
          {.send = [rules = model.rules](device_link &device,
                       const QByteArray &frame) { return send_frame(device, frame, rules); },
              .on_failure = [this] { on_frame_failed(); }})
{
    m_frames.pause();
}

orva_effect_controller_i *lit_mouse_c::effects()
{
    return kernel() ? kernel()->effect_controller() : nullptr;
}

orva_device_i *lit_mouse_c::lighting_device()
{
    return query<orva_device_i>(static_cast<monitor_device_i *>(this));
}

bool lit_mouse_c::is_lit_by_suite() const
{
    const int mode = setting(m_model.light.mode_at);
    return mode > 31 || !(m_model.light.own_modes >> mode & 1);
}

bool lit_mouse_c::wants_frames() const
{
    return setting(m_model.light.mode_at) == streamed_mode;
}

QByteArray lit_mouse_c::control_report(bool by_suite) const
{
    const bool is_suite_there = by_suite || !m_model.light.record_size;
    const char report[] = {14, 6, is_suite_there, by_suite, 0, char(0xFF)};
    return QByteArray(report, sizeof report);
}

void lit_mouse_c::apply_lighting()
{
    const auto &light = m_model.light;
    const quint8 state =
        light.record_size ? m_lights[current_profile()][light.state_at] : setting(light.state_at);
    if (effects()) {
        effects()->set_enabled(state >> 7);
        effects()->set_value(state & 0x7F);
        if (!is_lit_by_suite())
            effects()->stop_effect(lighting_device());
    }
    if (wants_frames())
        m_frames.resume();
    else
        m_frames.pause();
    m_worker.run([report = control_report(is_lit_by_suite())](
                     device_link &device) { return device.set_feature(report) == report_done; },
        [this](bool is_done) {
            if (is_done && is_lit_by_suite() && effects())
                effects()->start_effect(lighting_device());
        });
}

void lit_mouse_c::show_colors(const QVector<QColor> &zones)
{
    if (is_busy() || !wants_frames())
        return;
    const auto &light = m_model.light;
    QByteArray frame(light.frame_size, 0);
    frame[0] = char(light.frame_report);
    frame[1] = char(light.frame_size);
    for (int zone = 0; zone < std::min(light.zones, int(zones.size())); ++zone) {
        const QColor &color = zones[zone];
        const int at = 2 + 3 * (light.from_behind ? light.zones - 1 - zone : zone);
        frame[at] = char(color.red() * color.alphaF());
        frame[at + 1] = char(color.green() * color.alphaF());
        frame[at + 2] = char(color.blue() * color.alphaF());
    }
    m_frames.show(frame);
}

void lit_mouse_c::on_frame_failed()
{
    write_log("post_custom_event(this, CE_CHILD_THREAD_CMD_FAIL, 0)");
    apply_lighting();
    if (m_model.light.is_strict)
        m_frames.pause();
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

// With the effects of the suite, another DPI stage shows in a colour of its own for a moment.
bool lit_mouse_c::set_dpi_stage(int stage)
{
    static const QColor colors[] = {{1, 90, 254}, {34, 255, 0}, {253, 252, 1}, {255, 98, 1}, {254, 0, 0}};
    constexpr int flash = 6;
    constexpr int speed = 5;
    if (!block_mouse_c::set_dpi_stage(stage))
        return false;
    if (wants_frames() && effects())
        effects()->send_effect_event(lighting_device(), flash, &colors[stage], speed, 0);
    return true;
}

// --- the end: the mouse lights itself again ---

void lit_mouse_c::stop_filter_thread()
{
    if (effects())
        effects()->stop_effect(lighting_device());
    block_mouse_c::stop_filter_thread();
}

QVector<QByteArray> lit_mouse_c::farewell_reports()
{
    return QVector<QByteArray>{QByteArray("\x0E\6\0\0\0\xFF", 6)} + block_mouse_c::farewell_reports();
}
