#pragma once

#include "foundation/log.h"
#include "monitor/base/service_host.h"
#include "platform/input.h"

// Tells the kernel's listeners of the keys that are pressed anywhere on the desktop.
class desktop_keys final : public faceless_service
{
public:
    explicit desktop_keys(service_host &host)
    {
        if (!m_keyboard.is_watching())
            write_log("Hook failed");
        connect(&m_keyboard, &input_watcher::key_pressed, this,
            [&host](int usage) { host.listeners.notify(&hook_key_listener_i::on_key_down, usage); });
        connect(&m_keyboard, &input_watcher::key_released, this,
            [&host](int usage) { host.listeners.notify(&hook_key_listener_i::on_key_up, usage); });
    }

private:
    input_watcher m_keyboard{input_watcher::keys};
};
