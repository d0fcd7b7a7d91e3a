#include "platform/device_watcher.h"

#include "platform/udev.h"

#include <QDir>
#include <QFile>
#include <QSocketNotifier>

#include <linux/input.h>

#include <optional>

namespace
{
QByteArray content(const QString &file)
{
    QFile attribute(file);
    return attribute.open(QIODevice::ReadOnly) ? attribute.readAll().trimmed() : QByteArray();
}

// The HID nodes below a USB interface: 1-2:1.0/0003:F0A1:2F1A.0005/hidraw/hidraw3
bool has_hid_node(const QDir &interface)
{
    for (const QString &hid : interface.entryList({"????:????:????.*"}, QDir::Dirs))
        if (!QDir(interface.filePath(hid + "/hidraw")).entryList({"hidraw*"}, QDir::Dirs).isEmpty())
            return true;
    return false;
}

// How a USB device works, or nothing while the kernel is still setting it up.
std::optional<device_mode> usb_mode(udev_device *usb)
{
    const QDir place(udev_device_get_syspath(usb));
    const QStringList interfaces = place.entryList({place.dirName() + ":*"}, QDir::Dirs);
    if (interfaces.size() < udev_attribute(usb, "bNumInterfaces").trimmed().toInt() || interfaces.isEmpty())
        return std::nullopt;

    device_mode mode = device_mode::boot_loader;
    for (const QString &interface : interfaces) {
        if (content(place.filePath(interface + "/bInterfaceClass")) != "03")
            continue;
        if (!has_hid_node(place.filePath(interface)))
            return std::nullopt;
        mode = device_mode::hid;
    }
    return mode;
}

// A HID device that hangs on no USB port: Bluetooth, or made by a program.
attached_device describe_hid_device(udev_device *hid)
{
    const hid_identity identity = hid_identity_of(hid);
    return {identity.vendor_id, identity.product_id,
        identity.bus == BUS_BLUETOOTH ? device_bus::bluetooth : device_bus::other, device_mode::hid,
        udev_device_get_syspath(hid)};
}
} // namespace

QVector<attached_device> attached_devices(quint16 vendor_id, quint16 product_id)
{
    QVector<attached_device> devices;
    for (const auto &usb : udev_devices("usb")) {
        if (qstrcmp(udev_device_get_devtype(usb.get()), "usb_device") != 0)
            continue;
        if (const std::optional<device_mode> mode = usb_mode(usb.get()))
            devices.append(
                {udev_hex_attribute(usb.get(), "idVendor"), udev_hex_attribute(usb.get(), "idProduct"),
                    device_bus::usb, *mode, udev_device_get_devnode(usb.get())});
    }
    for (const auto &node : udev_devices("hidraw"))
        if (!usb_device_of(node.get()))
            devices.append(describe_hid_device(udev_device_get_parent(node.get())));

    devices.erase(std::remove_if(devices.begin(), devices.end(),
                      [&](const attached_device &device) {
                          return !ids_match(device.vendor_id, device.product_id, vendor_id, product_id);
                      }),
        devices.end());
    return devices;
}

device_watcher::device_watcher(QObject *parent)
    : QObject(parent)
    , m_monitor(udev_monitor_new_from_netlink(udev_context(), "udev"),
          [](udev_monitor *monitor) { udev_monitor_unref(monitor); })
{
    udev_monitor_filter_add_match_subsystem_devtype(m_monitor.get(), "usb", nullptr);
    udev_monitor_filter_add_match_subsystem_devtype(m_monitor.get(), "hidraw", nullptr);
    udev_monitor_enable_receiving(m_monitor.get());
    auto *notifier = new QSocketNotifier(udev_monitor_get_fd(m_monitor.get()), QSocketNotifier::Read, this);
    connect(notifier, &QSocketNotifier::activated, this, &device_watcher::read_events);
    m_devices = attached_devices();
}

device_watcher::~device_watcher() = default;

// The events only say that something changed: one plug brings many of them, some twice. What came and what
// went follows from comparing.
void device_watcher::read_events()
{
    while (udev_ptr<udev_device>(udev_monitor_receive_device(m_monitor.get()))) { }

    const QVector<attached_device> before = std::exchange(m_devices, attached_devices());
    const QVector<attached_device> now = m_devices; // listeners may cause the next change
    for (const attached_device &device : before)
        if (!now.contains(device))
            emit device_detached(device);
    for (const attached_device &device : now)
        if (!before.contains(device))
            emit device_attached(device);
}

#include "moc_device_watcher.cpp"
