#include "products/keyboards/keyboard_light.h"

#include "keys/keyboard_layout.h"
#include "keys/led_wiring.h"
#include "products/keyboards/keyboard_records.h"

using namespace page_effect;

static constexpr int color_list = -1, zone_list = 0;

key_layout striped_layout(const key_layout &keyboard, int count)
{
    constexpr double rim = 0.1;
    const double width = (keyboard.size.width() - 2 * rim) / count;
    key_layout layout = {.size = keyboard.size, .caps = keyboard.keys};
    for (int stripe = 0; stripe < count; ++stripe)
        layout.keys.append({.id = stripe + 1,
            .place = {rim + width * stripe, rim, width, keyboard.size.height() - 2 * rim}});
    return layout;
}

// Mute key and knobs have no light on some keyboards: users cannot select them.
static std::function<key_layout()> with_unlit_keys_fixed(
    std::function<key_layout()> layout, const light_places &places)
{
    return [layout = std::move(layout), lit = places.colors] {
        key_layout keys = layout();
        for (layout_key &key : keys.keys)
            key.is_fixed = !lit.contains(key.id);
        return keys;
    };
}

grouped_key_light::grouped_key_light(light_traits traits, std::function<key_layout()> layout,
    const light_places &places, key_lists &keys, zone_gradients &gradients)
    : product_light(std::move(traits), with_unlit_keys_fixed(std::move(layout), places), {places})
    , m_keys(keys)
    , m_gradients(gradients)
{
}

light_setting grouped_key_light::get(int profile) const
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

void grouped_key_light::set(int profile, const light_setting &setting)
{
    product_light::set(profile, setting);
    QVector<kaldor_led_setting_t> keys;
    for (const auto &[key, color] : setting.colors.toStdMap())
        keys.append({.key = key,
            .red = quint8(color.red()),
            .green = quint8(color.green()),
            .blue = quint8(color.blue())});
    for (const kaldor_led_setting_t other :
        m_keys[profile].value(color_list)) // of other countries and models
        if (!setting.colors.contains(int(other.key)))
            keys.append(other);
    std::ranges::sort(keys, {}, [](const kaldor_led_setting_t &key) { return int(key.key); });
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

namespace
{
// A white LED shows only the brightness of a colour.
class white_key_light final : public grouped_key_light
{
    using grouped_key_light::grouped_key_light;

    void set(int profile, const light_setting &setting) override
    {
        light_setting white = setting;
        for (QColor &color : white.colors)
            color = QColor::fromHsv(0, 0, color.value());
        grouped_key_light::set(profile, white);
    }
};

// In the custom mode each of the six zones is a group of its own, with one colour.
class zone_light final : public product_light
{
public:
    zone_light(light_traits traits, std::function<key_layout()> layout, const light_places &places,
        keyboard_records &records)
        : product_light(std::move(traits), std::move(layout), {places})
        , m_zones(records.m_zone_settings)
    {
    }

    light_setting get(int profile) const override
    {
        light_setting setting = product_light::get(profile);
        for (int zone = 0; const auto &own : m_zones[profile]) {
            key_group &group = setting.groups[zone];
            group = {{++zone},
                {.effect = effects.key(own.effect, key_group::fully_lit),
                    .brightness = own.brightness,
                    .speed = own.speed}};
            set_stops(group.gradient, solid_stops(QColor(own.red, own.green, own.blue)));
        }
        return setting;
    }

    void set(int profile, const light_setting &setting) override
    {
        product_light::set(profile, setting);
        for (const key_group &group : setting.groups)
            for (const auto &[id, color] :
                spread_over(layout(), group.keys, get_stops(group.gradient)).toStdMap())
                m_zones[profile][id - 1] = {quint8(effects.value(+group.gradient.effect, fully_lit)),
                    quint8(color.red()), quint8(color.green()), quint8(color.blue()), 255,
                    quint8(group.gradient.speed), quint8(group.gradient.brightness)};
    }

private:
    static inline const QMap<int, int> effects = {{key_group::fully_lit, fully_lit},
        {key_group::breathing, breathing}, {key_group::heartbeat, heartbeat}};
    QVector<QVector<vambo_orva_custom_mode_setting_t>> &m_zones;
};

light_traits traits_of(QVector<int> effects, int highest_level, bool is_white = false)
{
    return {.effects = std::move(effects),
        .brightness = {0, highest_level},
        .is_keyboard = true,
        .is_white = is_white};
}
} // namespace

std::unique_ptr<product_light> make_keyboard_light(const keyboard_model &model, keyboard_records &records)
{
    constexpr int frame_at = 5, white_frame_at = 14; // the record of a Kaldor holds a whole frame
    const auto layout = [&model, &records] { return model.layout(records.m_region); };
    light_places places = {.records = &records.table(keyboard_item::backlight),
        .effect_at = model.light.effect_at,
        .speed_at = 5,
        .brightness_at = model.light.level_at};
    switch (model.light.kind) {
    case keyboard_light_kind::colored_zones:
        places.selection_at = vambo_zones::selection_at;
        for (int zone = 0; zone < vambo_zones::count; ++zone)
            places.colors[zone + 1] = {vambo_zones::red_at(zone), 1, vambo_zones::red_at(zone) + 3};
        return std::make_unique<zone_light>(
            traits_of({orva, color_wave, snake, fully_lit, heartbeat, breathing, color_heartbeat,
                          color_breathing, custom},
                23),
            [layout] { return striped_layout(layout(), vambo_zones::count); }, places, records);
    case keyboard_light_kind::white_keys:
        for (int key = 1; key <= key_id::last_numbered; ++key)
            if (const int at = kaldor_leds::white_position(key); at > 0)
                places.colors[key] = {white_frame_at + at, 0};
        return std::make_unique<white_key_light>(
            traits_of({snake, fully_lit, color_heartbeat, color_breathing, fade, ripple, custom}, 9, true),
            layout, places, records.m_key_colors, records.m_key_gradients);
    case keyboard_light_kind::colored_keys:
        places.selection_at = 8;
        for (int key = 1; key <= key_id::last_numbered; ++key)
            if (const int at = kaldor_leds::red_position(key, model.form.size); at > 0)
                places.colors[key] = {frame_at + at, kaldor_leds::channel_step};
        return std::make_unique<grouped_key_light>(
            traits_of(
                {orva, color_wave, snake, fully_lit, color_heartbeat, color_breathing, fade, ripple, custom},
                69),
            layout, places, records.m_key_colors, records.m_key_gradients);
    default:
        return std::make_unique<product_light>(
            traits_of({off, fully_lit, blinking, breathing, heartbeat}, 4), layout, QVector{places});
    }
}
