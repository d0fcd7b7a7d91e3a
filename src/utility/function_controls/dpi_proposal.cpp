#include "utility/function_controls/dpi_proposal.h"

#include <QLineF>
#include <QPolygon>

static double get_distance(const QPoint &from, const QPoint &to)
{
    return QLineF(from, to).length();
}

int propose_dpi(const QVector<aimed_click> &clicks, int current, const dpi_range &range)
{
    int sum = 0;
    for (const aimed_click &one : clicks) {
        const QPoint start = one.path.value(0, one.click);
        const double moved = get_distance(start, one.click);
        if (moved > 0)
            sum += int(std::clamp<double>(
                current * get_distance(start, one.target) / moved, range.minimum, range.maximum));
    }
    return range.fit(clicks.isEmpty() ? current : sum / clicks.size());
}

static int get_mean_distance(const QPolygon &points, const QPoint &middle)
{
    int sum = 0;
    for (const QPoint &point : points)
        sum = int(sum + get_distance(point, middle));
    return points.isEmpty() ? 0 : sum / points.size();
}

static QPolygon get_misses(const QVector<aimed_click> &clicks)
{
    QPolygon misses;
    for (const aimed_click &one : clicks)
        misses.append(one.click - one.target);
    return misses;
}

int get_accuracy(const QVector<aimed_click> &clicks)
{
    return get_mean_distance(get_misses(clicks), {0, 0});
}

int get_precision(const QVector<aimed_click> &clicks)
{
    const QPolygon misses = get_misses(clicks);
    return get_mean_distance(misses, misses.boundingRect().center());
}
