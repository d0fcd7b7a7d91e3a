#pragma once

#include <QByteArray>
#include <QStringList>

// What the kernel tells of devices in the files below /sys.

QStringList sysfs_entries(const QString &folder); // by name, numbers in their order
QByteArray sysfs_bytes(const QString &file); // empty when there is none
QByteArray sysfs_text(const QString &file); // without the line end
quint16 sysfs_hex(const QString &file);
QByteArray sysfs_property(const QString &device, const QByteArray &name); // a line of its file uevent

// Whether a device is asked for: ids 0, 0 ask for everything, product 0 for all products of the vendor.
struct usb_device_ids {
    quint16 vendor_id = 0;
    quint16 product_id = 0;

    bool match(quint16 wanted_vendor, quint16 wanted_product) const
    {
        return (!wanted_vendor && !wanted_product)
            || (vendor_id == wanted_vendor && (!wanted_product || product_id == wanted_product));
    }
};

struct hid_identity {
    int bus = 0; // BUS_USB, BUS_BLUETOOTH, ...
    usb_device_ids ids;
};
hid_identity hid_identity_of(const QString &hid_device);

// -1 when the USB device has one interface only, or there is no such interface.
int usb_interface_number(const QString &usb_interface);
