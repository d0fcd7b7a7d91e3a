#pragma once

#include "devices/base/monitor_device.h"

// The base of every mouse: what its function reports mean, and its DPI stages.
class mouse_device_c : public monitor_device_c, public mouse_device_i
{
public:
    explicit mouse_device_c(int product_type);

    void *query_interface(const guid &id) override
    {
        return id == mouse_device_i::iid ? static_cast<mouse_device_i *>(this)
                                         : monitor_device_c::query_interface(id);
    }
    void release() override { delete this; }
    void on_wheel_change_dpi(bool) override { }
    void on_parl_lock_aim(char function, char key_state) override;

protected:
    virtual int get_current_dpi(int profile) = 0;
    virtual int get_dpi(int profile, int stage) = 0;

    // Announces another stage while the old one still holds. A family stores it then; false when it is the
    // current one already.
    virtual bool set_dpi_stage(int stage);
    virtual void on_device_change_sensitivity(const QByteArray &) { }
    virtual void on_device_change_polling_rate(const QByteArray &) { }
    virtual void on_calibration_report(const QByteArray &report);

    void on_hid_report(const QByteArray &report) override;
    void on_dpi_change(int dpi, int previous_dpi); // makes it heard

    QVector<mouse_common_data_ex_t> m_common_data_ex;

private:
    void on_dpi_stage_report(const QByteArray &report);
    void on_os_function_report(const QByteArray &report);
};

// The enabled stage above or below the current one; -1 when there is none. Bit n of the mask enables stage n.
int next_dpi_stage(bool up, int current, int enabled_mask);
