#pragma once

#include "contracts/volume.h"
#include "devices/base/device_battery.h"
#include "devices/base/wireless_link.h"
#include "devices/headsets/sdk_headset.h"
#include "products/headsets/headset_on_cable.h"

// The wireless Ixu, through its dongle. Beside the audio SDK it takes output reports of 65 bytes, 50 ms
// apart, and tells of its link (E6), battery (8A) and buttons (E0, E2). Its light is a programme that it
// plays itself: FF 02, then mode, count and period (FF 03), the colours four at a time (FF 04), and FF 01. On
// its charging cable it only takes Keen Ear and the time to its shutdown; the rest waits for the dongle.
class ixu_air_headset_c final : public sdk_headset_c,
                                public device_face<vol_change_client_i>,
                                public device_face<hb300rx_plugin_listener_i>
{
public:
    explicit ixu_air_headset_c(int product_type);

    void on_vol_device_changed(vol_type_e) override { }
    void on_vol_change(vol_type_e type, int volume, int previous) override;
    void on_vol_mute(vol_type_e type, bool mute) override;
    void set_charging(bool is_charging) override;

private:
    bool is_on_cable() { return is_headset_on_cable(product_type()); }
    void on_firmware_told(const std::optional<fw_info_t> &told) override;
    void start_listening() override;
    void start_serving() override;
    void read_device_info() override;
    void on_hid_report(const QByteArray &report) override;
    void write_changes() override;
    device_worker::job farewell() override;

    // Sends nothing when the last commands of that name were the same. Without a name they always go out.
    void send(const QByteArray &name, const QByteArrayList &commands);
    void write_sidetone();
    bool judge_headset(std::optional<int> version); // false: it needs an update first
    void on_link(bool is_linked);
    void repeat_mute();
    void on_battery(qint8 level, bool is_charging);
    void follow_with_popup();
    void write_light();
    QByteArrayList light_programme() const;
    battery_rules rules_of_battery();
    int minutes_left() const;

    wireless_link m_link;
    device_battery m_power;
    bool m_was_off = false; // the headset, when it was last heard of
    int m_minutes_shown = 0;
    std::optional<bool> m_mute_by_button; // the desktop's news of it need not go back
};
