#include "platform/sysfs.h"

#include <QDir>
#include <QFile>

QStringList sysfs_entries(const QString &folder)
{
    QStringList names = QDir(folder).entryList(QDir::Dirs | QDir::NoDotAndDotDot, QDir::Unsorted);
    std::sort(names.begin(), names.end(), [](const QString &one, const QString &other) {
        return one.size() != other.size() ? one.size() < other.size() : one < other;
    });
    return names;
}

QByteArray sysfs_bytes(const QString &file)
{
    QFile content(file);
    return content.open(QIODevice::ReadOnly | QIODevice::Unbuffered) ? content.readAll() : QByteArray();
}

QByteArray sysfs_text(const QString &file)
{
    return sysfs_bytes(file).trimmed();
}

quint16 sysfs_hex(const QString &file)
{
    return sysfs_text(file).toUShort(nullptr, 16);
}

QByteArray sysfs_property(const QString &device, const QByteArray &name)
{
    for (const QByteArray &line : sysfs_text(device + "/uevent").split('\n'))
        if (line.startsWith(name + '='))
            return line.mid(name.size() + 1);
    return {};
}

// HID_ID is written as "0003:0000F0A1:00000123".
hid_identity hid_identity_of(const QString &hid_device)
{
    const QList<QByteArray> parts = sysfs_property(hid_device, "HID_ID").split(':');
    const auto number = [&](int at) { return parts.value(at).toUInt(nullptr, 16); };
    return {int(number(0)), {quint16(number(1)), quint16(number(2))}};
}

int usb_interface_number(const QString &usb_interface)
{
    const QByteArray number = sysfs_text(usb_interface + "/bInterfaceNumber");
    const bool is_only_one = sysfs_text(usb_interface + "/../bNumInterfaces") == "1";
    return number.isEmpty() || is_only_one ? -1 : number.toInt(nullptr, 16);
}
