#include "kit/windows.h"

#include <QApplication>
#include <QMainWindow>
#include <QMouseEvent>

void make_frameless(QWidget *window, Qt::WindowType type)
{
    window->setWindowFlags(type | Qt::FramelessWindowHint | Qt::NoDropShadowWindowHint);
    window->setAttribute(Qt::WA_TranslucentBackground);
}

QWidget *find_main_window()
{
    for (QWidget *window : QApplication::topLevelWidgets())
        if (qobject_cast<QMainWindow *>(window))
            return window;
    return nullptr;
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
