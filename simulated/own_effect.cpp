#include "simulated/own_effect.h"

#include "platform/clock.h"
#include "simulated/wire_bytes.h"

#include <algorithm>
#include <cmath>

own_effect::kind_t own_effect::of_mode(int mode)
{
    constexpr kind_t kinds[] = {
        off, steady, blinking, breathing, heartbeat, wave, snake, breathing, heartbeat};
    return mode < int(std::size(kinds)) ? kinds[mode] : wave;
}

QColor own_effect::shown(const QColor &color, double place) const
{
    const double period = 6000 - 5200 * std::clamp(speed, 0.0, 1.0);
    const double phase = std::fmod(now_ms() / period, 1);
    const double phase_here = std::fmod(phase + 1 - std::clamp(place, 0.0, 1.0), 1);
    const auto dimmed = [this](const QColor &full, double part) {
        part *= std::clamp(brightness, 0.0, 1.0);
        return QColor(qRound(full.red() * part), qRound(full.green() * part), qRound(full.blue() * part));
    };
    switch (kind) {
    case steady:
        return dimmed(color, 1);
    case blinking:
        return dimmed(color, phase < 0.5);
    case breathing:
        return dimmed(color, std::sin(M_PI * phase));
    case heartbeat:
        return dimmed(color, phase < 0.5 ? std::abs(std::sin(4 * M_PI * phase)) : 0);
    case color_cycle:
        return dimmed(QColor::fromHsvF(phase, 1, 1), 1);
    case wave:
        return dimmed(QColor::fromHsvF(phase_here, 1, 1), 1);
    case snake:
        return dimmed(color, std::max(0.0, 1 - 3 * phase_here));
    default:
        return Qt::black;
    }
}

own_led own_led::from_entry(const QByteArray &entry, double speed)
{
    enum { effect_at, brightness_at = 2, color_at = 4 };
    return from_color(entry.mid(color_at),
        {own_effect::of_mode(entry[effect_at]), speed, wire::byte(entry, brightness_at) / 255.0});
}

own_led own_led::from_color(const QByteArray &color, own_effect effect)
{
    effect.brightness *= wire::byte(color, 3) / 255.0;
    return {effect, QColor(wire::byte(color, 0), wire::byte(color, 1), wire::byte(color, 2))};
}

QColor own_led::dimmed() const
{
    return own_effect{.brightness = effect.brightness}.shown(color);
}

QVector<QColor> own_led::show(const QVector<own_led> &leds)
{
    QVector<QColor> colors;
    for (const own_led &led : leds)
        colors += led.effect.shown(led.color, double(colors.size()) / leds.size());
    return colors;
}
