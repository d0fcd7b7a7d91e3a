#pragma once

#include <QByteArray>
#include <QVector>

#include <libudev.h>

#include <memory>

// Owners for what libudev hands out, and the few questions that the suite asks it.

struct release_udev {
    void operator()(udev *object) const { udev_unref(object); }
    void operator()(udev_device *object) const { udev_device_unref(object); }
    void operator()(udev_enumerate *object) const { udev_enumerate_unref(object); }
    void operator()(udev_monitor *object) const { udev_monitor_unref(object); }
};
template <class Object> using udev_ptr = std::unique_ptr<Object, release_udev>;

udev *udev_context();

// Every device of a subsystem ("hidraw", "usb", "tty"), ordered by its place in the system.
QVector<std::shared_ptr<udev_device>> udev_devices(const char *subsystem);

// The USB device or USB interface that a device belongs to, or null. Owned by the device.
udev_device *usb_device_of(udev_device *device);
udev_device *usb_interface_of(udev_device *device);
int usb_interface_number(udev_device *device); // -1 when the USB device has one interface only

// Whether a device is asked for: ids 0, 0 ask for everything, product 0 for all products of the vendor.
inline bool ids_match(quint16 vendor_id, quint16 product_id, quint16 wanted_vendor, quint16 wanted_product)
{
    return (!wanted_vendor && !wanted_product)
        || (vendor_id == wanted_vendor && (!wanted_product || product_id == wanted_product));
}

QByteArray udev_attribute(udev_device *device, const char *name); // empty for a missing one or a null device
QByteArray udev_property(udev_device *device, const char *name);
quint16 udev_hex_attribute(udev_device *device, const char *name);

struct hid_identity {
    int bus = 0; // BUS_USB, BUS_BLUETOOTH, ...
    quint16 vendor_id = 0;
    quint16 product_id = 0;
};
hid_identity hid_identity_of(udev_device *hid);
