#pragma once

#include "foundation/interface.h"

// A device whose inputs can drive the virtual gamepad.
class dinput_device_i : public interface_i
{
public:
    static constexpr guid iid{"{0F850C94-2B77-47BA-99C4-293FB2DB8A8C}"};

    virtual bool has_gamepad_functions() = 0; // whether the current settings use any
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
