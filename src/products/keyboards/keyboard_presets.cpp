#include "products/keyboards/keyboard_presets.h"

#include "contracts/preset_effects.h"
#include "lighting/key_effects/color_block.h"
#include "products/keyboards/keyboard_records.h"

namespace
{
product_value effect_value(const preset_layout &layout, QVector<QByteArray> &records)
{
    return {.get =
                [&](int profile) {
                    return layout.effects.key(
                        quint8(records[profile][layout.effect_at]), preset_effect::fully_lit);
                },
        .set =
            [&](int profile, int effect) {
                records[profile][layout.effect_at] = char(layout.effects.value(effect));
                if (layout.flow_at) // other effects would take the wave's direction for a change of colours
                    records[profile][layout.flow_at] = 0;
            }};
}

product_value flow_value(const preset_layout &layout, QVector<QByteArray> &records)
{
    constexpr int to_the_right = 2;
    return {
        .get = [&](int profile) { return std::clamp(records[profile][layout.flow_at] - to_the_right, 0, 3); },
        .set = [&](int profile, int flow) { records[profile][layout.flow_at] = char(to_the_right + flow); }};
}

product_value sub_value(custom_light_records &custom, int at)
{
    if (at < 0)
        return {};
    return {.get = [&custom, at](int profile) { return custom.sub_value(profile, at); },
        .set = [&custom, at](int profile, int value) { custom.set_sub_value(profile, at, value); }};
}

// The keys of some have one light: users see and select them as one. Those without light they cannot select.
key_layout lights_of(const keyboard_model &model, int region)
{
    const auto light_of = model.presets.light_of_key;
    key_layout lights = with_housing_lights(model.layout(region), model.form);
    if (model.presets.style != key_style::colored_zones) {
        for (layout_key &key : lights.keys)
            key.is_fixed = light_of(key.id) < 0;
        return lights;
    }
    lights.caps.swap(lights.keys);
    for (const layout_key &cap : lights.caps)
        if (const int light = light_of(cap.id); light == lights.keys.size())
            lights.keys.append({.id = cap.id, .place = cap.place});
        else
            lights.keys[light].place |= cap.place;
    return lights;
}

QColor color_of(const preset_layout &layout, keyboard_records &records, int profile, int light)
{
    const QByteArray &record = records.table(keyboard_item::backlight)[profile];
    if (layout.style == key_style::colored_keys)
        return fenk_colors::of_key(record, records.table(keyboard_item::key_colors)[profile], light);
    const int at = layout.colors_at + 3 * light;
    return QColor(quint8(record[at]), quint8(record[at + 1]), quint8(record[at + 2]));
}

void set_colors(
    const preset_layout &layout, keyboard_records &records, int profile, const QMap<int, QColor> &by_key)
{
    std::map<int, QColor> lights;
    for (int light = 0; light < layout.lights; ++light)
        lights[light] = color_of(layout, records, profile, light);
    for (auto key = by_key.begin(); key != by_key.end(); ++key)
        if (const int light = layout.light_of_key(key.key()); light >= 0)
            lights[light] = *key;

    QByteArray &record = records.table(keyboard_item::backlight)[profile];
    if (layout.style == key_style::colored_keys) {
        record[fenk_colors::number_at] = fenk_colors::for_each_key;
        records.table(keyboard_item::key_colors)[profile].replace(
            fenk_colors::block_at, color_block_size, pack_color_block(lights));
        return;
    }
    for (int at = layout.colors_at; const auto &[light, color] : lights)
        for (const int part : {color.red(), color.green(), color.blue()})
            record[at++] = char(part);
}

void add_colors(preset_light &light, const preset_layout &layout, keyboard_records &records)
{
    light.colors = [&layout, &records, keys = light.layout](int profile) {
        QMap<int, QColor> colors;
        for (const layout_key &key : keys().keys)
            if (const int light = layout.light_of_key(key.id); light >= 0)
                colors[key.id] = color_of(layout, records, profile, light);
        return colors;
    };
    light.set_colors = [&](int profile, const auto &changed) {
        set_colors(layout, records, profile, changed);
    };
}

void add_custom_keys(preset_light &light, const preset_layout &layout, keyboard_records &records)
{
    using namespace preset_effect;
    light.is_custom = value_in(records.table(keyboard_item::backlight), {.at = layout.custom_at});
    light.chain = [&](int profile, int key) {
        const int own = layout.light_of_key(key);
        return own < 0 ? nullptr : &records.m_custom.keys[profile][own];
    };
    light.key_effects = {off, fully_lit, blinking, breathing, heartbeat};
    if (layout.style != key_style::colored_zones)
        light.key_effects += QVector<int>{ripple, fade};
    if (layout.style != key_style::colored_keys)
        light.key_effects += impulse;
    for (const preset_layout::zone &zone : layout.zones)
        light.zones += zone.name;
}
} // namespace

std::unique_ptr<preset_light> make_preset_light(const keyboard_model &model, keyboard_records &records)
{
    const preset_layout &layout = model.presets;
    QVector<QByteArray> &backlight = records.table(keyboard_item::backlight);
    auto light = std::make_unique<preset_light>();
    light->layout = [&] { return lights_of(model, records.m_region); };
    light->effects = layout.effects.keys().toVector();
    light->effect = effect_value(layout, backlight);
    light->speed = value_in(backlight, {.at = layout.speed_at, .zero = layout.slowest - 1});
    light->brightness = value_in(backlight, {.at = layout.level_at});
    light->heat_rate = sub_value(records.m_custom, layout.heat_rate_at);
    light->sound_colors = sub_value(records.m_custom, layout.sound_colors_at);
    light->heats_all_keys = model.exchanges(keyboard_item::heat_modes)
        ? value_in(records.m_custom.heat_modes, value_place())
        : sub_value(records.m_custom, layout.heats_all_at);
    if (layout.flow_at)
        light->flow = flow_value(layout, backlight);
    light->has_rainbow_wave = !layout.by_suite.contains(layout.effects.value(preset_effect::wave));
    if (layout.colors_at || layout.style == key_style::colored_keys)
        add_colors(*light, layout, records);
    if (layout.has_custom_keys)
        add_custom_keys(*light, layout, records);
    return light;
}
