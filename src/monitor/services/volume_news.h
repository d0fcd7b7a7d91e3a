#pragma once

#include "contracts/volume.h"

class service_host;

// Tells devices and the kernel's listeners when the volume of the desktop has changed.
class volume_news final : public vol_change_client_i
{
public:
    explicit volume_news(service_host &host)
        : m_host(host)
    {
    }

    void *query_interface(const guid &id) override { return find_interface<vol_change_client_i>(this, id); }
    void release() override { delete this; }
    void on_vol_device_changed(vol_type_e type) override;
    void on_vol_change(vol_type_e type, int volume, int previous) override;
    void on_vol_mute(vol_type_e type, bool mute) override;

private:
    service_host &m_host;
};
