// Effects that show the device's list of colours, one after the other.

#include "lighting/painters/painter.h"
#include "lighting/painters/painters.h"
#include "lighting/painters/swell.h"

namespace
{
// Shows the colours that stand for the battery's charge: each swells and fades, the last one blinks.
class battery_indication final : public effect_painter
{
    static constexpr int blink_frames = 6;

    int pause() const override
    {
        constexpr int usual_speed = 5;
        return pause_at(zone().color_speeds.value(m_color, usual_speed), 30, 60) + (m_blinks > 0 ? 200 : 0);
    }

    void paint(zone_grid &frame) override
    {
        const QVector<QColor> &colors = zone().colors;
        if (m_blinks == blink_frames)
            m_blinks = m_color = 0;

        int level = 0;
        if (m_blinks > 0 || m_color >= colors.size() - 1) {
            level = m_blinks++ % 2 ? 0 : 255;
        } else {
            level = m_swell.next(brightness());
            m_color += m_swell.is_over();
        }
        if (m_color < colors.size())
            for_each_cell(frame,
                [&](lighting_effect_t &cell, int, int) { set_color(cell, colors[m_color].rgb(), level); });
    }

    swell m_swell;
    int m_color = 0;
    int m_blinks = 0; // frames of them so far
};

} // namespace

interface_i *create_battery_indication()
{
    return new battery_indication;
}
