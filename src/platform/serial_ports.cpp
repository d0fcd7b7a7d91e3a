#include "platform/serial_ports.h"

#include "platform/udev.h"

QVector<serial_port> serial_ports(quint16 vendor_id, quint16 product_id)
{
    QVector<serial_port> ports;
    for (const auto &tty : udev_devices("tty")) {
        udev_device *usb = usb_device_of(tty.get());
        if (!usb)
            continue;
        const serial_port port = {udev_hex_attribute(usb, "idVendor"), udev_hex_attribute(usb, "idProduct"),
            usb_interface_number(tty.get()), udev_device_get_devnode(tty.get())};
        if (ids_match(port.vendor_id, port.product_id, vendor_id, product_id))
            ports.append(port);
    }
    return ports;
}
