#pragma once

#include "devices/base/monitor_device.h"
#include "platform/sounds.h"

// The base of every keyboard: what its function reports mean, and the sounds that go with it. A family adds
// the common state to its fields, in the order in which it exchanges them.
class keyboard_device_c : public monitor_device_c, protected common_keyboard_state
{
public:
    using monitor_device_c::monitor_device_c;

protected:
    void load_settings() override;
    void write_changes() override;
    void on_hid_report(const QByteArray &report) override;

    void play_typing_sound(); // for each key that the user presses

private:
    void take_over_sound_switches();
    void on_power_report(const QByteArray &report);

    sound_player m_typing[3]; // a sound is still heard when the next key is pressed
    int m_last_typed = 0;
};
