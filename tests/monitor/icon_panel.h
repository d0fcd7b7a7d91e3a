#pragma once

#include <QRect>

#include "platform/x_display.h"
#include <X11/Xlib.h>
#undef None
#undef Bool

// A panel of the older kind, at this place of the screen: a program hands it the window of its icon, and a
// click goes to the program itself. Include this header last.
class icon_panel
{
public:
    explicit icon_panel(const QRect &place)
        : m_panel(XCreateSimpleWindow(
            m_display, m_root, place.x(), place.y(), place.width(), place.height(), 0, 0, 0))
    {
        XSetWindowAttributes unmanaged = {};
        unmanaged.override_redirect = true;
        XChangeWindowAttributes(m_display, m_panel, CWOverrideRedirect, &unmanaged);
        XMapWindow(m_display, m_panel);
        const Atom selection = atom("_NET_SYSTEM_TRAY_S0");
        XSetSelectionOwner(m_display, selection, m_panel, CurrentTime);
        XEvent news = {};
        news.xclient = {.type = ClientMessage,
            .window = m_root,
            .message_type = atom("MANAGER"),
            .format = 32,
            .data = {.l = {CurrentTime, long(selection), long(m_panel)}}};
        XSendEvent(m_display, m_root, false, StructureNotifyMask, &news);
        XFlush(m_display);
    }
    ~icon_panel() { XCloseDisplay(m_display); }

    bool has_icon() // of the program that has asked for its place
    {
        constexpr int dock = 0;
        while (XPending(m_display)) {
            XEvent event;
            XNextEvent(m_display, &event);
            if (event.type != ClientMessage || event.xclient.message_type != atom("_NET_SYSTEM_TRAY_OPCODE")
                || event.xclient.data.l[1] != dock)
                continue;
            const Window icon = Window(event.xclient.data.l[2]);
            XReparentWindow(m_display, icon, m_panel, 0, 0);
            XMapRaised(m_display, icon);
            m_has_icon = true;
        }
        XFlush(m_display);
        return m_has_icon;
    }

    // The menu on the screen. All other windows that no window manager looks after are a few dots in size.
    QRect find_menu() const
    {
        Window root, parent, *windows = nullptr;
        unsigned count = 0;
        XQueryTree(m_display, m_root, &root, &parent, &windows, &count);
        QRect menu;
        for (unsigned index = 0; index < count; ++index) {
            XWindowAttributes is = {};
            if (windows[index] != m_panel && XGetWindowAttributes(m_display, windows[index], &is)
                && is.override_redirect && is.map_state == IsViewable && is.width > 10)
                menu = {is.x, is.y, is.width, is.height};
        }
        XFree(windows);
        return menu;
    }

private:
    Atom atom(const char *name) const { return XInternAtom(m_display, name, false); }

    Display *const m_display = open_x_display();
    const Window m_root = DefaultRootWindow(m_display);
    const Window m_panel;
    bool m_has_icon = false;
};
