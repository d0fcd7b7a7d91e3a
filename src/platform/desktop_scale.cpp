#include "platform/desktop.h"
#include "platform/processes.h"
#include "platform/x_display.h"

#include <X11/Xlib.h>
#include <X11/extensions/Xrandr.h>

// The main window has to fit every screen, or its buttons are out of reach there. One that is too small for
// it at any scale does not count.
static double get_largest_scale(Display *display)
{
    constexpr double least_width = 1024, least_height = 576; // of the main window
    const auto get_scale = [](double width, double height) {
        return qMin(width / least_width, height / least_height);
    };
    const int desktop = DefaultScreen(display);
    double largest = qMax(1.0, get_scale(DisplayWidth(display, desktop), DisplayHeight(display, desktop)));
    int count = 0;
    XRRMonitorInfo *const screens = XRRGetMonitors(display, RootWindow(display, desktop), True, &count);
    for (int i = 0; i < count; ++i)
        if (const double scale = get_scale(screens[i].width, screens[i].height); scale >= 1)
            largest = qMin(largest, scale);
    if (screens)
        XRRFreeMonitors(screens);
    return largest;
}

// Desktops publish the scale that the user chose as dots per inch, 96 for 100 %. Without that Qt would take
// what screens tell of their size.
void follow_desktop_scale()
{
    constexpr int usual = 96;
    const x_display display;
    const char *wanted = display ? XGetDefault(display, "Xft", "dpi") : nullptr;
    if (!wanted)
        return;
    const int largest = usual * get_largest_scale(display);
    if (QByteArray(wanted).toDouble() > largest)
        set_own_variable("QT_FONT_DPI", QByteArray::number(largest));
    for (const auto &[name, value] :
        {std::pair("QT_ENABLE_HIGHDPI_SCALING", "1"), {"QT_SCALE_FACTOR_ROUNDING_POLICY", "PassThrough"}})
        if (!qEnvironmentVariableIsSet(name))
            set_own_variable(name, value);
}
