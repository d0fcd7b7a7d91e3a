#include "kit/menu_row.h"

#include "kit/colours.h"
#include "kit/hover_bubbles.h"
#include "kit/place.h"
#include "kit/sharp_pictures.h"

#include <QMouseEvent>
#include <QPainter>

menu_row::menu_row(menu_item_c *item, QWidget *row)
    : QWidget(row)
    , m_item(item)
    , m_has_arrow(query<menu_i>(static_cast<menu_item_i *>(item)))
{
    setObjectName(item->text());
    setEnabled(item->is_enabled());
    setFocusPolicy(Qt::TabFocus);
    if (!item->tip_text().isEmpty()) {
        m_tool_tip = std::make_unique<tool_tip_fm_c>();
        m_tool_tip->set_anchor(this, tool_tip_fm_i::left, -1);
        m_tool_tip->set_text(item->tip_text());
    }
    fill_place(row, this);
}

menu_row::~menu_row() = default;

void menu_row::set_highlighted(bool on)
{
    m_highlighted = on;
    update();
}

void menu_row::discard()
{
    m_item = nullptr;
    m_tool_tip.reset();
    hide();
    deleteLater();
}

// The pointer takes over from the keys.
void menu_row::enterEvent(QEvent *)
{
    if (dynamic_cast<menu_row *>(window()->focusWidget()))
        setFocus();
    window()->update(); // a sub-menu never has the focus itself, so its rows do not hear of it
}

void menu_row::keyPressEvent(QKeyEvent *event)
{
    switch (event->key()) {
    case Qt::Key_Up:
    case Qt::Key_Down:
        focusNextPrevChild(event->key() == Qt::Key_Down);
        break;
    case Qt::Key_Return:
    case Qt::Key_Enter:
    case Qt::Key_Space:
        if (m_has_arrow)
            event->ignore(); // the window opens the sub-menu
        else if (m_item)
            m_item->on_clicked();
        break;
    default:
        QWidget::keyPressEvent(event);
    }
}

void menu_row::mouseReleaseEvent(QMouseEvent *event)
{
    if (m_item && event->button() == Qt::LeftButton && rect().contains(event->pos()))
        m_item->on_clicked();
}

void menu_row::paintEvent(QPaintEvent *)
{
    if (!m_item)
        return;
    const bool lit = isEnabled() && (m_highlighted || underMouse() || window()->focusWidget() == this);
    const QColor colour = !isEnabled() ? colour::disabled
        : lit                          ? colour::title
        : m_item->is_checked()         ? colour::accent
                                       : colour::text;
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    if (lit) {
        painter.setPen(Qt::NoPen);
        painter.setBrush(colour::raised_hover);
        painter.drawRoundedRect(rect(), 3, 3);
    }

    QRect area = rect().adjusted(8, 0, m_has_arrow ? -16 : -4, 0);
    if (m_item->has_icon()) {
        const QPixmap icon(m_item->icon(lit));
        const QSize size = get_shown_size(icon);
        painter.drawPixmap(13 - size.width() / 2, (height() - size.height()) / 2, icon);
        area.setLeft(27);
    }
    painter.setFont(window()->font());
    painter.setPen(colour);
    painter.drawText(area, Qt::AlignLeft | Qt::AlignVCenter,
        painter.fontMetrics().elidedText(m_item->text(), Qt::ElideRight, area.width()));
    if (m_has_arrow) {
        painter.setPen(
            QPen(lit ? colour::accent : colour::hint, 1.4, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
        const qreal x = width() - 11, y = height() / 2.0;
        painter.drawPolyline(QPolygonF({{x, y - 3.5}, {x + 3.5, y}, {x, y + 3.5}}));
    }
}
