#include "platform/device_watcher.h"

#include "platform/sysfs.h"

#include <QSocketNotifier>

#include <libudev.h>
#include <linux/input.h>

#include <optional>

namespace
{
const QString usb_devices = "/sys/bus/usb/devices/"; // "1-2" is a device, "1-2:1.0" one of its interfaces
const QString hid_devices = "/sys/bus/hid/devices/"; // "0003:F0A1:2F1A.0005"

// In sysfs the node lies in a folder of the interface's HID device.
bool has_hid_node(const QString &interface)
{
    for (const QString &hid : sysfs_entries(interface))
        if (hid.startsWith("0003:") && !sysfs_entries(interface + "/" + hid + "/hidraw").isEmpty())
            return true;
    return false;
}

// How a USB device works, or nothing while the kernel is still setting it up.
std::optional<device_mode> usb_mode(const QString &name)
{
    const QString place = usb_devices + name + "/";
    const QStringList interfaces = sysfs_entries(place).filter(name + ":");
    if (interfaces.isEmpty() || interfaces.size() < sysfs_text(place + "bNumInterfaces").toInt())
        return std::nullopt;

    device_mode mode = device_mode::boot_loader;
    for (const QString &interface : interfaces) {
        const QString kind = sysfs_text(place + interface + "/bInterfaceClass");
        if (kind.isEmpty() || (kind == "03" && !has_hid_node(place + interface)))
            return std::nullopt;
        if (kind != "03")
            continue;
        mode = device_mode::hid;
    }
    return mode;
}

std::optional<attached_device> describe_usb(const QString &name)
{
    const QString place = usb_devices + name;
    const std::optional<device_mode> mode = usb_mode(name);
    if (!mode)
        return std::nullopt;
    return attached_device{sysfs_hex(place + "/idVendor"), sysfs_hex(place + "/idProduct"), device_bus::usb,
        *mode, "/dev/" + sysfs_property(place, "DEVNAME")};
}

// What hangs on no port: a HID device of Bluetooth, or one that a program made.
std::optional<attached_device> describe_hid(const QString &name)
{
    const QString place = hid_devices + name;
    if (!sysfs_text(place + "/../bInterfaceNumber").isEmpty() || sysfs_entries(place + "/hidraw").isEmpty())
        return std::nullopt;
    const hid_identity identity = hid_identity_of(place);
    return attached_device{identity.ids.vendor_id, identity.ids.product_id,
        identity.bus == BUS_BLUETOOTH ? device_bus::bluetooth : device_bus::other, device_mode::hid, place};
}

std::optional<attached_device> describe(const QString &name)
{
    return name.contains(':') ? describe_hid(name) : describe_usb(name);
}

QMap<QString, attached_device> find_devices(quint16 vendor_id, quint16 product_id)
{
    QMap<QString, attached_device> devices;
    const auto add = [&](const QString &name, const usb_device_ids &ids) {
        if (ids.match(vendor_id, product_id))
            if (const std::optional<attached_device> device = describe(name))
                devices[name] = *device;
    };
    for (const QString &name : sysfs_entries(usb_devices))
        if (!name.contains(':'))
            add(name,
                {sysfs_hex(usb_devices + name + "/idVendor"), sysfs_hex(usb_devices + name + "/idProduct")});
    for (const QString &name : sysfs_entries(hid_devices))
        add(name, hid_identity_of(hid_devices + name).ids);
    return devices;
}
} // namespace

QVector<attached_device> attached_devices(quint16 vendor_id, quint16 product_id)
{
    return find_devices(vendor_id, product_id).values().toVector();
}

struct device_watcher::event_source {
    udev *context = udev_new();
    udev_monitor *monitor = udev_monitor_new_from_netlink(context, "udev");

    ~event_source()
    {
        udev_monitor_unref(monitor);
        udev_unref(context);
    }
};

device_watcher::device_watcher(QObject *parent)
    : QObject(parent)
    , m_events(new event_source)
{
    udev_monitor *monitor = m_events->monitor;
    udev_monitor_filter_add_match_subsystem_devtype(monitor, "usb", nullptr);
    udev_monitor_filter_add_match_subsystem_devtype(monitor, "hidraw", nullptr);
    udev_monitor_enable_receiving(monitor);
    auto *notifier = new QSocketNotifier(udev_monitor_get_fd(monitor), QSocketNotifier::Read, this);
    connect(notifier, &QSocketNotifier::activated, this, &device_watcher::read_events);
    m_devices = find_devices(0, 0);
}

device_watcher::~device_watcher() = default;

// Events only say that something changed at a device or below it: one plug brings many of them, some twice.
// The place of what changed, ".../1-2/1-2:1.0/0003:F0A1:2F1A.0005/hidraw/hidraw3", names the device.
void device_watcher::read_events()
{
    QSet<QString> changed;
    while (udev_device *part = udev_monitor_receive_device(m_events->monitor)) {
        for (const QString &name : QString(udev_device_get_syspath(part)).split('/'))
            if (name.count(':') == 2 || (name.contains('-') && !name.contains(':')))
                changed.insert(name);
        udev_device_unref(part);
    }
    if (errno == ENOBUFS) // too many at once, some are lost
        for (const auto &devices : {m_devices, find_devices(0, 0)})
            changed += QSet<QString>(devices.keyBegin(), devices.keyEnd());
    for (const QString &name : qAsConst(changed))
        look_at(name);
}

void device_watcher::look_at(const QString &name)
{
    const std::optional<attached_device> now = describe(name);
    const auto known = m_devices.constFind(name);
    const auto before = known == m_devices.constEnd() ? std::nullopt : std::optional(*known);
    if (now == before)
        return;
    if (before) {
        m_devices.remove(name);
        emit device_detached(*before);
    }
    if (now) {
        m_devices[name] = *now;
        emit device_attached(*now);
    }
}
