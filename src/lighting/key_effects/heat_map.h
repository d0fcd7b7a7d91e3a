#pragma once

#include "lighting/key_effects/key_effect.h"

#include <map>

// Keys grow hot with typing, and cool down at the pace at which they were pressed.
class heat_map final : public key_effect
{
public:
    heat_map(key_field &field, const key_effect_settings &settings);

    int period() const override { return m_is_preview ? 200 : 25; }
    bool has_work() const override;
    QVector<int> tick() override;
    void on_press(int key, int) override;

private:
    struct typing {
        int presses;
        qint64 pace; // the usual time between two of them, ms
        qint64 last_press;
        qint64 cooled_until;
    };

    void show_typing();
    void show_preview();
    void paint(int key, int heat);

    key_field &m_field;
    const bool m_is_preview;
    const bool m_heats_all_keys;
    const int m_preview_key;
    const int m_rate;
    const qint64 m_slowest_pace;
    std::map<int, typing> m_keys;
    int m_preview_step = 0;
};
