#pragma once

#include <QAbstractButton>
#include <QBrush>

class QButtonGroup;

// Colours from left to right in a frame. What is translucent looks darker, as it does on a device.
void paint_gradient(QPainter &painter, const QRect &area, const QGradientStops &stops, bool is_highlighted);

// A button that shows a colour or a gradient; without either it is an empty place.
class color_swatch : public QAbstractButton
{
public:
    explicit color_swatch(const QString &name, QWidget *parent = nullptr);

    const QGradientStops &stops() const { return m_stops; }
    void set_stops(const QGradientStops &stops);
    QColor color() const { return m_stops.isEmpty() ? QColor(0, 0, 0, 0) : m_stops[0].second; }
    void set_color(const QColor &color);
    void set_opens_list() { m_has_arrow = true; }

    QSize sizeHint() const override { return {22, 22}; }

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    QGradientStops m_stops;
    bool m_has_arrow = false;
};

// The sixteen colours that the suite offers everywhere, in two rows from the corner on. Their ids in the
// group count from 0; the last is transparent and stands for "no colour".
QButtonGroup *add_fixed_swatches(QWidget *parent, QPoint corner, int size = 22);

void uncheck_all(QButtonGroup *group); // which an exclusive group does not allow by itself
