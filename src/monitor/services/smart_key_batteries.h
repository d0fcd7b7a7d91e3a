#pragma once

#include "monitor/base/service_host.h"

// The smart keys show the battery of one device of each kind: the first that reported, while it is there.
class smart_key_batteries final : public QObject, public battery_status_observer_i
{
public:
    explicit smart_key_batteries(service_host &host);

    void *query_interface(const guid &id) override
    {
        return find_interface<battery_status_observer_i>(this, id);
    }
    void release() override { delete this; }
    void on_battery_status(monitor_device_i *device, int level, bool charging) override;

private:
    void choose_owner(quint16 gone_product);

    service_host &m_host;
    QMap<int, quint16> m_owners; // by the kind of device
};
