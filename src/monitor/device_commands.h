#pragma once

#include "foundation/share_memory.h"
#include "monitor/base/service_host.h"

class device_arrival;

// What clients ask about devices: a command on a product's channel goes to its device, and a product is
// handed to the firmware updater and back.
class device_commands final : public faceless_service
{
public:
    device_commands(service_host &host, device_arrival &arrival);

private:
    void give_late_settings(monitor_device_i *device);
    void follow_updates();
    void pass_to_device(const client_request &request);
    void replug(const QByteArray &data);

    service_host &m_host;
    device_arrival &m_arrival;
    QMap<int, QByteArray> m_late_settings; // applied to devices that had just left
    share_memory_pool_c m_pool;
};
