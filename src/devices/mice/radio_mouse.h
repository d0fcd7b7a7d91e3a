#pragma once

#include "devices/base/mouse_device.h"
#include "devices/base/wireless_link.h"
#include "devices/mice/radio_battery.h"
#include "devices/mice/radio_store.h"

// The Zinth Ror Avo and the Vask XP Air, on their cable or behind their receiver. Apart from the firmware's
// version everything goes through the radio vendor's library (radio_library.h), one call for each value.
// What the user does on the mouse comes back as reports of 8 bytes:
//
//     .. .. <function> <value> <button> <volume key: 1 released> <other keys: 1 released>
//
// A model is a row of radio_model.cpp.
class radio_mouse_c final : public mouse_device_c,
                            public device_face<automatic_dpi_listener_i>,
                            private radio_records
{
public:
    explicit radio_mouse_c(int product_type);

    using monitor_device_c::query_interface;
    using monitor_device_c::release;
    bool is_firmware_version_ok() override { return m_is_open; } // without a version it is offered an update
    void activate_driver_status(bool active) override;
    bool get_dpi_levels(int *levels) override;
    void on_wheel_change_dpi(bool up) override;
    void on_dpi_automatic_calibrate_finish(bool add_dpi) override;
    void on_recviving_flipshift(char key_state) override { tell("OnFlipShift", key_state == 0); }
    void on_recviving_flipshift_lock_unlock(char value) override;
    void on_parl_lock_aim(char function, char key_state) override;

private:
    void on_firmware_told(const std::optional<fw_info_t> &told) override;
    void start_serving() override;
    void read_device_info() override;
    void after_read_device_info() override;
    void on_hid_report(const QByteArray &report) override;
    bool read_state(record_reader &in) override;
    void write_changes() override;
    void follow_profile(bool from_device) override;
    void send_reset() override;
    bool read_reset_state(record_reader &in) override;
    void assume_factory_state() override;
    device_worker::job farewell() override;
    void load_settings() override;
    void save_settings() override;

    int get_current_dpi(int profile) override { return get_dpi(profile, dpi_stage(profile)); }
    int get_dpi(int profile, int stage) override;
    bool set_dpi_stage(int stage) override;

    template <class... Arguments> void tell(radio_function function, Arguments... arguments)
    {
        if (m_is_reachable)
            m_worker.run(
                [=, session = m_session](device_link &) { session->library().call(function, arguments...); });
    }

    radio_light::mouse_parts parts() { return {*this, m_model, *this, m_session}; }
    radio_session::contents contents() const { return {*this, m_profile, m_store.marker}; }
    std::unique_ptr<radio_light> make_light();
    link_rules make_link_rules();
    void check_mouse_behind_receiver();
    void on_link_changed(bool is_linked);
    void on_mouse_reset();
    void on_hrx_calibration_command(const QByteArray &data);
    void send_main_settings();
    bool is_receiver() { return product_type() == m_model.receiver; }
    int dpi_stage(int profile) const { return quint8(m_settings[profile][m_model.dpi.current_at]); }
    bool is_dpi_automatic() const;

    const radio_model &m_model;
    const std::shared_ptr<radio_session> m_session;
    radio_store m_store{m_model, *this, m_profile};
    const std::unique_ptr<radio_light> m_light = make_light();
    radio_battery m_battery{parts(), m_battery_level, *m_light};
    wireless_link m_link{*this, make_link_rules()};

    bool m_is_loaded = false;
    bool m_is_stored = false; // the settings file has its records
    bool m_is_read = false; // otherwise nothing is written, to the mouse or of its records
    bool m_is_flip_locked = false; // by another device
};
