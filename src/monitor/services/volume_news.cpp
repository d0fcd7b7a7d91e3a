#include "monitor/services/volume_news.h"

#include "monitor/base/service_host.h"

void volume_news::on_vol_device_changed(vol_type_e type)
{
    if (auto *control = query<volume_control_i>(&m_host.kernel))
        on_vol_mute(type, control->is_muted(type));
}

void volume_news::on_vol_change(vol_type_e type, int volume, int previous)
{
    volume = qMax(volume, 1);
    if (type == VT_SYSTEM)
        m_host.listeners.notify(&master_volume_listener_i::on_master_volume_changed, volume, previous);
    else
        m_host.listeners.notify(&master_volume_listener_i::on_microphone_volume_changed, volume, previous);
    m_host.devices.notify(&vol_change_client_i::on_vol_change, type, volume, previous);
}

void volume_news::on_vol_mute(vol_type_e type, bool mute)
{
    if (type == VT_SYSTEM)
        m_host.devices.notify(&system_volume_listener_i::on_system_volume_changed, quint8(mute));
    m_host.devices.notify(&vol_change_client_i::on_vol_mute, type, mute);
}
