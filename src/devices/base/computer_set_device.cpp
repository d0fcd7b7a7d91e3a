#include "devices/base/computer_set_device.h"

void computer_set_device_c::init(monitor_kernel_i *kernel)
{
    m_log.reset = "Device : On device reseting\ndevice = %1";
    m_factory_state = m_fields.write_answer();
    monitor_device_c::init(kernel);
}

void computer_set_device_c::read_device_info()
{
    load_settings();
    write_changes();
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
