#pragma once

#include "contracts/gamepad.h"
#include "devices/keyboards/preset_keyboard.h"

// The Tavo Plus Force: six keys that feel how hard they are pressed, and one colour behind all keys. Where
// record 25 makes a stick of such a key, the keyboard reports it as a joystick on its third interface, and
// the suite makes a gamepad of that. A frame is
//
//     18 05 <red> <green> <blue>
class tavo_force_keyboard_c final : public preset_keyboard_c, public device_face<dinput_device_i>
{
public:
    explicit tavo_force_keyboard_c(const keyboard_model &model);
    ~tavo_force_keyboard_c() override;

    bool has_gamepad_functions() override;

protected:
    void load_settings() override;
    void after_read_device_info() override;
    void on_hid_report(const QByteArray &report) override;
    QByteArray frame() const override;
    void on_light_input(const function_report &report) override;

private:
    dinput_controller_i *gamepad();
    void listen_to_joystick();

    bool m_is_gamepad = false;
};
