#pragma once

#include "contracts/mic_monitor.h"
#include "devices/base/computer_set_device.h"
#include "devices/base/device_battery.h"
#include "devices/headsets/qir_commands.h"
#include "devices/headsets/qir_dial.h"
#include "devices/headsets/qir_light.h"
#include "devices/headsets/qir_sound.h"
#include "products/headsets/headset_on_cable.h"

// A Qir, through its dock or dongle. Commands are output reports of 65 bytes, at least 10 ms apart; reports
// from E0 to E6 come unasked. The sound is made by the audio driver, the sidetone by the desktop. On its
// cable the headset is only charged: it shares the receiver's settings, and takes light and tones when they
// change. Nothing is heard of its dial.
class qir_headset_c final : public computer_set_device_c,
                            public device_face<mic_monitor_change_client_i>,
                            private qir_records
{
public:
    explicit qir_headset_c(int product_type);

    bool follows_programs() override { return !is_on_cable() && m_link.is_linked(); }
    void on_mic_monitor_vol_change(int) override { follow_sidetone(); }
    void on_mic_monitor_vol_mute(bool) override { follow_sidetone(); }

private:
    void on_firmware_told(const std::optional<fw_info_t> &told) override;
    void start_listening() override;
    void start_serving() override;
    void read_device_info() override;
    void after_read_device_info() override;
    void on_hid_report(const QByteArray &report) override;
    void write_changes() override;
    device_worker::job farewell() override;
    void load_settings() override;
    void save_settings() override;

    bool is_on_cable() { return is_headset_on_cable(product_type()); }
    bool has_dock() const;
    QString headset_name() const; // by which the audio driver and the desktop know it
    qir_sound sound();

    void check_headset_firmware();
    link_rules rules_of_link();
    void on_link(bool is_linked);
    void on_dock(bool is_docked);
    battery_rules rules_of_battery();
    void on_battery(const qir::battery_reading &told);
    int minutes_left();

    void apply_at_once(const QByteArray &state);
    void turn_dial(int steps);
    void write_sidetone();
    void follow_sidetone();
    void tell_of_sound();
    void on_leaving();

    const int m_receiver;
    wireless_link m_link;
    device_battery m_power;
    device_poll m_battery_poll;
    qir_light m_light;
    qir_dial m_clicks;
    QTimer m_saving; // of what changes many times in a row
    mic_monitor_i *m_sidetone = nullptr; // once the headset is added there
    bool m_is_served = false;
    bool m_was_away = false;
    bool m_is_docked = false;
    bool m_has_warned = false; // of this low battery
};
