#include "devices/base/device_battery.h"

#include "contracts/ipc.h"
#include "contracts/monitor_kernel.h"

battery_icon mouse_battery_icon(const battery_state &battery)
{
    const int shown = std::clamp((battery.percent + 9) / 10 * 10, 10, 100);
    const QString name = battery.is_charging ? "charging" : QString::number(shown);
    return {"://image/battery/battery_" + name + ".ico", QString("%1%").arg(battery.percent)};
}

device_battery::device_battery(monitor_device_c &device, battery_rules rules)
    : device_face(&device)
    , m_device(device)
    , m_rules(std::move(rules))
    , m_state(m_rules.first)
{
    QObject::connect(&device, &monitor_device_c::became_ready, [this] { update_icon(); });
    for (const auto change : {&monitor_device_c::apply_finished, &monitor_device_c::reset_finished})
        QObject::connect(&device, change, [this] { update_icon(); });
}

device_battery::~device_battery()
{
    if (display())
        display()->forget(&m_device);
}

battery_display_i *device_battery::display() const
{
    return query<battery_display_i>(m_device.kernel());
}

void device_battery::take(const battery_state &told)
{
    if (told.percent >= 0 && told.percent <= 100) // otherwise the device has no reading
        m_state.percent = told.percent;
    m_state.is_charging = told.is_charging;
    update_icon();
    const bool is_low = !m_state.is_charging && m_state.percent <= m_rules.wishes().warns_at;
    if (m_has_warned)
        is_low ? fill_popup() : close_popup();
    else if (is_low)
        show_popup();
    m_has_warned |= is_low;
    tell_gui();
    if (auto *observer = query<battery_status_observer_i>(m_device.kernel()))
        observer->on_battery_status(&m_device, m_state.percent, m_state.is_charging);
}

void device_battery::tell_gui()
{
    m_device.send_to_gui(MSC_WIRELESS_STATUS, m_rules.news());
}

void device_battery::update_icon()
{
    if (display())
        display()->set_icon(&m_device, m_rules.wishes().shows_icon ? m_rules.icon(m_state) : battery_icon());
}

void device_battery::fill_popup(bool is_linked)
{
    if (display())
        display()->fill_popup(&m_device,
            {m_rules.picture, m_rules.picture_height, is_linked, m_state.percent,
                m_rules.minutes_left ? m_rules.minutes_left(m_state.percent) : 0});
}

void device_battery::show_popup()
{
    fill_popup();
    if (display())
        display()->set_popup_visible(&m_device, true);
}

void device_battery::close_popup()
{
    if (display())
        display()->set_popup_visible(&m_device, false);
}
