#include "monitor/services/desktop_pointer.h"

#include "contracts/lighting.h"
#include "foundation/product_registry.h"

desktop_pointer::desktop_pointer(service_host &host)
    : m_host(host)
    , m_program(host.devices, host.clients)
    , m_automatic_dpi([&host](bool add_dpi) {
        host.listeners.notify(&automatic_dpi_listener_i::on_dpi_automatic_calibrate_finish, add_dpi);
    })
{
    connect(&host, &service_host::device_added, &m_program, &device_service::follow_devices);
    connect(&host, &service_host::device_removed, &m_program, &device_service::follow_devices);
    host.clients.on_command(
        IPC_DEVICE_SERVICE, CIPC_Server::other_commands, this, [this](const client_request &request) {
            const QByteArray bytes = request.extra.mid(sizeof(quint32));
            device_service_event_t event;
            memcpy(&event, bytes.constData(), size_t(qMin(bytes.size(), int(sizeof event))));
            on_event(event);
        });
}

void desktop_pointer::on_event(const device_service_event_t &event)
{
    constexpr int mouse_kind = 0;
    if (event.kind == DSE_MOVE)
        m_automatic_dpi.on_pointer_move(event.x, event.y);
    if (event.kind == DSE_BUTTON && event.pressed)
        m_automatic_dpi.on_button_down(event.x, event.y);
    if (!m_host.kernel.effect_controller())
        return;
    m_host.devices.for_each<orva_device_listener_i>(
        [&](orva_device_listener_i *effect, monitor_device_i *device) {
            if (global_func_c::get_device_type(device->product_id()) != mouse_kind)
                return;
            if (event.kind == DSE_BUTTON)
                effect->on_button_event(event.pressed, event.value);
            else if (event.kind == DSE_WHEEL)
                effect->on_step_event(event.value > 0 ? 1 : -1);
            else if (event.kind == DSE_MOVE)
                effect->on_mouse_move(event.x, event.y);
        });
}
