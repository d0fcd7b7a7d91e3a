#pragma once

#include "devices/base/monitor_device.h"

// A further interface of a device. The family, or one of its members, derives from this in place of the
// interface itself; the device then answers for it.
//
//     class orva_mouse_c : public block_mouse_c, public device_face<orva_snake_device_i> ...
//     device_face<parl_device_i> m_sync{this};
template <class Interface> class device_face : public Interface
{
public:
    explicit device_face(monitor_device_c *device, bool is_offered = true)
        : m_owner(*device)
    {
        if (is_offered)
            device->add_face(Interface::iid, static_cast<Interface *>(this));
    }
    Q_DISABLE_COPY(device_face)

    void *query_interface(const guid &id) final { return m_owner.query_interface(id); }
    void release() final { m_owner.release(); }

private:
    monitor_device_c &m_owner;
};
