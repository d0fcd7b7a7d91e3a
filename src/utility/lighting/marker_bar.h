#pragma once

#include <QWidget>

// The bars below the wheel of the colour picker: colours from left to right, with markers on them.
class marker_bar : public QWidget
{
protected:
    marker_bar(const char *name, QWidget *parent);

    static void paint_bar(QPainter &painter, const QGradientStops &stops);
    static void paint_marker(QPainter &painter, int left, const QColor &color, bool is_highlighted);
};

// From black to the colour at full intensity.
class intensity_bar final : public marker_bar
{
    Q_OBJECT

public:
    explicit intensity_bar(QWidget *parent)
        : marker_bar("wg_alpha_bar", parent)
    {
    }

    void show_color(const QColor &color);

signals:
    void edited(const QColor &color);

protected:
    void paintEvent(QPaintEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override { mouseMoveEvent(event); }
    void mouseMoveEvent(QMouseEvent *event) override;

private:
    QColor m_color;
};

// The stops of a gradient, evenly spread, of which the user chooses the one to colour.
class stop_bar final : public marker_bar
{
    Q_OBJECT

public:
    explicit stop_bar(QWidget *parent);

    void show_stops(const QVector<QColor> &stops, int selected);

signals:
    void selected(int stop);

protected:
    void paintEvent(QPaintEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseMoveEvent(QMouseEvent *event) override;
    void leaveEvent(QEvent *event) override;

private:
    int left_of(int stop) const;
    int stop_at(QPoint point) const; // -1 for none

    QVector<QColor> m_stops;
    int m_selected = -1;
    int m_hovered = -1;
};
