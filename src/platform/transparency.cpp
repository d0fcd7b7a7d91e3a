#include "platform/desktop.h"

#include "platform/x_display.h"

#include <X11/Xlib.h>

bool is_transparency_shown()
{
    const x_display display;
    return display && XGetSelectionOwner(display, XInternAtom(display, "_NET_WM_CM_S0", False)) != None;
}
