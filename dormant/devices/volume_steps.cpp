#include "dormant/devices/volume_steps.h"

#include "platform/clock.h"
#include "platform/input.h"

volume_steps::volume_steps()
{
    m_repeat.callOnTimeout(
        [this] { tap_key(m_is_getting_louder ? media_key::volume_up : media_key::volume_down); });
}

void volume_steps::start(bool up, int interval)
{
    m_is_getting_louder = up;
    m_repeat.start(real_ms(interval));
}
