#pragma once

#include <QMap>
#include <QObject>
#include <QString>
#include <QVector>

#include <memory>

enum class device_bus : quint8 { usb, bluetooth, other };
enum class device_mode : quint8 { hid, boot_loader }; // a boot loader has no HID interface

// A device as the user plugs it in, however many interfaces it has.
struct attached_device {
    quint16 vendor_id = 0;
    quint16 product_id = 0;
    device_bus bus = device_bus::usb;
    device_mode mode = device_mode::hid;
    QString path; // names this very device until it is unplugged

    bool operator==(const attached_device &) const = default;
};

// The devices that are there now. Ids 0, 0 ask for all, product 0 for all of the vendor.
QVector<attached_device> attached_devices(quint16 vendor_id = 0, quint16 product_id = 0);

// Tells once for each device that comes or goes, on the thread that made the watcher, when all interfaces of
// the device are ready.
class device_watcher : public QObject
{
    Q_OBJECT
public:
    explicit device_watcher(QObject *parent = nullptr);
    ~device_watcher() override;

    // Those there before the watcher was made, and what came and went since.
    QVector<attached_device> devices() const { return m_devices.values().toVector(); }

signals:
    void device_attached(const attached_device &device);
    void device_detached(const attached_device &device);

private:
    void read_events();
    void look_at(const QString &name);

    struct event_source;
    std::unique_ptr<event_source> m_events;
    QMap<QString, attached_device> m_devices; // by the kernel's names
};
