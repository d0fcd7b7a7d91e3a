#include "contracts/key_gradient.h"

static constexpr int most_stops = std::extent_v<decltype(key_gradient_t::stops)>;

QGradientStops get_stops(const key_gradient_t &gradient)
{
    QGradientStops stops;
    for (int i = 0; i < std::min(int(gradient.stop_count), most_stops); ++i) {
        const key_gradient_t::stop stop = gradient.stops[i];
        stops.append({stop.position > 0 ? std::min(double(stop.position), 1.0) : 0, to_color(stop.color)});
    }
    return stops;
}

void set_stops(key_gradient_t &gradient, const QGradientStops &stops)
{
    gradient.stop_count = std::min(stops.size(), most_stops);
    for (int i = 0; i < gradient.stop_count; ++i)
        gradient.stops[i] = {to_image(stops[i].second), stops[i].first};
}

QGradientStops solid_stops(const QColor &color)
{
    return {{0, color}, {1, color}};
}

QGradientStops spread_evenly(const QVector<QColor> &colors)
{
    if (colors.size() == 1)
        return solid_stops(colors[0]);
    QGradientStops stops;
    for (int i = 0; i < colors.size(); ++i)
        stops.append({double(i) / (colors.size() - 1), colors[i]});
    return stops;
}

QColor color_at(const QGradientStops &stops, double position)
{
    if (stops.isEmpty())
        return Qt::black;
    const auto next = std::find_if(
        stops.begin(), stops.end(), [position](const QGradientStop &stop) { return stop.first > position; });
    if (next == stops.begin() || next == stops.end())
        return next == stops.begin() ? next->second : stops.last().second;
    const auto &[start, from] = next[-1];
    const auto &[end, to] = *next;
    const auto mix = [share = (position - start) / (end - start)](
                         int a, int b) { return qRound(a + (b - a) * share); };
    return QColor(mix(from.red(), to.red()), mix(from.green(), to.green()), mix(from.blue(), to.blue()),
        mix(from.alpha(), to.alpha()));
}
