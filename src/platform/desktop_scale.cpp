#include "platform/desktop.h"
#include "platform/processes.h"
#include "platform/x_display.h"

#include <X11/Xlib.h>

// Desktops publish the scale that the user chose as dots per inch, 96 for 100 %. Without that Qt would take
// what screens tell of their size.
void follow_desktop_scale()
{
    const x_display display;
    if (!display || !XGetDefault(display, "Xft", "dpi"))
        return;
    for (const auto &[name, value] :
        {std::pair("QT_ENABLE_HIGHDPI_SCALING", "1"), {"QT_SCALE_FACTOR_ROUNDING_POLICY", "PassThrough"}})
        if (!qEnvironmentVariableIsSet(name))
            set_own_variable(name, value);
}
