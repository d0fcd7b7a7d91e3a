#pragma once

#include "devices/base/function_report.h"
#include "devices/base/monitor_device.h"
#include "platform/sounds.h"

// The base of every keyboard, whatever its protocol: the functions of its keys, and the sounds that go with
// them. A family adds the common state to its fields, in the order in which it exchanges them.
class keyboard_device_c : public monitor_device_c, protected common_keyboard_state
{
public:
    explicit keyboard_device_c(int product_type, bool has_own_sound_switches = true);

protected:
    void on_hid_report(const QByteArray &report) override; // a function_report

    void forget_common_settings(); // at a reset: names, programs, pictures, sounds

    void play_typing_sound(); // for each key that the user presses
    void on_power_change(bool is_awake);
    void step_microphone_volume(bool up);
    bool are_speakers_muted();
    void follow_activation(); // the configuration program's, like the suite's own coming and going

    key_actions m_keys{*this};

private:
    void take_over_sound_switches();

    sound_player m_typing[3]; // a sound is still heard when the next key is pressed
    int m_last_typed = 0;
};
