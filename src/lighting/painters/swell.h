#pragma once

#include <algorithm>

// A level that rises to the brightness and falls back to dark, by a twentieth of it in each frame.
class swell
{
public:
    int next(int brightness)
    {
        const double step = std::max(brightness * 0.05, 1.0);
        const int wanted = int(m_is_falling ? std::min(m_level, brightness) - step : m_level + step);
        m_is_over = m_is_falling && wanted <= 0;
        m_is_falling = m_is_falling ? !m_is_over : wanted > brightness;
        return m_level = std::clamp(wanted, 0, brightness);
    }

    bool is_over() const { return m_is_over; } // with the last frame; the next one rises again

private:
    int m_level = 1;
    bool m_is_falling = false;
    bool m_is_over = false;
};
