#pragma once

#include "monitor/input/held_keys.h"

#include <QTimer>

#include <deque>

// The macros of one device: decides what a press or a release means, and plays one macro at a time.
class macro_playback
{
public:
    enum key_state { pressed = 0, released = 1 };

    explicit macro_playback(held_keys &keys);
    ~macro_playback();

    void on_key(int key, int state, const macro_record_t &macro);
    void on_new_functions(); // of the device's keys

private:
    struct job {
        int key;
        macro_record_t macro;
        int passes_left; // 0: until it is stopped
        int next = 0;
    };

    void add_job(int key, int state, const macro_record_t &macro);
    void start_job();
    void play_next_key();
    void stop();

    held_keys &m_keys;
    std::deque<job> m_jobs; // the first one plays
    QTimer m_timer;
    qint64 m_due = 0; // of the next key, ms
};
