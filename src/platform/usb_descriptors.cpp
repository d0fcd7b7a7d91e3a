#include "platform/usb_descriptors.h"

#include "platform/sysfs.h"

#include <linux/usb/ch9.h>
#include <linux/usbdevice_fs.h>

#include <fcntl.h>
#include <sys/ioctl.h>
#include <unistd.h>

namespace
{
constexpr quint8 physical_descriptor = 0x23;
constexpr quint16 english = 0x0409;

// The interface in /sys that a path of hid_collections() belongs to; the device lies above it.
QString interface_of(const QByteArray &collection_path)
{
    const QByteArray node = collection_path.left(collection_path.indexOf('?')).mid(int(strlen("/dev/")));
    return "/sys/class/hidraw/" + node + "/device/..";
}

QByteArray ask(
    const QString &interface, quint8 recipient, quint8 type, quint8 index, quint16 language_or_interface)
{
    const QByteArray node = sysfs_property(interface + "/..", "DEVNAME");
    errno = ENODEV;
    const int device = node.isEmpty() ? -1 : open("/dev/" + node, O_RDWR | O_CLOEXEC);
    if (device < 0)
        return {};
    QByteArray descriptor(255, '\0');
    usbdevfs_ctrltransfer request = {
        .bRequestType = quint8(USB_DIR_IN | recipient),
        .bRequest = USB_REQ_GET_DESCRIPTOR,
        .wValue = quint16(type << 8 | index),
        .wIndex = language_or_interface,
        .wLength = quint16(descriptor.size()),
        .timeout = 1000,
        .data = descriptor.data(),
    };
    const int size = ioctl(device, USBDEVFS_CONTROL, &request);
    const int error = errno;
    close(device);
    errno = error;
    return descriptor.left(qMax(size, 0));
}
} // namespace

QString usb_string(const QByteArray &collection_path, quint8 index)
{
    const QByteArray answer =
        ask(interface_of(collection_path), USB_RECIP_DEVICE, USB_DT_STRING, index, english);
    // Two bytes of head, then UTF-16.
    return QString::fromUtf16(
        reinterpret_cast<const char16_t *>(answer.constData()) + 1, qMax(answer.size() / 2 - 1, 0));
}

QByteArray usb_physical_descriptor(const QByteArray &collection_path)
{
    const QString interface = interface_of(collection_path);
    return ask(interface, USB_RECIP_INTERFACE, physical_descriptor, 0,
        quint16(qMax(usb_interface_number(interface), 0)));
}
