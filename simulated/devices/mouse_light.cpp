#include "simulated/devices/mouse_light.h"

#include "foundation/product_types.h"
#include "simulated/own_effect.h"

namespace
{
struct light_row {
    QVector<int> types;
    int leds;
    int effect_at;
    int speed_at;
    int fastest;
    int brightness_at;
    int brightest;
    int red_at; // of the first LED
    int step; // to the next
    bool has_alpha; // before the red
};

using namespace product;
const light_row rows[] = {
    {{vask_nuvo_vizor, vask_emp, ostra, ostra_stand}, 2, 23, 24, 3, 21, 3, 26, 4, false},
    {{halm_gray, halm_white, halm_black}, 2, 16, 17, 3, 15, 3, 19, 4, false},
    {{brel_black, brel_white}, 2, 21, 22, 3, 20, 3, 24, 4, false},
    {{halm_orva_black, halm_orva_gray, halm_orva_white}, 2, 16, 17, 3, 15, 255, 19, 4, true},
    {{vask_orva}, 11, 18, 19, 11, 20, 255, 47, 5, true},
    {{vask_orva_16k}, 11, 33, 34, 11, 35, 255, 62, 5, true},
    {{melo_100, melo_120, rt200, vask_pro}, 2, 30, 31, 11, 32, 255, 38, 5, true},
    {{vask_xp}, 20, 30, 31, 11, 32, 255, 38, 6, true},
    {{rt100, vask_nuvo_ultra, vask_nuvo_ultra_icafe}, 1, 30, 31, 11, 32, 255, 38, 5, true},
};

light_row row_of(int type)
{
    const auto found =
        std::ranges::find_if(rows, [type](const light_row &row) { return row.types.contains(type); });
    return found == std::end(rows) ? light_row{} : *found;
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

QVector<QColor> show_own_light(int type, const QByteArray &settings)
{
    const light_row row = row_of(type);
    const auto byte = [&settings](int at) { return quint8(settings[at]); };
    QVector<QColor> colours;
    for (int led = 0; led < row.leds; ++led) {
        const int at = row.red_at + led * row.step;
        const own_effect effect = {own_effect::of_mode(byte(row.effect_at)),
            double(byte(row.speed_at)) / row.fastest,
            double(byte(row.brightness_at)) / row.brightest * (row.has_alpha ? byte(at - 1) / 255.0 : 1)};
        colours.append(effect.shown({byte(at), byte(at + 1), byte(at + 2)}, double(led) / row.leds));
    }
    return colours;
}
