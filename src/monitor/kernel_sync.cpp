#include "monitor/kernel.h"

#include "contracts/partner_devices.h"
#include "foundation/log.h"

// The sync with the maker's other programs: their devices, and keys of one device that act on another. No
// such program is known on this system yet, so only what the successor application asks for takes place.

namespace
{
enum sync_message { all_flip_shift = 0x100A, all_flip_shift_lock = 0x100B };
}

void monitor_kernel_c::post_parl_message(int id, const QByteArray &bytes)
{
    QMetaObject::invokeMethod(
        this, [this, id, bytes] { on_parl_message(id, bytes); }, Qt::QueuedConnection);
}

void monitor_kernel_c::on_parl_message(int id, const QByteArray &bytes)
{
    const char state = bytes.isEmpty() ? 0 : bytes[0];
    if (id == all_flip_shift)
        m_devices.notify(&monitor_device_i::on_recviving_flipshift, state);
    else if (id == all_flip_shift_lock)
        m_devices.notify(&monitor_device_i::on_recviving_flipshift_lock_unlock, state);
}

void monitor_kernel_c::flush_parl_data()
{
    parl_key_record_s record = {};
    record_reader in(m_parl_data);
    get_record(in, &record, sizeof record);
    m_successor.forward_sync_record(record);
}

void monitor_kernel_c::send_device_parl_info(monitor_device_i *) { }

void monitor_kernel_c::send_parl_device_info(quint16) { }
