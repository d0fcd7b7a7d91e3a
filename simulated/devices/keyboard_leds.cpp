#include "simulated/devices/keyboard_leds.h"

#include "contracts/preset_effects.h"
#include "foundation/product_types.h"
#include "foundation/siblings.h"
#include "keys/led_wiring.h"
#include "lighting/key_effects/color_block.h"
#include "simulated/own_effect.h"

namespace
{
QColor color_at(const QByteArray &bytes, int at, int step = 1)
{
    return at < 0 ? QColor(Qt::black)
                  : QColor(quint8(bytes[at]), quint8(bytes[at + step]), quint8(bytes[at + 2 * step]));
}

bool is_set(const QByteArray &frame, int light)
{
    return light >= 0 && frame[2 + light / 8] >> light % 8 & 1;
}

own_effect::kind_t kind_of(const keyboard_model &model, int effect)
{
    if (model.light.kind != keyboard_light_kind::presets)
        return effect == 17 ? own_effect::steady : own_effect::of_mode(effect);
    return effect == preset_effect::wave     ? own_effect::wave
        : effect <= preset_effect::heartbeat ? own_effect::of_mode(effect)
                                             : own_effect::steady;
}
} // namespace

int vambo_zone_at(double place)
{
    return std::clamp(int(6 * place), 0, 5);
}

int vambo_color_at(int zone)
{
    return 15 + 5 * zone;
}

QByteArray vambo_keys_in(int zone)
{
    constexpr const char *keys[] = {
        "7F 7D 86 48 85 47 07 8F F8 78 8E 2D 79 8D 4D 3D",
        "0F 17 1F 27 40 38 30 28 70 06 05 04 80 88 03 02 01 08 10 18 4E",
        "0E 16 1E 26 39 11 19 31 5B 4B 32 33 59 5A 2B 43 20 5E 46 65 76",
        "0D 15 1D 25 21 49 66 57 44 42 62 54 63 5C 6B 6C 64 5D 35 56 45 36 55",
        "37 3E 6F 2F 2E 6E 53 52 51 50 60 58 68",
        "7E 87 8A 8B 74 7C 84 8C 73 7B 83 72 7A 82 89 71 81",
    };
    return QByteArray::fromHex(keys[zone]);
}

// Fifty steps round the colour circle, which is 1536 long; five of the usual size are left out.
QColor vambo_hue(int step)
{
    for (const int left_out : {33, 35, 43, 48, 51})
        step += step >= left_out;
    const int place = 28 * step, up = place % 256, down = 256 - up;
    switch (place / 256) {
    case 0:
        return {255, up, 0};
    case 1:
        return {down, 255, 0};
    case 2:
        return {0, 255, up};
    case 3:
        return {0, down, 255};
    case 4:
        return {up, 0, 255};
    }
    return {255, 0, down};
}

QColor keyboard_leds::from_frame(int id, double place) const
{
    const int light = model.presets.light_of_key ? model.presets.light_of_key(id) : -1;
    const auto is = [this](std::initializer_list<int> types) { return is_like(model.type, types); };
    if (is({product::fenk_mk_fx}))
        return is_set(frame, light)
            ? own_effect{.brightness = brightness}.shown(color_in_block(frame.mid(17), light))
            : Qt::black;
    if (is({product::lidu_mechanical}))
        return color_at(frame, is_set(frame, light) ? 17 + light : -1, 0);
    if (is({product::lidu_membrane}))
        return QColor::fromHsv(0, 0, frame[2] ? std::min(frame[17] * 255 / 63, 255) : 0);
    if (is({product::marqen, product::tavo_plus_force}))
        return color_at(frame, 2 + 3 * light);
    if (is({product::vambo_orva}))
        return color_at(frame, 4 + 3 * vambo_zone_at(place));
    if (is({product::kaldor}))
        return color_at(frame, kaldor_leds::white_position(id), 0);
    return color_at(frame, kaldor_leds::red_position(id, model.form.size), 12);
}

QColor keyboard_leds::own_color(int id, double place) const
{
    const int light = model.presets.light_of_key ? model.presets.light_of_key(id) : -1;
    const auto is = [this](std::initializer_list<int> types) { return is_like(model.type, types); };
    if (is({product::fenk_mk_fx}))
        return light < 0               ? Qt::black
            : quint8(record[13]) <= 30 ? stored_color(record[13])
                                       : color_in_block(key_colors.mid(18), light);
    if (is({product::marqen, product::tavo_plus_force}))
        return color_at(record, colors_at + 3 * light);
    if (is({product::vambo_orva}))
        return color_at(record, vambo_color_at(vambo_zone_at(place)));
    if (is({product::kaldor}))
        return color_at(
            record, kaldor_leds::white_position(id) < 0 ? -1 : 14 + kaldor_leds::white_position(id), 0);
    if (model.light.kind != keyboard_light_kind::colored_keys)
        return Qt::white;
    return color_at(record.mid(5), kaldor_leds::red_position(id, model.form.size), 12);
}

QVector<QColor> keyboard_leds::own_colors(const key_layout &keys) const
{
    QVector<QColor> colors;
    for (const layout_key &key : keys.keys)
        colors += own_color(key.id, key.place.center().x() / keys.size.width());
    return colors;
}

QColor keyboard_leds::of(const layout_key &key, double place) const
{
    if (!frame.isEmpty())
        return from_frame(key.id, place);
    own_effect own = {kind_of(model, effect), speed, brightness};
    if (own.kind == own_effect::wave && model.presets.style == key_style::white_keys)
        own.kind = own_effect::snake;
    return own.shown(own_color(key.id, place), place);
}
