#pragma once

#include "devices/base/device_battery.h"
#include "devices/base/device_poll.h"
#include "devices/mice/vask_pro_mouse.h"
#include "products/mice/battery_records.h"

// The Vask Air speaks as the Vask Pro does, through its receiver. Byte 7 of report 9 is its battery, of which
// it also tells in function report 1. Report 14 has a longer form as well:
//
//     0E 06 <the suite is there> 00 00 00
class vask_air_mouse_c final : public vask_pro_mouse_c, public device_face<bluetooth_link_listener_i>
{
public:
    explicit vask_air_mouse_c(const mouse_model &model);

    void set_bt_link_state(bool is_linked) override;

protected:
    void read_device_info() override;
    void after_read_device_info() override;
    bool read_reset_state(record_reader &in) override;
    void on_hid_report(const QByteArray &report) override;
    bool set_dpi_stage(int stage) override;
    void on_device_change_polling_rate(quint8 code) override;
    QVector<QByteArray> farewell_reports() override;

private:
    battery_rules make_battery_rules();
    void take_level(int percent);
    void on_status(const std::optional<QByteArray> &status);
    void show_popup();
    void on_reset_failed();

    battery_records m_records;
    device_battery m_battery{*this, make_battery_rules()};
    device_poll m_poll;
    bool m_is_resetting_itself = false; // what it reports meanwhile are not the user's changes
};
