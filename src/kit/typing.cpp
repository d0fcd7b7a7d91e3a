#include "kit/typing.h"

#include "platform/clock.h"

#include <QAbstractSpinBox>
#include <QApplication>
#include <QLineEdit>
#include <QMouseEvent>

static QWidget *find_field()
{
    QWidget *focused = QApplication::focusWidget();
    const auto *line = qobject_cast<QLineEdit *>(focused);
    return (line && !line->isReadOnly()) || qobject_cast<QAbstractSpinBox *>(focused) ? focused : nullptr;
}

void finish_typing(const QWidget *place)
{
    const QWidget *field = find_field();
    if (place && field && (place == field || place->isAncestorOf(field)))
        field->window()->setFocus();
}

void release_pointer(const QWidget *place)
{
    QWidget *popup = QApplication::activeModalWidget() ? nullptr : QApplication::activePopupWidget();
    if (place && popup)
        popup->close();
    for (QWidget *widget : place ? place->findChildren<QWidget *>() : QList<QWidget *>()) {
        QEvent taken(QEvent::UngrabMouse);
        QCoreApplication::sendEvent(widget, &taken);
    }
}

typing_watcher::typing_watcher()
{
    qApp->installEventFilter(this);
}

bool typing_watcher::is_typing() const
{
    return now_ms() - m_last_key < pause;
}

bool typing_watcher::eventFilter(QObject *watched, QEvent *event)
{
    if (event->type() == QEvent::KeyPress && watched == find_field())
        m_last_key = now_ms();
    if (event->type() != QEvent::MouseButtonPress || !watched->isWidgetType())
        return false;
    const QWidget *field = find_field();
    if (field
        && !field->rect().contains(field->mapFromGlobal(static_cast<QMouseEvent *>(event)->globalPos())))
        field->window()->setFocus(Qt::MouseFocusReason);
    return false;
}
