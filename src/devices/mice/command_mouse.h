#pragma once

#include "devices/base/mouse_device.h"
#include "devices/mice/block_mouse_light.h"
#include "devices/mice/mouse_watch.h"

// A mouse that is read and set with commands, on its cable or behind its receiver. Both ways share the
// settings file. The protocol knows the commands; this class knows when they are due.
class command_mouse_c final : public mouse_device_c,
                              public device_face<automatic_dpi_listener_i>,
                              private mouse_records,
                              private wireless_records
{
public:
    command_mouse_c(int product_type, const command_protocol &protocol);

    bool is_firmware_version_ok() override { return m_model.receiver ? m_is_open : m_firmware.is_told(); }
    bool get_dpi_levels(int *levels) override;
    void on_wheel_change_dpi(bool up) override;
    void on_dpi_automatic_calibrate_finish(bool add_dpi) override;
    void on_recviving_flipshift(char key_state) override;
    void on_recviving_flipshift_lock_unlock(char value) override;
    void on_parl_lock_aim(char function, char key_state) override;

    // For the protocol, when the mouse reports something. Buttons count from 0, through both layers.
    key_actions &keys() { return m_keys; }
    block_mouse_light &light() { return m_light; }
    color_gate &colors() { return m_colors; }
    int battery_level() const { return m_level; }
    const QByteArray &settings() const { return m_settings.at(current_profile()); }
    quint16 function_of(int button) const;
    void run_function(quint16 code, int button); // one that needs the computer
    void on_function_report(const function_report &report); // of a mouse that tells as the block mice do
    bool set_dpi_stage(int stage) override;
    void take_status(const mouse_status &status) { m_watch.take(status); }
    bool note_flip_shift(int button, bool is_pressed); // false when that is no news
    bool is_flipped() const { return m_flip_shift_keys; }

private:
    bool start_auto_reset() override;
    void on_firmware_told(const std::optional<fw_info_t> &told) override;
    void start_listening() override { listen(); }
    void start_serving() override { m_watch.link().start(); }
    void read_device_info() override;
    void after_read_device_info() override;
    void on_hid_report(const QByteArray &report) override;
    QByteArray write_profile() const override { return m_protocol.profile_news(m_profile); }
    void write_changes() override;
    void follow_profile(bool from_device) override;
    void send_reset() override;
    void assume_factory_state() override;
    device_worker::job farewell() override;
    void on_device_change_polling_rate(quint8 code) override;
    int get_current_dpi(int profile) override;
    int get_dpi(int profile, int stage) override;

    void on_link_changed(bool is_linked);
    void add_stored_fields();
    void tell_of_hardware_issue();

    mouse_contents contents() const;
    void take_contents(const mouse_contents &read);
    void keep_check_code(quint16 code);
    bool choose_setting(int at, quint8 value); // on the mouse; false when it is so already
    void on_settings_changed();
    bool is_dpi_automatic() const;

    const command_mouse_model &m_model;
    const command_protocol &m_protocol;
    device_face<parl_device_i> m_sync{this};
    color_gate m_colors;
    block_mouse_light m_light;
    mouse_watch m_watch;

    quint16 m_check_code = 0;
    quint32 m_flip_shift_keys = 0; // a bit for each that is held
    bool m_is_loaded = false;
};
