#pragma once

#include "products/all/product_states.h"
#include "products/base/key_access.h"
#include "products/base/preset_light.h"
#include "products/base/product_light.h"
#include "tests/monitor/running_monitor.h"

// Any keyboard with the real monitor, set through the abilities that its pages use.
template <class Twin = table_keyboard> struct set_keyboard {
    explicit set_keyboard(const QByteArray &name, int speed = 20)
        : twin(make_simulated<Twin>(name))
        , type(twin->model().type)
        , monitor((QFile::remove(global_func_c::get_product_setting_name(type)), speed))
    {
        twin->plug();
    }

    bool is_served() { return gui.wait_for_product(type) && state->read(gui.states[type]); }
    bool apply() { return gui.apply(type, state->write_answer()); }

    bool is_served_again(const std::function<void()> &cause)
    {
        gui.states.remove(type);
        cause();
        return is_served();
    }

    bool replug()
    {
        twin->unplug();
        return QTest::qWaitFor([this] { return !gui.connected.contains(type); }, 20000)
            && is_served_again([this] { twin->plug(); });
    }

    void set(const char *value, int number) { state->find_value(value)->set(state->profile(), number); }
    key_access &keys() { return *state->template ability<key_access>(); }
    preset_light &presets() { return *state->template ability<preset_light>(); }

    void change_light(const std::function<void(light_setting &)> &change)
    {
        product_light &light = *state->template ability<product_light>();
        light_setting setting = light.get(0);
        change(setting);
        light.set(0, setting);
    }

    void tap(int key)
    {
        twin->press_key(key, true);
        twin->press_key(key, false);
    }

    template <class Test> static bool soon(const Test &test) { return QTest::qWaitFor(test, 20000); }
    bool lights_only(const QList<int> &ids)
    {
        return soon([&] { return twin->lit_keys().keys() == ids; });
    }

    const std::unique_ptr<Twin> twin;
    const int type;
    running_monitor monitor;
    gui_client gui;
    const std::unique_ptr<product_state> state = make_product_state(type);
};

namespace key
{
enum id : int { esc = 1, f1 = 2, f2 = 3, one = 23, q = 46, w = 47, e = 48, caps_lock = 67, a = 68, l = 76 };
}
