#pragma once

#include "contracts/partner_devices.h"
#include "foundation/share_memory.h"
#include "gui/lighting/feature_kernel.h"

#include <map>

// The devices that the maker's other programs share with this one, as the monitor tells them. It is also the
// kernel of the page on which the user switches the sync with those programs.
class partner_devices final : public feature_kernel, public parl_fx_kernel_i
{
public:
    explicit partner_devices(const shared_switches &switches);

    void *query_interface(const guid &id) override
    {
        return find_interface<product_kernel_i, listener_mgr_i, parl_fx_kernel_i>(this, id);
    }
    void release() override { delete this; }

    int device_count() override { return int(m_devices.size()); }
    quint16 device_pid(int index) override { return device_at(index) ? device_at(index)->product_id : 1; }
    const parl_device_info_t *device_at(int index) override;
    const parl_device_info_t *find_device(quint16 product_id) override;

    QString put_share_memory(QBuffer *data) override;
    void on_monitor_record(const ipc_data_s *record) override;

private:
    void store(const QByteArray &data, void (parl_fx_kernel_listener_i::*news)(quint16));
    void remove(const QByteArray &data);

    std::map<quint32, parl_device_info_t> m_devices;
    share_memory_pool_c m_pool;
};
