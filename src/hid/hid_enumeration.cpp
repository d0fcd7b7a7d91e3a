#include "hid/hid.h"

#include "platform/device_watcher.h"
#include "platform/hid_bus.h"
#include "platform/serial_ports.h"

#include <cstdlib>
#include <cstring>
#include <cwchar>

// A list in the order of adding, as the exported functions give it.
class enumeration
{
public:
    hid_enum_info &add(const QByteArray &path, quint16 vendor_id, quint16 product_id, int interface_number)
    {
        auto *entry = new hid_enum_info{};
        entry->path = strdup(path.constData());
        entry->vendor_id = vendor_id;
        entry->product_id = product_id;
        entry->interface_number = interface_number;
        *m_end = entry;
        m_end = &entry->next;
        return *entry;
    }

    hid_enum_info *first() const { return m_first; }

private:
    hid_enum_info *m_first = nullptr;
    hid_enum_info **m_end = &m_first;
};

static wchar_t *copy_of(const std::optional<QString> &text)
{
    return text ? wcsdup(text->toStdWString().c_str()) : nullptr;
}

// Readers of the list find the ids in a path as well.
static QByteArray usb_path(const QByteArray &node, quint16 vendor_id, quint16 product_id)
{
    return node + QString::asprintf("?usb#vid_%04x&pid_%04x", vendor_id, product_id).toLatin1();
}

hid_enum_info *hid_enumerate(unsigned short vendor_id, unsigned short product_id)
{
    enumeration list;
    for (const hid_collection &entry : hid_collections(vendor_id, product_id)) {
        if (!entry.accessible)
            continue;
        hid_enum_info &info = list.add(entry.path, entry.vendor_id, entry.product_id, entry.interface_number);
        info.serial_number = copy_of(entry.serial_number);
        info.manufacturer_string = copy_of(entry.manufacturer);
        info.product_string = copy_of(entry.product);
        info.release_number = entry.release_number;
        info.usage_page = entry.usage_page;
        info.usage = entry.usage;
    }
    return list.first();
}

void hid_free_enumeration(hid_enum_info *list)
{
    while (list) {
        hid_enum_info *next = list->next;
        for (void *text : {static_cast<void *>(list->path), static_cast<void *>(list->serial_number),
                 static_cast<void *>(list->manufacturer_string), static_cast<void *>(list->product_string)})
            free(text);
        delete list;
        list = next;
    }
}

hid_enum_info *hid_enumerate2(unsigned short vendor_id, unsigned short product_id)
{
    enumeration list;
    for (const hid_collection &entry : hid_collections(vendor_id, product_id))
        list.add(entry.path, entry.vendor_id, entry.product_id, entry.interface_number);
    return list.first();
}

hid_enum_info *hid_enumerate3(unsigned short vendor_id, unsigned short product_id)
{
    enumeration list;
    for (const attached_device &device : attached_devices(vendor_id, product_id))
        if (device.bus == device_bus::usb)
            list.add(usb_path(device.path.toLatin1(), device.vendor_id, device.product_id), device.vendor_id,
                device.product_id, -1);
    return list.first();
}

hid_enum_info *hid_enumerate_com_device(unsigned short vendor_id, unsigned short product_id)
{
    enumeration list;
    for (const serial_port &port : serial_ports(vendor_id, product_id))
        list.add(usb_path(port.name, port.vendor_id, port.product_id), port.vendor_id, port.product_id,
            port.interface_number);
    return list.first();
}

// Both ids must be equal here; nothing stands for any.
static std::optional<serial_port> find_port(quint16 vendor_id, quint16 product_id)
{
    for (const serial_port &port : serial_ports(vendor_id, product_id))
        if (port.vendor_id == vendor_id && port.product_id == product_id)
            return port;
    return std::nullopt;
}

int hid_Enum_ComPortName(unsigned short vendor_id, unsigned short product_id, char *port_name)
{
    constexpr int buffer_size = 20;
    if (const std::optional<serial_port> port = find_port(vendor_id, product_id))
        qstrncpy(port_name, port->name.constData(), buffer_size);
    return 0;
}

int hid_CheckComPort(unsigned short vendor_id, unsigned short product_id)
{
    return find_port(vendor_id, product_id).has_value();
}
