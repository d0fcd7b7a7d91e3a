#include "dormant/gui/drop_down_panel.h"

#include <QPainter>

static const QColor dark(0x1A, 0x1A, 0x1A);

static QLinearGradient downwards(const QRect &area, const QColor &top, const QColor &bottom)
{
    QLinearGradient gradient(area.topLeft(), area.bottomLeft());
    gradient.setColorAt(0, top);
    gradient.setColorAt(1, bottom);
    return gradient;
}

drop_down_panel::drop_down_panel(QWidget *parent)
    : QWidget(parent, Qt::Popup | Qt::FramelessWindowHint | Qt::NoDropShadowWindowHint)
{
    setAttribute(Qt::WA_TranslucentBackground);
}

void drop_down_panel::show_below(bool shown)
{
    if (!m_anchor)
        return;
    if (!shown) {
        close();
        return;
    }
    const QPoint below = m_anchor->mapToGlobal(QPoint(0, m_anchor->height()));
    setGeometry(below.x(), below.y(), m_anchor->width(), height());
    show();
}

void drop_down_panel::paintEvent(QPaintEvent *)
{
    const int w = width() - 1, h = height() - 1;
    const QPolygon shape({{1, 0}, {w, 0}, {w, h - 4}, {w - 1, h - 3}, {w - 1, h - 2}, {w - 2, h - 1},
        {w - 3, h - 1}, {w - 4, h}, {5, h}, {4, h - 1}, {3, h - 2}, {2, h - 3}, {1, h - 4}});
    QPainter painter(this);
    painter.setPen(Qt::NoPen);
    painter.setBrush(downwards(rect(), dark, QColor(0x2A, 0x2A, 0x2A)));
    painter.drawConvexPolygon(shape);
}

void drop_down_panel::paint_anchor()
{
    if (!m_anchor)
        return;
    const QPixmap open("://graphics/common/arrow/arrow_down.png");
    const QPixmap closed("://graphics/common/arrow/arrow_normal.png");
    const int w = m_anchor->width() - 1, h = m_anchor->height() - 1;
    const auto shine = [](int alpha) { return QColor(68, 68, 68, alpha); };

    QPainter painter(m_anchor);
    painter.fillRect(m_anchor->rect(), downwards(m_anchor->rect(), QColor(0x26, 0x26, 0x26), dark));
    painter.drawPixmap(m_anchor->width() - open.width(), 0, m_anchor->isChecked() ? open : closed);
    painter.setPen(Qt::black);
    if (!m_anchor->isChecked()) {
        painter.drawRect(0, 0, w - 1, h - 1);
    } else { // open towards the panel
        painter.drawPolyline(QPolygon({{0, h}, {0, 0}, {w, 0}, {w, h}}));
        painter.setPen(shine(191));
        painter.drawLine(1, 2, 1, h);
        painter.setPen(shine(64));
        painter.drawLine(2, 2, 2, h);
    }
    painter.setPen(shine(255));
    painter.drawLine(1, 1, w - 1, 1);
}
