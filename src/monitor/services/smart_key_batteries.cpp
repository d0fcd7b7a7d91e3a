#include "monitor/services/smart_key_batteries.h"

#include "contracts/smart_keys.h"
#include "foundation/product_registry.h"

namespace
{
// By the kind of device.
constexpr keydeck_func_id_e battery_functions[] = {
    SKF_MOUSE_BATTERY, SKF_KEYBOARD_BATTERY, SKF_HEADSET_BATTERY};

bool has_function(int kind)
{
    return kind >= 0 && kind < int(std::size(battery_functions));
}

int battery_value(int level, bool is_charging)
{
    return is_charging ? int(SKB_CHARGING) : level;
}
} // namespace

smart_key_batteries::smart_key_batteries(service_host &host)
    : m_host(host)
{
    connect(
        &host, &service_host::device_removed, this, [this](int, quint16 product) { choose_owner(product); });
}

void smart_key_batteries::on_battery_status(monitor_device_i *device, int level, bool charging)
{
    keydeck_mgr_i *keys = m_host.kernel.keydeck_mgr();
    const int kind = device ? global_func_c::get_device_type(device->product_id()) : -1;
    if (!keys || !has_function(kind))
        return;
    const quint16 owner = m_owners.value(kind);
    if (owner && owner != device->product_id() && m_host.devices.find(maker_vendor_id, owner))
        return;
    m_owners[kind] = device->product_id();
    keys->set_function_value(battery_functions[kind], battery_value(level, charging), nullptr);
}

void smart_key_batteries::choose_owner(quint16 gone_product)
{
    keydeck_mgr_i *keys = m_host.kernel.keydeck_mgr();
    const int kind = global_func_c::get_device_type(gone_product);
    if (!keys || !has_function(kind) || m_owners.value(kind) != gone_product)
        return;
    m_owners.remove(kind);
    int value = SKB_GONE;
    m_host.devices.for_each<wireless_device_i>([&](wireless_device_i *wireless, monitor_device_i *device) {
        if (m_owners.contains(kind) || global_func_c::get_device_type(device->product_id()) != kind)
            return;
        m_owners[kind] = device->product_id();
        value = battery_value(wireless->battery_level(), wireless->is_charging());
    });
    keys->set_function_value(battery_functions[kind], value, nullptr);
}
