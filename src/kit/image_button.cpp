#include "kit/image_button.h"

#include "kit/sharp_pictures.h"

#include <QApplication>
#include <QDrag>
#include <QDragEnterEvent>
#include <QMimeData>
#include <QPainter>

CScaled_Button::CScaled_Button(QWidget *parent)
    : elide_push_button_c(parent)
{
    setAcceptDrops(true);
    setMouseTracking(true);
    write_elide_mode(Qt::ElideRight);
    setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Ignored);
}

void CScaled_Button::set_state(int state)
{
    m_state = state;
    update();
}

void CScaled_Button::set_text_layout(int alignment, int x, int y)
{
    m_alignment = alignment;
    m_text_place = {x, y};
}

void CScaled_Button::set_checked(bool on)
{
    if (!isEnabled())
        return;
    setCheckable(true);
    setChecked(on);
    set_state(on ? checked : normal);
}

void CScaled_Button::set_enabled(bool enabled)
{
    set_state(!enabled ? disabled : isChecked() ? checked : normal);
    setEnabled(enabled);
}

void CScaled_Button::set_hovered(bool hovered)
{
    if (isEnabled() && !isChecked())
        set_state(hovered ? hover : normal);
}

void CScaled_Button::enterEvent(QEvent *)
{
    set_hovered(true);
    if (m_drag_enabled && isEnabled())
        setCursor(QPixmap(":/graphics/common/cursor/open_hand.png"));
}

void CScaled_Button::leaveEvent(QEvent *)
{
    set_hovered(false);
}

// The picture

void CScaled_Button::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    paint_slices(painter, m_state);
    paint_picture(painter, m_icon);
    paint_picture(painter, m_overlay);

    if (m_state >= normal && m_state <= disabled && !m_text_colors[m_state].isEmpty())
        painter.setPen(QColor(m_text_colors[m_state]));
    const QString shown = fontMetrics().elidedText(text(), Qt::ElideRight, width() - m_text_place.x() - 10);
    painter.drawText(QRect(m_text_place, size()), m_alignment, shown);
}

void CScaled_Button::paint_slices(QPainter &painter, int state) const
{
    if (state < normal || state > disabled)
        return;
    const auto &[left_path, middle_path, right_path] = m_slices[state];
    const QPixmap left(left_path), middle(middle_path), right(right_path);
    painter.drawPixmap(0, 0, left);
    const int start = get_shown_size(left).width(), end = get_shown_size(right).width();
    painter.drawPixmap(start, 0, width() - start - end, get_shown_size(middle).height(), middle);
    painter.drawPixmap(width() - end, 0, right);
}

void CScaled_Button::paint_picture(QPainter &painter, const picture &one) const
{
    if (one.visible && m_state >= normal && m_state <= disabled)
        painter.drawPixmap(one.place, QPixmap(one.pictures[m_state]));
}

// The shape of the button, see-through, with its text and a tint over it.
QPixmap CScaled_Button::drag_pixmap()
{
    QImage shape(size(), QImage::Format_ARGB32_Premultiplied);
    shape.fill(Qt::transparent);
    QPainter shape_painter(&shape);
    paint_slices(shape_painter, normal);
    shape_painter.end();

    QPixmap result(size());
    result.fill(Qt::transparent);
    QPainter painter(&result);
    render(&painter);
    painter.setCompositionMode(QPainter::CompositionMode_DestinationIn);
    painter.drawImage(0, 0, shape);
    painter.fillRect(rect(), QColor(0, 0, 0, m_drag_opacity));
    painter.setCompositionMode(QPainter::CompositionMode_SourceAtop);
    painter.fillRect(rect(), m_highlight);
    return result;
}

// Dragging

void CScaled_Button::mousePressEvent(QMouseEvent *event)
{
    m_press_point = event->pos();
    elide_push_button_c::mousePressEvent(event);
}

void CScaled_Button::mouseMoveEvent(QMouseEvent *event)
{
    if (m_drag_enabled && m_press_point && event->buttons() & Qt::LeftButton
        && (event->pos() - *m_press_point).manhattanLength() >= QApplication::startDragDistance())
        drag(*std::exchange(m_press_point, {}));
    else
        elide_push_button_c::mouseMoveEvent(event);
}

void CScaled_Button::drag(const QPoint &hot_spot)
{
    setDown(false); // what is dragged is not clicked
    auto *data = new QMimeData;
    data->setData(drag_type(), property("array").toByteArray());
    auto *drag = new QDrag(this); // Qt deletes it
    drag->setMimeData(data);
    drag->setPixmap(drag_pixmap());
    drag->setHotSpot(hot_spot);
    drag->setDragCursor(QPixmap(":/graphics/common/cursor/closed_hand.png"), Qt::MoveAction);
    drag->exec(Qt::MoveAction);
}

void CScaled_Button::dragEnterEvent(QDragEnterEvent *event)
{
    if (m_drop_highlight)
        set_hovered(true);
    event->setAccepted(event->source() == this && event->mimeData()->hasFormat(drag_type()));
}

void CScaled_Button::dragLeaveEvent(QDragLeaveEvent *)
{
    if (m_drop_highlight)
        set_hovered(false);
}

void CScaled_Button::dropEvent(QDropEvent *event)
{
    const bool is_own = event->source() == this && event->mimeData()->hasFormat(drag_type());
    if (is_own)
        setProperty("array", event->mimeData()->data(drag_type()));
    event->setAccepted(is_own);
}
