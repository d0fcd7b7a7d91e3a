#pragma once

#include "devices/base/device_poll.h"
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

protected:
    void read_device_info() override;
    void after_read_device_info() override;
    bool read_state(record_reader &in) override;
    void write_changes() override;
    void send_reset() override;
    void assume_factory_state() override;
    int get_current_dpi(int profile) override;
    int get_dpi(int profile, int stage) override;
    bool set_dpi_stage(int) override { return false; } // the mouse does it

private:
    void on_stage(int stage);

    const mouse_model &m_model;
    device_poll m_stage_poll;
    char m_last_heard = 0; // the stage, before the settings of an apply came
};
