#include "lighting/key_effects/color_list.h"

const QVector<QColor> &default_palette()
{
    static const QVector<QColor> palette = {{179, 10, 10}, {255, 0, 0}, {255, 71, 0}, {255, 106, 0},
        {255, 157, 71}, {248, 232, 0}, {246, 255, 78}, {201, 255, 78}, {165, 255, 78}, {132, 255, 78},
        {0, 255, 0}, {0, 207, 55}, {0, 166, 44}, {0, 207, 124}, {0, 207, 158}, {0, 203, 207}, {41, 197, 255},
        {37, 162, 233}, {99, 158, 239}, {37, 132, 233}, {0, 72, 255}, {15, 15, 255}, {15, 15, 188},
        {89, 7, 255}, {121, 12, 255}, {161, 12, 255}, {170, 108, 232}, {181, 10, 216}, {205, 10, 217},
        {217, 10, 125}};
    return palette;
}

QVector<QColor> colors_of_bars(const custom_color_bar_t (&bars)[12], int count)
{
    QVector<QColor> colors;
    for (int i = 0; i < std::min<int>(count, std::size(bars)); ++i)
        colors.append(QColor(
            qBound(0, +bars[i].red, 255), qBound(0, +bars[i].green, 255), qBound(0, +bars[i].blue, 255)));
    return colors;
}

QColor color_list::current() const
{
    return walked().value(index);
}

QColor color_list::advance()
{
    const int size = walked().size();
    const bool is_palette = &walked() != &colors;
    index = qBound(0, index, size - 1) + (is_palette || is_forward ? 1 : size - 1);
    index %= size;
    return current();
}

const QVector<QColor> &color_list::walked() const
{
    return mode == through_palette || colors.size() < 2 ? default_palette() : colors;
}
