// Heartbeats in which a front of light spreads over the lines of the grid, its columns or its rows, and ebbs
// again. A quick beat shows one half of the columns, a slower one the other half.

#include "lighting/painters/painter.h"
#include "lighting/painters/painters.h"

namespace
{
class two_beats : public effect_painter
{
    int pause() const override
    {
        const int usual = pause_between(50, 60);
        if (zone().is_one_of_several || m_is_second_beat)
            return usual;
        const int quick = int(usual * 0.6);
        return m_has_beat_ended ? int(quick * 1.2) : quick;
    }

    void paint(zone_grid &frame) override
    {
        if (m_levels.size() != line_count()) {
            m_levels.fill(0, line_count());
            m_front = 0;
            m_is_spreading = true;
            m_is_second_beat = false;
        }
        m_has_beat_ended = false;
        if (!m_levels.isEmpty())
            m_is_spreading ? spread() : ebb();
        for_each_cell(frame, [this](lighting_effect_t &cell, int x, int y) {
            if (is_shown(x))
                set_alpha(cell, int(alpha_of(cell) / 255.0 * m_levels.value(line_of(x, y))));
            else
                set_color(cell, 0, 0);
        });
    }

    float step() const
    {
        const int speed = zone().speed;
        return brightness() / (speed == 0 || speed > 7 ? 3 : speed > 3 ? 6 : slowest_ramp());
    }

    virtual void spread() = 0;
    virtual void ebb() = 0;
    virtual bool is_shown(int column) const = 0;
    virtual int line_count() const { return columns(); }
    virtual int line_of(int column, int /*row*/) const { return column; }
    virtual float slowest_ramp() const { return 10; } // frames

protected:
    void raise(int first, int last)
    {
        for (int line = std::max(first, 0); line <= std::min(last, last_line()); ++line)
            m_levels[line] = std::min<float>(m_levels[line] + step(), brightness());
    }

    void lower(int first, int last)
    {
        for (int line = std::max(first, 0); line <= std::min(last, last_line()); ++line)
            m_levels[line] =
                m_levels[line] > brightness() ? brightness() : std::max(m_levels[line] - step(), 0.0f);
    }

    // The front moves on once its line has begun to shine, and back once it has begun to fade.
    void advance_front(int line)
    {
        if (m_levels[line] >= 0.2f * brightness() && m_front < last_line())
            ++m_front;
        m_is_spreading = m_front != last_line() || m_levels.last() != brightness();
    }

    void draw_front_back(int line)
    {
        if (m_levels[line] <= 0.8f * brightness() && m_front > 0)
            --m_front;
        if (m_front == 0 && m_levels[0] == 0)
            end_beat();
    }

    void end_beat()
    {
        m_front = 0;
        m_is_spreading = m_has_beat_ended = true;
        m_is_second_beat = !m_is_second_beat;
    }

    int last_line() const { return m_levels.size() - 1; }
    int middle() const { return last_line() / 2; } // the first of two

    QVector<float> m_levels; // of the lines
    int m_front = 0;
    bool m_is_spreading = true;
    bool m_is_second_beat = false;
    bool m_has_beat_ended = false;
};

// From the middle column to the first, then on to the last.
class heartbeat_from_middle final : public two_beats
{
    void spread() override
    {
        raise(middle() - m_front, std::max(middle(), m_front));
        advance_front(line_at_front());
    }

    void ebb() override
    {
        lower(std::max(m_front, middle() + 1), last_line());
        lower(0, middle() - m_front);
        draw_front_back(line_at_front());
    }

    bool is_shown(int column) const override { return (column >= columns() / 2) == m_is_second_beat; }
    int line_at_front() const { return m_front > middle() ? m_front : middle() - m_front; }
};

// From the wheel of a mouse to its back. The wheel's column beats both times.
class heartbeat_from_front final : public two_beats
{
    static constexpr int wheel_column = 2;

    void spread() override
    {
        raise(0, m_front);
        advance_front(m_front);
    }

    void ebb() override
    {
        lower(m_front, last_line());
        draw_front_back(m_front);
    }

    bool is_shown(int column) const override
    {
        return m_is_second_beat ? column >= wheel_column : column <= wheel_column;
    }
    int line_count() const override { return rows(); }
    int line_of(int, int row) const override { return row; }
    float slowest_ramp() const override { return 20; }
};

// From the left edge to the middle and back, then likewise from the right. The front counts from the edge.
class heartbeat_from_sides final : public two_beats
{
    void spread() override
    {
        for (int depth = 0; depth <= std::min(m_front, middle()); ++depth)
            raise(line_at(depth), line_at(depth));
        m_is_spreading = m_levels[line_at(middle())] < brightness();
        m_front = m_is_spreading ? m_front + 1 : middle();
    }

    void ebb() override
    {
        for (int depth = std::max(m_front, 0); depth <= middle(); ++depth)
            lower(line_at(depth), line_at(depth));
        --m_front;
        if ((m_is_second_beat || m_front <= 0) && m_levels[line_at(0)] == 0)
            end_beat();
    }

    bool is_shown(int column) const override
    {
        return m_is_second_beat ? column >= columns() / 2 : column <= columns() / 2;
    }
    int line_at(int depth) const { return m_is_second_beat ? last_line() - depth : depth; }
};
} // namespace

interface_i *create_heartbeat_from_middle()
{
    return new heartbeat_from_middle;
}
interface_i *create_heartbeat_from_front()
{
    return new heartbeat_from_front;
}
interface_i *create_heartbeat_from_sides()
{
    return new heartbeat_from_sides;
}
