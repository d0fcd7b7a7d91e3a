#include "kit/mark_scale.h"

#include <algorithm>
#include <cmath>

void mark_scale::set_range(int minimum, int maximum, int step)
{
    m_minimum = std::min(minimum, maximum);
    m_maximum = std::max(minimum, maximum);
    m_step = std::max(step, 1);
}

int mark_scale::clamp(int value) const
{
    return std::clamp(value, m_minimum, m_maximum);
}

int mark_scale::snap(int value) const
{
    const int beyond = (value % m_step + m_step) % m_step;
    return beyond > m_step / 2 ? value - beyond + m_step : value - beyond;
}

template <class Condition> mark_scale::stretch mark_scale::first_stretch(Condition ends_at) const
{
    point from{m_minimum, 0};
    for (const auto &[value, place] : m_marks) {
        if (value < m_minimum || value > m_maximum)
            continue;
        if (ends_at(point{value, place}))
            return {from, {value, place}};
        from = {value, place};
    }
    return {from, {m_maximum, 1}};
}

double mark_scale::place(int value) const
{
    if (value <= m_minimum)
        return 0;
    const auto [from, to] = first_stretch([=](point mark) { return mark.value >= value; });
    if (to.value == from.value)
        return to.place;
    const double share = double(std::min(value, to.value) - from.value) / (to.value - from.value);
    return from.place + share * (to.place - from.place);
}

int mark_scale::value(double place) const
{
    if (place <= 0)
        return m_minimum;
    const auto [from, to] = first_stretch([=](point mark) { return mark.place > place; });
    if (to.place <= from.place)
        return to.value;
    const double share = std::min(1.0, (place - from.place) / (to.place - from.place));
    return int(std::ceil(from.value + share * (to.value - from.value) - 0.5));
}
