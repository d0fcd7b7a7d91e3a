#pragma once

#include "contracts/custom_key_lighting.h"
#include "keys/key_layout.h"
#include "products/base/product_state.h"

// The light of a keyboard that is lit by presets; who has it gets their page. What a keyboard lacks stays
// empty. Keys have the ids of the layout; several may share a light.
struct preset_light final : product_ability {
    std::function<key_layout()> layout;
    QVector<int> effects; // see preset_effect

    product_value effect;
    product_value speed; // 1 to 3
    product_value brightness; // 0 to 5
    product_value flow; // of the wave: 0 to the right, 1 to the left, 2 down, 3 up
    product_value heat_rate;
    product_value heats_all_keys;
    product_value sound_colors;

    bool has_rainbow_wave = false; // played by the keyboard itself, whatever the colours of the keys
    std::function<QMap<int, QColor>(int profile)> colors;
    std::function<void(int profile, const QMap<int, QColor> &changed)> set_colors;

    // In the custom mode each key has an effect of its own, and reactions.
    product_value is_custom;
    std::function<key_chain *(int profile, int key)> chain; // null for a key without light
    QVector<int> key_effects;
    QStringList zones; // to whose keys a reaction can answer
};
