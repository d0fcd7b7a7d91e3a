#include "platform/desktop.h"
#include "platform/processes.h"
#include "platform/x_display.h"

#include <X11/Xlib.h>
#include <X11/extensions/Xrandr.h>

// The main window has to fit every screen, or its buttons are out of reach there.
static double get_largest_scale(double width, double height)
{
    constexpr double least_width = 1024, least_height = 576; // of the main window
    return qMin(width / least_width, height / least_height);
}

// For all screens together: with a limit for each, the window would change its size between them. A screen
// that is too small for the window at any scale does not count.
static double get_common_limit(Display *display)
{
    const int desktop = DefaultScreen(display);
    double largest =
        qMax(1.0, get_largest_scale(DisplayWidth(display, desktop), DisplayHeight(display, desktop)));
    int count = 0;
    XRRMonitorInfo *const screens = XRRGetMonitors(display, DefaultRootWindow(display), True, &count);
    for (int i = 0; i < count; ++i)
        if (const double scale = get_largest_scale(screens[i].width, screens[i].height); scale >= 1)
            largest = qMin(largest, scale);
    if (screens)
        XRRFreeMonitors(screens);
    return largest;
}

// Plasma gives each screen a scale of its own, which Qt prefers: "eDP-1=2;HDMI-1=1", or in their order "2;1".
static void limit_screen_factors(double largest)
{
    constexpr const char *variable = "QT_SCREEN_SCALE_FACTORS";
    if (!qEnvironmentVariableIsSet(variable))
        return;
    if (const double multiplier = qgetenv("QT_SCALE_FACTOR").toDouble(); multiplier > 0)
        largest /= multiplier;
    QByteArrayList factors = qgetenv(variable).split(';');
    for (QByteArray &factor : factors) {
        const QByteArray name = factor.left(factor.lastIndexOf('=') + 1);
        if (factor.mid(name.size()).toDouble() > largest)
            factor = name + QByteArray::number(largest);
    }
    set_own_variable(variable, factors.join(';'));
}

// Desktops publish the scale that the user chose as dots per inch, 96 for 100 %. Below that Qt cuts off what
// it draws. When none is published, it would take what screens tell of their size.
void follow_desktop_scale()
{
    constexpr int usual = 96;
    const x_display display;
    if (!display)
        return;
    const double limit = get_common_limit(display);
    limit_screen_factors(limit);
    const QByteArray own = qgetenv("QT_FONT_DPI");
    const double wanted = (own.isEmpty() ? XGetDefault(display, "Xft", "dpi") : own).toDouble();
    const double fitting = qBound<double>(usual, wanted, int(usual * limit));
    if (fitting != wanted) // else the program follows the desktop also when the user changes its scale
        set_own_variable("QT_FONT_DPI", QByteArray::number(fitting));
    for (const auto &[name, value] :
        {std::pair("QT_ENABLE_HIGHDPI_SCALING", "1"), {"QT_SCALE_FACTOR_ROUNDING_POLICY", "PassThrough"}})
        if (!qEnvironmentVariableIsSet(name))
            set_own_variable(name, value);
}
