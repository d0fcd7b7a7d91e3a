#include "devices/base/computer_set_device.h"

void computer_set_device_c::init(monitor_kernel_i *kernel)
{
    m_log.reset = "Device : On device reseting\ndevice = %1";
    m_factory_state = m_fields.write_answer();
    when_started([this] { // a headset that is off can be set: what it has missed belongs to its settings
        if (is_away() && !m_owed.settings().isEmpty())
            write_owed();
    });
    monitor_device_c::init(kernel);
}

void computer_set_device_c::read_device_info()
{
    load_settings();
    write_changes();
}

void computer_set_device_c::save_settings()
{
    monitor_device_c::save_settings();
    if (takes_changes())
        renew_owed();
}

// Not every change is an apply, and the device does not tell what it holds: a note that waits for it must not
// be older than the file.
void computer_set_device_c::renew_owed()
{
    if (!m_owed.settings().isEmpty())
        m_owed.renew(m_fields.write_answer().append(m_stored_profiles.write()));
}

void computer_set_device_c::follow_profile(bool)
{
    save_settings();
    write_changes();
}

void computer_set_device_c::send_reset()
{
    record_reader factory(m_factory_state);
    m_fields.read(factory);
    save_settings();
    finish_reset();
}
