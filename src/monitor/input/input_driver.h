#pragma once

#include "contracts/agent_request.h"

// The system's help that a virtual device needs. Without the right to use it the agent is asked to arrange
// that, and the user hears what to do: each at most once while the monitor runs.
class input_driver
{
public:
    static input_driver for_keys() { return {PK_REINSTALL_VIRTUAL_HID_DRIVER, "/dev/uhid"}; }
    static input_driver for_gamepad() { return {PK_REINSTALL_SCPVBUS_DRIVER, "/dev/uinput"}; }

    bool is_refused() const { return ::is_refused(m_kind); }
    bool request_install(); // true: the agent is at work now
    void tell_user(); // from any thread

private:
    input_driver(privagent_kind_e kind, const char *node)
        : m_kind(kind)
        , m_node(node)
    {
    }

    const privagent_kind_e m_kind;
    const char *const m_node;
    bool m_is_requested = false;
    bool m_is_told = false;
};
