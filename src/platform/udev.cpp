#include "platform/udev.h"

udev *udev_context()
{
    thread_local const udev_ptr<udev> context(udev_new()); // the library serves one thread each
    return context.get();
}

QVector<std::shared_ptr<udev_device>> udev_devices(const char *subsystem)
{
    QVector<std::shared_ptr<udev_device>> devices;
    const udev_ptr<udev_enumerate> search(udev_enumerate_new(udev_context()));
    udev_enumerate_add_match_subsystem(search.get(), subsystem);
    udev_enumerate_scan_devices(search.get());
    udev_list_entry *entry;
    udev_list_entry_foreach(entry, udev_enumerate_get_list_entry(search.get()))
    {
        // A device that went in the meantime gives none.
        const char *place = udev_list_entry_get_name(entry);
        if (udev_device *device = udev_device_new_from_syspath(udev_context(), place))
            devices.append(std::shared_ptr<udev_device>(device, release_udev()));
    }
    return devices;
}

udev_device *usb_device_of(udev_device *device)
{
    return udev_device_get_parent_with_subsystem_devtype(device, "usb", "usb_device");
}

udev_device *usb_interface_of(udev_device *device)
{
    return udev_device_get_parent_with_subsystem_devtype(device, "usb", "usb_interface");
}

int usb_interface_number(udev_device *device)
{
    udev_device *interface = usb_interface_of(device);
    if (!interface || udev_attribute(usb_device_of(device), "bNumInterfaces").trimmed() == "1")
        return -1;
    return udev_hex_attribute(interface, "bInterfaceNumber");
}

QByteArray udev_attribute(udev_device *device, const char *name)
{
    return device ? udev_device_get_sysattr_value(device, name) : nullptr;
}

QByteArray udev_property(udev_device *device, const char *name)
{
    return device ? udev_device_get_property_value(device, name) : nullptr;
}

quint16 udev_hex_attribute(udev_device *device, const char *name)
{
    return udev_attribute(device, name).toUShort(nullptr, 16);
}

// HID_ID is written as "0003:0000F0A1:00000123".
hid_identity hid_identity_of(udev_device *hid)
{
    const QList<QByteArray> ids = udev_property(hid, "HID_ID").split(':');
    const auto number = [&](int at) { return ids.value(at).toUInt(nullptr, 16); };
    return {int(number(0)), quint16(number(1)), quint16(number(2))};
}
