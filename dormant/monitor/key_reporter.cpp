#include "dormant/monitor/key_reporter.h"

key_reporter::key_reporter()
{
    connect(&m_keys, &input_watcher::key_pressed, this, [this](int usage) { tell(usage, true); });
    connect(&m_keys, &input_watcher::key_released, this, [this](int usage) { tell(usage, false); });
    m_last_heard.start();
}

// A contact that bounces is not pressed anew. A release always counts, or the key would seem held for ever.
void key_reporter::tell(int usage, bool pressed)
{
    constexpr int bounce = 9; // ms
    const bool is_bouncing = m_last_heard.restart() <= bounce;
    if (!pressed || !is_bouncing)
        emit heard({.kind = DSE_KEY, .pressed = pressed, .value = usage});
}
