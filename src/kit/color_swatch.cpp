#include "kit/color_swatch.h"

#include "contracts/key_gradient.h"
#include "kit/colours.h"
#include "kit/sharp_pictures.h"

#include <QButtonGroup>

static void paint_colors(QPainter &painter, const QRect &area, const QGradientStops &stops)
{
    painter.fillRect(area, stops.isEmpty() ? colour::well : Qt::black);
    if (!stops.isEmpty()) {
        QLinearGradient gradient(area.left() + 1, 0, area.right(), 0);
        gradient.setStops(stops);
        painter.fillRect(area, gradient);
    }
}

static void paint_edge(QPainter &painter, const QRect &area, bool is_highlighted)
{
    draw_frame(painter, area, is_highlighted ? colour::accent : colour::line);
    if (is_highlighted)
        draw_frame(painter, area, Qt::black, 1);
}

void paint_gradient(QPainter &painter, const QRect &area, const QGradientStops &stops, bool is_highlighted)
{
    paint_colors(painter, area, stops);
    paint_edge(painter, area, is_highlighted);
}

color_swatch::color_swatch(const QString &name, QWidget *parent)
    : QAbstractButton(parent)
{
    setObjectName(name);
    setAttribute(Qt::WA_Hover);
    setFocusPolicy(Qt::TabFocus);
    setCursor(Qt::PointingHandCursor);
    resize(color_swatch::sizeHint());
}

void color_swatch::set_stops(const QGradientStops &stops)
{
    m_stops = stops;
    update();
}

void color_swatch::set_color(const QColor &color)
{
    set_stops(solid_stops(color));
}

void color_swatch::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    painter.setOpacity(isEnabled() ? 1 : 0.25);
    paint_colors(painter, rect(), m_stops);
    if (m_has_arrow) {
        const QRect corner(width() - 21, 0, 21, height());
        painter.fillRect(corner, colour::raised);
        QIcon(":/kit/icons/arrow_down.svg").paint(&painter, corner.adjusted(4, 0, -6, 0));
    } else if (m_stops == solid_stops(QColor(0, 0, 0, 0))) {
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setPen(QPen(QColor(0xf0, 0x50, 0x40), 1.5));
        painter.drawLine(QPointF(4, height() - 4), QPointF(width() - 4, 4));
    }
    paint_edge(painter, rect(), isEnabled() && (isChecked() || underMouse() || hasFocus()));
}

QButtonGroup *add_fixed_swatches(QWidget *parent, QPoint corner, int size)
{
    static const QColor colors[] = {{244, 0, 0}, {245, 104, 0}, {249, 185, 80}, {246, 255, 57},
        {174, 255, 60}, {81, 255, 0}, {50, 166, 32}, {67, 207, 157}, {125, 225, 228}, {67, 163, 236},
        {35, 25, 255}, {90, 19, 255}, {157, 20, 255}, {197, 11, 220}, {255, 255, 255}, {0, 0, 0, 0}};
    constexpr int columns = 8;
    constexpr int gap = 6;

    auto *group = new QButtonGroup(parent);
    for (int i = 0; i < int(std::size(colors)); ++i) {
        auto *swatch = new color_swatch(QString("btn_color_%1").arg(i), parent);
        swatch->set_color(colors[i]);
        swatch->setCheckable(true);
        swatch->setGeometry({corner + QPoint(i % columns, i / columns) * (size + gap), QSize(size, size)});
        group->addButton(swatch, i);
    }
    return group;
}

void uncheck_all(QButtonGroup *group)
{
    group->setExclusive(false);
    for (QAbstractButton *button : group->buttons())
        button->setChecked(false);
    group->setExclusive(true);
}
