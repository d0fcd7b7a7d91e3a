#pragma once

#include "devices/mice/melo_mouse.h"

// The wired Vask Pro speaks as the Melo does. But it has a driver status, and the settings file gets a copy
// of its profiles.
class vask_pro_mouse_c : public melo_mouse_c
{
public:
    explicit vask_pro_mouse_c(const mouse_model &model)
        : melo_mouse_c(model)
    {
        m_fields.add(m_profile, {.key = "m_profile_setting", .sent = false});
    }

protected:
    void introduce() override { activate_driver_status(true); }
    void on_device_change_sensitivity(qint8, qint8) override { send_settings(); } // it has none

    // The mouse has been read by now, and has the last word on its profiles.
    void load_settings() override
    {
        const auto profile = m_profile;
        mouse_records read = *this;
        melo_mouse_c::load_settings();
        read.m_custom_colors = m_custom_colors;
        static_cast<mouse_records &>(*this) = read;
        m_profile = profile;
    }
};
