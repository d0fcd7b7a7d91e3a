#pragma once

#include "contracts/lighting.h"

#include <QMap>
#include <QPointer>

// Sends the frames of an effect to the object that owns the device. Those that have not arrived when the
// outlet is destroyed are dropped: an effect that has ended must not light the device again.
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
