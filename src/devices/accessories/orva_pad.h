#pragma once

#include "devices/base/computer_set_device.h"
#include "devices/base/device_face.h"
#include "devices/base/device_light.h"
#include "products/accessories/pad_records.h"

// The lit mouse pads. They keep the light of five profiles themselves, in feature reports without an answer:
//
//     1  the suite is there (FF) or gone     3  a frame: red, green, blue and intensity of both zones
//     2  one profile, which is then shown    4  the profile in use        6  all five profiles
//
// What the user changes with the pad's button comes as input report 4: a byte, what it is, its value.
class orva_pad_c final : public computer_set_device_c,
                         public device_face<orva_kb_device_i>,
                         private pad_records
{
public:
    explicit orva_pad_c(int product_type);

    void activate_driver_status(bool is_on) override { m_worker.run(set_features({driver_mode(is_on)})); }
    key_gradient_t key_gradient(int group) override;

private:
    void start_listening() override;
    void read_device_info() override;
    void on_hid_report(const QByteArray &report) override;
    void write_changes() override;
    void follow_profile(bool from_device) override;
    void send_reset() override;
    device_worker::job farewell() override { return set_features({driver_mode(false)}); }

    QByteArray driver_mode(bool is_on) const;
    QByteArray &record() { return m_memory.profiles[current_profile()]; }
    void reset_once();
    void send_reports(const QVector<QByteArray> &reports, int pause = 0);
    QVector<QByteArray> choose_profile();
    void set_in_both_zones(pad_profile::place at, quint8 value);
    light_plan plan(orva_device_base_c &face);
    QByteArray compose(const orva_device_base_c::zone_map &zones);

    device_light m_light;
};
