#pragma once

#include "simulated/system.h"
#include "tests/monitor/page_values.h"

// A device that is new to this computer. At its own speed a test can do something while it is written.
struct served_device : page_values {
    explicit served_device(const char *name, const QByteArray &serial_number = {}, int speed = 1)
        : page_values(name)
        , twin(make_one(name, serial_number))
        , path(global_func_c::get_product_setting_name(type))
        , speed(speed)
    {
        for (const char *suffix : {"", "_profile", ".unfinished"})
            QFile::remove(path + suffix);
        twin->plug();
        start_monitor();
    }

    static std::unique_ptr<simulated_device> make_one(const char *name, const QByteArray &serial_number)
    {
        simulated_model model = *find_simulated_model(name);
        model.serial_number = serial_number;
        return model.make(model);
    }

    void start_monitor()
    {
        gui.reset();
        monitor.emplace(speed);
        gui.emplace();
    }

    bool is_served() { return gui->wait_for_product(type) && state->read(gui->states[type]); }
    void send() { gui->send(type, CSC_APPLY_SETTINGS, state->write_answer()); }
    bool apply() { return gui->apply(type, state->write_answer()); }

    QByteArray last_news(quint32 command) const { return last_news_in(*gui, command); }

    key_entry some_key() const
    {
        constexpr int last_click = 3;
        const auto is_free = [](const key_row &row) { return row.id > last_click && row.primary; };
        return *std::ranges::find_if(keys().table().keys, is_free)->primary;
    }

    void cut(bool is_killed) // the monitor; otherwise the cable
    {
        if (is_killed) {
            monitor->kill();
            return start_monitor();
        }
        exchange_for(*twin);
    }

    void exchange_for(simulated_device &other)
    {
        twin->unplug();
        QVERIFY(soon([this] { return !gui->connected.contains(type); }));
        gui->states.remove(type);
        other.plug();
    }

    int writings() const
    {
        int count = 0;
        for (const exchanged_report &one : twin->log())
            count +=
                one.direction == exchanged_report::set_feature || one.direction == exchanged_report::output;
        return count;
    }

    const std::unique_ptr<simulated_device> twin;
    const QString path;
    const int speed;
    std::optional<running_monitor> monitor;
    std::optional<gui_client> gui;
};
