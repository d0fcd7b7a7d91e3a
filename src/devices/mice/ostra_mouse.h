#pragma once

#include "contracts/gamepad.h"
#include "devices/mice/block_mouse.h"

// The Ostra, with or without its stand, holds only the profile in use: one settings block and one buttons
// block. All five profiles stand in the settings file of the Ostra, and a switch sends the new one. It plays
// no macros either: it reports the button, and the monitor plays. A fourth interface reports the inputs that
// drive the virtual gamepad.
class ostra_mouse_c final : public block_mouse_c, public dinput_device_i
{
public:
    explicit ostra_mouse_c(const mouse_model &model);
    ~ostra_mouse_c() override;

    void *query_interface(const guid &id) override
    {
        return id == dinput_device_i::iid ? static_cast<dinput_device_i *>(this)
                                          : block_mouse_c::query_interface(id);
    }
    void release() override { delete this; }
    bool has_gamepad_functions() override;

protected:
    void read_device_info() override;
    void after_read_device_info() override;
    void load_settings() override;
    device_record_list device_records() override;
    void write_changes() override { write_current_profile(); }
    void after_device_apply() override { refresh_gamepad(); }
    void after_driver_reset() override;
    void on_hid_report(const QByteArray &report) override;
    void on_profile_id_changed(int profile, bool from_device) override;
    bool set_dpi_stage(int stage) override;

private:
    void load_first_settings();
    void note_writing(bool is_on);
    void write_current_profile();
    void listen_to_gamepad();
    void refresh_gamepad();
    void on_macro_key(int button, int key_state);
    template <class Value> void save(const char *key, const Value &value);

    bool m_is_gamepad = false; // the controller knows it
    bool m_is_writing = false; // for the first time
};
