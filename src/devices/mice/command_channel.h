#pragma once

#include "devices/base/device_link.h"
#include "foundation/bytes.h"

#include <span>

// Requests and their answers among the input reports, for the time of one job. Nothing may pause between a
// request and its last answer: a pause hands the reports to their listeners.
class command_channel
{
public:
    explicit command_channel(device_link &device)
        : m_device(device)
    {
    }

    void pause(int ms)
    {
        if (!has_given_up())
            m_device.pause(ms);
    }
    bool is_whole() const { return m_is_whole; } // no command has failed

protected:
    static constexpr int tries = 5;
    using answer = std::optional<QByteArray>;

    void pass_on_waiting(); // before a request: a late answer to an earlier one is none to it
    answer await(const device_link::matcher &is_answer, int limit);
    void pause_until(qint64 time); // see now_ms

    // The end of a command. A mouse that has left three in a row unanswered is gone: the job's other commands
    // fail at once, so that nobody waits minutes for it.
    bool note_end(bool is_done, const QString &failure);
    bool has_given_up() const { return m_unanswered >= 3 || m_device.is_leaving(); }

    device_link &m_device;

private:
    bool m_has_answered = false;
    int m_unanswered = 0;
    bool m_is_whole = true;
};

// The same function as the pages and as a mouse number it.
struct function_pair {
    int page;
    int mouse;
};
std::optional<int> find_mouse_code(std::span<const function_pair> pairs, int page);
std::optional<int> find_page_code(std::span<const function_pair> pairs, int mouse);
