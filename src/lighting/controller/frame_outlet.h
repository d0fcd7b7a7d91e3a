#pragma once

#include "contracts/lighting.h"

#include <QMap>
#include <QPointer>

// The way to a device's owner. Frames that are still on it end with the outlet, so that none of an old effect
// arrives after its end.
class frame_outlet
{
public:
    explicit frame_outlet(orva_device_i &device);
    ~frame_outlet();
    Q_DISABLE_COPY(frame_outlet)

    void send(const QMap<int, zone_grid> &frame) const;

private:
    const QPointer<QObject> m_owner;
    const int m_event_type;
};

bool is_configuration_program(); // whose devices are previews
