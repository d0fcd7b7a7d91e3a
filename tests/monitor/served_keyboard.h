#pragma once

#include "products/keyboards/keyboard_state.h"
#include "tests/monitor/running_monitor.h"

// A keyboard on the desk, the monitor that serves it, and the page that shows it.
struct served_keyboard {
    explicit served_keyboard(const char *name)
        : hardware(make_keyboard(name))
        , type(hardware->model().type)
        , state(*find_keyboard_model(type))
    {
        hardware->plug();
    }

    bool is_served() // and has got its first settings: an apply is answered after them
    {
        return gui.wait_for_product(type) && state.read(gui.states[type]) && apply();
    }
    bool apply() { return gui.apply(type, state.write_answer()); }

    QVector<QByteArray> told(quint32 command) const // by the monitor
    {
        QVector<QByteArray> found;
        for (const auto &[channel, told, data] : gui.news)
            if (channel == type && told == command)
                found.append(data);
        return found;
    }

    std::unique_ptr<table_keyboard> hardware;
    const int type;
    running_monitor monitor;
    gui_client gui;
    keyboard_state state;
};
