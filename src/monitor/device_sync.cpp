#include "monitor/device_sync.h"

#include "contracts/ipc.h"
#include "foundation/bytes.h"
#include "foundation/log.h"
#include "foundation/product_types.h"
#include "monitor/kernel.h"

#include <QCoreApplication>

namespace
{
// The numbers of link messages: short notices, records, and commands of the partner.
enum link_number : quint32 { records = 74, commands = 2025, notices = 0xC000 };

enum sent_notice { here_i_am = 11, goodbye = 12 };
enum received_notice {
    partner_device_removed = 4,
    partner_is_here = 6,
    partner_goes = 7,
    all_flip_shift = 140,
    all_flip_shift_lock = 141,
};
enum partner_command { introduce = 6, open_gui = 8, quit = 9 };

constexpr quint64 monitor_records = 2024;
constexpr quint32 device_connected = 0x07970003;
constexpr quint32 device_removed = 0x07970004;

constexpr quint16 partner_keys = 0x2D51; // the product id under which the partner expects keys

#pragma pack(push, 1)
struct sent_device_t {
    quint16 vendor_id;
    quint16 product_id;
    quint32 sender;
    qint32 dpi_levels[5];
};
#pragma pack(pop)
static_assert(sizeof(sent_device_t) == 28);

QByteArray describe(quint16 vendor, quint16 product, const int (&levels)[5])
{
    sent_device_t record = {vendor, product, quint32(QCoreApplication::applicationPid()), {}};
    memcpy(record.dpi_levels, levels, sizeof levels);
    return raw_bytes(record);
}

int key_of(quint16 vendor, quint16 product)
{
    return int(quint32(product) << 16 | vendor);
}

sync_message message_of_key(quint8 function)
{
    switch (function) {
    case partner_function::flip_shift:
        return sync_flip_shift;
    case partner_function::flip_shift_lock:
        return sync_flip_shift_lock;
    case partner_function::all_flip_shift_lock:
        return sync_all_flip_shift_lock;
    }
    return function >= partner_function::lock_aim && function <= partner_function::last_lock_aim
        ? sync_lock_aim
        : sync_all_flip_shift;
}
} // namespace

device_sync::device_sync(monitor_kernel_c &kernel)
    : m_kernel(kernel)
    , m_link("PlexaMonitor", "Parl")
{
    connect(&m_link, &program_link::received, this, &device_sync::on_link_message);
    connect(&m_link, &program_link::peer_left, this, [this] { post(sync_partner_gone); });
    m_link.send({notices, here_i_am, quint64(QCoreApplication::applicationPid())});
}

void device_sync::post(int message, const QByteArray &bytes)
{
    QMetaObject::invokeMethod(
        this, [this, message, bytes] { on_message(message, bytes); }, Qt::QueuedConnection);
}

// Towards the partner

void device_sync::send_record(quint32 kind, const QByteArray &record)
{
    if (m_has_partner)
        m_link.send({records, monitor_records, kind, record});
}

void device_sync::send_key(const parl_key_record_s &key)
{
    if (!m_has_partner) {
        const sync_message message = message_of_key(key.function);
        post(message, message < sync_all_flip_shift ? write_all(key) : write_all(key.key_state));
        return;
    }
    parl_key_record_s sent = key;
    sent.source_product_id = partner_keys;
    send_record(quint32(key.key_state) << 16 | key.function, raw_bytes(sent));
}

void device_sync::send_device(monitor_device_i *device)
{
    int levels[5] = {};
    if (device && device->get_dpi_levels(levels))
        send_record(device_connected, describe(device->vendor_id(), device->product_id(), levels));
}

void device_sync::send_all_devices()
{
    m_kernel.devices().for_each<parl_device_i>([this](parl_device_i *, monitor_device_i *device) {
        int levels[5] = {};
        device->get_dpi_levels(levels);
        send_record(device_connected, describe(device->vendor_id(), device->product_id(), levels));
    });
}

void device_sync::send_removed(quint16 product)
{
    constexpr int no_levels[5] = {};
    send_record(device_removed, describe(maker_vendor_id, product, no_levels));
}

void device_sync::say_goodbye()
{
    if (m_has_partner)
        m_link.send({notices, goodbye});
}

// From the partner

void device_sync::on_link_message(const link_message &message)
{
    const quint64 list = message.value & 0xFFFFFFFF;
    switch (message.number) {
    case notices:
        on_notice(message.code, message.value);
        break;
    case commands:
        on_command(message.code, message.value);
        break;
    case records:
        if (list == (3u << 16 | commands) || list == (5u << 16 | commands)) {
            QVector<parl_device_info_t> devices(message.data.size() / int(sizeof(parl_device_info_t)));
            memcpy(devices.data(), message.data.constData(), devices.size() * sizeof(parl_device_info_t));
            post(sync_devices, write_all(devices));
        }
        break;
    }
}

void device_sync::on_notice(quint64 code, quint64 value)
{
    switch (code) {
    case partner_device_removed:
        post(sync_device_removed, write_all(quint16(value >> 16), quint16(value)));
        break;
    case partner_is_here:
        m_has_partner = true;
        post(sync_partner_came);
        break;
    case partner_goes:
        post(sync_partner_gone);
        break;
    case all_flip_shift:
        post(sync_all_flip_shift, write_all(value != 0));
        break;
    case all_flip_shift_lock:
        post(sync_all_flip_shift_lock, write_all(value != 0));
        break;
    }
}

void device_sync::on_command(quint64 code, quint64 value)
{
    const auto function = quint8(code);
    switch (function) {
    case introduce:
        on_notice(partner_is_here, value);
        return;
    case open_gui:
        post(sync_open_gui);
        return;
    case quit:
        post(sync_quit);
        return;
    }
    if (function >= partner_function::flip_shift && function <= partner_function::last_lock_aim)
        post(message_of_key(function),
            write_all(parl_key_record_s{0, 0, function, maker_vendor_id, quint16(value), quint8(code >> 8)}));
}

void device_sync::on_message(int message, const QByteArray &bytes)
{
    quint16 vendor = 0;
    quint16 product = 0;
    switch (message) {
    case sync_devices:
    case sync_devices_again:
        merge_devices(bytes);
        break;
    case sync_device_removed:
        if (read_all(bytes, product, vendor))
            remove_device(vendor, product);
        break;
    case sync_open_gui:
        m_kernel.open_plexa();
        break;
    case sync_quit:
        write_log("Vexlor parl asks the monitor to end");
        QCoreApplication::quit();
        break;
    case sync_partner_gone:
        forget_partner();
        break;
    case sync_partner_came:
        send_all_devices();
        break;
    case sync_lock_aim:
    case sync_flip_shift:
    case sync_flip_shift_lock:
        act_on_target(message, bytes);
        break;
    case sync_all_flip_shift:
    case sync_all_flip_shift_lock:
        act_on_all(message, bytes);
        break;
    }
}

// The devices of the partner, which the configuration program shows

void device_sync::merge_devices(const QByteArray &bytes)
{
    write_log("Vexlor parl device list changed, start synchronization.");
    QVector<parl_device_info_t> devices;
    read_all(bytes, devices);
    QMap<int, parl_device_info_t> added, modified;
    for (const parl_device_info_t &device : devices) {
        const int key = key_of(device.vendor_id, device.product_id);
        const auto known = m_devices.constFind(key);
        if (known == m_devices.constEnd())
            added[key] = device;
        else if (memcmp(&*known, &device, sizeof device) != 0)
            modified[key] = device;
        m_devices[key] = device;
    }
    share_devices(MSC_VEXLOR_PARL_DEVICE_ADD, "added", added);
    share_devices(MSC_VEXLOR_PARL_DEVICE_MODIFY, "modified", modified);
    write_log("Vexlor parl device list changed, synchronization finish.");
}

void device_sync::share_devices(int command, const char *what, const QMap<int, parl_device_info_t> &devices)
{
    if (devices.isEmpty())
        return;
    m_kernel.host().clients.share_with_gui(IPC_PARL, command, write_all(devices));
    write_log(QString("Vexlor parl device list changed, %1 devices %2.").arg(devices.size()).arg(what));
}

void device_sync::remove_device(quint16 vendor, quint16 product)
{
    const QString ids = QString("\nDevice VID:%1 PID:%2").arg(vendor).arg(product);
    write_log("Vexlor parl device removed, start synchronization.");
    if (!m_devices.remove(key_of(vendor, product))) {
        write_log("Vexlor parl device removed, but device wasn't in list." + ids);
        return;
    }
    m_kernel.host().clients.share_with_gui(
        IPC_PARL, MSC_VEXLOR_PARL_DEVICE_REMOVE, write_all(parl_device_info_t{vendor, product, {}, {}}));
    write_log("Vexlor parl device removed, synchronization finish." + ids);
}

// The partner program may have ended without saying so.
void device_sync::forget_partner()
{
    m_has_partner = false;
    const QMap<int, parl_device_info_t> devices = m_devices;
    for (const parl_device_info_t &device : devices)
        remove_device(device.vendor_id, device.product_id);
}

// Keys that act on the monitor's devices

void device_sync::act_on_target(int message, const QByteArray &bytes)
{
    parl_key_record_s key = {};
    if (!read_all(bytes, key))
        return;
    const auto state = char(key.key_state);
    const QString ids =
        QString("\nDevice VID:%1 PID:%2").arg(key.target_vendor_id).arg(key.target_product_id);
    monitor_device_i *device = m_kernel.find_device(key.target_vendor_id, key.target_product_id);
    switch (message) {
    case sync_lock_aim:
        write_log("Receive Vexlor parl Lock-Aim command, prepare send to device." + ids);
        if (device)
            device->on_parl_lock_aim(char(key.function), state);
        write_log("Vexlor parl Lock-Aim command process finish");
        break;
    case sync_flip_shift:
        write_log("Receive Vexlor parl Flip-Shift command, prepare send to device." + ids);
        if (device)
            device->on_recviving_flipshift(state);
        write_log("Vexlor parl Flip-Shift command process finish");
        break;
    case sync_flip_shift_lock:
        write_log("Vexlor parl receive Flip-Shift lock unlock");
        if (device)
            device->on_recviving_flipshift_lock_unlock(state);
        write_log("Vexlor parl receive Flip-Shift lock unlock process finish");
        break;
    }
}

void device_sync::act_on_all(int message, const QByteArray &bytes)
{
    if (bytes.isEmpty())
        return;
    const char state = bytes[0] != 0;
    if (message == sync_all_flip_shift) {
        write_log("Vexlor parl receive all device Flip-Shift");
        m_kernel.devices().notify(&monitor_device_i::on_recviving_flipshift, state);
        write_log("Vexlor parl receive all device Flip-Shift process finish");
    } else {
        write_log("Vexlor parl receive all device Flip-Shift lock unlock");
        m_kernel.devices().notify(&monitor_device_i::on_recviving_flipshift_lock_unlock, state);
        write_log("Vexlor parl receive all device Flip-Shift lock unlock process finish");
    }
}
