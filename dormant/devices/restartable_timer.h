#pragma once

#include "devices/base/trigger_timer.h"

// The timer for delayed jobs, whose jobs can also be made to wait anew.
class restartable_timer final : public trigger_timer_c
{
public:
    void reset_trigger(quint64 key, int period, int count); // one that is there waits this long once
    void restart(int interval); // all wait their full period
    void clear();
};
