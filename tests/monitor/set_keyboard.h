#pragma once

#include "products/base/preset_light.h"
#include "tests/monitor/page_values.h"

// Any keyboard with the real monitor, set through the abilities that its pages use.
template <class Twin = table_keyboard> struct set_keyboard : page_values {
    explicit set_keyboard(const QByteArray &name, int speed = 20)
        : page_values(name)
        , twin(make_simulated<Twin>(name))
        , monitor((QFile::remove(global_func_c::get_product_setting_name(type)), speed))
    {
        twin->plug();
    }

    bool is_served() { return gui.wait_for_product(type) && state->read(gui.states[type]); }
    bool apply() { return gui.apply(type, state->write_answer()); }
    QByteArray last_news(quint32 command) const { return last_news_in(gui, command); }

    bool is_served_again(const std::function<void()> &cause)
    {
        gui.states.remove(type);
        cause();
        return is_served();
    }

    bool replug()
    {
        twin->unplug();
        return QTest::qWaitFor([this] { return !gui.connected.contains(type); }, 60000)
            && is_served_again([this] { twin->plug(); });
    }

    preset_light &presets() { return *state->ability<preset_light>(); }

    void change_light(const std::function<void(light_setting &)> &change)
    {
        product_light &light = *state->ability<product_light>();
        light_setting setting = light.get(0);
        change(setting);
        light.set(0, setting);
    }

    void tap(int key)
    {
        twin->press_key(key, true);
        twin->press_key(key, false);
    }

    QByteArray written_reports() const // their ids
    {
        QByteArray ids;
        for (const exchanged_report &one : twin->log())
            if (one.direction == exchanged_report::set_feature)
                ids += one.report[0];
        return ids.toHex(' ');
    }

    bool lights_only(const QList<int> &ids)
    {
        return soon([&] { return twin->lit_keys().keys() == ids; });
    }

    const std::unique_ptr<Twin> twin;
    running_monitor monitor;
    gui_client gui;
};

namespace key
{
enum id : int { esc = 1, f1 = 2, f2 = 3, one = 23, q = 46, w = 47, e = 48, caps_lock = 67, a = 68, l = 76 };
}
