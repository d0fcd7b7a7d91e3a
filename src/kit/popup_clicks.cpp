#include "kit/popup_clicks.h"

#include <QApplication>
#include <QMouseEvent>
#include <QPointer>
#include <QWidget>
#include <QWindow>

#include <algorithm>

// Pop-ups may stand side by side, as menus do. Where one is cut out, the pointer is beside it.
static bool is_on_popup(QPoint place)
{
    return std::ranges::any_of(QApplication::topLevelWidgets(), [place](const QWidget *window) {
        const QPoint inside = window->mapFromGlobal(place);
        return window->isVisible() && window->windowType() == Qt::Popup && window->rect().contains(inside)
            && (window->mask().isEmpty() || window->mask().contains(inside));
    });
}

static void close_popups()
{
    while (QWidget *popup = QApplication::activePopupWidget())
        if (!popup->close())
            return;
}

static bool is_blocked(const QWidget *widget)
{
    const QWidget *dialog = QApplication::activeModalWidget();
    return dialog && dialog != widget->window() && !dialog->isAncestorOf(widget->window());
}

class popup_clicks : public QObject
{
public:
    using QObject::QObject;

protected:
    bool eventFilter(QObject *window, QEvent *event) override
    {
        if (event->type() == QEvent::KeyPress && !QApplication::activePopupWidget())
            m_opener.clear(); // a key may open the next one
        return event->type() == QEvent::MouseButtonPress && window->isWindowType()
            && press(window, *static_cast<QMouseEvent *>(event));
    }

private:
    bool press(QObject *window, const QMouseEvent &event)
    {
        const QPoint place = event.globalPos();
        if (!QApplication::activePopupWidget()) {
            m_opener = QApplication::widgetAt(place);
            return false;
        }
        if (is_on_popup(place))
            return false;
        close_popups();
        const QWidget *beneath = QApplication::widgetAt(place);
        if (!beneath || beneath == m_opener || is_blocked(beneath))
            return true;
        QWindow *target = beneath->window()->windowHandle();
        if (target == window)
            return false;
        QMouseEvent press(event.type(), target->mapFromGlobal(place), event.screenPos(), event.button(),
            event.buttons(), event.modifiers());
        QCoreApplication::sendEvent(target, &press);
        return true;
    }

    QPointer<QWidget> m_opener;
};

void pass_on_clicks_beside_popups()
{
    qApp->installEventFilter(new popup_clicks(qApp));
}
