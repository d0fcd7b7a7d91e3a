#pragma once

#include "products/base/product_light.h"

struct keyboard_model;
struct keyboard_records;

std::unique_ptr<product_light> make_keyboard_light(const keyboard_model &model, keyboard_records &records);

key_layout striped_layout(const key_layout &keyboard, int count); // their ids count from 1

// A light for each key. Beside the record for the keyboard, the suite keeps the keys in two lists for its own
// effects: list -1 has their colours, list 0 the zones of their groups; each zone has a gradient.
class grouped_key_light : public product_light
{
public:
    using key_lists = QVector<QMap<int, QVector<kaldor_led_setting_t>>>; // both by profile
    using zone_gradients = QVector<QMap<int, key_gradient_t>>;

    grouped_key_light(light_traits traits, std::function<key_layout()> layout, const light_places &places,
        key_lists &keys, zone_gradients &gradients);

    light_setting get(int profile) const override;
    void set(int profile, const light_setting &setting) override;

private:
    key_lists &m_keys;
    zone_gradients &m_gradients;
};
