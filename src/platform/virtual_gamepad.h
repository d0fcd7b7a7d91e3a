#pragma once

#include <QtGlobal>

#include <map>
#include <memory>
#include <utility>

class QSocketNotifier;

// A gamepad made of software, of the common kind with two sticks and two triggers. Games see it as long as it
// lives.
class virtual_gamepad
{
public:
    enum button { a, b, x, y, start, back, left_stick, right_stick, left_shoulder, right_shoulder, guide };
    enum axis { left_x, left_y, right_x, right_y, left_trigger, right_trigger };
    enum direction { up = 1, down = 2, left = 4, right = 8 };

    static bool is_possible(); // the user may make one
    static std::unique_ptr<virtual_gamepad> plug_in(); // null when not; everything at rest
    ~virtual_gamepad();

    void press(button button, bool down);
    void move(axis axis, int value); // sticks -32768 to 32767, right and up positive; triggers 0 to 255
    void set_directions(int directions); // those pressed, added up

    // What the game wants: the strength of the strong (left) and the weak (right) motor, 0 to 65535.
    std::pair<quint16, quint16> vibration() const { return m_vibration; }

private:
    explicit virtual_gamepad(int file);
    void send(int type, int code, int value);
    void serve();
    void answer_upload(int request);
    void answer_erase(int request);

    const int m_file;
    std::unique_ptr<QSocketNotifier> m_notifier;
    std::map<int, std::pair<quint16, quint16>> m_effects; // by number
    std::pair<quint16, quint16> m_vibration;
};
