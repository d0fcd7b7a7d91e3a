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

// Every program is told when the keyboard's layout changes.
static void read_notices(Display *display)
{
    while (XPending(display)) {
        XEvent event;
        XNextEvent(display, &event);
        if (event.type == MappingNotify)
            XRefreshKeyboardMapping(&event.xmapping);
    }
}

x_display::x_display()
{
    static std::mutex mutex;
    static Display *display = nullptr;

    m_lock = std::unique_lock(mutex);
    if (!display)
        display = open_x_display();
    if (display)
        read_notices(display);
    m_display = display;
}

bool is_selection_owned(const char *name)
{
    const x_display display;
    return display && XGetSelectionOwner(display, XInternAtom(display, name, False)) != None;
}
