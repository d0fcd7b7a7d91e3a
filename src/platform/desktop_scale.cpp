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

struct screen_limit {
    QByteArray name;
    double scale;
};

// In Qt's order, which begins with the user's first screen.
static QVector<screen_limit> list_limits(Display *display)
{
    QVector<screen_limit> limits;
    int count = 0;
    XRRMonitorInfo *const screens = XRRGetMonitors(display, DefaultRootWindow(display), True, &count);
    for (int i = 0; i < count; ++i) {
        char *const name = XGetAtomName(display, screens[i].name);
        limits.insert(screens[i].primary ? 0 : limits.size(),
            {name, get_largest_scale(screens[i].width, screens[i].height)});
        XFree(name);
    }
    if (screens)
        XRRFreeMonitors(screens);
    return limits;
}

// For all screens together. One that is too small for the window at any scale does not count.
static double get_common_limit(Display *display)
{
    const int desktop = DefaultScreen(display);
    double largest =
        qMax(1.0, get_largest_scale(DisplayWidth(display, desktop), DisplayHeight(display, desktop)));
    for (const screen_limit &screen : list_limits(display))
        if (screen.scale >= 1)
            largest = qMin(largest, screen.scale);
    return largest;
}

// Plasma gives each screen a scale of its own, which Qt prefers: "eDP-1=2;HDMI-1=1", or in their order "2;1".
static void limit_screen_factors(Display *display)
{
    constexpr const char *variable = "QT_SCREEN_SCALE_FACTORS", *multiplier = "QT_SCALE_FACTOR";
    if (!qEnvironmentVariableIsSet(variable))
        return;
    const double times = qEnvironmentVariableIsSet(multiplier) ? qgetenv(multiplier).toDouble() : 1;
    const QVector<screen_limit> limits = list_limits(display);
    QByteArrayList factors = qgetenv(variable).split(';');
    for (int i = 0; i < factors.size(); ++i) {
        const QByteArray name = factors[i].left(factors[i].lastIndexOf('=') + 1);
        for (int screen = 0; screen < limits.size(); ++screen) {
            const bool is_meant = name.isEmpty() ? screen == i : name == limits[screen].name + '=';
            const double largest = qMax(1.0, limits[screen].scale) / times;
            if (is_meant && factors[i].mid(name.size()).toDouble() > largest)
                factors[i] = name + QByteArray::number(largest);
        }
    }
    set_own_variable(variable, factors.join(';'));
}

// Desktops publish the scale that the user chose as dots per inch, 96 for 100 %. Without that Qt would take
// what screens tell of their size.
void follow_desktop_scale()
{
    constexpr int usual = 96;
    const x_display display;
    if (display)
        limit_screen_factors(display);
    const char *wanted = display ? XGetDefault(display, "Xft", "dpi") : nullptr;
    if (!wanted)
        return;
    const int largest = usual * get_common_limit(display);
    if (QByteArray(wanted).toDouble() > largest)
        set_own_variable("QT_FONT_DPI", QByteArray::number(largest));
    for (const auto &[name, value] :
        {std::pair("QT_ENABLE_HIGHDPI_SCALING", "1"), {"QT_SCALE_FACTOR_ROUNDING_POLICY", "PassThrough"}})
        if (!qEnvironmentVariableIsSet(name))
            set_own_variable(name, value);
}
