#pragma once

#include <QObject>

#include <memory>

// The desktop's settings for keyboard and mouse that the configuration program offers. What is written reads
// back the same: the suite itself keeps the values for which this desktop has no setting.
enum class input_setting {
    repeat_delay, // 0 (shortest) to 3
    repeat_speed, // 0 (slowest) to 31
    caret_blink_ms, // -1: the caret does not blink
    pointer_speed, // 1 to 20, 10 in the middle
    pointer_precision, // 0 off, else on: the pointer goes further when the mouse moves fast
    pointer_trails, // length, 0 off
    double_click_ms,
    wheel_lines, // 4294967295: a page
    wheel_characters, // sideways
    swapped_buttons, // 0 or 1
};

double read_input_setting(input_setting setting);
void write_input_setting(input_setting setting, double value);

// Keyboard settings take effect while the user still chooses. Unless one is written after that, the desktop's
// own value comes back exactly, and not the step that stands for it; also after a crash.
void try_input_setting(input_setting setting, double value);
void take_back_tried_settings();

// The display server forgets the settings of a mouse or keyboard when it is unplugged, and all with the
// session. As long as the keeper lives, the user's choice comes back each time, unless the desktop has set
// something else by then.
class input_settings_keeper final : public QObject
{
public:
    input_settings_keeper();
    ~input_settings_keeper() override;

private:
    void read_events();

    struct connection;
    std::unique_ptr<connection> m_display;
};
