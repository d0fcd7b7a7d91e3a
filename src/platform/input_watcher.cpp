#include "platform/clock.h"
#include "platform/input.h"
#include "platform/keys.h"
#include "platform/x_display.h"

#include <QSocketNotifier>

#include <X11/Xlib.h>
#include <X11/extensions/XInput2.h>

struct input_watcher::connection {
    ~connection() { XCloseDisplay(display); }

    Display *display;
    int opcode;
};

static bool select_events(Display *display, int wanted)
{
    int major = 2, minor = 2; // from 2.1 on they come while a program holds the keyboard, too
    if (XIQueryVersion(display, &major, &minor) != Success)
        return false;
    unsigned char bits[XIMaskLen(XI_LASTEVENT)] = {};
    if (wanted & input_watcher::keys) {
        XISetMask(bits, XI_RawKeyPress);
        XISetMask(bits, XI_RawKeyRelease);
    }
    if (wanted & input_watcher::buttons) {
        XISetMask(bits, XI_RawButtonPress);
        XISetMask(bits, XI_RawButtonRelease);
    }
    if (wanted & input_watcher::moves)
        XISetMask(bits, XI_RawMotion);
    XIEventMask mask = {XIAllMasterDevices, sizeof bits, bits};
    return XISelectEvents(display, DefaultRootWindow(display), &mask, 1) == Success;
}

input_watcher::input_watcher(int wanted)
    : m_wanted(wanted)
{
    Display *display = open_x_display();
    if (!display)
        return;
    m_display.reset(new connection{display, 0});
    int event = 0, error = 0;
    if (!XQueryExtension(display, "XInputExtension", &m_display->opcode, &event, &error)
        || !select_events(display, wanted)) {
        m_display.reset();
        return;
    }
    XSync(display, False);
    auto *notifier = new QSocketNotifier(ConnectionNumber(display), QSocketNotifier::Read, this);
    connect(notifier, &QSocketNotifier::activated, this, &input_watcher::read_events);
}

input_watcher::~input_watcher() = default;

static QPoint pointer_position(Display *display)
{
    Window root = None, child = None;
    int x = 0, y = 0, window_x = 0, window_y = 0;
    unsigned int buttons = 0;
    XQueryPointer(display, DefaultRootWindow(display), &root, &child, &x, &y, &window_x, &window_y, &buttons);
    return {x, y};
}

// Each question to the server may bring further events along, which nothing else would announce.
void input_watcher::read_events()
{
    Display *display = m_display->display;
    while (XPending(display)) {
        XEvent event;
        XNextEvent(display, &event);
        if (event.xcookie.extension != m_display->opcode || !XGetEventData(display, &event.xcookie))
            continue;
        const int type = event.xcookie.evtype;
        const int detail = static_cast<XIRawEvent *>(event.xcookie.data)->detail;
        XFreeEventData(display, &event.xcookie);
        if (type == XI_RawMotion)
            on_move();
        else if (type == XI_RawKeyPress || type == XI_RawKeyRelease)
            on_key(detail, type == XI_RawKeyPress);
        else
            on_button(detail, type == XI_RawButtonPress);
    }
}

// A good mouse would wake us a thousand times a second.
void input_watcher::on_move()
{
    constexpr int pause = 200; // ms
    if (std::exchange(m_has_moved, true))
        return; // on its way before the pause
    select_events(m_display->display, m_wanted & ~moves);
    call_after(pause, this, [this] {
        m_has_moved = false;
        select_events(m_display->display, m_wanted);
        read_events();
    });
    emit pointer_moved(pointer_position(m_display->display));
}

void input_watcher::on_key(int keycode, bool pressed)
{
    const quint8 usage = input_code_to_usage(keycode - 8);
    if (usage == 0 || m_down[usage] == pressed) // the latter when the key repeats
        return;
    m_down[usage] = pressed;
    if (pressed)
        emit key_pressed(usage);
    else
        emit key_released(usage);
}

void input_watcher::on_button(int number, bool pressed)
{
    const QPoint position = pointer_position(m_display->display);
    const bool is_wheel = number >= 4 && number <= 7; // each step is a press and a release
    if (is_wheel) {
        if (pressed && number <= 5)
            emit wheel_turned(number == 4 ? 1 : -1, position);
    } else if (pressed) {
        emit button_pressed(mouse_button(number), position);
    } else {
        emit button_released(mouse_button(number), position);
    }
}
