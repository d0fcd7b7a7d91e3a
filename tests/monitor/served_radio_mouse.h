#pragma once

#include "products/mice/dpi_stages.h"
#include "simulated/devices/radio_mouse.h"
#include "tests/monitor/served_product.h"

inline void forget_settings()
{
    for (const QFileInfo &file : QDir(global_func_c::get_setting_path()).entryInfoList(QDir::Files))
        QFile::remove(file.filePath());
}

// A radio mouse or its receiver under the real monitor. The twin can be prepared before the monitor starts.
struct served_radio_mouse : page_values {
    explicit served_radio_mouse(const char *name)
        : page_values(name)
        , twin(make_simulated<radio_mouse>(name))
    {
    }

    void start(int speed = 10)
    {
        gui.reset();
        monitor.reset();
        twin->clear_log();
        if (!twin->is_plugged())
            twin->plug();
        monitor.emplace(speed);
        gui.emplace();
    }

    bool is_known() { return gui->wait_for_product(type) && state->read(gui->states[type]); }
    bool is_away() // then the window has to ask
    {
        if (soon([this] { return gui->connected.contains(type); }))
            gui->send(type, CSC_GET_ALL_DATA, {});
        return is_known() && state->is_away();
    }
    bool is_there()
    {
        return soon([this] { return is_known() && !state->is_away(); });
    }

    bool apply()
    {
        twin->clear_log();
        return gui->apply(type, state->write_answer());
    }

    dpi_stages &stages() const { return *state->ability<dpi_stages>(); }

    // Those that change the mouse's settings, with commas between them.
    QByteArray writes() const
    {
        static const QRegularExpression setter("^(Set(?!LedDirect|CheckRest)|Apply)");
        QByteArrayList found = twin->calls();
        found.erase(std::remove_if(found.begin(), found.end(),
                        [](const QByteArray &call) { return !setter.match(call).hasMatch(); }),
            found.end());
        return found.join(", ").replace("SetBatchEnable 1", "[").replace("SetBatchEnable 0", "]");
    }

    bool hears(const QByteArray &call) const
    {
        return soon([&] { return twin->calls().contains(call); });
    }

    QVector<QByteArray> news(quint32 command) const
    {
        QVector<QByteArray> found;
        for (const gui_client::message &one : gui->news)
            if (one.command == command)
                found.append(one.data);
        return found;
    }

    std::unique_ptr<radio_mouse> twin;
    std::optional<running_monitor> monitor;
    std::optional<gui_client> gui;
};
