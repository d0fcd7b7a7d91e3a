#pragma once

#include "products/mice/mouse_state.h"
#include "tests/monitor/running_monitor.h"

// A mouse on the desk whose light is set as its page would do it.
struct lit_mouse {
    static constexpr int spatial_mode = 9;

    explicit lit_mouse(const char *name)
        : hardware(make_mouse(name))
        , model(*find_mouse_model(hardware->model().type))
    {
        hardware->plug();
    }

    bool set_mode(gui_client &gui, int mode)
    {
        mouse_state page(model);
        if (!gui.wait_for_product(model.type) || !page.read(gui.states[model.type]))
            return false;
        const light_layout &light = model.light;
        QByteArray &settings = page.m_settings[page.m_profile.current];
        QByteArray &record = light.record_size ? page.m_lights[page.m_profile.current] : settings;
        settings[light.mode_at] = char(mode);
        record[light.brightness_at] = char(255);
        for (int led = 0; led < hardware->lights().size(); ++led)
            record.replace(
                (light.record_size ? 0 : light.colors_at) + led * light.color_step, 4, "\xFF\xFF\x80\x01");
        return gui.apply(model.type, page.write_answer());
    }

    int frames() const { return hardware->written(model.light.frame_report).size(); }

    const std::unique_ptr<block_mouse> hardware;
    const mouse_model &model;
};
