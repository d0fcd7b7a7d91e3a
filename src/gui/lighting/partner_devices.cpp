#include "gui/lighting/partner_devices.h"

#include "contracts/ipc.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "persistence/stream.h"

static quint32 key_of(quint16 vendor_id, quint16 product_id)
{
    return quint32(product_id) << 16 | vendor_id;
}

partner_devices::partner_devices(const shared_switches &switches)
    : feature_kernel(sync_feature, switches)
{
}

const parl_device_info_t *partner_devices::device_at(int index)
{
    return index >= 0 && index < device_count() ? &std::next(m_devices.begin(), index)->second : nullptr;
}

const parl_device_info_t *partner_devices::find_device(quint16 product_id)
{
    const auto found = m_devices.find(key_of(maker_vendor_id, product_id));
    return found == m_devices.end() ? nullptr : &found->second;
}

QString partner_devices::put_share_memory(QBuffer *data)
{
    return m_pool.share("PLEXA" + global_func_c::get_alias_name(product::parl), data->data());
}

void partner_devices::on_monitor_record(const ipc_data_s *record)
{
    const QByteArray data = read_share_memory(record->text());
    if (record->command == MSC_VEXLOR_PARL_DEVICE_ADD)
        store(data, &parl_fx_kernel_listener_i::on_device_added);
    else if (record->command == MSC_VEXLOR_PARL_DEVICE_MODIFY)
        store(data, &parl_fx_kernel_listener_i::on_device_modified);
    else if (record->command == MSC_VEXLOR_PARL_DEVICE_REMOVE)
        remove(data);
}

void partner_devices::store(const QByteArray &data, void (parl_fx_kernel_listener_i::*news)(quint16))
{
    QMap<int, parl_device_info_t> devices;
    if (!read_all(data, devices))
        return;
    for (const auto &[key, device] :
        std::map<quint32, parl_device_info_t>(devices.keyValueBegin(), devices.keyValueEnd())) {
        m_devices[key] = device;
        m_listeners.notify(news, quint16(device.product_id));
    }
}

void partner_devices::remove(const QByteArray &data)
{
    parl_device_info_t device{};
    read_all(data, device);
    const quint32 key = key_of(device.vendor_id, device.product_id);
    if (!m_devices.contains(key))
        return;
    m_listeners.notify(&parl_fx_kernel_listener_i::on_device_removed, quint16(device.product_id));
    m_devices.erase(key);
}
