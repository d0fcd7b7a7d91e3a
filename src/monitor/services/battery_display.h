#pragma once

#include "contracts/monitor_kernel.h"
#include "contracts/monitor_services.h"
#include "monitor/services/battery_tip.h"
#include "monitor/services/tray_icon.h"

#include <map>

// The tray icons and pop-ups of all batteries.
class battery_display final : public battery_display_i
{
public:
    explicit battery_display(monitor_kernel_i &kernel)
        : m_kernel(kernel)
    {
    }

    void *query_interface(const guid &id) override { return find_interface<battery_display_i>(this, id); }
    void release() override { delete this; }
    void set_icon(monitor_device_i *device, const battery_icon &icon) override;
    void fill_popup(monitor_device_i *device, const battery_popup &content) override;
    void set_popup_visible(monitor_device_i *device, bool is_visible) override;
    void forget(monitor_device_i *device) override { m_shown.erase(device); }

private:
    struct shown {
        std::unique_ptr<tray_icon> icon;
        std::unique_ptr<battery_tip_fm_c> popup;
    };

    monitor_kernel_i &m_kernel;
    std::map<monitor_device_i *, shown> m_shown;
};
