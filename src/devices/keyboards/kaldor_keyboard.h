#pragma once

#include "devices/keyboards/table_keyboard.h"

// The Kaldor keyboards with a coloured light in each key. The computer plays their macros.
//
// Record 13 says how the keys shine. In some of its modes the keyboard sees to that, in the others the suite
// does. Report 19 tells which of them it is:
//
//     13 08 <the suite> 00 <all dark> <brightness> 00 00
class kaldor_keyboard_c final : public table_keyboard_c, public device_face<os_power_status_listener_i>
{
public:
    explicit kaldor_keyboard_c(const keyboard_model &model);

    void on_os_power_status(int state) override;

protected:
    void on_hid_report(const QByteArray &report) override;
    QVector<QByteArray> farewell_reports() override;

private:
    orva_effect_controller_i *effects();
    quint8 light_value(int at);
    bool shows_common_effect();
    QByteArray light_report(bool is_dark);

    bool m_is_dark = false; // as the display is
};
