#pragma once

#include "devices/base/frame_writer.h"

// Brings the Flip-Shift key of another device to a keyboard. One report holds the state of the key, and its
// lock behind it.
class keyboard_flip_shift
{
public:
    explicit keyboard_flip_shift(device_worker &worker, quint8 report = 22);

    void set_pressed(bool is_pressed);
    void toggle_lock();

private:
    device_worker &m_worker;
    const quint8 m_report;
    frame_writer m_newest; // of a quick series only the last state matters
    bool m_is_pressed = false; // as last written
};
