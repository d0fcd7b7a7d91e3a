#include "utility/key_assignment/function_slot.h"

#include "kit/colours.h"
#include "utility/key_assignment/key_editor.h"

#include <QDropEvent>
#include <QPainter>

function_slot::function_slot(key_editor &editor)
    : m_editor(editor)
{
    setTextFormat(Qt::PlainText);
    setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);
    setMinimumWidth(110);
    setFixedHeight(26);
}

void function_slot::show_function(std::optional<function_place> place, const QString &text, bool is_empty)
{
    m_place = place.value_or(function_place{});
    m_is_empty = is_empty;
    setAcceptDrops(place.has_value());
    setText(text);
    setToolTip(is_empty ? QString() : "<nobr>" + text.toHtmlEscaped());
    update();
}

void function_slot::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(QPen(m_is_target ? colour::accent : colour::line_hover, 1,
        m_is_empty && !m_is_target ? Qt::DashLine : Qt::SolidLine));
    painter.setBrush(m_is_target ? colour::accent_dark : m_is_empty ? colour::well : colour::raised);
    painter.drawRoundedRect(QRectF(rect()).adjusted(0.5, 0.5, -0.5, -0.5), 3, 3);
    painter.setPen(!isEnabled()          ? colour::disabled
            : m_is_empty && !m_is_target ? colour::hint
                                         : colour::title);
    const QRect room = rect().adjusted(9, 0, -6, 0);
    painter.drawText(room, Qt::AlignVCenter, fontMetrics().elidedText(text(), Qt::ElideRight, room.width()));
}

void function_slot::set_target(bool is_target)
{
    m_is_target = is_target;
    update();
}

void function_slot::dragEnterEvent(QDragEnterEvent *event)
{
    const function_entry *entry = function_drag::entry_of(event);
    event->setAccepted(entry && m_editor.accepts(m_place, *entry));
    set_target(event->isAccepted());
}

void function_slot::dropEvent(QDropEvent *event)
{
    set_target(false);
    if (const function_entry *entry = function_drag::entry_of(event);
        entry && m_editor.accepts(m_place, *entry)) {
        m_editor.drop(m_place, *entry);
        event->accept();
    }
}
