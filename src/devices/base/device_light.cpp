#include "devices/base/device_light.h"

#include "contracts/monitor_kernel.h"
#include "devices/base/monitor_device.h"
#include "foundation/log.h"
#include "platform/clock.h"

device_light::device_light(monitor_device_c &device, light_rules rules)
    : m_device(device)
    , m_rules(std::move(rules))
    , m_input(
          static_cast<monitor_device_i &>(device), [&device] { return device.current_profile(); },
          m_rules.buttons)
    , m_face(static_cast<monitor_device_i &>(device),
          m_rules.product_type ? m_rules.product_type : device.product_type(),
          [this](const auto &zones) { show(zones); })
{
    device.add_face(orva_device_i::iid, static_cast<orva_device_i *>(&m_face));
    device.add_face(orva_device_listener_i::iid, static_cast<orva_device_listener_i *>(&m_input));
    for (const light_rules::stream &stream : m_rules.streams)
        m_writers.emplace_back(device.worker(),
            frame_options{stream.gap, stream.rest, stream.send, [this] { on_frame_failed(); }});
    pause();

    m_start.setSingleShot(true);
    m_start.callOnTimeout([this] { apply(); });
    if (m_rules.start_delay >= 0)
        QObject::connect(&device, &monitor_device_c::became_ready, &m_start,
            [this] { m_start.start(real_ms(m_rules.start_delay)); });
    QObject::connect(&device, &monitor_device_c::apply_started, &m_start, [this] { pause(); });
    for (const auto change : {&monitor_device_c::apply_finished, &monitor_device_c::reset_finished})
        QObject::connect(&device, change, &m_start, [this] { apply(); });
    QObject::connect(&device, &monitor_device_c::profile_switched, &m_start, [this] {
        if (!m_rules.outlasts_profile || !m_rules.outlasts_profile())
            apply();
    });
    QObject::connect(&device, &monitor_device_c::leaving, &m_start, [this] {
        m_start.stop();
        stop_effects();
    });
}

orva_effect_controller_i *device_light::effects() const
{
    return m_device.kernel() ? m_device.kernel()->effect_controller() : nullptr;
}

void device_light::apply()
{
    if (m_plan && !m_plan->zones.isEmpty())
        stop_effects();
    m_plan = m_rules.plan(m_face);
    m_is_new_plan = true;
    m_last_zones.clear();
    if (effects() && m_plan->common_state) {
        effects()->set_enabled(*m_plan->common_state >> 7);
        effects()->set_value(*m_plan->common_state & 0x7F);
    }
    if (!m_plan->is_by_suite || !m_plan->zones.isEmpty())
        stop_effects();
    for (frame_writer &writer : m_writers)
        m_plan->takes_frames ? writer.resume() : writer.pause();
    m_device.worker().run(
        [hand_over = m_rules.hand_over, plan = *m_plan](device_link &device) {
            if (plan.hand_over)
                return plan.hand_over(device);
            if (!plan.announcement.isEmpty())
                return device.set_feature(plan.announcement) == report_done;
            return !hand_over || hand_over(device, plan.is_by_suite);
        },
        [this](bool has_heard) {
            if (has_heard && m_plan->is_by_suite && effects())
                start_effects();
        });
}

void device_light::start_effects()
{
    if (m_plan->zones.isEmpty())
        effects()->start_effect(&m_face);
    for (const int zone : std::as_const(m_plan->zones))
        effects()->add_multi_effect(&m_face, zone);
}

void device_light::stop_effects()
{
    if (effects() && m_plan && !m_plan->zones.isEmpty())
        effects()->stop_multi_effects(&m_face);
    else if (effects())
        effects()->stop_effect(&m_face);
}

void device_light::refresh()
{
    if (!effects() || !m_plan || !m_plan->is_by_suite)
        return;
    m_rules.plan(m_face);
    effects()->refresh_effect(&m_face);
    for (const int zone : std::as_const(m_plan->zones))
        effects()->update_multi_effect(&m_face, zone);
}

void device_light::compose_again()
{
    if (!m_last_zones.isEmpty())
        show(m_last_zones);
}

void device_light::pause()
{
    for (frame_writer &writer : m_writers)
        writer.pause();
}

void device_light::restore()
{
    if (m_plan)
        apply();
}

void device_light::show(const orva_device_base_c::zone_map &zones)
{
    if (m_device.is_busy() || !m_plan || !m_plan->takes_frames)
        return;
    m_last_zones = zones;
    auto writer = m_writers.begin();
    for (const light_rules::stream &stream : m_rules.streams) {
        if (const QByteArray frame = stream.compose(zones); !frame.isEmpty())
            writer->show(frame, m_is_new_plan || stream.repeats);
        ++writer;
    }
    m_is_new_plan = false;
}

void device_light::on_frame_failed()
{
    write_log("post_custom_event(this, CE_CHILD_THREAD_CMD_FAIL, 0)");
    apply();
    if (m_rules.waits_after_failure)
        pause();
}

void device_light::flash(const QColor &color)
{
    constexpr int flash_event = 6;
    constexpr int speed = 5;
    if (effects())
        effects()->send_effect_event(&m_face, flash_event, &color, speed, 0);
}

void device_light::flash_dpi_stage(int stage)
{
    static const QVector<QColor> colors = {
        {1, 90, 254}, {34, 255, 0}, {253, 252, 1}, {255, 98, 1}, {254, 0, 0}};
    flash(colors.value(stage, Qt::white));
}
