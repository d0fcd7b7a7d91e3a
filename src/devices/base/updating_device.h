#pragma once

#include "contracts/monitor_device.h"
#include "foundation/listener.h"

// A device in firmware-update mode, whatever the product. It is listed, so that the configuration program
// can offer or finish the update, but nobody opens it: it belongs to the updater.
class updating_device_c final : public monitor_device_i, public listener_i
{
public:
    // Product id 0: the one that the product has in this mode.
    updating_device_c(int product_type, quint16 vendor_id, quint16 product_id = 0);
    ~updating_device_c();

    void *query_interface(const guid &id) override
    {
        return find_interface<monitor_device_i, listener_i>(this, id);
    }
    void release() override { delete this; }
    void on_mgr_released(listener_mgr_i *) override { m_kernel = nullptr; }

    void set_device_path(const QString &path) override { m_path = path; }
    QString device_path() override { return m_path; }
    bool is_firmware_version_ok() override { return false; }
    void init(monitor_kernel_i *kernel) override;
    bool is_reading_device_info() override { return false; }
    monitor_kernel_i *kernel() override { return m_kernel; }
    int product_type() override { return m_product_type; }
    quint16 vendor_id() override { return m_vendor_id; }
    quint16 product_id() override { return m_product_id; }
    quint8 hid_set_feature(const void *, int, int) override { return report_failed; }
    bool hid_get_feature(void *, int) override { return false; }
    void activate_driver_status(bool) override { }
    int mcu_version() override { return 0; }
    int dfu_version() override { return 0; }
    void on_receiving_cmd(const ipc_data_s &record) override;
    void stop_filter_thread() override { }
    void stop_macro_thread() override { }
    bool get_dpi_levels(int *) override { return false; }
    void on_recviving_flipshift(char) override { }
    void on_parl_lock_aim(char, char) override { }
    void on_recviving_flipshift_lock_unlock(char) override { }

private:
    const int m_product_type;
    const quint16 m_vendor_id;
    const quint16 m_product_id;
    monitor_kernel_i *m_kernel = nullptr;
    QString m_path;
};
