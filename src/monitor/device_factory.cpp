#include "monitor/device_factory.h"

#include "contracts/agent_request.h"
#include "devices/accessories/accessories.h"
#include "devices/base/product_table.h"
#include "devices/base/updating_device.h"
#include "devices/headsets/audio_driver_request.h"
#include "devices/headsets/headsets.h"
#include "devices/keyboards/keyboards.h"
#include "devices/mice/mice.h"
#include "foundation/chip_headsets.h"
#include "foundation/product_registry.h"
#include "persistence/settings.h"
#include "platform/processes.h"
#include "platform/system_setup.h"

namespace
{
const device_factories &device_classes()
{
    static const device_factories classes = [] {
        device_factories all;
        add_mice(all);
        add_keyboards(all);
        add_headsets(all);
        add_accessories(all);
        return all;
    }();
    return classes;
}

// The elevated agent is putting in the audio driver of this headset: it must not be disturbed.
bool is_driver_being_installed(int type)
{
    return is_tobu_orva(type)
        && settings_file(get_public_ini_path()).plain_value("privagent_kind", 0).toInt()
        == PK_INSTALL_HEADSET_AUDIO_DRIVER;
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
    if (!updating || !is_served_while_updating(identity, updating))
        return nullptr;
    if (system_setup system;
        is_tobu_orva(updating) && !is_process_running("privagent")) // no driver knows it under these ids
        check_and_request_install_CMedia_driver(updating, CR_MISSING, system);
    return component_ptr<monitor_device_i>(new updating_device_c(updating, identity.vendor_id));
}

bool is_known_unsupported_pid(quint16 product_id)
{
    static constexpr quint16 known[] = {0x0001, 0x2CB0, 0x2C24, 0x2C2E, 0x2C2F, 0x2C42, 0x2CED, 0x2CF6,
        0x2D50, 0x2D0A, 0x2D0B, 0x2D5A, 0x2DBE, 0x2DB4, 0x2DBF, 0x2DC2, 0x2DC4, 0x2DC8, 0x2D51, 0x2E22,
        0x2E23, 0x2E4A, 0x2E4B, 0x2EE1, 0x2F75, 0x2F8A, 0x2F93, 0x30D4, 0x3106, 0x3138, 0x316A, 0x319C,
        0x31CE, 0x3232, 0x3264, 0x371E, 0x3750, 0x38A4, 0x396C, 0x0608, 0x3BE2, 0x3C28, 0x0006};
    return std::find(std::begin(known), std::end(known), product_id) != std::end(known);
}
