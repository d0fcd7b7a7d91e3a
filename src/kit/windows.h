#pragma once

#include <QObject>
#include <QPoint>

class QWidget;

// Frameless windows: pop-ups, bubbles, and dialogs without a title bar.

// The window draws its own shape. Type is Qt::Tool, Qt::Popup, Qt::ToolTip or Qt::Dialog.
void make_frameless(QWidget *window, Qt::WindowType type);

QWidget *find_main_window(); // null in programs without one

// The user moves the window by its background.
class window_mover : public QObject
{
public:
    explicit window_mover(QWidget *window);

protected:
    bool eventFilter(QObject *window, QEvent *event) override;

private:
    QPoint m_grip;
    bool m_moving = false;
};
