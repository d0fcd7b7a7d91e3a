#include "monitor/base/served_devices.h"

#include "foundation/log.h"
#include "foundation/product_registry.h"

#include <algorithm>

template <class Condition>
static monitor_device_i *find_first(const QVector<monitor_device_i *> &devices, const Condition &fits)
{
    const auto found = std::find_if(devices.begin(), devices.end(), fits);
    return found == devices.end() ? nullptr : *found;
}

monitor_device_i *served_devices::find(quint16 vendor, quint16 product) const
{
    return find_first(m_devices, [&](monitor_device_i *device) {
        return device->vendor_id() == vendor && device->product_id() == product;
    });
}

monitor_device_i *served_devices::find_by_type(quint16 vendor, int product_type) const
{
    return find_first(m_devices, [&](monitor_device_i *device) {
        return device->vendor_id() == vendor && device->product_type() == product_type;
    });
}

monitor_device_i *served_devices::find_by_path(const QString &path) const
{
    return find_first(m_devices, [&](monitor_device_i *device) { return device->device_path() == path; });
}

void served_devices::release(monitor_device_i *device)
{
    if (m_devices.removeOne(device))
        release_device(device);
}

void served_devices::release_all()
{
    for (monitor_device_i *device : std::exchange(m_devices, {}))
        release_device(device);
}

void release_device(monitor_device_i *device)
{
    const auto tell = [text = QString("%1, Name = %2, Type = %3"),
                          name = global_func_c::get_disp_name(device->product_type()),
                          type = device->product_type()](
                          const char *step) { write_log(text.arg(step, name).arg(type), false); };
    tell("Try to stop hid filter");
    device->stop_filter_thread();
    tell("Try to stop macro thread");
    device->stop_macro_thread();
    tell("Try to release device");
    device->release();
}
