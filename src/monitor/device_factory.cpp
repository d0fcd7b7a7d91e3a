#include "monitor/device_factory.h"

#include "devices/base/product_table.h"
#include "devices/base/updating_device.h"
#include "devices/keyboards/keyboards.h"
#include "devices/mice/mice.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "persistence/settings.h"

namespace
{
const device_factories &device_classes()
{
    static const device_factories classes = [] {
        device_factories all;
        add_mice(all);
        add_keyboards(all);
        return all;
    }();
    return classes;
}

// The elevated agent is putting in the audio driver of this headset: it must not be disturbed.
bool is_driver_being_installed(int type)
{
    constexpr int install_headset_driver = 5;
    return type == product::tobu_orva
        && settings_file(get_public_ini_path()).plain_value("privagent_kind", 0).toInt()
        == install_headset_driver;
}

bool is_served_while_updating(const device_identity &identity, int type)
{
    if (is_driver_being_installed(type))
        return false;
    switch (get_product_traits(type).updating) {
    case updating_mode::none:
        return false;
    case updating_mode::served:
        return true;
    case updating_mode::served_if_alien:
        return identity.vendor_id != maker_vendor_id;
    }
    return false;
}
} // namespace

int device_identity::type() const
{
    return vendor_id == maker_vendor_id ? global_func_c::get_product_type(product_id) : 0;
}

int device_identity::updating_type() const
{
    return type() ? 0 : global_func_c::get_updating_product_type(product_id);
}

QString device_identity::name() const
{
    return global_func_c::get_disp_name(any_type());
}

component_ptr<monitor_device_i> make_device(const device_identity &identity)
{
    if (const int type = identity.type())
        return component_ptr<monitor_device_i>(device_classes().make(type));
    const int updating = identity.updating_type();
    if (updating && is_served_while_updating(identity, updating))
        return component_ptr<monitor_device_i>(new updating_device_c(updating, identity.vendor_id));
    return nullptr;
}

bool is_product_under_updating(int type)
{
    bool is_updating = false;
    read_setting(global_func_c::get_product_setting_name(type), "firmware_updating", is_updating);
    return is_updating;
}
