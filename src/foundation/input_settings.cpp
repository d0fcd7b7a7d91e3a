#include "foundation/input_settings.h"

#include "foundation/ini_file.h"
#include "foundation/log.h"
#include "foundation/save_ini.h"
#include "platform/processes.h"
#include "platform/x_display.h"

#include <QApplication>
#include <QSocketNotifier>

#include <cmath>
#include <cstring>
#include <functional>

#include <X11/XKBlib.h>
#include <X11/Xatom.h>
#include <X11/extensions/XInput2.h>

// The display server knows most of these settings. The GNOME desktop overrules it with its own, so that is
// told as well. What neither knows is kept in the user's settings of the suite.

static std::optional<double> read_kept(const QString &key)
{
    const QVariant value = open_ini(get_user_notes("desktop"))->value(key);
    return value.isValid() ? std::optional(value.toDouble()) : std::nullopt;
}

static void keep(const QMap<QString, QVariant> &values)
{
    if (const QString failure = save_ini(get_user_notes("desktop"), values); !failure.isEmpty())
        write_log("The settings of the desktop are not kept: " + failure);
}

static QString key_of(input_setting setting)
{
    static const char *const keys[] = {"repeat_delay", "repeat_speed", "caret_blink_ms", "pointer_speed",
        "pointer_precision", "pointer_trails", "double_click_ms", "wheel_lines", "wheel_characters",
        "swapped_buttons"};
    return keys[int(setting)];
}

static double default_of(input_setting setting)
{
    switch (setting) {
    case input_setting::repeat_delay:
        return 1;
    case input_setting::repeat_speed:
        return 31;
    case input_setting::caret_blink_ms:
        return QApplication::cursorFlashTime() > 0 ? QApplication::cursorFlashTime() / 2 : -1;
    case input_setting::pointer_speed:
        return 10;
    case input_setting::double_click_ms:
        return QApplication::doubleClickInterval();
    case input_setting::wheel_lines:
    case input_setting::wheel_characters:
        return 3;
    default:
        return 0;
    }
}

// Repeat: four delays from a quarter of a second to a whole one, 2.5 to 30 signs a second. The desktop's own
// values may lie between these steps, and beyond.
static std::optional<double> read_repeat(Display *display, input_setting setting)
{
    unsigned delay = 0, interval = 0;
    if (!XkbGetAutoRepeatRate(display, XkbUseCoreKbd, &delay, &interval) || interval == 0)
        return {};
    if (setting == input_setting::repeat_delay)
        return delay / 250.0 - 1;
    return (1000.0 / interval - 2.5) * 31 / 27.5;
}

static double to_step(input_setting setting, double value)
{
    if (setting == input_setting::repeat_delay)
        return std::clamp(std::round(value), 0.0, 3.0);
    return setting == input_setting::repeat_speed ? std::clamp(std::round(value), 0.0, 31.0) : value;
}

static unsigned repeat_ms(input_setting setting, double value)
{
    return unsigned(std::lround(
        setting == input_setting::repeat_delay ? 250 * (value + 1) : 1000 / (2.5 + value * 27.5 / 31)));
}

static void write_repeat(Display *display, input_setting setting, double value)
{
    unsigned delay = 0, interval = 0;
    if (!XkbGetAutoRepeatRate(display, XkbUseCoreKbd, &delay, &interval))
        return;
    (setting == input_setting::repeat_delay ? delay : interval) = repeat_ms(setting, value);
    XkbSetAutoRepeatRate(display, XkbUseCoreKbd, delay, interval);
}

static std::optional<double> read_swapped(Display *display)
{
    unsigned char buttons[3] = {};
    return XGetPointerMapping(display, buttons, 3) >= 3 ? std::optional<double>(buttons[0] == 3)
                                                        : std::nullopt;
}

static void write_swapped(Display *display, bool swapped)
{
    unsigned char buttons[256] = {};
    const int count = XGetPointerMapping(display, buttons, sizeof buttons);
    if (count < 3)
        return;
    buttons[0] = swapped ? 3 : 1;
    buttons[2] = swapped ? 1 : 3;
    XSetPointerMapping(display, buttons, count);
}

static QByteArray read_property(Display *display, int device, Atom name, Atom &type, int &format)
{
    unsigned long count = 0, left = 0;
    unsigned char *data = nullptr;
    if (XIGetProperty(
            display, device, name, 0, 16, False, AnyPropertyType, &type, &format, &count, &left, &data)
        != Success)
        return {};
    const QByteArray bytes(reinterpret_cast<char *>(data), int(count) * format / 8);
    XFree(data);
    return bytes;
}

// Shows a property of every mouse that has it, and writes it back when it was changed. Touchpads are left
// alone: they have their own speed.
static void visit_mice(Display *display, const char *property, const std::function<void(QByteArray &)> &visit)
{
    const Atom name = XInternAtom(display, property, False);
    const Atom touchpad = XInternAtom(display, "libinput Tapping Enabled", False);
    int count = 0;
    XIDeviceInfo *devices = XIQueryDevice(display, XIAllDevices, &count);
    for (int i = 0; i < count; ++i) {
        Atom type = None;
        int format = 0;
        const int device = devices[i].deviceid;
        if (devices[i].use != XISlavePointer
            || !read_property(display, device, touchpad, type, format).isEmpty())
            continue;
        const QByteArray before = read_property(display, device, name, type, format);
        QByteArray now = before;
        if (!before.isEmpty())
            visit(now);
        if (now != before)
            XIChangeProperty(display, device, name, type, format, PropModeReplace,
                reinterpret_cast<unsigned char *>(now.data()), now.size() * 8 / format);
    }
    if (devices)
        XIFreeDeviceInfo(devices);
}

static const char speed_property[] = "libinput Accel Speed"; // -1 to 1
static const char profile_property[] = "libinput Accel Profile Enabled"; // one byte each: adaptive, flat, ...

static std::optional<double> read_speed(Display *display)
{
    std::optional<double> speed;
    visit_mice(display, speed_property, [&](const QByteArray &data) {
        float value = 0;
        memcpy(&value, data.data(), sizeof value);
        speed = std::clamp(std::round(value * 10.0) + 10, 1.0, 20.0);
    });
    return speed;
}

static float speed_of(double value)
{
    return float((std::clamp(value, 1.0, 20.0) - 10) / 10);
}

static void write_speed(Display *display, double value)
{
    const float speed = speed_of(value);
    visit_mice(display, speed_property, [&](QByteArray &data) { memcpy(data.data(), &speed, sizeof speed); });
}

static std::optional<double> read_precision(Display *display)
{
    std::optional<double> precision;
    visit_mice(display, profile_property, [&](const QByteArray &data) { precision = data[0] != 0; });
    return precision;
}

static void write_precision(Display *display, bool on)
{
    visit_mice(display, profile_property, [&](QByteArray &data) {
        data.fill(0);
        data[on ? 0 : 1] = 1;
    });
}

static std::optional<double> read_from_display(input_setting setting)
{
    x_display display;
    if (!display)
        return {};
    switch (setting) {
    case input_setting::repeat_delay:
    case input_setting::repeat_speed:
        return read_repeat(display, setting);
    case input_setting::pointer_speed:
        return read_speed(display);
    case input_setting::pointer_precision:
        return read_precision(display);
    case input_setting::swapped_buttons:
        return read_swapped(display);
    default:
        return {};
    }
}

static void write_to_display(input_setting setting, double value)
{
    x_display display;
    if (!display)
        return;
    switch (setting) {
    case input_setting::repeat_delay:
    case input_setting::repeat_speed:
        write_repeat(display, setting, value);
        break;
    case input_setting::pointer_speed:
        write_speed(display, value);
        break;
    case input_setting::pointer_precision:
        write_precision(display, value != 0);
        break;
    case input_setting::swapped_buttons:
        write_swapped(display, value != 0);
        break;
    default:
        break;
    }
    XFlush(display);
}

static bool is_gnome()
{
    return qEnvironmentVariable("XDG_CURRENT_DESKTOP").contains("GNOME");
}

static void tell_gnome(input_setting setting, double value)
{
    if (!is_gnome())
        return;
    auto set = [](const char *group, const char *key, const QString &text) {
        start_detached("gsettings", {"set", QString("org.gnome.desktop.") + group, key, text});
    };
    auto yes = [](bool on) { return QString(on ? "true" : "false"); };
    switch (setting) {
    case input_setting::repeat_delay:
        return set("peripherals.keyboard", "delay", QString::number(repeat_ms(setting, value)));
    case input_setting::repeat_speed:
        return set("peripherals.keyboard", "repeat-interval", QString::number(repeat_ms(setting, value)));
    case input_setting::pointer_speed:
        return set("peripherals.mouse", "speed", QString::number((value - 10) / 10));
    case input_setting::pointer_precision:
        return set("peripherals.mouse", "accel-profile", value != 0 ? "adaptive" : "flat");
    case input_setting::double_click_ms:
        return set("peripherals.mouse", "double-click", QString::number(int(value)));
    case input_setting::swapped_buttons:
        return set("peripherals.mouse", "left-handed", yes(value != 0));
    case input_setting::caret_blink_ms:
        set("interface", "cursor-blink", yes(value > 0));
        return value > 0 ? set("interface", "cursor-blink-time", QString::number(int(value * 2))) : void();
    default:
        return;
    }
}

// The program's own windows need not wait for the desktop.
static void apply_to_this_program(input_setting setting, double value)
{
    if (!qobject_cast<QApplication *>(qApp))
        return;
    if (setting == input_setting::double_click_ms)
        QApplication::setDoubleClickInterval(int(value));
    if (setting == input_setting::caret_blink_ms)
        QApplication::setCursorFlashTime(value > 0 ? int(value * 2) : 0);
    if (setting == input_setting::wheel_lines && value <= 100)
        QApplication::setWheelScrollLines(int(value));
}

static std::optional<double> chosen(input_setting setting)
{
    return read_kept(key_of(setting));
}

static double read_exactly(input_setting setting)
{
    const std::optional<double> value = read_from_display(setting);
    return value ? *value : chosen(setting).value_or(default_of(setting));
}

double read_input_setting(input_setting setting)
{
    return to_step(setting, read_exactly(setting));
}

static void put_into_effect(input_setting setting, double value)
{
    write_to_display(setting, value);
    tell_gnome(setting, value);
    apply_to_this_program(setting, value);
}

// What the desktop had before the user began to try others.
static QString key_of_own(input_setting setting)
{
    return key_of(setting) + "_own";
}

static void take_back(input_setting setting)
{
    const std::optional<double> own = read_kept(key_of_own(setting));
    if (!own)
        return;
    put_into_effect(setting, *own);
    keep({{key_of_own(setting), {}}});
}

void try_input_setting(input_setting setting, double value)
{
    const std::optional<double> kept = read_kept(key_of_own(setting));
    const double own = kept.value_or(read_exactly(setting));
    if (to_step(setting, own) == value)
        return take_back(setting);
    if (!kept)
        keep({{key_of_own(setting), own}});
    put_into_effect(setting, to_step(setting, value));
}

void take_back_tried_settings()
{
    for (const input_setting setting :
        {input_setting::repeat_delay, input_setting::repeat_speed, input_setting::caret_blink_ms})
        take_back(setting);
}

static QString key_of_replaced(input_setting setting)
{
    return key_of(setting) + "_replaced";
}

void write_input_setting(input_setting setting, double value)
{
    const std::optional<double> own = read_kept(key_of_own(setting));
    const double before = own ? to_step(setting, *own) : read_input_setting(setting);
    if (before == value)
        return take_back(setting);
    QMap<QString, QVariant> kept = {{key_of(setting), value}, {key_of_own(setting), {}}};
    if (before != chosen(setting))
        kept[key_of_replaced(setting)] = before;
    keep(kept);
    put_into_effect(setting, to_step(setting, value));
}

// A new session begins with what the user's choice has replaced. Anything else was set by the desktop since.
static void restore_repeat()
{
    for (const input_setting setting : {input_setting::repeat_delay, input_setting::repeat_speed}) {
        const double now = read_input_setting(setting);
        const double value = chosen(setting).value_or(now);
        if (value != now && now == read_kept(key_of_replaced(setting)))
            write_to_display(setting, value);
    }
}

// A new keyboard brings the display server's own rate along, and would pass it on with its first key.
static void share_repeat(Display *display)
{
    unsigned delay = 0, interval = 0;
    if (XkbGetAutoRepeatRate(display, XkbUseCoreKbd, &delay, &interval))
        XkbSetAutoRepeatRate(display, XkbUseCoreKbd, delay, interval);
    XFlush(display);
}

// New mice begin in the middle, and with precision.
static void restore_mice()
{
    x_display display;
    if (!display)
        return;
    if (const std::optional<double> value = chosen(input_setting::pointer_speed))
        visit_mice(display, speed_property, [speed = speed_of(*value)](QByteArray &data) {
            if (data == QByteArray(sizeof speed, '\0'))
                memcpy(data.data(), &speed, sizeof speed);
        });
    if (chosen(input_setting::pointer_precision) == 0.0)
        write_precision(display, false);
    XFlush(display);
}

struct input_settings_keeper::connection {
    ~connection() { XCloseDisplay(display); }

    Display *display;
};

input_settings_keeper::input_settings_keeper()
{
    Display *display = is_gnome() ? nullptr : open_x_display(); // GNOME keeps them itself
    if (!display)
        return;
    m_display.reset(new connection{display});
    unsigned char bits[XIMaskLen(XI_LASTEVENT)] = {};
    XISetMask(bits, XI_HierarchyChanged);
    XIEventMask mask = {XIAllDevices, sizeof bits, bits};
    XISelectEvents(display, DefaultRootWindow(display), &mask, 1);
    XSync(display, False);
    auto *notifier = new QSocketNotifier(ConnectionNumber(display), QSocketNotifier::Read, this);
    connect(notifier, &QSocketNotifier::activated, this, &input_settings_keeper::read_events);

    if (chosen(input_setting::swapped_buttons) == 1.0)
        write_to_display(input_setting::swapped_buttons, 1);
    restore_repeat();
    restore_mice();
}

input_settings_keeper::~input_settings_keeper() = default;

void input_settings_keeper::read_events()
{
    bool is_new = false;
    while (XPending(m_display->display)) {
        XEvent event;
        XNextEvent(m_display->display, &event);
        if (!XGetEventData(m_display->display, &event.xcookie))
            continue;
        is_new |= (static_cast<XIHierarchyEvent *>(event.xcookie.data)->flags & XIDeviceEnabled) != 0;
        XFreeEventData(m_display->display, &event.xcookie);
    }
    if (!is_new)
        return;
    share_repeat(m_display->display);
    restore_mice();
}
