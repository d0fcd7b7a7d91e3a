#include "lighting/key_effects/key_wave.h"

key_wave::key_wave(key_field &field, const key_effect_settings &settings)
    : m_field(field)
    , m_speed(settings.speed)
    , m_flow(settings.wave_flow)
    , m_is_sideways(m_flow != key_effect_settings::up && m_flow != key_effect_settings::down)
    , m_colors(settings.wave_colors)
{
    m_colors.resize(m_is_sideways ? key_matrix::columns : key_matrix::rows);
}

QVector<int> key_wave::tick()
{
    for (int column = 0; column < key_matrix::columns; ++column)
        for (int row = 0; row < key_matrix::rows; ++row)
            m_field.paint(m_field.matrix.at(row, column).led, m_colors[m_is_sideways ? column : row]);
    if (m_flow == key_effect_settings::up || m_flow == key_effect_settings::left)
        m_colors.append(m_colors.takeFirst());
    else
        m_colors.prepend(m_colors.takeLast());
    return {};
}
