#pragma once

#include "devices/base/frame_writer.h"
#include "devices/base/lighting_device.h"
#include "devices/base/lighting_listener.h"

#include <QTimer>

class monitor_kernel_i;

// A board with the LEDs of a Kaldor, for showing the effects across devices. It is no product: it has no
// settings, and whoever makes it calls init, and deletes it when the board goes. Feature reports 13, 21 and
// 19 put it into the direct mode; then frames of 436 bytes go to a second interface, 64 at a time.
class led_demo_device_c final : public interface_i
{
public:
    ~led_demo_device_c();

    void init(monitor_kernel_i *kernel, quint16 product_id);

    void *query_interface(const guid &id) override;
    void release() override { delete this; }

private:
    struct handles;

    void describe_leds();
    orva_effect_controller_i *effects() const;

    monitor_kernel_i *m_kernel = nullptr;
    std::shared_ptr<handles> m_handles; // for the device's thread
    device_worker m_worker;
    std::optional<frame_writer> m_frames;
    std::optional<orva_device_base_c> m_face;
    orva_device_listener_c m_input{*this, [] { return 0; }};
    QTimer m_start;
};
