#include "platform/desktop.h"
#include "platform/processes.h"
#include "platform/x_display.h"

#include <X11/Xlib.h>

// Desktops publish the scale that the user chose as dots per inch, 96 for 100 %. Without that Qt would take
// what screens tell of their size.
void follow_desktop_scale()
{
    constexpr int usual = 96, least_width = 1024, least_height = 576; // of the main window
    const x_display display;
    const char *wanted = display ? XGetDefault(display, "Xft", "dpi") : nullptr;
    if (!wanted)
        return;
    Display *const desktop = display;
    const double width = DisplayWidth(desktop, DefaultScreen(desktop));
    const double height = DisplayHeight(desktop, DefaultScreen(desktop));
    const int largest = usual * qMax(1.0, qMin(width / least_width, height / least_height));
    if (QByteArray(wanted).toDouble() > largest) // or else the window would not fit
        set_own_variable("QT_FONT_DPI", QByteArray::number(largest));
    for (const auto &[name, value] :
        {std::pair("QT_ENABLE_HIGHDPI_SCALING", "1"), {"QT_SCALE_FACTOR_ROUNDING_POLICY", "PassThrough"}})
        if (!qEnvironmentVariableIsSet(name))
            set_own_variable(name, value);
}
