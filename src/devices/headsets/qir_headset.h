#pragma once

#include "devices/base/computer_set_device.h"
#include "devices/base/device_battery.h"
#include "devices/base/device_light.h"
#include "devices/base/wireless_link.h"
#include "devices/headsets/qir_sound.h"

// A Qir, through its dock or dongle; on its cable it only charges. Commands are output reports of 65 bytes,
// at least 10 ms apart, and most have an answer. The light has none: FE 01 is its record, FE 02 says whether
// the computer gives the colours, FE 03 brings them for two groups of ten LEDs, FE 04 says that it still
// does. Reports from E0 to E6 come unasked. The sound is made by the audio driver.
class qir_headset_c final : public computer_set_device_c, private qir_records
{
public:
    explicit qir_headset_c(int product_type);

    bool follows_programs() override { return m_link.is_linked(); }

private:
    void on_firmware_told(const std::optional<fw_info_t> &told) override;
    void start_listening() override { listen(); }
    void start_serving() override;
    void read_device_info() override;
    void after_read_device_info() override;
    void on_hid_report(const QByteArray &report) override;
    void write_changes() override;
    device_worker::job farewell() override;

    bool is_dock() const;
    QString headset_name() const; // by which the audio driver knows it
    const QByteArray &light() const { return m_lights.at(current_profile()); }
    qir_sound sound();

    link_rules rules_of_link();
    void on_link(bool is_linked);
    void on_dock(bool is_docked);
    battery_rules rules_of_battery();
    void on_battery(const QByteArray &answer);
    int minutes_left();

    void write_light();
    QByteArray color_frame(const std::function<QColor(int led, int place)> &color_of) const;
    light_rules rules_of_light();
    light_plan plan(orva_device_base_c &face);
    void wake_effect();
    void turn_dial(int steps);

    const int m_receiver;
    wireless_link m_link;
    device_battery m_power;
    device_poll m_battery_poll;
    device_poll m_heartbeat;
    device_light m_light;
    QTimer m_effect_waking;
    bool m_is_docked = false;
};
