#pragma once

#include "foundation/interface.h"

#include <QVector>

// A lighting device may answer this to pace the effect that shows its battery.
class battery_indication_device_i : public interface_i
{
public:
    static constexpr guid iid{"{156E9872-0BA9-494D-B68F-B60FD237B524}"};

    virtual QVector<int> get_indication_speeds() = 0; // 1 to 11, one for each of its colours
};
