#pragma once

#include "devices/mice/melo_mouse.h"

// RT100 and RT200: as the Melo mice, but there is room for one profile only. The settings file keeps all
// five, and another profile is brought to the mouse when it is chosen, there or here.
class rt_mouse_c final : public melo_mouse_c
{
public:
    explicit rt_mouse_c(const mouse_model &model);

protected:
    void load_settings() override;
    void read_device_info() override;
    void after_read_device_info() override;
    void write_changes() override;
    void on_profile_id_changed(int profile, bool from_device) override;
    mouse_records as_held() const override;

private:
    bool is_new() const; // to this computer
    void upload_profile();
};
