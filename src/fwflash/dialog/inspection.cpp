#include "fwflash/dialog/inspection.h"

#include "foundation/chip_headsets.h"
#include "foundation/siblings.h"
#include "fwflash/updaters/device_version.h"
#include "fwflash/updaters/updaters.h"
#include "persistence/product_notes.h"
#include "platform/device_watcher.h"
#include "platform/hid_bus.h"

namespace
{
using namespace product;

using products = std::initializer_list<int>; // and their siblings
constexpr products never_listed = {vask_xp_air_dock, wicka_microphone};
constexpr products never_reset = {vask_nuvo_se}; // the monitor would wait for an answer that never comes
constexpr products recovered_by_installer = {ostra, ixu_air_headset, ixu_air_dongle, vask_air};

bool is_ostra(int type)
{
    return is_like(type, {ostra});
}

bool can_be_opened(const update_target &target)
{
    return bool(hid_port(open_control_handle(target.address.vendor, target.address.product)));
}

inspection::verdict_t look_at_device(inspection &found, bool direct, fwflash_mode mode)
{
    const update_target &target = found.target;
    if (mode != FWFLASH_IN_INSTALLER && is_product_under_updating(target.type))
        return inspection::being_updated;
    const bool has_audio_chip = is_chip_headset(target.type);
    const bool is_left_closed = target.in_boot_loader || (has_audio_chip && mode != FWFLASH_IN_INSTALLER);
    if (!is_attached(target.address))
        return direct ? inspection::no_device : inspection::not_on_cable;
    if (!found.files.is_described()) {
        write_log("Checking fwflash.ini is not exist : " + global_func_c::get_firmware_ini_path(target.type));
        return inspection::files_missing;
    }

    std::optional<fw_info_t> version = fw_info_t();
    if (!is_left_closed) {
        if (!can_be_opened(target))
            return inspection::device_closed;
        version = ask_version(target.type); // a broken firmware does not tell, and needs the update most
    } else if (is_ostra(target.type) && !(version = get_ostra_loader_version(target.address))) {
        write_log("get_firmware_version fail");
        return inspection::device_closed;
    }
    found.version = version.value_or(fw_info_t());
    const uint reset_up_to = found.files.value("auto_reset_version").toUInt();
    found.wants_reset = (version || target.type == melo_200) && reset_up_to
        && reset_up_to >= uint(found.version.mcu_ver) && !is_like(target.type, never_reset);

    if (found.files.is_complete())
        return inspection::updatable;
    write_log(QString("UPDATE button disabled, because %1 is not exist.").arg(found.files.main_image()));
    return inspection::files_missing;
}

void note_new_versions(int type)
{
    if (is_ostra(type)) {
        stand_versions versions(*find_product_pair(type));
        const int version = global_func_c::get_firmware_ini_version(ostra);
        if (versions.exist()) {
            versions.set(type, version);
            versions.remove_when_both_are(version);
        }
    } else if (is_like(type, {ixu_air_headset, ixu_air_dongle})) {
        const product_pair &pair = *find_product_pair(type);
        product_notes headset(pair.device);
        headset.set(notes::headset_version, global_func_c::get_firmware_ini_version(pair.device));
        headset.set(notes::dongle_version, global_func_c::get_firmware_ini_version(pair.partner));
    }
}

std::vector<update_target> ask_audio_chips()
{
    std::vector<update_target> chips;
    for (const hid_collection &chip : hid_collections(audio_chip_address.vendor, audio_chip_address.product))
        if (chip.accessible)
            chips.push_back(identify(audio_chip_address, chip.path));
    return chips;
}

std::optional<update_target> find_audio_chip(int type)
{
    if (is_chip_headset(type))
        for (const update_target &chip : ask_audio_chips())
            if (chip.type == type)
                return chip;
    return std::nullopt;
}
} // namespace

bool inspection::is_due() const
{
    return verdict == updatable && (!target.in_boot_loader || is_like(target.type, recovered_by_installer))
        && files.version() > version.mcu_ver;
}

update_target choose_target(usb_address address, int type)
{
    // The monitor names a bare audio chip by the ids of its headset.
    if (address == audio_chip_address || !is_attached(address))
        if (const std::optional<update_target> chip = find_audio_chip(type))
            return *chip;
    return identify(address, find_hid_paths(address).value(0));
}

update_target find_again(const update_target &target)
{
    if (is_attached(target.address))
        return target;
    const std::optional<update_target> device = find_device(target.type);
    return device ? *device : find_audio_chip(target.type).value_or(target);
}

inspection inspect(const update_target &target, bool direct, fwflash_mode mode)
{
    inspection found = {target, firmware_files(target.type)};
    if (target.type)
        found.verdict = look_at_device(found, direct, mode);
    write_log(QString::asprintf(
        "set_target_device_info vid = %X pid = %X", target.address.vendor, target.address.product));
    write_log(
        QString("Refresh device information, result:%1").arg(found.verdict >= inspection::files_missing));
    return found;
}

update_outcome update_and_leave_notes(const inspection &device, const update_context &context)
{
    const update_outcome outcome = run_update(device.target, context);
    if (outcome == update_outcome::refused || outcome == update_outcome::switched_on)
        return outcome;
    const bool is_done = outcome == update_outcome::done;
    product_notes product(device.target.type);
    if (is_done && device.wants_reset)
        product.set(notes::auto_reset, true);
    if (is_done && device.target.type == vask_xp_air)
        product.set(notes::macros_outdated, true);
    product.set(notes::firmware_update_result, is_done ? FIRMWARE_UPDATED : FIRMWARE_UPDATE_FAILED);
    if (is_done)
        note_new_versions(device.target.type);
    return outcome;
}

QMap<QString, update_target> list_devices()
{
    std::vector<update_target> found = ask_audio_chips();
    for (const attached_device &device : attached_devices())
        if (const usb_address address = {device.vendor_id, device.product_id};
            device.bus == device_bus::usb && address != audio_chip_address)
            found.push_back(identify(address));

    QMap<QString, update_target> devices;
    for (const update_target &device : found) {
        const QString name = global_func_c::get_disp_name(device.type).toUpper();
        if (device.type && !is_like(device.type, never_listed) && !devices.value(name).in_boot_loader)
            devices[name] = device; // of two equal ones, that which needs help
    }
    return devices;
}
