#include "fwflash/updaters/updater.h"

void update_progress::start(int maximum)
{
    m_value = 0;
    m_context.show_maximum(maximum);
    m_context.show_progress(0);
}

void update_progress::set(int value)
{
    if (std::exchange(m_value, value) != value)
        m_context.show_progress(value);
}

bool update_progress::wait_for(usb_address device, int rounds, int interval_ms) const
{
    for (int round = 0; round < rounds; ++round) {
        if (is_attached(device))
            return true;
        pause(interval_ms);
    }
    return false;
}
