#include "fwflash/updaters/update_target.h"

#include "foundation/chip_headsets.h"
#include "foundation/firmware_guard.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "fwflash/updaters/routes.h"
#include "hid/cmedia_flash_tool.h"
#include "platform/device_watcher.h"
#include "platform/hid_bus.h"

static constexpr usb_address radio_chip_address = {0x1915, 0x520C}; // a Vask Air without any firmware

// While it is written, no question may disturb it.
static int ask_audio_chip(const QString &path)
{
    for (const int type : products_being_written())
        if (is_chip_headset(type))
            return type;
    cmedia_flash_tool_c chip;
    const std::optional<bool> is_ixu = chip.open_device(path) ? chip.read_model_bit() : std::nullopt;
    return !is_ixu ? product::none : *is_ixu ? product::ixu_usb : product::tobu_orva;
}

update_target identify(usb_address address, const QString &path)
{
    if (!address.product)
        return {};
    if (address == audio_chip_address)
        return {ask_audio_chip(path), address, true};
    if (address == radio_chip_address)
        return {product::vask_air, address, true};
    if (const int type = global_func_c::get_product_type(address.product);
        type && address == application_address(type))
        return {type, address, false};
    if (const int type = global_func_c::get_updating_product_type(address.product);
        type && address == boot_loader_address(type))
        return {type, address, true};
    return {product::none, address, false};
}

usb_address application_address(int type)
{
    return {maker_vendor_id, global_func_c::get_pid(type)};
}

usb_address boot_loader_address(int type)
{
    return {find_route(type).boot_loader_vendor, global_func_c::get_updating_pid(type)};
}

bool is_attached(usb_address address)
{
    return address.product && !attached_devices(address.vendor, address.product).isEmpty();
}

std::optional<update_target> find_device(int type)
{
    for (const usb_address address : {application_address(type), boot_loader_address(type)})
        if (is_attached(address))
            return identify(address);
    return std::nullopt;
}

QStringList find_hid_paths(usb_address address)
{
    QStringList paths;
    for (const hid_collection &collection : hid_collections(address.vendor, address.product))
        paths += QString::fromUtf8(collection.path);
    return paths;
}
