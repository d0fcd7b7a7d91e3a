// The gradient of a zone lies over its keys and wanders by one key in each frame, steadily lit, breathing or
// with a heartbeat.

#include "lighting/painters/gradient.h"
#include "lighting/painters/painter.h"
#include "lighting/painters/painters.h"
#include "lighting/painters/swell.h"

namespace
{
enum flow { standing = 0, upwards = 2, downwards = 3, leftwards = 4, rightwards = 5 };

class color_cycle : public effect_painter
{
    virtual int next_level() { return brightness(); }
    virtual int gradient_length() const { return 42; } // keys, for one that wanders

    int pause() const override { return pause_between(40, 80); }
    void on_refresh() override { on_start(); }

    void on_start() override
    {
        m_position = 0;
        m_colors.clear();
        if (!zone().gradient)
            return;
        const key_gradient_t &gradient = *zone().gradient;
        QGradientStops stops;
        for (int i = 0; i < std::min<int>(gradient.stop_count, std::size(gradient.stops)); ++i)
            stops.append({double(gradient.stops[i].position), to_color(gradient.stops[i].color)});

        QRect lit;
        for_each_cell(zone().keys, [&lit](const lighting_effect_t &cell, int x, int y) {
            if (cell.enabled)
                lit |= QRect(x, y, 1, 1);
        });
        m_first_column = lit.left();
        m_colors =
            sample_gradient(stops, gradient.flow_direction == standing ? lit.width() : gradient_length());
    }

    void paint(zone_grid &frame) override
    {
        const int level = next_level();
        if (m_colors.isEmpty())
            return;
        for_each_cell(frame, [&](lighting_effect_t &cell, int x, int y) {
            if (const auto place = cell.enabled ? place_in_gradient(x, y) : std::nullopt)
                set_color(cell, m_colors[*place % m_colors.size()], level);
        });
        m_position = (m_position + 1) % m_colors.size();
    }

    std::optional<int> place_in_gradient(int x, int y) const
    {
        const auto &column = zone().keys[x];
        switch (zone().gradient->flow_direction) {
        case standing:
            return x - m_first_column;
        case upwards: // only here the gaps between keys do not count
            return m_position
                + int(std::count_if(column.begin(), column.begin() + y,
                    [](const lighting_effect_t &cell) { return cell.enabled; }));
        case downwards:
            return m_position + column.size() - 1 - y;
        case leftwards:
            return m_position + x;
        case rightwards:
            return m_position + columns() - 1 - x;
        default:
            return {};
        }
    }

    QVector<QRgb> m_colors;
    int m_first_column = 0; // that has keys of the zone
    int m_position = 0;
};

class cycle_breathing final : public color_cycle
{
    int next_level() override { return m_swell.next(brightness()); }

    swell m_swell;
};

// A ramp may pass its end by less than a step, and takes one more frame to turn.
class cycle_heartbeat final : public color_cycle
{
    static constexpr double ramp_ends[] = {1, 0.3, 0.7, 0};
    static constexpr int rest = 4; // frames before the ramps, and after them

    int gradient_length() const override { return 52; }

    int next_level() override
    {
        const double step = brightness() * 0.075;
        const int ramp = m_phase - rest;
        const bool is_rising = ramp % 2 == 0;
        const auto has_ended = [&](double end) { return is_rising ? m_level >= end : m_level <= end; };
        if (ramp < 0 || ramp >= int(std::size(ramp_ends)) || has_ended(ramp_ends[ramp] * brightness()))
            m_phase = (m_phase + 1) % (2 * rest + int(std::size(ramp_ends)));
        else
            m_level = float(m_level + (is_rising ? step : -step));
        m_level = qBound(0.0f, m_level, std::min(float(brightness() + step), 255.0f));
        return int(m_level);
    }

    float m_level = 1;
    int m_phase = 0;
};
} // namespace

interface_i *create_cycle_fully_lit()
{
    return new color_cycle;
}
interface_i *create_cycle_breathing()
{
    return new cycle_breathing;
}
interface_i *create_cycle_heartbeat()
{
    return new cycle_heartbeat;
}
