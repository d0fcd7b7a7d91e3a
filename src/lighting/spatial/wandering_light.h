#pragma once

#include "lighting/spatial/desk.h"

// A soft light that glides from one corner of the picture to another, for ever.
class wandering_light
{
public:
    static constexpr int radius = 15; // cells

    explicit wandering_light(const desk &on);

    void step(qint64 now, float speed); // 1 is its own pace, and so is 0
    void nudge(int direction); // see OIK_LIGHT_INPUT
    QPointF position() const { return m_position; }

private:
    void head_for_a_corner();
    QPointF turned_round_knob(double degrees) const;

    const desk *m_desk;
    QPointF m_position;
    QPointF m_start;
    QPointF m_target;
    qint64 m_glided = 0; // ms
    int m_duration = 0; // the first glide takes no time
    std::optional<qint64> m_last_step;
};
