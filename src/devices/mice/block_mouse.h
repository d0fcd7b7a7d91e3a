#pragma once

#include "devices/base/mouse_device.h"
#include "devices/base/numbered_reports.h"
#include "devices/mice/block_mouse_light.h"

#include <span>

// The mice that keep their settings in blocks. Feature report 4 {4, profile, block} selects a block, which is
// then read as report 6 (settings) or 7 (buttons) and written back the same way. Report 4, read, tells what
// became of the last report. Macros travel in two reports 8, one macro for each button; newer controllers
// take it in one. Report 16 brings the keys of other devices:
//
//     10 10 <Flip-Shift> <its lock> <Lock-Aim stage>
//
// A model is a row of mouse_model.cpp. Mice that do more derive from this class.
class block_mouse_c : public mouse_device_c, protected mouse_records
{
public:
    explicit block_mouse_c(const mouse_model &model, const button_numbers &effect_buttons = {0, 0, 0});

    void activate_driver_status(bool active) override;
    bool get_dpi_levels(int *levels) override;
    void on_recviving_flipshift(char key_state) override;
    void on_recviving_flipshift_lock_unlock(char value) override;
    void on_parl_lock_aim(char function, char key_state) override;
    void on_wheel_change_dpi(bool up) override;

protected:
    void start_listening() override { listen(function_report::id); }
    void read_device_info() override;
    void after_read_device_info() override;
    void on_hid_report(const QByteArray &report) override;
    void write_changes() override;
    void follow_profile(bool from_device) override;
    void assume_factory_state() override;
    void forget_kept_settings() override;
    device_worker::job farewell() final { return set_features(farewell_reports()); }

    int get_current_dpi(int profile) override;
    int get_dpi(int profile, int stage) override;
    bool set_dpi_stage(int stage) override;
    void on_device_change_sensitivity(qint8 x, qint8 y) override;
    void on_device_change_polling_rate(quint8 code) override;

    virtual mouse_records as_held() const { return *this; } // what the mouse keeps when it is in line
    virtual void introduce() { activate_driver_status(true); }
    virtual QVector<QByteArray> farewell_reports();

    quint8 setting(int at, int profile) const { return quint8(m_settings[profile][at]); }
    quint8 setting(int at) const { return setting(at, record_of(current_profile())); }
    device_record_list held_records(std::span<const mouse_item> items) const; // as the mouse shall hold them
    bool sync_macros(); // with the user's list; true when one had to be renamed for it
    void write_macros();
    void seal_records();
    void send_settings(); // to the configuration program

    const mouse_model &m_model;
    profile_report m_profile_report{*this};
    std::optional<block_mouse_light> m_light;

private:
    int record_of(int profile) const { return m_model.one_profile ? 0 : profile; }
    bool change_setting(int at, quint8 value); // of the profile in use; false when it is so already
    void on_settings_changed(); // by the mouse: tells the configuration program

    device_face<parl_device_i> m_sync{this, m_model.is_synced};
    driver_status m_driver{*this, 14};
    quint8 m_flip_shift_state = 0; // as the mouse knows it; 1 when the key is not held
};
