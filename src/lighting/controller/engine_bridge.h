#pragma once

#include "contracts/spatial_engine.h"
#include "lighting/controller/frame_outlet.h"
#include "platform/library.h"

#include <QTimer>

#include <list>
#include <memory>

// Connects the devices that take part in the spatial effects with the library that computes them: their input
// goes in, the colours of their LEDs come out. Without the library these devices get no frames.
class engine_bridge
{
public:
    engine_bridge();
    ~engine_bridge();

    void add(orva_device_i &device);
    void remove(const orva_device_i *device);
    void remove_all();
    bool has(const orva_device_i *device) const { return find(device); }

    void set_brightness(int brightness);
    void send_event(const orva_device_i *device, int kind, const QColor &color, int speed, int value);

private:
    struct member {
        explicit member(orva_device_i &device);

        const orva_device_i *device;
        int pid;
        int led_count;
        zone_grid keys;
        frame_outlet outlet;
    };

    const member *find(const orva_device_i *device) const;
    void tell_members();
    void send_frame(member &to);

    std::unique_ptr<loaded_library> m_library;
    orva_effect_i *m_engine = nullptr;
    bool m_is_engine_ready = false;
    std::list<member> m_members;
    QTimer m_timer; // runs while the engine does
};
