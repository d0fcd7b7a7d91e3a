#include "platform/usb_descriptors.h"

#include "platform/udev.h"

#include <linux/usb/ch9.h>
#include <linux/usbdevice_fs.h>

#include <fcntl.h>
#include <sys/ioctl.h>
#include <unistd.h>

namespace
{
constexpr quint8 physical_descriptor = 0x23;
constexpr quint16 english = 0x0409;

QByteArray ask(udev_device *usb, quint8 recipient, quint8 type, quint8 index, quint16 language_or_interface)
{
    const int device = usb ? open(udev_device_get_devnode(usb), O_RDWR | O_CLOEXEC) : -1;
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

udev_ptr<udev_device> node_of(const QByteArray &collection_path)
{
    const QByteArray node = collection_path.left(collection_path.indexOf('?')).mid(int(strlen("/dev/")));
    return udev_ptr<udev_device>(udev_device_new_from_subsystem_sysname(udev_context(), "hidraw", node));
}
} // namespace

QString usb_string(const QByteArray &collection_path, quint8 index)
{
    const udev_ptr<udev_device> node = node_of(collection_path);
    const QByteArray answer =
        node ? ask(usb_device_of(node.get()), USB_RECIP_DEVICE, USB_DT_STRING, index, english) : QByteArray();
    // Two bytes of head, then UTF-16.
    return QString::fromUtf16(
        reinterpret_cast<const char16_t *>(answer.constData()) + 1, qMax(answer.size() / 2 - 1, 0));
}

QByteArray usb_physical_descriptor(const QByteArray &collection_path)
{
    const udev_ptr<udev_device> node = node_of(collection_path);
    if (!node)
        return {};
    return ask(usb_device_of(node.get()), USB_RECIP_INTERFACE, physical_descriptor, 0,
        quint16(qMax(usb_interface_number(node.get()), 0)));
}
