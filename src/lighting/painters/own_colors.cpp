// Effects that show the colours which the user gave the keys, and change only how much light there is.

#include "lighting/painters/painter.h"
#include "lighting/painters/painters.h"

namespace
{
template <class Share> void dim(zone_grid &frame, Share share)
{
    for_each_cell(
        frame, [=](lighting_effect_t &cell, int, int) { set_alpha(cell, int(alpha_of(cell) * share)); });
}

class no_effect final : public effect_painter
{
    int pause() const override { return steady; }
    void paint(zone_grid &frame) override { darken(frame); }
};

class fully_lit final : public effect_painter
{
    int pause() const override { return steady; }
    void paint(zone_grid &frame) override { dim(frame, brightness_share()); }
};

class blinking final : public effect_painter
{
    static constexpr int lit_frames = 10; // as many dark ones follow

    int pause() const override { return (zone().is_one_of_several ? 100 : 175) / speed() + 10; }

    void paint(zone_grid &frame) override
    {
        dim(frame, m_frame < lit_frames ? brightness_share() : 0);
        m_frame = (m_frame + 1) % (2 * lit_frames);
    }

    int m_frame = 0;
};

// Darkest and brightest are shown twice.
class breath final : public effect_painter
{
    static constexpr int steps = 60;
    static constexpr int frames = 2 * (steps + 1);

    int pause() const override { return 150 / speed(); }

    void paint(zone_grid &frame) override
    {
        dim(frame, std::min(m_frame, frames - 1 - m_frame) / double(steps) * brightness_share());
        m_frame = (m_frame + 1) % frames;
    }

    int m_frame = 0;
};

// Begins in the middle of one edge; each further ring of keys follows a little later.
class spreading_breath final : public effect_painter
{
    struct pace {
        int frames; // that one key takes from dark to full
        int gain; // in each of them
    };

    int pause() const override { return zone().is_one_of_several ? 50 : std::min(pause_between(30, 40), 39); }

    void paint(zone_grid &frame) override
    {
        const pace now = current_pace();
        const double lag = now.frames / 4.0;
        for_each_cell(frame, [&](lighting_effect_t &cell, int x, int y) {
            const int ring = (QPoint(x, y) - origin_for(x)).manhattanLength();
            const int delay = ring ? int(lag + (ring - 1) * (lag - 1)) : 0;
            const double level = qBound(0, (m_frame - delay) * now.gain, 255) * double(brightness_share());
            set_alpha(cell, int(alpha_of(cell) / 255.0 * level));
        });

        const int top = int(now.frames + lag + (std::max(rows() / 2, columns()) - 2) * (lag - 1)) + 4;
        if (m_is_rising)
            m_is_rising = ++m_frame < top;
        else if (m_frame > 0)
            --m_frame;
        else
            m_is_rising = true;
    }

    pace current_pace() const
    {
        constexpr pace slow{25, 10}, medium{15, 17}, fast{10, 25}, fastest{6, 42};
        constexpr pace by_speed[] = {
            fastest, slow, slow, slow, medium, medium, medium, fast, fast, fastest, fastest, fastest};
        return by_speed[zone().speed];
    }

    // An edge of even length has two middle keys, one for each half of the columns.
    QPoint origin_for(int x) const
    {
        const bool is_from_top = zone().layout_kind == 0 || zone().layout_kind == 2;
        const int length = is_from_top ? columns() : rows();
        const int middle = length / 2 - (length % 2 == 0 && x < columns() / 2);
        return is_from_top ? QPoint(middle, 0) : QPoint(0, middle);
    }

    int m_frame = 0;
    bool m_is_rising = true;
};

// Each key beats up to its own light, falls back a little, beats once more and rests.
class heartbeat final : public effect_painter
{
    struct beat {
        int level = 0;
        int phase = 0; // the four ramps, then one for each frame of rest
    };

    int pause() const override { return 150 / speed() + 10; }

    void on_refresh() override
    {
        for_each_cell(zone().keys, [this](const lighting_effect_t &cell, int x, int y) {
            m_beats[{x, y}] = {alpha_of(cell), 0};
        });
    }

    void paint(zone_grid &frame) override
    {
        for_each_cell(frame, [this](lighting_effect_t &cell, int x, int y) {
            beat &key = m_beats[{x, y}];
            advance(key, int(alpha_of(cell) * brightness_share()));
            set_alpha(cell, key.level);
        });
    }

    static void advance(beat &key, int peak)
    {
        constexpr double ramp_ends[] = {1, 0.4, 0.75, 0};
        constexpr int phases = 15;
        if (key.phase >= int(std::size(ramp_ends))) {
            key.phase = (key.phase + 1) % phases;
            return;
        }
        const bool is_rising = key.phase % 2 == 0;
        const float step = std::max(peak / 50.0f, 1.0f);
        const float end = float(ramp_ends[key.phase] * peak);
        const float level = is_rising ? std::min(key.level + step, end) : std::max(key.level - step, end);
        key = {int(level), key.phase + (level == end)};
    }

    std::map<std::pair<int, int>, beat> m_beats;
};
} // namespace

interface_i *create_no_effect()
{
    return new no_effect;
}
interface_i *create_fully_lit()
{
    return new fully_lit;
}
interface_i *create_blinking()
{
    return new blinking;
}
interface_i *create_breath()
{
    return new breath;
}
interface_i *create_spreading_breath()
{
    return new spreading_breath;
}
interface_i *create_heartbeat()
{
    return new heartbeat;
}
