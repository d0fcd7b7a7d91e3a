#include "monitor/services/battery_display.h"

#include "monitor/services/monitor_text.h"

void battery_display::set_icon(monitor_device_i *device, const battery_icon &icon)
{
    std::unique_ptr<tray_icon> &shown = m_shown[device].icon;
    if (icon.picture.isEmpty())
        return shown.reset();
    if (!shown)
        shown = std::make_unique<tray_icon>([this] { m_kernel.open_plexa(); });
    shown->show(icon.picture, get_monitor_text(icon.tool_tip.toUtf8()));
}

void battery_display::fill_popup(monitor_device_i *device, const battery_popup &content)
{
    std::unique_ptr<battery_tip_fm_c> &popup = m_shown[device].popup;
    if (!popup)
        popup = std::make_unique<battery_tip_fm_c>(&m_kernel, content.picture);
    if (content.picture_height)
        popup->set_image_min_height(content.picture_height);
    if (!content.is_linked)
        return popup->set_disconnected();
    popup->set_battery_percent(content.percent);
    popup->set_time_left(content.minutes_left);
}

void battery_display::set_popup_visible(monitor_device_i *device, bool is_visible)
{
    if (const auto &popup = m_shown[device].popup)
        popup->setVisible(is_visible);
}
