#pragma once

#include "devices/base/device_worker.h"
#include "monitor/audio_driver_check.h"
#include "monitor/base/served_devices.h"
#include "monitor/chip_headset.h"
#include "monitor/device_factory.h"
#include "platform/device_watcher.h"

#include <QMap>
#include <QSet>

class keyboard_layout_check;
class monitor_kernel_i;

inline device_identity identity_of(const attached_device &device)
{
    return {device.vendor_id, device.product_id};
}

QVector<int> possible_types(const device_identity &device); // the audio chip can be one of two

// Decides which of the connected devices the monitor serves, and when: a device gets its object some time
// after it was plugged in, and loses it at once when it goes. Of two that are one product, such as a mouse on
// its cable and its receiver, one is served. What is special about a product stands in the product table.
//
// device_arrival.cpp    how devices come
// device_removal.cpp    how they go, and who takes their place
class device_arrival final : public QObject
{
    Q_OBJECT
public:
    device_arrival(served_devices &devices, monitor_kernel_i &kernel);
    ~device_arrival() override;

    void start(); // with the devices that are there
    using condition = std::function<bool(const device_identity &)>;
    void look_again(const condition &is_meant = {}); // for those that are there and not served
    bool is_attached(const condition &is_meant) const; // served or not

    // While the session is locked nothing is served.
    void pause();
    void resume();

    void remove(monitor_device_i *device);
    bool cancel(int type, const condition &is_meant = {}); // also on its way; false when there is nothing
    void replug(monitor_device_i *device); // gives it a new object
    void on_device_checked(monitor_device_i *device); // it has told its firmware, or failed to

    // A product is handed to the updater together with its partner, or comes back from it. The updater is
    // known by its channel.
    void on_firmware_update_start(int type, int updater);
    void on_firmware_update_finish(int type);
    void give_up_updates(int updater); // it has gone

    // Products that another program serves.
    const QSet<quint16> &others_products() const { return m_others_products; }
    void set_others_products(const QSet<quint16> &products) { m_others_products = products; }

signals:
    void device_added(monitor_device_i *device);
    void device_removed(int type, quint16 vendor, quint16 product); // the object is gone already

private:
    void on_attached(const attached_device &device, bool is_new);
    void on_detached(const attached_device &device);
    bool is_wanted(const attached_device &device) const;
    bool is_with_updater(const device_identity &device) const;
    void count_start(const device_identity &device);
    void let_go(int type);
    void take_back(int type);
    static void ask_for_no_replug(int type);
    void end_layout_check(const QString &path);
    void serve_one_of_two(const attached_device &device, bool is_new);
    void serve_the_one_that_answers(int keyboard);
    void serve_later(const attached_device &device, int delay);
    void serve_with_layout(const attached_device &device);
    void serve_behind_chip(const attached_device &device);
    void serve(const attached_device &device);
    void serve_with(const attached_device &device, component_ptr<monitor_device_i> made);
    void settle(monitor_device_i *device);
    void keep(monitor_device_i *device);
    void refuse(const QString &path, const device_identity &identity);
    void serve_those_behind(const device_identity &gone);
    void tell_links();

    QVector<attached_device> find_all_attached(int type) const;
    std::optional<attached_device> find_attached(int type) const;
    std::optional<attached_device> find_unserved(int type) const;
    monitor_device_i *find_object(const QString &path) const;

    served_devices &m_devices;
    monitor_kernel_i &m_kernel;
    std::unique_ptr<device_watcher> m_watcher;
    QMap<QString, int> m_waiting; // by path: the number of the appointment
    int m_last_appointment = 0;
    QVector<monitor_device_i *> m_checking; // objects that are not sure to stay
    QSet<QString> m_refused; // paths; they have another try when plugged in anew
    QSet<QString> m_awaiting_mouse; // paths of receivers with old firmware, which keep their place
    audio_driver_check m_audio_driver;
    QMap<int, std::shared_ptr<device_worker>> m_questions; // by keyboard
    std::unique_ptr<keyboard_layout_check> m_layout_check;
    QString m_layout_path; // of the keyboard, while its check runs
    chip_headset m_chip_headset;
    QMap<int, int> m_updaters; // by the product that they have
    QMap<int, int> m_starts; // of products since they were in their boot loader; the first is no replugging
    QSet<quint16> m_others_products;
    bool m_is_paused = false;
};
