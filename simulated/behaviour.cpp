#include "simulated/behaviour.h"

#include <set>

QVector<int> behaving_twin::palette(const QVector<QColor> &keys)
{
    std::set<int> colors;
    for (const QColor &key : keys)
        if (key.value() > 0)
            colors.insert(int(key.rgb() & RGB_MASK));
    return {colors.begin(), colors.end()};
}

void behaving_twin::add_light(behaviour &all, const QVector<own_led> &leds)
{
    if (leds.isEmpty())
        return;
    all["effect"] = {leds[0].effect.kind};
    all["speed"] = {qRound(100 * leds[0].effect.speed)}; // per cent of the fastest
    for (const own_led &led : leds)
        all["colors"] += int(led.dimmed().rgb() & RGB_MASK);
}
