#include "dormant/monitor/lookups.h"

#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "platform/hid_bus.h"

#include <QStringList>

#include <algorithm>
#include <cmath>

bool is_mouse_product_type(int product_type)
{
    static constexpr std::pair<int, int> mice[] = {
        {8, 12}, {18, 19}, {25, 26}, {28, 29}, {37, 43}, {46, 48}, {51, 51}, {53, 53}, {56, 58}};
    return std::any_of(std::begin(mice), std::end(mice),
        [=](const auto &types) { return product_type >= types.first && product_type <= types.second; });
}

QVector<quint16> enumerate_maker_pids()
{
    QVector<quint16> ids;
    for (const hid_collection &collection : hid_collections(maker_vendor_id, 0))
        ids.append(collection.product_id);
    return ids;
}

QVector<quint16> enumerate_distinct_pids(quint16 vendor_id)
{
    QVector<quint16> ids;
    for (const hid_collection &collection : hid_collections(vendor_id, 0))
        if (!ids.contains(collection.product_id))
            ids.append(collection.product_id);
    return ids;
}

QVector<quint16> successor_product_ids(const QVector<monitor_device_i *> &devices)
{
    QVector<quint16> ids;
    for (monitor_device_i *device : devices)
        if (global_func_c::is_plexa2_product(device->product_type()))
            ids.append(device->product_id());
    return ids;
}

QString language_code(int language)
{
    static const QStringList codes = {
        "en", "tw", "zh", "ru", "de", "fr", "en", "es", "da", "fi", "it", "jp", "ko", "pl", "sv", "th", "vi"};
    return codes.value(language, "en");
}

int index_of_value(const QVector<double> &values, double value, precision compared)
{
    const auto cut = [compared](double number) { return std::trunc(number * int(compared)); };
    const auto found =
        std::find_if(values.begin(), values.end(), [&](double other) { return cut(other) == cut(value); });
    return found == values.end() ? -1 : int(found - values.begin());
}

bool clamp_to_circle(QPoint &point, const QRect &place)
{
    const QPoint centre = place.topLeft() + QPoint(place.width() / 2, place.height() / 2);
    const QPointF way = point - centre;
    const double distance = std::hypot(way.x(), way.y());
    const int radius = place.width() / 2;
    if (int(distance) <= radius)
        return false;
    const QPointF on_circle = centre + way * radius / distance;
    point = {int(on_circle.x() + (way.x() < 0 && way.y() < 0)), int(on_circle.y())};
    return true;
}
