#include "devices/base/held_profile.h"

#include "devices/base/monitor_device.h"

held_profile::held_profile(monitor_device_c &device, const char *key, const char *first_settings)
    : m_device(device)
    , m_key(key)
    , m_first_settings(first_settings)
{
    device.fields().add(device.state().m_profile, {.key = key, .sent = false}, common_device_state::is_valid);
    QObject::connect(
        &device, &monitor_device_c::reset_finished, [this] { assume(m_device.current_profile()); });
}

bool held_profile::is_new() const
{
    QByteArray known;
    return !read_setting(m_device.settings_path(), m_key, known);
}

void held_profile::load_first_settings()
{
    m_device.fields().load(get_default_file(m_first_settings));
}

void held_profile::save_choice()
{
    write_setting_later(m_device.settings_path(), m_key, m_device.state().m_profile);
}

bool held_profile::is_current() const
{
    return m_held == m_device.current_profile();
}

void held_profile::bring(const device_record_list &records)
{
    if (!is_current())
        m_device.worker().run([](device_link &device) { device.forget(); });
    assume(m_device.current_profile());
    write_records(m_device.worker(), records);
}
