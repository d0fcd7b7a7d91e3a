#pragma once

#include "foundation/product_types.h"
#include "hid/hid_requests.h"
#include "platform/device_watcher.h"

#include <memory>

class QSocketNotifier;

// One product for a job that has to talk to it: open while it is plugged in. Opening and exchanges block.
class CHid_Control final : public QObject
{
    Q_OBJECT
public:
    using handle = std::unique_ptr<hid_device, decltype(&close_hid_handle)>;

    CHid_Control();
    ~CHid_Control() override;

    bool start(quint16 product_id, quint16 vendor_id = maker_vendor_id); // whether it is there, and open
    bool is_connected() const { return m_is_connected; }

    hid_device *control() const { return m_control.get(); } // for the functions of hid_requests.h
    handle open_custom_handle(quint8 usage, quint8 usage_page, quint8 interface_number) const;
    QString serial_number() const; // empty when it has none, or is not open
    int send_and_poll(const QByteArray &report, int delay_ms = 150); // the device's verdict, 1 for done
    int send_and_poll_extended(const QByteArray &report);

    static void log_buffer(const QByteArray &bytes);

signals:
    void state_changed(bool is_connected);
    void input_arrived(const QByteArray &report); // its first 12 bytes

private:
    bool set_connected(bool is_connected);
    void read_input();

    device_watcher m_watcher;
    quint16 m_vendor_id = 0;
    quint16 m_product_id = 0;
    bool m_is_connected = false;
    handle m_control{nullptr, close_hid_handle};
    handle m_input{nullptr, close_hid_handle};
    std::unique_ptr<QSocketNotifier> m_input_notifier;
};
