#pragma once

#include "devices/keyboards/preset_keyboard.h"

// The Marqen: one colour behind its keys and four around its housing, and Bluetooth for a phone. A frame is
//
//     18 11 <red, green, blue of each zone>
//
// Report 23 is its Bluetooth: 17 05 <connected> <switched on> <1: from the suite>.
class marqen_keyboard_c final : public preset_keyboard_c
{
public:
    explicit marqen_keyboard_c(const keyboard_model &model);

protected:
    void after_read_device_info() override;
    void write_changes() override;
    void on_hid_report(const QByteArray &report) override;
    QByteArray frame() const override;
    void on_light_input(const function_report &report) override;

private:
    void write_bluetooth();
};
