#include "kit/windows.h"

#include "kit/colours.h"
#include "platform/desktop.h"

#include <QAbstractButton>
#include <QApplication>
#include <QKeyEvent>
#include <QMainWindow>
#include <QMouseEvent>
#include <QPainter>
#include <QPainterPath>
#include <QScreen>
#include <QTimer>
#include <QWindow>

// The nearest place at which all of a window is seen; of one that is too large, its upper left part.
static QPoint get_place_in(const QRect &area, QPoint wanted, QSize size)
{
    return {qMax(area.left(), qMin(wanted.x(), area.right() + 1 - size.width())),
        qMax(area.top(), qMin(wanted.y(), area.bottom() + 1 - size.height()))};
}

void cut_out(QWidget *window, const QPainterPath &shape)
{
    if (is_transparency_shown())
        return window->clearMask();
    const QRegion inside = shape.toFillPolygon().toPolygon();
    window->setMask(inside | inside.translated(-1, -1)); // half pixels were rounded up
}

// Cuts the corners of a window at every new size.
class corner_cutter : public QObject
{
public:
    corner_cutter(QWidget *window, int radius)
        : QObject(window)
        , m_radius(radius)
    {
        window->installEventFilter(this);
    }

protected:
    bool eventFilter(QObject *object, QEvent *event) override
    {
        if (event->type() != QEvent::Resize)
            return false;
        auto *window = static_cast<QWidget *>(object);
        QPainterPath shape;
        shape.addRoundedRect(window->rect(), m_radius, m_radius);
        cut_out(window, shape);
        return false;
    }

private:
    int m_radius;
};

// Asks once more for the place that the window was opened at, and for one in reach when a screen has gone.
class place_keeper : public QObject
{
public:
    explicit place_keeper(QWidget *window)
        : QObject(window)
    {
        window->installEventFilter(this);
        connect( // queued: Qt first puts the window on another
            qApp, &QGuiApplication::screenRemoved, window, [window] { keep_on_screen(window); },
            Qt::QueuedConnection);
    }

protected:
    bool eventFilter(QObject *object, QEvent *event) override
    {
        auto *window = static_cast<QWidget *>(object);
        if (event->type() == QEvent::Show && !event->spontaneous()) {
            m_place = window->pos();
            m_is_new = true;
        } else if (event->type() == QEvent::WindowActivate && std::exchange(m_is_new, false)
            && !window->isMaximized())
            QTimer::singleShot(0, window, [window, place = m_place] { window->move(place); });
        return false;
    }

private:
    QPoint m_place;
    bool m_is_new = false;
};

void keep_true_place(QWidget *window)
{
    new place_keeper(window);
}

void keep_on_screen(QWidget *window)
{
    if (window->isMaximized())
        return;
    const QScreen *there = QGuiApplication::screenAt(window->geometry().center());
    const QRect area = (there ? there : window->screen())->availableGeometry();
    window->resize(window->size().boundedTo(area.size()));
    window->move(get_place_in(area, window->pos(), window->size()));
}

void tell_true_size(QWidget *window)
{
    QWindow *const handle = window->windowHandle();
    if (!window->isVisible() || window->size() == handle->size())
        return;
    QMoveEvent moved(handle->position(), window->pos());
    QResizeEvent resized(handle->size(), window->size());
    QCoreApplication::sendEvent(handle, &moved);
    QCoreApplication::sendEvent(handle, &resized);
}

// It keeps its size in points, so far as there is room.
static void follow_scale(QWidget *dialog, const QSize &least_size)
{
    const QSize size = dialog->size();
    tell_true_size(dialog);
    dialog->setMinimumSize(least_size.boundedTo(dialog->screen()->availableSize()));
    dialog->resize(size);
    keep_on_screen(dialog);
}

void keep_above(QWidget *window)
{
    window->setWindowFlag(Qt::WindowStaysOnTopHint);
    window->setAttribute(Qt::WA_ShowWithoutActivating);
}

void make_frameless(QWidget *window, Qt::WindowType type, int corner_radius)
{
    window->setWindowFlags(type | Qt::FramelessWindowHint | Qt::NoDropShadowWindowHint);
    window->setAttribute(Qt::WA_TranslucentBackground);
    if (type == Qt::Dialog) {
        keep_true_place(window);
        constexpr int until_arranged = 300; // ms: desktops take several steps
        QObject::connect(window->screen(), &QScreen::logicalDotsPerInchChanged, window,
            [window, least_size = QSize()]() mutable {
                least_size = least_size.expandedTo(window->minimumSize()); // which a large scale lowers
                QTimer::singleShot(until_arranged, window, [=] { follow_scale(window, least_size); });
            });
    }
    if (corner_radius)
        new corner_cutter(window, corner_radius);
}

bool press_button_by_key(const QWidget &window, const QKeyEvent &event)
{
    auto *button = qobject_cast<QAbstractButton *>(window.focusWidget());
    if (!button || (event.key() != Qt::Key_Return && event.key() != Qt::Key_Enter))
        return false;
    button->click();
    return true;
}

void paint_list_background(QPainter &painter, const QRect &window)
{
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(colour::line_hover);
    painter.setBrush(colour::raised);
    painter.drawRoundedRect(QRectF(window).adjusted(0.5, 0.5, -0.5, -0.5), 4, 4);
}

QWidget *find_main_window()
{
    for (QWidget *window : QApplication::topLevelWidgets())
        if (qobject_cast<QMainWindow *>(window))
            return window;
    return nullptr;
}

static const QWidget *find_shown_main_window()
{
    const QWidget *main_window = find_main_window();
    return main_window && main_window->isVisible() ? main_window : nullptr;
}

QRect get_popup_room()
{
    const QWidget *main_window = find_shown_main_window();
    return (main_window ? main_window->screen() : QGuiApplication::primaryScreen())->availableGeometry();
}

void place_over_main_window(QWidget *popup)
{
    const QWidget *main_window = find_shown_main_window();
    const QRect room = get_popup_room(); // the main window may reach beyond it
    // Without its frame: while the desktop still puts that around a new window, Qt may take it for 1 x 1.
    const QRect below = main_window ? main_window->geometry() : room;
    popup->move(get_place_in(room, below.center() - popup->rect().center(), popup->size()));
    if (main_window) {
        popup->winId(); // not before it has its place: Qt gives it the scale of that screen
        popup->windowHandle()->setTransientParent(main_window->windowHandle());
    }
}

window_mover::window_mover(QWidget *window)
    : QObject(window)
{
    window->installEventFilter(this);
}

bool window_mover::eventFilter(QObject *window, QEvent *event)
{
    switch (event->type()) {
    case QEvent::MouseButtonPress:
        m_grip = static_cast<QMouseEvent *>(event)->pos();
        m_moving = true;
        break;
    case QEvent::MouseMove:
        if (m_moving)
            static_cast<QWidget *>(window)->move(static_cast<QMouseEvent *>(event)->globalPos() - m_grip);
        break;
    case QEvent::MouseButtonRelease:
        m_moving = false;
        break;
    default:
        break;
    }
    return false;
}
