#include "platform/serial_ports.h"

#include "platform/sysfs.h"

QVector<serial_port> serial_ports(quint16 vendor_id, quint16 product_id)
{
    QVector<serial_port> ports;
    for (const QString &name : sysfs_entries("/sys/class/tty")) {
        const QString device = "/sys/class/tty/" + name + "/device";
        // Some drivers put a folder of their own between the port and the interface.
        for (const QString &interface : {device, device + "/.."}) {
            const usb_device_ids ids = {
                sysfs_hex(interface + "/../idVendor"), sysfs_hex(interface + "/../idProduct")};
            if (!ids.vendor_id)
                continue;
            if (ids.match(vendor_id, product_id))
                ports.append({ids.vendor_id, ids.product_id, usb_interface_number(interface),
                    "/dev/" + name.toLatin1()});
            break; // one folder up lies the hub
        }
    }
    return ports;
}
