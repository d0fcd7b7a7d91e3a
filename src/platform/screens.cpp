#include "platform/desktop.h"

#include <QGuiApplication>
#include <QScreen>

#include "platform/x_display.h"

#include <X11/Xlib.h>

static const QScreen *find_screen(const QPoint &point)
{
    const QScreen *screen = QGuiApplication::screenAt(point);
    return screen ? screen : QGuiApplication::primaryScreen();
}

QRect get_screen_area(const QPoint &point)
{
    return find_screen(point)->geometry();
}

QRect get_free_screen_area(const QPoint &point)
{
    return find_screen(point)->availableGeometry();
}

bool is_transparency_shown()
{
    const x_display display;
    return display && XGetSelectionOwner(display, XInternAtom(display, "_NET_WM_CM_S0", False)) != None;
}
