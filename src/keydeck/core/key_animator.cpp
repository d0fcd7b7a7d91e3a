#include "keydeck/core/key_animator.h"

#include "foundation/log.h"
#include "platform/clock.h"

int key_animation::period() const
{
    const bool is_known = m_look.speed >= 1 && m_look.speed <= 10;
    if (m_look.effect == SKE_BLINKING)
        return is_known ? 1100 - 100 * m_look.speed : 500;
    if (m_look.effect == SKE_BREATHING)
        return is_known ? 80 - 5 * m_look.speed : 55;
    return 0;
}

QColor key_animation::step()
{
    const int peak = std::clamp(m_look.brightness, 0, 255);
    if (m_look.effect == SKE_BREATHING) {
        // Below a brightness of 20, a twentieth would round to no step at all.
        const int next = int(m_level + (m_is_falling ? -1 : 1) * std::max(1.0, peak * 0.05));
        m_is_falling = m_is_falling ? next > 0 : next > peak;
        m_level = std::clamp(next, 0, peak);
    } else {
        m_level = m_look.effect == SKE_BLINKING && m_level ? 0 : peak;
    }
    const QColor &color = m_look.color;
    return {color.red() * m_level / 255, color.green() * m_level / 255, color.blue() * m_level / 255};
}

key_animator::key_animator()
{
    m_timer.setSingleShot(true);
    m_timer.setTimerType(Qt::PreciseTimer);
    QObject::connect(&m_timer, &QTimer::timeout, [this] { take_steps(); });
}

void key_animator::stop_all()
{
    m_keys.clear();
    m_timer.stop();
}

void key_animator::show(key key, const level_look &look)
{
    if (look.effect < SKE_FULLY_LIT || look.effect > SKE_BREATHING) {
        write_log(QString("Can't find smart key effect : %1").arg(look.effect), false);
        return darken(key);
    }
    if (const auto shown = m_keys.find(key); shown != m_keys.end() && shown->second.animation.look() == look)
        return;
    m_keys.insert_or_assign(key, entry{key_animation(look), now_ms()});
    wait_for_next();
}

void key_animator::darken(key key)
{
    if (m_keys.contains(key))
        show(key, {Qt::black});
}

void key_animator::forget(key key)
{
    m_keys.erase(key);
    wait_for_next();
}

// A keyboard may bind and unbind keys while it is told.
void key_animator::take_steps()
{
    const qint64 now = now_ms();
    std::vector<key> due;
    for (const auto &[key, entry] : m_keys)
        if (entry.due <= now)
            due.push_back(key);
    for (const key &key : due) {
        const auto found = m_keys.find(key);
        if (found == m_keys.end())
            continue;
        entry &shown = found->second;
        const int period = shown.animation.period();
        shown.due = period ? std::max(shown.due + period, now + period / 2) : never;
        key.keyboard->on_skf_color_changed(key.function, shown.animation.step());
    }
    wait_for_next();
}

void key_animator::wait_for_next()
{
    qint64 next = never;
    for (const auto &[key, entry] : m_keys)
        next = std::min(next, entry.due);
    if (next == never)
        m_timer.stop();
    else
        m_timer.start(real_ms(int(std::max<qint64>(0, next - now_ms()))));
}
