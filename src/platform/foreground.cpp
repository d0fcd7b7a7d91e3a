#include "platform/processes.h"
#include "platform/x_display.h"

#include <X11/Xatom.h>
#include <X11/Xlib.h>
#include <X11/extensions/XRes.h>

using numbers = QVector<unsigned long>;

// The numbers in a property of a window; nothing when it has none.
static std::optional<numbers> read_property(Display *display, Window window, const char *name)
{
    Atom type = None;
    int format = 0;
    unsigned long count = 0, left = 0;
    unsigned char *data = nullptr;
    XGetWindowProperty(display, window, XInternAtom(display, name, False), 0, 4096, False, AnyPropertyType,
        &type, &format, &count, &left, &data);
    std::optional<numbers> found;
    if (type != None && format == 32) {
        const auto *first = reinterpret_cast<unsigned long *>(data);
        found = numbers(first, first + count);
    }
    if (data)
        XFree(data);
    return found;
}

static bool has_type(Display *display, Window window, const char *type)
{
    const auto types = read_property(display, window, "_NET_WM_WINDOW_TYPE");
    return types && types->contains(XInternAtom(display, type, False));
}

// The display server knows who has connected, also when the program runs in a container.
static QString program_of_window(Display *display, Window window)
{
    XResClientIdSpec question = {window, XRES_CLIENT_ID_PID_MASK};
    long count = 0;
    XResClientIdValue *answers = nullptr;
    qint64 pid = -1;
    if (XResQueryClientIds(display, 1, &question, &count, &answers) == Success) {
        for (long i = 0; i < count && pid <= 0; ++i)
            pid = XResGetClientPid(&answers[i]);
        XResClientIdsDestroy(count, answers);
    }
    return pid > 0 ? program_of_process(pid) : QString();
}

foreground_program get_foreground_program()
{
    x_display display;
    if (!display)
        return {};
    const Window root = DefaultRootWindow(+display);
    const auto known = read_property(display, root, "_NET_SUPPORTED");
    if (!known || !known->contains(XInternAtom(display, "_NET_ACTIVE_WINDOW", False)))
        return {};
    const numbers active = read_property(display, root, "_NET_ACTIVE_WINDOW").value_or(numbers());
    const numbers open = read_property(display, root, "_NET_CLIENT_LIST").value_or(numbers());
    const Window window = active.value(0, None);
    if (!open.contains(window)) // a window that was closed last may still be called active
        return {QString(), true};
    return {program_of_window(display, window), has_type(display, window, "_NET_WM_WINDOW_TYPE_DESKTOP")};
}

QString get_foreground_process_path()
{
    return get_foreground_program().path;
}

QStringList get_programs_with_windows()
{
    QStringList programs;
    x_display display;
    if (!display)
        return programs;
    const auto windows = read_property(display, DefaultRootWindow(+display), "_NET_CLIENT_LIST");
    for (const Window window : windows.value_or(numbers())) {
        if (has_type(display, window, "_NET_WM_WINDOW_TYPE_DESKTOP")
            || has_type(display, window, "_NET_WM_WINDOW_TYPE_DOCK"))
            continue;
        const QString program = program_of_window(display, window);
        if (!program.isEmpty() && !programs.contains(program))
            programs.append(program);
    }
    return programs;
}
