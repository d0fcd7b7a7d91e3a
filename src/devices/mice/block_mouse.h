#pragma once

#include "devices/base/mouse_device.h"
#include "products/mice/mouse_records.h"

// The wired mice of the first generation. Feature report 4 {4, profile, block} selects a block, which is then
// read as report 6 (settings) or 7 (buttons) and written back the same way. Report 4, read, tells what
// became of the last report. Macros travel in two reports 8, one macro for each button.
//
// Newer controllers keep a macro in one report.
//
// A model is a row of mouse_model.cpp. Mice that do more derive from this class.
class block_mouse_c : public mouse_device_c, public parl_device_i, protected mouse_records
{
public:
    explicit block_mouse_c(const mouse_model &model);

    void *query_interface(const guid &id) override;
    void release() override { delete this; }
    bool get_dpi_levels(int *levels) override;
    void on_recviving_flipshift(char key_state) override;
    void on_recviving_flipshift_lock_unlock(char value) override;
    void on_wheel_change_dpi(bool up) override;

protected:
    void read_device_info() override;
    void after_read_device_info() override;
    device_record_list device_records() override;
    void write_changes() override;
    void after_driver_reset() override;
    void on_hid_report(const QByteArray &report) override;

    int get_current_dpi(int profile) override;
    int get_dpi(int profile, int stage) override;
    bool set_dpi_stage(int stage) override;
    void on_device_change_sensitivity(const QByteArray &report) override;
    void on_device_change_polling_rate(const QByteArray &report) override;

    quint8 setting(int at, int profile) const { return quint8(m_settings[profile][at]); }
    quint8 setting(int at) const { return setting(at, record_of(current_profile())); }
    bool change_setting(int at, quint8 value); // of the profile in use; false when it is so already
    int record_of(int profile) const { return m_model.one_profile ? 0 : profile; }
    void on_settings_changed(); // by the mouse: tells the configuration program
    bool sync_macros(); // with the user's list; true when one had to be renamed for it
    void write_macros();
    void seal_records();
    virtual mouse_records as_held() const { return *this; } // what the mouse keeps when it is in line
    virtual void introduce() { activate_driver_status(true); }

    const mouse_model &m_model;

private:
    quint8 m_flip_shift_state = 0; // as the mouse knows it; 1 when the key is not held
};
