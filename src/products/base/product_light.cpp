#include "products/base/product_light.h"

key_group *light_setting::group_of(int key)
{
    const auto found =
        std::ranges::find_if(groups, [key](const key_group &group) { return group.keys.contains(key); });
    return found == groups.end() ? nullptr : &*found;
}

key_group &light_setting::make_group(const QVector<int> &keys)
{
    key_group made = {keys, {.effect = key_group::fully_lit}};
    if (const key_group *old = group_of(keys.value(0)))
        made.gradient = old->gradient;
    for (const int zone : groups.keys()) {
        for (const int key : keys)
            groups[zone].keys.removeAll(key);
        if (groups[zone].keys.isEmpty())
            groups.remove(zone);
    }
    int zone = 0;
    while (groups.contains(zone))
        ++zone;
    return groups[zone] = made;
}

QMap<int, QColor> spread_over(const key_layout &layout, const QVector<int> &leds, const QGradientStops &stops)
{
    QMap<int, QPointF> middles;
    for (const int led : leds)
        if (const layout_key *key = layout.find(led))
            middles[led] = key->place.center();
    const QRectF all = QPolygonF(middles.values().toVector()).boundingRect();
    const double length = std::max({all.width(), all.height(), 0.001});

    QMap<int, QColor> colors;
    for (const auto &[led, middle] : middles.toStdMap())
        colors[led] = color_at(
            stops, (all.width() >= all.height() ? middle.x() - all.left() : middle.y() - all.top()) / length);
    return colors;
}

QGradientStops read_across(
    const key_layout &layout, const QVector<int> &leds, const QMap<int, QColor> &colors)
{
    const QMap<int, QColor> ways = spread_over(layout, leds, {{0, Qt::black}, {1, Qt::white}});
    QMap<int, QColor> by_way;
    for (const int led : leds)
        if (colors.contains(led))
            by_way[ways[led].red()] = colors[led];
    QGradientStops stops;
    for (const auto &[way, color] : by_way.toStdMap())
        stops.append({way / 255.0, color});
    const auto is_first = [&stops](const QGradientStop &stop) { return stop.second == stops[0].second; };
    return !stops.isEmpty() && std::ranges::all_of(stops, is_first) ? solid_stops(stops[0].second) : stops;
}

QGradientStops rainbow()
{
    return spread_evenly(
        {{255, 60, 60}, {255, 220, 40}, {40, 255, 90}, {40, 220, 255}, {90, 110, 255}, {255, 70, 230}});
}

product_light::product_light(
    light_traits traits, std::function<key_layout()> layout, QVector<light_places> places)
    : traits(std::move(traits))
    , layout(std::move(layout))
    , m_places(std::move(places))
{
}

light_setting product_light::get(int profile) const
{
    light_setting setting;
    for (const light_places &places : m_places) {
        const QByteArray record = places.records->value(profile);
        const auto read = [&record](int at, int otherwise = 0) {
            return at && at < record.size() ? quint8(record[at]) : otherwise;
        };
        setting.effect = read(places.effect_at, setting.effect);
        if (setting.effect == places.old_orva_effect)
            setting.effect = page_effect::orva;
        setting.speed = read(places.speed_at, setting.speed);
        setting.brightness = read(places.brightness_at, setting.brightness);
        setting.color_selection = quint8(read(places.selection_at, setting.color_selection));
        for (const auto &[led, color] : places.colors.toStdMap()) {
            const auto &[at, step, alpha_at] = color;
            setting.colors[led] = QColor(read(at), read(at + step), read(at + 2 * step),
                alpha_at < 0 ? 255 : quint8(record[alpha_at]));
        }
    }
    return setting;
}

void product_light::set(int profile, const light_setting &setting)
{
    for (const light_places &places : m_places) {
        QByteArray &record = (*places.records)[profile];
        const auto write = [&record](int at, int value) {
            if (at)
                record[at] = char(value);
        };
        write(places.effect_at, setting.effect);
        write(places.speed_at, setting.speed);
        write(places.brightness_at, setting.brightness);
        write(places.selection_at, setting.color_selection);
        for (const auto &[led, place] : places.colors.toStdMap()) {
            const auto &[at, step, alpha_at] = place;
            const QColor color = setting.colors.value(led, Qt::black);
            const int intensity = alpha_at < 0 ? color.alpha() : 255; // without a place it darkens the colour
            write(at, color.red() * intensity / 255);
            write(at + step, color.green() * intensity / 255);
            write(at + 2 * step, color.blue() * intensity / 255);
            if (alpha_at >= 0)
                record[alpha_at] = char(color.alpha());
        }
    }
}

void profile_color::set(int profile, const QColor &color)
{
    const char bytes[] = {char(color.red()), char(color.green()), char(color.blue())};
    m_records[profile][m_at] = color.alpha() != 0;
    m_records[profile].replace(m_at + m_to_red, sizeof bytes, bytes, sizeof bytes);
}
