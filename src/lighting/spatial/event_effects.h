#pragma once

#include "lighting/spatial/desk.h"

#include <vector>

// What the user's doings draw over the ambient lights. Each effect takes one step for each frame, and then
// gives the colour of any cell from the one below it.

// A glow at a key or button that was pressed. It grows a little with every press, stays, and fades.
class click_glows
{
public:
    void fit_to(const desk &on); // which ends all of them
    void add(QPoint place, qint64 now);
    void step(qint64 now);
    bool is_active() const { return !m_glows.empty(); }
    ColorF color_at(QPoint cell, const ColorF &below, const ColorF &opposite_of, float lightness) const;

private:
    struct glow {
        QPoint place;
        qint64 pressed_at;
        double phase = 0; // 0 to 1
    };

    std::vector<glow> m_glows;
    int m_reach = 0;
    bool m_is_for_mouse = false;
};

// A ring that runs over the whole desk, outwards or inwards.
class dpi_rings
{
public:
    void fit_to(const desk &on);
    void add(const ColorF &color, bool grows);
    void step();
    bool is_active() const { return !m_rings.empty(); }
    ColorF color_at(QPoint cell, const ColorF &below, float lightness) const;

private:
    struct ring {
        ColorF color;
        int radius;
        int growth; // in one frame
    };

    std::vector<ring> m_rings;
    QPoint m_centre;
    int m_largest = 0;
};

// A circle that opens round the Flip-Shift key while it is held, and closes afterwards.
class flip_shift_circle
{
public:
    void fit_to(const desk &on);
    void set_held(bool is_held, QPoint place, qint64 now);
    void step(qint64 now);
    bool is_active() const { return m_is_active; }
    ColorF color_at(QPoint cell, const ColorF &below, float lightness) const;

private:
    QPoint m_centre;
    qint64 m_changed_at = 0;
    int m_radius = 0;
    int m_largest = 0;
    bool m_is_held = false;
    bool m_is_active = false;
};
