#pragma once

#include "foundation/product_pairs.h"
#include "products/mice/dpi_stages.h"
#include "products/mice/mouse_state.h"
#include "simulated/devices/command_twin.h"
#include "tests/monitor/served_product.h"

// A command mouse under the real monitor, for which this computer has no settings yet.
struct served_command_mouse : served_product {
    explicit served_command_mouse(const char *name, int speed = 25, const QByteArray &refused = {})
        : served_product(forget_settings(name), speed, refused)
    {
    }

    static const char *forget_settings(const char *name)
    {
        const int type = find_simulated_model(name)->type;
        for (const int one : {type, get_partner(type)})
            for (const char *file : {"", ".unfinished"})
                QFile::remove(global_func_c::get_product_setting_name(one) + file);
        return name;
    }

    command_twin &mouse() const { return static_cast<command_twin &>(*twin); }
    mouse_state &page() const { return static_cast<mouse_state &>(*state); }
    dpi_stages &stages() const { return *state->ability<dpi_stages>(); }
    const key_entry &entry(int id, quint8 layer = key_layer::primary) const
    {
        return *keys().table().find(id)->entry(layer);
    }

    QByteArray held(const char *name) const
    {
        return mouse().held(QByteArray::fromHex(name)).toHex(' ').toUpper();
    }
    void click(int id) { twin->press_key(id, true), twin->press_key(id, false); }

    bool is_present() // and read
    {
        return soon([this] {
            return gui.states.contains(type) && state->read(gui.states[type]) && !state->is_away();
        });
    }

    bool replug()
    {
        twin->unplug();
        if (!soon([this] { return !gui.connected.contains(type); }))
            return false;
        gui.states.remove(type);
        twin->clear_log();
        twin->plug();
        return is_present();
    }

    int count_news(quint32 command) const
    {
        return int(std::ranges::count(gui.news, command, &gui_client::message::command));
    }

    // What the suite has told the mouse, without its questions for link and battery, and without frames.
    QByteArrayList requests() const
    {
        const QRegularExpression poll("^(08 .. (40 00|42 01|53 00|33 00)|00 (90 (09|0A|70)|10 10))");
        QByteArrayList found;
        for (const exchanged_report &one : twin->log())
            if (const QByteArray hex = one.report.toHex(' ').toUpper();
                one.direction != exchanged_report::input && !poll.match(hex).hasMatch())
                found += hex;
        return found;
    }
};
