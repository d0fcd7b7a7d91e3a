#pragma once

#include "devices/base/frame_writer.h"

// Brings the Flip-Shift key of another device to a keyboard. One report holds the state of the key and its
// lock; keyboards that do not tell the lock leave a byte alone that is 0xFF.
class keyboard_flip_shift
{
public:
    keyboard_flip_shift(device_worker &worker, bool tells_lock, quint8 report = 22);

    void set_pressed(bool is_pressed);
    void toggle_lock();

private:
    void write(quint8 state, quint8 lock);

    device_worker &m_worker;
    const bool m_tells_lock;
    const quint8 m_report;
    frame_writer m_newest; // of a quick series only the last state matters
    quint8 m_state = 0; // as last written
    quint8 m_lock = 0;
};
