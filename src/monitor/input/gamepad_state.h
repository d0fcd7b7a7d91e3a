#pragma once

#include <QVector>

#include <array>

class vexlor_xinput_i;

// What the virtual gamepad shows: the sum of what devices report and of the keys that stand for its controls.
class gamepad_state
{
public:
    // [left x, left y, both triggers, right x, buttons A B X Y from bit 4, LB RB Back Start LT RT, 0, 0]
    using report = std::array<quint8, 8>;
    static constexpr report resting = {0x7F, 0x7F, 0x7F, 0x7F};

    void add_report(const report &bytes);
    void add_control(int control); // see gamepad_keys
    void send_to(vexlor_xinput_i &pad) const;

private:
    int m_x = 0;
    int m_y = 0;
    int m_rx = 0;
    int m_left_trigger = 0;
    int m_right_trigger = 0;
    int m_pressed = 0; // a bit for each control
};

// The keys of any keyboard that work the gamepad's controls: dinput.ini in the folder of the settings.
class gamepad_keys
{
public:
    void load_key_map();
    QVector<int> controls_of(int usage) const;

private:
    QMultiHash<int, int> m_controls; // by usage
};
