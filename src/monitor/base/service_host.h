#pragma once

#include "contracts/monitor_kernel.h"
#include "foundation/listener.h"
#include "monitor/base/ipc_server.h"
#include "monitor/base/served_devices.h"

// What the services of the monitor work with, and what they can hear of. It outlives them.
class service_host final : public QObject
{
    Q_OBJECT
public:
    explicit service_host(monitor_kernel_i &kernel)
        : kernel(kernel)
    {
    }

    monitor_kernel_i &kernel; // also answers for the faces of all services
    listener_list listeners; // whoever has attached to the kernel
    CIPC_Server clients;
    served_devices devices;

signals:
    void device_added(monitor_device_i *device);
    void device_removed(int product_type, quint16 product_id); // the object is gone already
    void device_list_sent(); // to the configuration program
    void gui_connected(); // it has the device list; the settings follow
    void language_changed();
};

// The base of a service that nobody asks for a face: it only acts on commands and signals.
class faceless_service : public QObject, public interface_i
{
public:
    void *query_interface(const guid &) override { return nullptr; }
    void release() override { delete this; }
};
