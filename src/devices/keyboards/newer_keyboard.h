#pragma once

#include "devices/base/device_face.h"
#include "devices/base/device_light.h"
#include "devices/base/keyboard_device.h"

// What the Kaldor Pro and all keyboards after it have in common: they tell of keys and knobs in function
// reports of eight bytes,
//
//     03 .. <function> <value> <second value> <layer> <1: let go> ..
class newer_keyboard_c : public keyboard_device_c
{
public:
    using keyboard_device_c::keyboard_device_c;

    bool get_dpi_levels(int *) override { return true; } // none, but the partners hear of it

protected:
    static constexpr int function_report_size = 8;
    void on_function_report(const function_report &report);

    virtual key_place place_of(int wire, int layer) const = 0;
    virtual orva_device_listener_c &light_input() = 0;
    virtual void on_brightness_report(quint8 level, bool is_up) = 0;
    virtual void on_effect_report(quint8 effect, quint8 theme) = 0;

private:
    device_face<parl_device_i> m_sync{this};
};
