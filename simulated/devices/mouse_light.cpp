#include "simulated/devices/mouse_light.h"

#include "foundation/product_types.h"
#include "foundation/siblings.h"

namespace
{
// Places in the settings. The older mice know three speeds and four levels of brightness.
struct light_row {
    QVector<int> types;
    int leds;
    int effect_at;
    int speed_at;
    int fastest = 3;
    int brightness_at;
    int brightest = 3;
    int red_at; // of the first LED
    int step = 4; // to the next
    bool has_alpha = false; // before the red
};

// The speed, from 1 to 11, and the brightness follow the effect.
light_row newer(const QVector<int> &types, light_row row)
{
    row.types = types;
    row.speed_at = row.effect_at + 1;
    row.fastest = 11;
    row.brightness_at = row.effect_at + 2;
    row.brightest = 255;
    row.has_alpha = true;
    return row;
}

using namespace product;
const light_row rows[] = {
    {.types = {vask_nuvo_vizor, vask_emp, ostra},
        .leds = 2,
        .effect_at = 23,
        .speed_at = 24,
        .brightness_at = 21,
        .red_at = 26},
    {.types = {halm_gray},
        .leds = 2,
        .effect_at = 16,
        .speed_at = 17,
        .brightness_at = 15,
        .red_at = 19},
    {.types = {brel_black},
        .leds = 2,
        .effect_at = 21,
        .speed_at = 22,
        .brightness_at = 20,
        .red_at = 24},
    {.types = {halm_orva_black},
        .leds = 2,
        .effect_at = 16,
        .speed_at = 17,
        .brightness_at = 15,
        .brightest = 255,
        .red_at = 19,
        .has_alpha = true},
    newer({vask_orva}, {.leds = 11, .effect_at = 18, .red_at = 47, .step = 5}),
    newer({vask_orva_16k}, {.leds = 11, .effect_at = 33, .red_at = 62, .step = 5}),
    newer({rt100, vask_nuvo_ultra_icafe}, {.leds = 1, .effect_at = 30, .red_at = 38}),
    newer({melo_100, rt200, vask_pro}, {.leds = 2, .effect_at = 30, .red_at = 38, .step = 5}),
    newer({vask_xp}, {.leds = 20, .effect_at = 30, .red_at = 38, .step = 6}),
};

light_row row_of(int type)
{
    const light_row *found = find_row(rows, &light_row::types, type);
    return found ? *found : light_row{};
}
} // namespace

int count_mouse_leds(int type)
{
    return row_of(type).leds;
}

// Steady, in the maker's blue.
void put_factory_light(int type, QByteArray &settings)
{
    const light_row row = row_of(type);
    if (!row.leds)
        return;
    settings[row.effect_at] = 1;
    settings[row.speed_at] = char((row.fastest + 1) / 2);
    settings[row.brightness_at] = char(row.brightest);
    const QByteArray color = QByteArray::fromHex("ff 00 64 fa").mid(!row.has_alpha);
    for (int led = 0; led < row.leds; ++led)
        settings.replace(row.red_at + led * row.step - row.has_alpha, color.size(), color);
}

QVector<own_led> read_own_light(int type, const QByteArray &settings)
{
    const light_row row = row_of(type);
    const auto byte = [&settings](int at) { return quint8(settings[at]); };
    QVector<own_led> leds;
    for (int led = 0; led < row.leds; ++led) {
        const int at = row.red_at + led * row.step;
        const own_effect effect = {own_effect::of_mode(byte(row.effect_at)),
            double(byte(row.speed_at)) / row.fastest,
            double(byte(row.brightness_at)) / row.brightest * (row.has_alpha ? byte(at - 1) / 255.0 : 1)};
        leds.append({effect, {byte(at), byte(at + 1), byte(at + 2)}});
    }
    return leds;
}
