#include "devices/base/lighting_listener.h"

#include "contracts/ipc.h"
#include "contracts/monitor_device.h"
#include "contracts/monitor_kernel.h"
#include "devices/base/send_shared.h"
#include "persistence/stream.h"

namespace
{
constexpr int usual_speed = 5;
constexpr int repeat_interval = 100; // ms

enum event_kind { key_event = 0, flip_shift_event = 12, wheel_event = 15 };

int number_of(int message, const button_numbers &buttons)
{
    switch (message) {
    case 513: // left button down, up
    case 514:
        return buttons.left;
    case 516: // right button down, up
    case 517:
        return buttons.right;
    default:
        return buttons.other;
    }
}
} // namespace

orva_device_listener_c::orva_device_listener_c(
    interface_i &device, profile_getter current_profile, const button_numbers &buttons)
    : m_device(device)
    , m_current_profile(std::move(current_profile))
    , m_buttons(buttons)
{
    m_timer.attach(this, repeat_interval);
}

monitor_kernel_i *orva_device_listener_c::kernel() const
{
    auto *device = query<monitor_device_i>(&m_device);
    return device ? device->kernel() : nullptr;
}

orva_effect_controller_i *orva_device_listener_c::effects() const
{
    return kernel() ? kernel()->effect_controller() : nullptr;
}

bool orva_device_listener_c::send(int kind, int speed, int value, const QColor &color)
{
    if (!effects())
        return false;
    effects()->send_effect_event(query<orva_device_i>(&m_device), kind, &color, speed, value);
    return true;
}

void orva_device_listener_c::send_kind7_event(int value)
{
    send(7, usual_speed, quint8(value), Qt::red);
}

void orva_device_listener_c::send_kind5_event(int value)
{
    send(5, usual_speed, value);
}

void orva_device_listener_c::send_kind2_event()
{
    send(2, usual_speed, 0);
}

void orva_device_listener_c::on_key_state(int pressed, int key)
{
    if (send(key_event, quint8(pressed), key))
        hold(quint8(pressed), key);
}

void orva_device_listener_c::on_button_event(int pressed, int message)
{
    const int button = number_of(message, m_buttons);
    if (send(key_event, usual_speed, button))
        hold(quint8(pressed), button);
}

void orva_device_listener_c::on_step_event(int step)
{
    send(wheel_event, usual_speed, step);
}

void orva_device_listener_c::on_flip_shift(int state, int key)
{
    send(flip_shift_event, quint8(state), key);
}

// --- what is held down ---

// A second press without a release between them ends the repeats.
void orva_device_listener_c::hold(int state, int key)
{
    held_key &held = m_held[key];
    held = {state, state > int(held.is_held)};
    if (held.is_held)
        m_timer.add_trigger(key, repeat_interval, -1);
    else
        m_timer.remove_trigger(key);
}

void orva_device_listener_c::on_trigger_event(quint64 key)
{
    const held_key held = m_held.value(int(key));
    if (held.is_held)
        send(key_event, held.state, int(key));
}

// --- brightness ---

void orva_device_listener_c::change_brightness(int difference)
{
    if (!effects())
        return;
    set_global_brightness(qBound(0, effects()->brightness() + difference, 255));
    kernel()->broadcast_brightness(query<monitor_device_i>(&m_device));
}

void orva_device_listener_c::set_global_brightness(int brightness)
{
    if (!effects())
        return;
    effects()->set_brightness(brightness);
    effects()->refresh_effect(query<orva_device_i>(&m_device));
    send_shared(kernel(), m_pool, product::gui_lighting, MSC_GET_BACK_LIGHT, write_all(qint32(brightness)));
    effects()->save_brightness();
}

void orva_device_listener_c::set_brightness(int brightness)
{
    if (on_brightness)
        on_brightness(brightness);
}
