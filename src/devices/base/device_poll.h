#pragma once

#include "devices/base/monitor_device.h"

// A question that a device is asked again and again, except during an apply or a reset. The times lie on a
// grid that all polls share, so that the computer wakes once for all devices.
//
//     device_poll m_poll{*this, read_battery, [this](std::optional<int> level) { ... }};
//     m_poll.start(60000);
class device_poll
{
public:
    // As with the worker: the question runs on the device's thread, and its result comes to the main thread.
    template <class Ask, class Then>
    device_poll(monitor_device_c &device, Ask ask, Then then)
        : device_poll(device)
    {
        m_ask = [this, ask, then] {
            m_device.worker().run(ask, [this, then](auto answer) {
                m_is_asking = false;
                then(std::move(answer));
            });
        };
    }

    void start(int period); // ms
    void stop() { m_timer.stop(); }
    void ask_now(); // unless the last answer is still to come

private:
    explicit device_poll(monitor_device_c &device);

    monitor_device_c &m_device;
    std::function<void()> m_ask;
    QTimer m_timer;
    int m_period = 0;
    bool m_is_asking = false;
};
