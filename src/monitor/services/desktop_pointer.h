#pragma once

#include "monitor/base/service_host.h"
#include "monitor/services/automatic_dpi.h"
#include "monitor/services/device_service.h"

// Brings what the device service tells of buttons, wheel and pointer to the effects on the mice, and to the
// automatic DPI calibration.
class desktop_pointer final : public faceless_service
{
public:
    explicit desktop_pointer(service_host &host);

private:
    void on_event(const device_service_event_t &event);

    service_host &m_host;
    device_service m_program;
    automatic_dpi_tool_c m_automatic_dpi;
};
