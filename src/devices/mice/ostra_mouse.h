#pragma once

#include "contracts/gamepad.h"
#include "devices/base/held_profile.h"
#include "devices/mice/block_mouse.h"

// The Ostra, with or without its stand, holds only the profile in use: one settings block and one buttons
// block. All five profiles stand in the settings file of the Ostra, and a switch sends the new one. It plays
// no macros either: it reports the button, and the monitor plays. A fourth interface reports the inputs that
// drive the virtual gamepad.
//
// The monitor serves the mouse on its cable and the stand side by side. What is changed through one half
// holds for both.
class ostra_mouse_c final : public block_mouse_c, public device_face<dinput_device_i>
{
public:
    explicit ostra_mouse_c(const mouse_model &model);
    ~ostra_mouse_c() override;

    bool has_gamepad_functions() override;

protected:
    void read_device_info() override;
    void after_read_device_info() override;
    void load_settings() override;
    void save_settings() override;
    void write_changes() override { write_current_profile(); }
    void after_driver_reset() override { write_current_profile(); }
    void on_hid_report(const QByteArray &report) override;
    void follow_profile(bool from_device) override;
    bool set_dpi_stage(int stage) override;

private:
    ostra_mouse_c *find_other_half();
    void share_choice();
    void note_writing(bool is_on);
    void write_current_profile();
    void listen_to_gamepad();
    void refresh_gamepad();

    held_profile m_held{*this, "profile_setting", "ostra/OSTRA"};
    bool m_is_gamepad = false; // the controller knows it
    bool m_is_writing = false; // for the first time
};
