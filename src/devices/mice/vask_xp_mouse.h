#pragma once

#include "devices/mice/vask_pro_mouse.h"

// The Vask XP speaks as the Vask Pro does, without a driver status. The light that the suite computes for it
// rests while the display is off.
class vask_xp_mouse_c final : public vask_pro_mouse_c, public device_face<os_power_status_listener_i>
{
public:
    explicit vask_xp_mouse_c(const mouse_model &model)
        : vask_pro_mouse_c(model)
        , device_face<os_power_status_listener_i>(this)
    {
    }

    void on_os_power_status(int state) override
    {
        constexpr int dimmed = 2;
        if (state == dimmed || std::exchange(m_is_display_on, state != 0) == (state != 0))
            return;
        m_is_display_on ? m_light->take_again() : m_light->stop_effect();
    }

protected:
    void introduce() override { tell_partners(); }

private:
    bool m_is_display_on = true;
};
