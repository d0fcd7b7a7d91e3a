#include "products/mice/mouse_light.h"

#include "foundation/product_types.h"
#include "foundation/siblings.h"
#include "keys/mouse_layout.h"
#include "products/mice/mouse_records.h"

using namespace page_effect;

namespace
{
// The older mice light themselves, and all of it stands in their settings: the effect as the pages number
// it, the speed from 1 to 3, the brightness from 0 to 3, the colour selection, and red, green and blue of
// the wheel and, four bytes on, of the logo.
struct own_light {
    QVector<int> types;
    int effect_at;
    int speed_at;
    int brightness_at;
    int selection_at;
    int colors_at;
};

const own_light own_lights[] = {
    {{product::vask_nuvo_vizor, product::vask_emp, product::ostra}, 23, 24, 21, 19, 26},
    {{product::halm_gray}, 16, 17, 15, 18, 19},
    {{product::brel_black}, 21, 22, 20, 19, 24},
};

// The outline begins at the front, and goes on along the gaps between the two main buttons and behind them.
QPolygonF mouse_with_seams()
{
    const key_layout mouse = mouse_layout(std::array{mouse_part::left, mouse_part::right});
    const QRectF buttons = mouse.keys[0].place | mouse.keys[1].place;
    const QPointF front = mouse.body.first(), meeting(front.x(), buttons.bottom());
    const QRectF across =
        mouse.body.intersected(QRectF(0, meeting.y(), mouse.size.width(), 0.01)).boundingRect();
    return QPolygonF(mouse.body) << front << meeting << across.topLeft() << across.topRight() << meeting;
}

std::function<key_layout()> on_mouse(const QByteArray &grid)
{
    // Of two LEDs one is under the wheel and one under the logo, where a single one is.
    const QByteArray places = grid == "AB" ? "A///B/" : grid == "A" ? "///A/" : grid;
    return [places] { return lay_out_leds(places, mouse_with_seams()); };
}

QMap<int, light_places::color> colors_from(int red_at, int step, int count, bool has_alpha)
{
    QMap<int, light_places::color> colors;
    for (int led = 1; led <= count; ++led, red_at += step)
        colors[led] = {.red_at = red_at, .alpha_at = has_alpha ? red_at - 1 : -1};
    return colors;
}

std::unique_ptr<product_light> make_own_light(const own_light &row, QVector<QByteArray> &settings)
{
    return std::make_unique<product_light>(
        light_traits{.effects = {off, fully_lit, blinking, breathing, heartbeat},
            .speed = {1, 3},
            .brightness = {0, 3}},
        on_mouse("AB"),
        QVector<light_places>{{&settings, row.effect_at, row.speed_at, row.brightness_at, row.selection_at,
            colors_from(row.colors_at, 4, 2, false)}});
}

// One colour, and before it whether it shines.
std::unique_ptr<product_light> make_nuvo_se_light(QVector<QByteArray> &settings)
{
    return std::make_unique<product_light>(light_traits{.effects = {off, fully_lit}, .is_plain = true},
        on_mouse("A"),
        QVector<light_places>{
            {.records = &settings, .effect_at = 20, .colors = colors_from(21, 0, 1, false)}});
}

std::unique_ptr<product_light> make_fed_light(const light_layout &light, mouse_records &records)
{
    light_traits traits = {
        .effects = {orva}, .speed = {1, light.fastest}, .has_intensity = light.has_intensity};
    for (int effect = 0; effect < 32; ++effect)
        if (light.own_modes >> effect & 1)
            traits.effects.append(effect);
    if (light.streams_all_modes)
        traits.effects += {color_wave, snake, color_breathing, color_heartbeat};
    if (light.has_speed_steps)
        traits.speed = {1, 3};

    const int leds = lay_out_leds(light.leds, {}).keys.size();
    QVector<light_places> places = {{&records.m_settings, light.mode_at, light.speed_at, light.brightness_at,
        light.selection_at ? light.selection_at : light.state_at,
        colors_from(light.colors_at + 1, light.color_step, leds, light.has_intensity),
        light.old_engine_mode}};
    if (light.record_size) { // this record stays on the computer
        places[0].brightness_at = light.own_brightness_at;
        places[0].selection_at = 0;
        places.prepend({.records = &records.m_lights,
            .brightness_at = light.brightness_at,
            .selection_at = light.state_at,
            .colors = colors_from(1, light.color_step, leds, true)});
    }
    return std::make_unique<product_light>(
        traits, on_mouse(light.places ? light.places : light.leds), places);
}
} // namespace

key_layout lay_out_leds(const QByteArray &grid, const QPolygonF &outline)
{
    constexpr double margin = 0.6, led_size = 0.8;
    const QPointF corner = outline.boundingRect().topLeft() - QPointF(margin, margin);
    key_layout layout{.size = outline.boundingRect().size() + 2 * QSizeF(margin, margin),
        .body = outline.translated(-corner)};
    const QRectF room = layout.body.boundingRect().adjusted(0, margin, 0, -margin);

    const QList<QByteArray> rows = grid.split('/');
    for (int row = 0; row < rows.size(); ++row)
        for (int column = 0; column < rows[row].size(); ++column) {
            if (!QChar(rows[row][column]).isUpper())
                continue;
            QRectF place(0, 0, led_size, led_size);
            place.moveCenter({room.left() + room.width() * (column + 0.5) / rows[row].size(),
                room.top() + room.height() * (row + 0.5) / rows.size()});
            layout.keys.append(
                {.id = rows[row][column] - 'A' + 1, .place = place, .shape = layout_key::knob, .label = " "});
        }
    return layout;
}

std::unique_ptr<product_light> make_mouse_light(const mouse_model &model, mouse_records &records)
{
    if (model.light.leds)
        return make_fed_light(model.light, records);
    if (is_like(model.type, {product::vask_nuvo_se}))
        return make_nuvo_se_light(records.m_settings);
    const own_light *row = find_row(own_lights, &own_light::types, model.type);
    return row ? make_own_light(*row, records.m_settings) : nullptr;
}
