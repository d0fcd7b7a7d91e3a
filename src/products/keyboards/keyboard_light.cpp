#include "products/keyboards/keyboard_light.h"

#include "foundation/product_types.h"
#include "keys/keyboard_layout.h"
#include "keys/led_wiring.h"
#include "products/keyboards/keyboard_records.h"

using namespace page_effect;

static constexpr int color_list = -1, zone_list = 0;

key_lights::key_lights(light_traits traits, std::function<key_layout()> layout, const light_places &places,
    key_lists &keys, zone_gradients &gradients)
    : product_light(std::move(traits), std::move(layout), {places})
    , m_keys(keys)
    , m_gradients(gradients)
{
}

light_setting key_lights::get(int profile) const
{
    light_setting setting = product_light::get(profile);
    const QMap<int, key_gradient_t> gradients = m_gradients.value(profile);
    for (const kaldor_led_setting_t key : m_keys.value(profile).value(zone_list))
        if (const int zone = key.zone; gradients.contains(zone)) {
            setting.groups[zone].keys.append(int(key.key));
            setting.groups[zone].gradient = gradients[zone];
        }
    return setting;
}

void key_lights::set(int profile, const light_setting &setting)
{
    product_light::set(profile, setting);
    QVector<kaldor_led_setting_t> keys;
    for (const auto &[key, color] : setting.colors.toStdMap())
        keys.append({.key = key,
            .red = quint8(color.red()),
            .green = quint8(color.green()),
            .blue = quint8(color.blue())});
    m_keys[profile][color_list] = keys;

    m_gradients[profile].clear();
    for (auto group = setting.groups.begin(); group != setting.groups.end(); ++group) {
        m_gradients[profile][group.key()] = group->gradient;
        for (kaldor_led_setting_t &key : keys)
            if (group->keys.contains(int(key.key)))
                key.zone = group.key();
    }
    m_keys[profile][zone_list] = keys;
}

std::unique_ptr<product_light> make_keyboard_light(const keyboard_model &model, keyboard_records &records)
{
    const auto layout = [&model, &records] {
        return keyboard_layout(model.form, standard_of_region(records.m_region));
    };
    light_places places = {.records = &records.table(keyboard_item::backlight),
        .effect_at = model.light.effect_at,
        .speed_at = 5,
        .brightness_at = model.light.level_at};
    if (!std::ranges::count(model.exchange, keyboard_item::key_lights))
        return std::make_unique<product_light>(
            light_traits{.effects = {off, fully_lit, blinking, breathing, heartbeat},
                .brightness = {0, 4},
                .is_keyboard = true},
            layout, QVector{places});

    constexpr int frame_at = 5; // the record holds a whole frame
    places.selection_at = 8;
    for (int key = 1; key <= key_id::last_numbered; ++key)
        places.colors[key] = {frame_at + kaldor_leds::red_position(key), kaldor_leds::channel_step};
    return std::make_unique<key_lights>(
        light_traits{.effects = {orva, color_wave, snake, fully_lit, color_heartbeat, color_breathing, fade,
                         ripple, custom},
            .brightness = {0, 69},
            .is_keyboard = true},
        layout, places, records.m_key_colors, records.m_key_gradients);
}
