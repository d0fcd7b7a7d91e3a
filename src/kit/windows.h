#pragma once

#include <QObject>
#include <QPoint>
#include <QRect>

class QKeyEvent;
class QPainter;
class QPainterPath;
class QWidget;

// Frameless windows: pop-ups, bubbles, and dialogs without a title bar.

// The window draws its own shape. Type is Qt::Tool, Qt::Popup, Qt::ToolTip or Qt::Dialog.
void make_frameless(QWidget *window, Qt::WindowType type, int corner_radius = 0);

// Some window managers do not tell a frameless window where it stands, and then all that opens from it opens
// elsewhere. Some leave it out of reach when its screen is unplugged. Dialogs have this already.
void keep_true_place(QWidget *window);

// Moves a window to where all of it is seen, and makes it smaller when it has to be.
void keep_on_screen(QWidget *window);

// At a new scale Qt keeps a window's pixels, and tells no widget how many points these are now.
// Dialogs follow the scale by themselves.
void tell_true_size(QWidget *window);

// For what comes up by itself: above all others, while the keyboard stays where the user types. Call it
// before the window is shown.
void keep_above(QWidget *window);

// Desktops without transparency show black around a window's shape: there it is cut off. Call it after each
// change of size; for round corners make_frameless does so.
void cut_out(QWidget *window, const QPainterPath &shape);

// For the paint events of the lists and menus that open over a button.
void paint_list_background(QPainter &painter, const QRect &window);

// For the key presses of windows that are no dialogs: Enter presses the button with the focus.
bool press_button_by_key(const QWidget &window, const QKeyEvent &event);

QWidget *find_main_window(); // null in programs without one

QRect get_popup_room(); // the free area of the screen with the main window

// In the middle of the main window, or of the screen when none is shown, but wholly on the screen. A popup
// belongs to its caller, so the main window must not become its parent and delete it.
void place_over_main_window(QWidget *popup);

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
