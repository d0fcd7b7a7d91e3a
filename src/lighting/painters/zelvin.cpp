// Zelvin, the maker's own animation: waves of light that pass through a wheel of eight colours.

#include "lighting/painters/painter.h"
#include "lighting/painters/painters.h"

#include <cmath>

namespace
{
constexpr QRgb wheel[] = {qRgb(167, 9, 255), qRgb(23, 12, 252), qRgb(9, 243, 255), qRgb(13, 251, 189),
    qRgb(17, 255, 23), qRgb(249, 255, 9), qRgb(255, 150, 9), qRgb(255, 0, 0)};
constexpr int wheel_size = 8 * 255;

// The light that looks like so many 255ths of the full one.
int lightness(int seen)
{
    return int(255 * std::pow(std::max(seen, 0) / 255.0, 3.6));
}

QRgb blend(QRgb from, QRgb to, int way, int level)
{
    const auto mix = [&](int (*part)(QRgb)) {
        return ((255 - way) * part(from) + way * part(to)) / 255 * level / 255;
    };
    return qRgb(mix(qRed), mix(qGreen), mix(qBlue));
}

QRgb wheel_color(int position, int level)
{
    return blend(wheel[position / 255], wheel[(position / 255 + 1) % 8], position % 255, level);
}

// A film that runs to and fro. Eight lights on each side of the mouse glow up one after the other, each in
// its colour of the wheel, while the middle passes through all of them.
class vask_xp_zelvin final : public effect_painter
{
    static constexpr int last_picture = 150;
    static constexpr int picture_to_repeat_from = 12;

    int pause() const override { return pause_between(30, 100); }

    void on_refresh() override
    {
        m_picture = 0;
        m_is_forward = true;
    }

    void paint(zone_grid &frame) override
    {
        const auto show = [&frame](int x, int y, QRgb color, int alpha) {
            if (lighting_effect_t *cell = cell_at(frame, {x, y}))
                set_color(*cell, color, alpha);
        };
        for (int light = 0; light < 8; ++light)
            for (const int x : {light / 2, 10 - light / 2})
                show(x, light % 2, side_color(light), brightness());
        for (const int x : {4, 6})
            show(x, 0, 0, 0);
        for (const int y : {0, 1})
            show(5, y, middle_color(), brightness());

        if (m_picture == (m_is_forward ? last_picture : 0)) {
            m_picture = m_is_forward ? last_picture : picture_to_repeat_from;
            m_is_forward = !m_is_forward;
        } else {
            m_picture += m_is_forward ? 1 : -1;
        }
    }

    QRgb side_color(int light) const
    {
        constexpr struct {
            int color;
            int peak; // the first of 13 pictures
        } lights[] = {{1, 39}, {0, 25}, {2, 61}, {3, 75}, {5, 111}, {4, 97}, {6, 133}, {7, 147}};
        const auto [color, peak] = lights[light];
        const int distance = std::max({peak - m_picture, m_picture - peak - 12, 0});
        return wheel_color(color * 255, lightness(250 - 10 * distance));
    }

    QRgb middle_color() const
    {
        constexpr int level = 100;
        if (m_picture < 6)
            return 0;
        const int way = m_picture <= 25 ? (m_picture - 6) * 244 / 19 : 244 + (m_picture - 25) * 1715 / 125;
        return way < 255 ? blend(qRgb(0, 0, 255), wheel[0], way, level) : wheel_color(way - 255, level);
    }

    int m_picture = 0;
    bool m_is_forward = true;
};

// One wave passes over five lights, while their colours go slowly round the wheel. It is always fully bright.
class vask_xp_air_zelvin final : public effect_painter
{
    static constexpr int wave_length = 788;

    int pause() const override { return std::max(pause_between(0, 50), 4); }

    void paint(zone_grid &frame) override
    {
        constexpr struct {
            int wave_start;
            int on_wheel;
        } lights[] = {{230, 330}, {130, 110}, {330, 220}, {0, 0}, {460, 440}};

        m_hue = (m_hue + 1) % (wheel_size + 1);
        for (int light = 0; light < 5; ++light) {
            const bool is_from_last_wave = light == 4 && m_wave <= 355;
            const int passed = m_wave - lights[light].wave_start;
            const int seen =
                qBound(140, is_from_last_wave ? 355 - m_wave : std::min(passed, 581 - passed), 255);
            if (lighting_effect_t *cell = cell_at(frame, {light + 1, 0}))
                set_color(*cell, wheel_color((m_hue + lights[light].on_wheel) % wheel_size, lightness(seen)),
                    alpha_of(*cell));
        }

        m_fraction += 3000 + 320 * (speed() - 1);
        m_wave += m_fraction / 256;
        m_fraction %= 256;
        if (m_wave >= wave_length)
            m_wave = 0;
    }

    int m_wave = 0;
    int m_fraction = 0; // of the wave's position, in 256ths
    int m_hue = 0;
};
} // namespace

interface_i *create_vask_xp_zelvin()
{
    return new vask_xp_zelvin;
}
interface_i *create_vask_xp_air_zelvin()
{
    return new vask_xp_air_zelvin;
}
