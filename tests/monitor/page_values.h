#pragma once

#include "products/all/product_states.h"
#include "products/base/key_access.h"
#include "products/base/product_light.h"
#include "tests/monitor/running_monitor.h"

// A product's state, read and changed as its pages do it. Each fixture adds the twin and the monitor.
struct page_values {
    explicit page_values(const char *twin_name)
        : type(find_simulated_model(twin_name)->type)
        , state(make_product_state(type))
    {
    }

    template <class Condition> static bool soon(Condition is_so) { return QTest::qWaitFor(is_so, 60000); }

    int get(const char *value) const { return state->find_value(value)->get(state->profile()); }
    void set(const char *value, int number) { state->find_value(value)->set(state->profile(), number); }
    key_access &keys() const { return *state->ability<key_access>(); }

    void light(int effect, const QColor &color = Qt::blue, int brightness = 255)
    {
        product_light &light = *state->ability<product_light>();
        light_setting setting = light.get(state->profile());
        setting.effect = effect;
        setting.brightness = brightness;
        for (QColor &led : setting.colors)
            led = color;
        light.set(state->profile(), setting);
    }

    const int type;
    std::unique_ptr<product_state> state;

protected:
    QByteArray last_news_in(const gui_client &gui, quint32 command) const
    {
        QByteArray data;
        for (const gui_client::message &one : gui.news)
            if (one.channel == type && one.command == command)
                data = one.data;
        return data;
    }
};
