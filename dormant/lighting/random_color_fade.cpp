#include "dormant/lighting/random_color_fade.h"

#include "lighting/painters/painter.h"

#include <QRandomGenerator>

namespace
{
// Every key drifts towards a colour of its own choice, and then chooses another. It takes no new settings.
class random_color_fade final : public effect_painter
{
    static constexpr int steps = 20;

    int pause() const override { return 150; }

    void on_start() override
    {
        m_first = zone();
        choose_colors();
    }

    void paint(zone_grid &frame) override
    {
        if (m_step == steps)
            choose_colors();
        else
            drift();
        frame = m_first.keys;
    }

    void choose_colors()
    {
        m_drifts.clear();
        m_step = 0;
        if (m_first.colors.isEmpty())
            return;
        for_each_cell(m_first.keys, [this](const lighting_effect_t &cell, int x, int y) {
            const QColor from = to_color(cell.color);
            const QColor to = m_first.colors[QRandomGenerator::global()->bounded(m_first.colors.size())];
            m_drifts[{x, y}] = {(to.red() - from.red()) / steps, (to.green() - from.green()) / steps,
                (to.blue() - from.blue()) / steps};
        });
    }

    void drift()
    {
        ++m_step;
        for_each_cell(m_first.keys, [this](lighting_effect_t &cell, int x, int y) {
            const QColor now = to_color(cell.color);
            const auto [red, green, blue] = m_drifts[{x, y}];
            if (cell.enabled)
                set_color(
                    cell, qRgb(now.red() + red, now.green() + green, now.blue() + blue), m_first.brightness);
        });
    }

    zone_settings m_first; // its keys are the picture so far
    std::map<std::pair<int, int>, std::array<int, 3>> m_drifts; // of red, green and blue in one step
    int m_step = 0;
};
} // namespace

interface_i *create_random_color_fade()
{
    return new random_color_fade;
}
