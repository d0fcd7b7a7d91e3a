#include "lighting/controller/effect_runner.h"

#include "platform/clock.h"

namespace
{
// Zones keep time in common ticks, and their frames leave together.
constexpr int zone_tick = 10; // ms
constexpr int zone_frame_gap = 30;
} // namespace

effect_runner::effect_runner(orva_device_i &device)
    : m_device(device)
    , m_outlet(device)
{
    m_timer.setSingleShot(true);
    m_timer.setTimerType(Qt::PreciseTimer);
    m_timer.callOnTimeout([this] { run(); });
}

zone_settings effect_runner::settings_of(int zone) const
{
    zone_settings settings = zone_settings::of(m_device, zone);
    settings.is_one_of_several = zone != whole_device;
    settings.is_preview = zone == whole_device && is_configuration_program();
    return settings;
}

void effect_runner::start(int zone, std::unique_ptr<effect_painter> painter)
{
    painter->start(settings_of(zone));
    m_effects[zone] = {.painter = std::move(painter), .due = now_ms()};
    sleep();
}

bool effect_runner::refresh(int zone)
{
    const auto found = m_effects.find(zone);
    if (found == m_effects.end())
        return false;
    effect &running = found->second;
    running.painter->refresh(settings_of(zone));
    if (running.due == never)
        running.due = now_ms();
    sleep();
    return true;
}

void effect_runner::on_key(int key, bool is_down)
{
    for (auto &[zone, running] : m_effects)
        running.painter->on_key(key, is_down);
}

void effect_runner::run()
{
    const qint64 now = now_ms();
    QMap<int, zone_grid> frame;
    for (auto &[zone, running] : m_effects) {
        if (running.due <= now)
            paint(zone, running, now);
        frame[zone] = running.picture;
    }
    if (m_has_news && now >= m_quiet_until) {
        m_outlet.send(frame);
        m_has_news = false;
        m_quiet_until = frame.contains(whole_device) ? now : now + zone_frame_gap;
    }
    sleep();
}

void effect_runner::paint(int zone, effect &running, qint64 now)
{
    running.picture = running.painter->next_frame();
    m_has_news = true;
    int pause = running.painter->pause();
    if (pause == effect_painter::steady) {
        running.due = never;
        return;
    }
    if (zone != whole_device)
        pause = (pause + zone_tick - 1) / zone_tick * zone_tick;
    // Small delays do not add up; frames that were missed are not made up for.
    running.due = running.due + pause > now ? running.due + pause : now + pause;
}

void effect_runner::sleep()
{
    qint64 next = m_has_news ? m_quiet_until : never;
    for (const auto &[zone, running] : m_effects)
        next = std::min(next, running.due);
    if (next != never)
        m_timer.start(real_ms(int(std::max<qint64>(next - now_ms(), 0))));
}
