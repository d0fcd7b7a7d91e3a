#pragma once

#include "monitor/base/service_host.h"

class device_arrival;

// What clients ask about devices: a command on a product's channel goes to its device, and a product is
// handed to the firmware updater and back.
class device_commands final : public faceless_service
{
public:
    device_commands(service_host &host, device_arrival &arrival);

private:
    void follow_updates();
    void pass_to_device(const client_request &request);
    void replug(const QByteArray &data);

    service_host &m_host;
    device_arrival &m_arrival;
};
