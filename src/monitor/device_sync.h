#pragma once

#include "contracts/partner_devices.h"
#include "platform/program_link.h"

#include <QMap>

class monitor_device_i;
class monitor_kernel_c;

// What happens in the sync. The messages come from the partner, from devices and from the successor
// application; they take effect when their sender has returned.
enum sync_message {
    sync_devices = 0x1000, // a list of parl_device_info_t
    sync_devices_again = 0x1001,
    sync_device_removed = 0x1002, // product and vendor id
    sync_open_gui = 0x1003,
    sync_quit = 0x1004,
    sync_partner_gone = 0x1005,
    sync_partner_came = 0x1006,
    sync_lock_aim = 0x1007, // a parl_key_record_s, as the next two
    sync_flip_shift = 0x1008,
    sync_flip_shift_lock = 0x1009,
    sync_all_flip_shift = 0x100A, // the state of the key
    sync_all_flip_shift_lock = 0x100B,
};

// The sync with another program of the maker, the partner: each tells the other which devices it serves, and
// a key on one device acts on those of both.
class device_sync final : public QObject
{
    Q_OBJECT
public:
    explicit device_sync(monitor_kernel_c &kernel);

    const QMap<int, parl_device_info_t> &partner_devices() const { return m_devices; }
    void post(int message, const QByteArray &bytes = {});

    // Towards the partner. Without one, keys act on the own devices, and the rest is dropped.
    void send_key(const parl_key_record_s &key);
    void send_device(monitor_device_i *device); // if it tells its DPI levels
    void send_removed(quint16 product);
    void say_goodbye(); // the own devices are gone

private:
    void on_link_message(const link_message &message);
    void on_notice(quint64 code, quint64 value);
    void on_command(quint64 code, quint64 value);
    void on_message(int message, const QByteArray &bytes);

    void merge_devices(const QByteArray &bytes);
    void share_devices(int command, const char *what, const QMap<int, parl_device_info_t> &devices);
    void remove_device(quint16 vendor, quint16 product);
    void forget_partner();
    void send_all_devices();
    void act_on_target(int message, const QByteArray &bytes);
    void act_on_all(int message, const QByteArray &bytes);
    void send_record(quint32 kind, const QByteArray &record);

    monitor_kernel_c &m_kernel;
    program_link m_link;
    bool m_has_partner = false; // it has introduced itself
    QMap<int, parl_device_info_t> m_devices; // by vendor and product id, as the record begins
};
