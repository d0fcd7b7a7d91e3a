#pragma once

#include "products/all/product_states.h"
#include "products/base/product_light.h"
#include "simulated/system.h"
#include "tests/monitor/running_monitor.h"

// A twin under the real monitor, and its state as the pages have it.
struct served_product {
    explicit served_product(const char *name, int speed = 10)
        : twin(make_simulated<simulated_device>(name))
        , type(twin->model().type)
        , state(make_product_state(type))
        , monitor(speed)
    {
        twin->plug();
    }

    bool is_known() { return gui.wait_for_product(type) && state->read(gui.states[type]); }
    bool apply() { return gui.apply(type, state->write_answer()); }
    int get(const char *value) const { return state->find_value(value)->get(state->profile()); }
    void set(const char *value, int number) { state->find_value(value)->set(state->profile(), number); }

    bool reset()
    {
        const int before = gui.unlocks;
        gui.send(type, CSC_DRIVERRESET, {});
        return QTest::qWaitFor([&] { return gui.unlocks > before; }, 20000) && is_known();
    }

    void light(int effect, const QColor &color, int brightness = 255)
    {
        product_light &light = *state->ability<product_light>();
        light_setting setting = light.get(state->profile());
        setting.effect = effect;
        setting.brightness = brightness;
        for (QColor &led : setting.colors)
            led = color;
        light.set(state->profile(), setting);
    }

    bool has_heard(const char *hex) const // a report that begins so
    {
        return std::ranges::any_of(
            twin->log(), [head = QByteArray::fromHex(hex)](const exchanged_report &one) {
                return one.direction != exchanged_report::input
                    && one.direction != exchanged_report::get_feature && one.report.startsWith(head);
            });
    }

    QByteArray last_news(quint32 command) const
    {
        QByteArray data;
        for (const gui_client::message &one : gui.news)
            if (one.channel == type && one.command == command)
                data = one.data;
        return data;
    }

    std::unique_ptr<simulated_device> twin;
    const int type;
    std::unique_ptr<product_state> state;
    running_monitor monitor;
    gui_client gui;
};
