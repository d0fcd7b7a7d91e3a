#pragma once

#include "devices/base/device_light.h"
#include "devices/mice/radio_session.h"

// The light of a radio mouse. It runs most effects itself; for the others SetLedDirectControl hands its LEDs
// to the suite, which sends red, green and blue of each with UpdateLed. As it stands this is the Zinth's.
class radio_light
{
public:
    struct mouse_parts {
        monitor_device_c &device;
        const radio_model &model;
        const radio_records &records;
        std::shared_ptr<radio_session> session;
    };

    explicit radio_light(const mouse_parts &mouse, int columns = 4, int rows = 1);
    virtual ~radio_light() = default;

    virtual void on_link_changed() { m_light.restore(); }
    virtual void on_battery(int /* percent */, bool /* is_charging */) { }
    virtual void on_dpi_stage(int stage);
    virtual void on_flip_shift_report(quint8 value) { m_light.input().on_flip_shift(value == 0, 0); }

protected:
    using zone_map = orva_device_base_c::zone_map;

    virtual light_plan illumination_check();
    virtual QByteArray compose(const zone_map &zones);

    light_plan plan_for(bool is_by_suite, std::optional<int> effect_to_tell = {}) const;
    int setting(radio_setting::place at) const;
    QColor led_color(int led) const;
    int profile() const;

    const mouse_parts m_mouse;
    device_light m_light;

private:
    light_rules make_rules();
    light_plan plan();
};
