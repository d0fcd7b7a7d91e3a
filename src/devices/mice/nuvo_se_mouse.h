#pragma once

#include "devices/base/mouse_device.h"
#include "products/mice/mouse_records.h"

// Vask Nuvo SE and SEL: office mice with one profile that speak in commands of 9 bytes:
//
//     00 <command> <six bytes> <all bits of the sum of the bytes before, turned over>
//
// An answer is read back the same way. The mouse never reports anything by itself, so its DPI button is
// noticed by asking.
class nuvo_se_mouse_c final : public mouse_device_c, private mouse_records
{
public:
    explicit nuvo_se_mouse_c(const mouse_model &model);

    void stop_filter_thread() override;

protected:
    void read_device_info() override;
    void after_read_device_info() override;
    void write_changes() override;
    void before_driver_reset() override;
    int get_current_dpi(int profile) override;
    int get_dpi(int profile, int stage) override;
    bool set_dpi_stage(int) override { return false; } // the mouse does it

private:
    void ask_for_stage();
    void on_stage(int stage);

    const mouse_model &m_model;
    QTimer m_stage_timer;
};
