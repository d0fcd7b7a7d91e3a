#pragma once

#include "devices/base/device_worker.h"

#include <QTimer>

// Sends a mouse the colours that the suite computes for it. Can hold them back for a while, or fade them.
class color_gate
{
public:
    using sender = std::function<void(device_link &, const QByteArray &colors)>;
    color_gate(device_worker &worker, sender send);

    sender for_frames() const;
    void set_reachable(bool is_reachable); // frames for a mouse that is not are dropped
    void hold(int ms);
    void fade(bool is_out); // in twenty steps; no frame passes until the light is back

private:
    struct shared;
    void take_fade_step();
    void release();

    device_worker &m_worker;
    const std::shared_ptr<shared> m_shared;
    QTimer m_hold;
    QTimer m_fade;
    bool m_is_fading_out = false;
    int m_level;
};
