#include "lighting/spatial/projector.h"

namespace
{
using points = QVector<QPoint>;

constexpr double cells_per_pixel = 48 / 1920.0;

points moved(points list, QPoint offset)
{
    for (QPoint &point : list)
        point += offset;
    return list;
}

// A factor above 1 shrinks as well.
points shrunk(points list, double factor)
{
    factor = factor > 1 ? 1 / factor : factor;
    for (QPoint &point : list)
        point = {int(point.x() * factor), int(point.y() * factor)};
    return list;
}

QPoint offset_to_centre(const points &list)
{
    QPoint last;
    for (const QPoint &point : list)
        last = {std::max(last.x(), point.x()), std::max(last.y(), point.y())};
    return {
        qRound((picture_area.width() - last.x()) / 2.0), qRound((picture_area.height() - last.y()) / 2.0)};
}

points on_desk(const device_layout &device)
{
    if (device.leds.isEmpty())
        return {};
    const double width = device.drawing_width;
    return shrunk(moved(shrunk(device.leds, device.position.width() / width), device.position.topLeft()),
        picture_area.width() / width);
}

bool is_called(const device_layout &device, const char *word)
{
    return device.name.contains(word, Qt::CaseInsensitive);
}

points alone(const device_layout &device)
{
    const bool is_mouse = device.kind == device_layout::mouse;
    const points own = is_mouse ? moved(shrunk(device.leds, cells_per_pixel), {-4, 0}) : device.leds;
    const points spread = shrunk(own, cells_per_pixel);
    const auto has = [&device](const char *word) { return is_called(device, word); };

    if (has("vask") && has("pro"))
        return moved(own, {1, 5});
    if (has("vambo") || has("solen"))
        return moved(spread, {0, -5});
    if (has("kaldor") && has("tkl"))
        return moved(spread, offset_to_centre(spread));
    if (has("kaldor"))
        return has("max") ? spread : moved(spread, {0, offset_to_centre(spread).y()});
    if (has("pad") || has("qir"))
        return moved(spread, {0, 8});
    return is_mouse ? own : on_desk(device);
}

void append_led(QByteArray &bytes, const ColorF &color, device_layout::format_type format)
{
    const auto byte = [](float part) { return char(int(part * 255)); };
    const char red = byte(color.red), green = byte(color.green), blue = byte(color.blue);
    const bool is_reversed = format == device_layout::bgr;
    const char parts[] = {is_reversed ? blue : red, green, is_reversed ? red : blue, 0};
    bytes.append(parts, format == device_layout::bri ? 1 : format == device_layout::rgby ? 4 : 3);
}
} // namespace

QVector<QPoint> place_leds(const device_layout &device, bool shares_desk)
{
    if (is_called(device, "tobu"))
        return {{20, 20}};
    if (is_called(device, "dock"))
        return {{39, 5}, {42, 5}, {39, 8}, {42, 8}};
    return shares_desk ? on_desk(device) : alone(device);
}

QByteArray project(const picture &shown, const device_layout &device, const QVector<QPoint> &cells)
{
    QVector<ColorF> colors(device.led_numbers.size() + 1);
    for (int i = 0; i < cells.size(); ++i)
        if (const int led = device.led_numbers.value(i); led >= 0 && led < colors.size())
            colors[led] = picture_area.contains(cells[i]) ? shown(cells[i]) : black;

    QByteArray bytes;
    for (const ColorF &color : colors)
        append_led(bytes, color, device.format);
    return bytes;
}
