#include "lighting/key_effects/key_button.h"

namespace
{
QColor scaled(const QColor &color, float factor, int alpha)
{
    return QColor(int(color.red() * factor), int(color.green() * factor), int(color.blue() * factor), alpha);
}

int strength_of(int trigger)
{
    constexpr int strengths[] = {0, 6, 6, 3, 3, 5, 5, 4, 4, 5, 2, 1};
    return trigger >= 0 && trigger < int(std::size(strengths)) ? strengths[trigger] : 0;
}
} // namespace

QColor key_button::display_color() const
{
    return scaled(ring_color.value_or(color), brightness, alpha);
}

QColor key_button::light() const
{
    return scaled(display_color(), alpha / 255.0f, alpha);
}

void key_button::show(const QColor &now)
{
    if (now.isValid())
        color = now;
    ring_color.reset();
}

void key_button::set_base_color(const QColor &now)
{
    base_color = now;
    show(now);
}

bool key_button::take_trigger(int next)
{
    if (next == trigger || (next != key_trigger::always && strength_of(next) < strength_of(trigger)))
        return false;
    trigger = next;
    return true;
}
