#pragma once

#include "foundation/interface.h"

// A device whose inputs can drive the virtual gamepad.
class dinput_device_i : public interface_i
{
public:
    static constexpr guid iid{"{0F850C94-2B77-47BA-99C4-293FB2DB8A8C}"};

    virtual bool has_gamepad_functions() = 0; // whether the current settings use any
};

// One virtual gamepad: create_vexlor_xinput() of the module VexlorXInput. The setters do nothing while it is
// not plugged in.
class vexlor_xinput_i : public interface_i
{
public:
    static constexpr guid iid{"{936FDA09-B69D-48CC-8EE8-B5EAF53DECF9}"};

    virtual bool init(const wchar_t *bus_library) = 0; // the system itself is the bus: the path is not used
    virtual bool plug_in() = 0;
    virtual void unplug() = 0;
    virtual bool is_plugged() = 0;

    virtual void set_btn_a(bool pressed) = 0;
    virtual void set_btn_b(bool pressed) = 0;
    virtual void set_btn_x(bool pressed) = 0;
    virtual void set_btn_y(bool pressed) = 0;
    virtual void set_btn_start(bool pressed) = 0;
    virtual void set_btn_back(bool pressed) = 0;
    virtual void set_btn_lt(bool pressed) = 0;
    virtual void set_btn_rt(bool pressed) = 0;
    virtual void set_btn_lb(bool pressed) = 0;
    virtual void set_btn_rb(bool pressed) = 0;
    virtual void set_btn_guide(bool pressed) = 0;
    virtual void set_trigger_l(int value) = 0; // 0 to 255
    virtual void set_trigger_r(int value) = 0;
    virtual void set_axis_x(int value) = 0; // -32768 to 32767, right and up are positive
    virtual void set_axis_y(int value) = 0;
    virtual void set_axis_rx(int value) = 0;
    virtual void set_axis_ry(int value) = 0;
    virtual void set_dpad(short directions) = 0; // 1 up, 2 down, 4 left, 8 right
    virtual bool get_vibration(short *left, short *right) = 0;

    virtual ~vexlor_xinput_i() = default;
};

class dinput_controller_i : public interface_i
{
public:
    static constexpr guid iid{"{4CC6DECD-4830-4F43-8784-1C179E4479E5}"};

    virtual void add_device(dinput_device_i *device) = 0;
    virtual void remove_device(dinput_device_i *device) = 0;
    virtual void on_device_report(dinput_device_i *device, const void *report, int length) = 0; // 8 bytes
    virtual void refresh_device(dinput_device_i *device) = 0; // after its settings changed
};
