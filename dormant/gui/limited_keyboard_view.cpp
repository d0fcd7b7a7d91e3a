#include "dormant/gui/limited_keyboard_view.h"

#include <QMouseEvent>

void limited_keyboard_view::mouseMoveEvent(QMouseEvent *event)
{
    if (m_has_band || !(event->buttons() & Qt::LeftButton))
        kb_layout_c::mouseMoveEvent(event);
}

// One key too many is as if the user had let go beside the keys.
void limited_keyboard_view::mouseReleaseEvent(QMouseEvent *event)
{
    const QRect picture = image_rect();
    const kb_layout_key_c *hit = key_at(event->pos() - picture.topLeft());
    const bool is_full = m_max_selected != -1 && selected_keys().size() >= m_max_selected;
    if (!is_full || !hit || hit->is_selected)
        return kb_layout_c::mouseReleaseEvent(event);
    QMouseEvent beside(event->type(), picture.topLeft() - QPoint(1, 1), event->button(), event->buttons(),
        event->modifiers());
    kb_layout_c::mouseReleaseEvent(&beside);
}
