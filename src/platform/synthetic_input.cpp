#include "platform/input.h"
#include "platform/keys.h"
#include "platform/x_display.h"

#include <X11/XKBlib.h>
#include <X11/extensions/XTest.h>
#include <linux/input-event-codes.h>

static bool send_code(int code, bool pressed)
{
    x_display display;
    if (!display || code == 0 || !XTestFakeKeyEvent(display, code + 8, pressed, CurrentTime))
        return false;
    XFlush(display);
    return true;
}

bool send_key(quint8 usage, bool pressed)
{
    return send_code(usage_to_input_code(usage), pressed);
}

bool tap_key(quint8 usage)
{
    return send_key(usage, true) && send_key(usage, false);
}

bool send_key(media_key key, bool pressed)
{
    static const int codes[] = {KEY_PREVIOUSSONG, KEY_NEXTSONG, KEY_PLAYPAUSE, KEY_STOPCD, KEY_MUTE,
        KEY_VOLUMEDOWN, KEY_VOLUMEUP, KEY_MEDIA};
    return send_code(codes[int(key)], pressed);
}

bool tap_key(media_key key)
{
    return send_key(key, true) && send_key(key, false);
}

bool send_button(mouse_button button, bool pressed)
{
    x_display display;
    if (!display || !XTestFakeButtonEvent(display, unsigned(button), pressed, CurrentTime))
        return false;
    XFlush(display);
    return true;
}

lock_keys get_lock_keys()
{
    x_display display;
    auto is_lit = [&](const char *name) {
        Bool lit = False;
        return XkbGetNamedIndicator(
                   display, XInternAtom(display, name, False), nullptr, &lit, nullptr, nullptr)
            && lit;
    };
    if (!display)
        return {};
    return {is_lit("Num Lock"), is_lit("Caps Lock"), is_lit("Scroll Lock")};
}

bool is_button_held()
{
    const x_display display;
    Window root, child;
    int x, y, window_x, window_y;
    unsigned int held = 0;
    if (display)
        XQueryPointer(display, DefaultRootWindow(static_cast<Display *>(display)), &root, &child, &x, &y,
            &window_x, &window_y, &held);
    return held & (Button1Mask | Button2Mask | Button3Mask);
}
