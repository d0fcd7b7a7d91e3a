#pragma once

#include "devices/base/device_light.h"
#include "devices/base/wireless_link.h"
#include "products/headsets/qir_records.h"

// The LEDs of a Qir and of its dock. Their commands have no answer: FE 01 is the light record, FE 02 says
// whether the computer gives the colours, FE 03 brings them for two groups of ten LEDs, FE 04 says that it
// still does. On its cable the headset gets only FE 01 and FE 03, and its colours as they are.
class qir_light
{
public:
    qir_light(monitor_device_c &device, const qir_records &records, const wireless_link &link, bool has_dock);

    void write(); // what differs of the profile in use
    void leave_own_wave(); // before the first write: the headset runs a colour wave of its own
    void restore() { m_light.restore(); } // after the headset has forgotten everything
    void set_docked(bool is_docked) { m_is_docked = is_docked; }
    void set_waking(bool is_waking);
    int brightness() const; // at the moment

private:
    const QByteArray &record() const { return m_records.m_lights.at(m_device.current_profile()); }
    int mode() const { return qir::effect_of(record(), m_device.product_type()); }
    light_rules rules();
    light_plan plan(orva_device_base_c &face);
    QByteArray color_frame(const std::function<QColor(int led, int place)> &color_of) const;
    QByteArray own_colors() const;
    void wake_effect();

    monitor_device_c &m_device;
    const qir_records &m_records;
    const wireless_link &m_link;
    const bool m_has_dock, m_is_on_cable;
    bool m_is_docked = false;
    device_poll m_heartbeat;
    device_poll m_reminder;
    device_light m_light;
    QTimer m_waking;
};
