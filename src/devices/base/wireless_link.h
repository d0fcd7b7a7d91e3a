#pragma once

#include "devices/base/device_poll.h"

struct link_rules {
    // On the device's thread: whether the unit is there; nothing when the receiver does not say. Without a
    // question the unit is on its cable, and always there.
    std::function<std::optional<bool>(device_link &)> ask = {};
    int period_at_first = 1000; // ms, until the unit was read
    int period = 2000; // afterwards; 0: the receiver tells by itself

    device_worker::job pair = {}; // when the configuration program asks for it
    std::function<void(bool is_linked)> on_change = {};
};

// The radio link between a receiver and its unit: a mouse, keyboard or headset. While the unit has not been
// there, the device shows its stored settings and refuses changes; when it comes, it is read.
//
//     void start_serving() override { m_link.start(); }
class wireless_link
{
public:
    wireless_link(monitor_device_c &device, link_rules rules);

    void start();
    bool is_linked() const { return m_is_linked; }
    void set_linked(bool is_linked); // for what the family hears or notices itself
    void set_paused(bool is_paused); // no questions, as while the display is off

    // Leaves the note by which the configuration program offers an update for the unit. Nothing: the unit is
    // away, and its version is the last one noted. True when that is the supported one.
    bool note_unit_version(std::optional<int> version);
    void note_absent_unit(); // without any note the window would offer an update for a unit that only sleeps

private:
    void schedule();

    monitor_device_c &m_device;
    const link_rules m_rules;
    device_poll m_poll;
    enum class stage { unstarted, asking, waiting, served } m_stage = stage::unstarted;
    bool m_is_linked;
    bool m_is_paused = false;
};
