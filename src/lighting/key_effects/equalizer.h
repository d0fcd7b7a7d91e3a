#pragma once

#include "lighting/key_effects/key_effect.h"
#include "lighting/sound/sound_picture.h"
#include "platform/audio.h"
#include "platform/sound_tap.h"

// Shows what a speaker plays, on the keys of the matrix.
class equalizer final : public key_effect
{
public:
    equalizer(key_field &field, const key_effect_settings &settings);

    int period() const override;
    QVector<int> tick() override;
    void show(const QVector<sound_tap::sample> &moment);

private:
    void show_silence();
    void show_bands(int level);
    void paint(int key, bool is_lit, QRgb color);

    key_field &m_field;
    const key_effect_settings m_settings;
    const QVector<QRgb> m_range;
    audio_control m_speakers;
    std::optional<sound_tap> m_tap;
    QVector<int> m_bands = QVector<int>(band_count);
    band_smoother m_smoother{m_settings.sound.smoothing};
    QRgb m_color = 0;
    int m_pattern = 0;
};
