#pragma once

#include "lighting/key_effects/key_effect.h"

// The given colours wander over the columns of the matrix, or over its rows.
class key_wave final : public key_effect
{
public:
    key_wave(key_field &field, const key_effect_settings &settings);

    int period() const override { return 70 * (4 - m_speed); }
    QVector<int> tick() override;

private:
    key_field &m_field;
    const int m_speed;
    const int m_flow;
    const bool m_is_sideways;
    QVector<QColor> m_colors;
};
