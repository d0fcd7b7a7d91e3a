#pragma once

#include "devices/base/device_light.h"

// The interface on which a keyboard takes the frames that the computer paints. Nothing is read from it. A
// frame goes out in output reports of 64 bytes, a millisecond apart. The interface is opened a second after
// the first read. Where it does not open within some tries, frames are dropped.
class led_channel
{
public:
    struct address {
        quint16 usage_page = 0xFF00;
        quint16 usage = 1;
        int interface_number = 3; // -1: any
        const char *opened_text = "Open %1 LED direct control handle sucess";
        bool logs_dropping = false;
    };

    led_channel(monitor_device_c &device, const address &where);

    light_rules::stream stream(decltype(light_rules::stream::compose) compose) const;

private:
    struct handle;

    void open();

    monitor_device_c &m_device;
    const std::shared_ptr<handle> m_handle; // for the device's thread
    QTimer m_opening;
    int m_tries_left = 20;
};
