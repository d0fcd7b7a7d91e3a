#include "lighting/key_effects/key_field.h"

constexpr int resting_alpha = 150; // of a key that waits for ripples

color_list key_field::make_color_list(const QVector<QColor> &colors, int mode, int start) const
{
    const bool is_fenk = style == key_style::colored_keys;
    const bool has_start =
        start >= 0 && start < colors.size() && !(is_fenk && mode == color_list::through_palette);
    return {colors, std::max(mode, 0), mode == 4 || mode == (is_fenk ? 2 : 3), has_start ? start : 0};
}

key_button::effect_part key_field::part_for(const fenk_custom_key_setting_t &setting) const
{
    return {setting.effect, setting.effect == key_effect_id::steady ? 3 : qBound(1, +setting.speed, 3),
        make_color_list(colors_of_bars(setting.colors, setting.color_count), quint8(setting.color_mode),
            setting.color_start)};
}

void key_field::show_own_setting(
    key_button &key, const fenk_custom_key_setting_t &setting, bool keeps_color_position) const
{
    const int position = key.own.colors.index;
    key.own = part_for(setting);
    key.reaction.reset();
    const bool is_kept = keeps_color_position && key.own.colors.mode != color_list::standing;
    if (is_kept)
        key.own.colors.index = position;
    show_setting(key, setting, is_kept);
}

void key_field::show_reaction(key_button &key, const fenk_custom_key_setting_t &setting) const
{
    key.reaction = part_for(setting);
    show_setting(key, setting, false);
}

void key_field::show_setting(
    key_button &key, const fenk_custom_key_setting_t &setting, bool has_kept_position) const
{
    const color_list &list = key.shown_part().colors;
    key.is_lit = setting.lit;
    if (style == key_style::colored_keys)
        key.set_base_color(qRgb(setting.red, setting.green, setting.blue));
    else
        key.show(list.colors.value(list.index));
    if (has_kept_position)
        key.show(list.current());

    if (style == key_style::white_keys)
        key.set_brightness_level(setting.brightness);
    if (style == key_style::colored_keys && setting.effect == key_effect_id::ripple)
        key.alpha = resting_alpha;
    if (setting.effect == key_effect_id::steady || (setting.effect == key_effect_id::fade && !key.reaction))
        key.alpha = 255;
}

void key_field::paint(int key, const QColor &color, int heat)
{
    key_button *button = find(key);
    if (!button)
        return;
    if (style == key_style::white_keys) {
        button->alpha = 255 * heat / 10;
    } else {
        button->show(color);
        button->alpha = color.alpha();
    }
}

void key_field::paint_ring(int key, const QColor &color, bool is_on_ring)
{
    key_button *button = find(key);
    if (button && style == key_style::colored_keys) {
        button->ring_color = is_on_ring ? std::optional(color) : std::nullopt;
    } else if (button && style == key_style::white_keys
        && button->shown_part().effect == key_effect_id::ripple) {
        button->is_lit = is_on_ring;
        button->alpha = color.alpha();
    }
}
