#include "platform/x_display.h"

#include <X11/Xlib.h>

// Windows and devices vanish at any time: a request that comes too late must not end the program.
static int ignore_error(Display *, XErrorEvent *)
{
    return 0;
}

Display *open_x_display()
{
    XSetErrorHandler(ignore_error);
    return XOpenDisplay(nullptr);
}

x_display::x_display()
{
    static std::mutex mutex;
    static Display *display = nullptr;

    m_lock = std::unique_lock(mutex);
    if (!display)
        display = open_x_display();
    m_display = display;
}
