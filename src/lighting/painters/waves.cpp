#include "lighting/painters/gradient.h"
#include "lighting/painters/painter.h"
#include "lighting/painters/painters.h"

namespace
{
// Bands of the rainbow travel over the columns of a keyboard, or over the rows of other devices.
class wave final : public effect_painter
{
    static constexpr int hues = 6 * 64;

    int pause() const override { return 50; }

    void paint(zone_grid &frame) override
    {
        m_position = (m_position + 2 * speed() - 1) % hues;
        const bool is_sideways = zone().layout_kind == 2;
        const int spacing = (is_sideways ? columns() : rows()) <= 14 ? 20 : 10;
        for_each_cell(frame, [&](lighting_effect_t &cell, int x, int y) {
            set_color(cell, rainbow((m_position + (is_sideways ? x : y) * spacing) % hues), brightness());
        });
    }

    static QRgb rainbow(int hue)
    {
        const int up = hue % 64 * 4;
        const int down = std::min(256 - up, 255);
        const QRgb sixths[] = {qRgb(255, up, 0), qRgb(down, 255, 0), qRgb(0, 255, up), qRgb(0, down, 255),
            qRgb(up, 0, 255), qRgb(255, 0, down)};
        return sixths[hue / 64];
    }

    int m_position = 0;
};

// One colour for the whole device, which goes through the device's colours and back.
class headset_wave final : public effect_painter
{
    static constexpr int length = 128;
    static constexpr int frames = 2 * length - 1; // the first colour is shown twice, the last once

    int pause() const override { return pause_between(30, 100); }
    void on_refresh() override { on_start(); }

    void on_start() override
    {
        m_ramp = sample_gradient(
            spread_colors(zone().colors, 1.0 / std::max(zone().colors.size() - 1, 1)), length);
        m_frame = 0;
    }

    void paint(zone_grid &frame) override
    {
        const QRgb color = m_ramp[std::min(m_frame, frames - 1 - m_frame)];
        for_each_cell(
            frame, [&](lighting_effect_t &cell, int, int) { set_color(cell, color, brightness()); });
        m_frame = (m_frame + 1) % frames;
    }

    QVector<QRgb> m_ramp;
    int m_frame = 0;
};
} // namespace

interface_i *create_wave()
{
    return new wave;
}
interface_i *create_headset_wave()
{
    return new headset_wave;
}
