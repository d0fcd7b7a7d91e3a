#include "utility/macro/step_layout.h"

QVector<QRect> lay_out_list(const QVector<step_shape> &steps)
{
    QVector<QRect> places;
    QPoint next = first_step_place;
    for (int i = 0; i < steps.size(); ++i) {
        const QSize size(steps[i].width, step_height);
        if (steps[i].is_delay) {
            const int beside = qMax(steps.value(i - 1).width, steps.value(i + 1).width);
            places.append({next + QPoint(beside, -step_height / 2), size});
        } else {
            places.append({next, size});
            next.ry() += step_height;
        }
    }
    return places;
}

QVector<QRect> lay_out_tiles(const QVector<step_shape> &steps, int room)
{
    QVector<QRect> places;
    QPoint next = first_step_place;
    for (const step_shape &step : steps) {
        if (next.x() + step.width > room && next.x() > first_step_place.x())
            next = {first_step_place.x(), next.y() + step_height};
        places.append({next, QSize(step.width, step_height)});
        next.rx() += step.width;
    }
    return places;
}
