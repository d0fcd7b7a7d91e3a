#pragma once

#include "contracts/monitor_device.h"

#include <QVector>

// The devices that the monitor serves, in the order in which they came.
class served_devices
{
public:
    ~served_devices() { release_all(); }

    int size() const { return m_devices.size(); }
    monitor_device_i *at(int index) const { return m_devices.value(index); }
    const QVector<monitor_device_i *> &all() const { return m_devices; }
    monitor_device_i *find(quint16 vendor, quint16 product) const;
    monitor_device_i *find_by_type(quint16 vendor, int product_type) const;
    monitor_device_i *find_by_path(const QString &path) const;

    void add(monitor_device_i *device) { m_devices.append(device); }
    void release(monitor_device_i *device);
    void release_all();

    // Calls an operation of one interface on every device that has it. Devices may go meanwhile.
    //     m_devices.notify(&mouse_device_i::on_wheel_change_dpi, up);
    template <class Interface, class Result, class... Parameters, class... Arguments>
    void notify(Result (Interface::*operation)(Parameters...), const Arguments &...arguments) const
    {
        for_each<Interface>([&](Interface *face, monitor_device_i *) { (face->*operation)(arguments...); });
    }

    template <class Interface, class Work> void for_each(const Work &work) const
    {
        const QVector<monitor_device_i *> now = m_devices;
        for (monitor_device_i *device : now)
            if (m_devices.contains(device))
                if (Interface *face = query<Interface>(device))
                    work(face, device);
    }

private:
    QVector<monitor_device_i *> m_devices;
};

// Ends whatever the device is doing and the object with it. Returns at once.
void release_device(monitor_device_i *device);
