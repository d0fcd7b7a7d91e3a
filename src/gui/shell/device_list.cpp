#include "gui/shell/device_list.h"

#include "foundation/product_pairs.h"
#include "foundation/product_registry.h"
#include "persistence/product_notes.h"
#include "platform/processes.h"

static QSet<int> to_set(const QVector<int> &types)
{
    return {types.begin(), types.end()};
}

static bool is_in_update_mode(const device_list &devices, int type)
{
    const quint32 updating = global_func_c::get_updating_pid(type);
    return updating != 0 && devices.ids.value(type).product == updating;
}

static void show(device_list &devices, int type, int version, bool in_update_mode)
{
    devices.connected += type;
    devices.versions[type] = version;
    devices.ids[type] = {maker_vendor_id,
        in_update_mode ? global_func_c::get_updating_pid(type) : global_func_c::get_pid(type)};
}

static void hide(device_list &devices, int type)
{
    devices.connected -= type;
    devices.versions.remove(type);
    devices.ids.remove(type);
}

// A device behind its receiver has another firmware than the receiver's package brings: the device itself
// is shown, so that it can be updated.
static void show_behind_receiver(device_list &devices, const product_pair &pair, int version)
{
    const bool in_update_mode = is_in_update_mode(devices, pair.partner);
    hide(devices, pair.partner);
    devices.ready -= pair.partner;
    show(devices, pair.device, version, in_update_mode);
    devices.paired += pair.device;
}

static bool is_partner_ready(const device_list &devices, const product_pair &pair)
{
    return devices.connected.contains(pair.partner) && devices.ready.contains(pair.partner);
}

static void check_receiver(device_list &devices, const product_pair &pair)
{
    const product_notes noted(pair.partner);
    if (is_partner_ready(devices, pair) && noted.get(notes::mouse_check) != 1)
        show_behind_receiver(devices, pair, noted.get(notes::mouse_version));
}

static void check_headset_receiver(device_list &devices, const product_pair &pair)
{
    const product_notes noted(pair.device);
    if (!is_partner_ready(devices, pair) || noted.get(notes::headset_check) == 1)
        return;
    const int receiver = noted.get(notes::dongle_version);
    const int headset = noted.get(notes::headset_version);
    const int newest = global_func_c::get_firmware_ini_version(pair.device);
    if (headset != 0 && headset != receiver && headset < newest) // only its update brings the receiver back
        show_behind_receiver(devices, pair, headset);
}

// Of a mouse and its stand the one is shown whose firmware is not that of the package, the stand first.
static void check_stand(device_list &devices, const product_pair &pair)
{
    const bool has_device = devices.connected.contains(pair.device);
    const bool has_stand = devices.connected.contains(pair.partner);
    const stand_versions versions(pair);
    if ((!has_device && !has_stand) || !versions.exist())
        return;

    const bool in_update_mode =
        is_in_update_mode(devices, pair.device) || is_in_update_mode(devices, pair.partner);
    hide(devices, pair.device);
    hide(devices, pair.partner);
    const int package = global_func_c::get_firmware_ini_version(pair.device);
    const int stand = versions.get(pair.partner) & 0xFFFF;
    const int device = versions.get(pair.device) & 0xFF;
    if (stand != package) {
        show(devices, pair.partner, stand, in_update_mode);
        if (has_device)
            devices.paired += pair.partner;
    } else if (device != package) {
        show(devices, pair.device, device, in_update_mode);
        if (has_stand)
            devices.paired += pair.device;
    }
}

// Only one half of a pair has a place in the window: the one that was left in its boot loader, or else nobody
// could finish its update.
static void check_update_mode(device_list &devices, const product_pair &pair)
{
    const bool is_device_updating = is_in_update_mode(devices, pair.device);
    if (is_device_updating != is_in_update_mode(devices, pair.partner))
        hide(devices, is_device_updating ? pair.partner : pair.device);
}

static void add_builtin_products(device_list &devices)
{
    const bool has_lighting =
        std::any_of(devices.connected.begin(), devices.connected.end(), &global_func_c::is_orva_product);
    for (const int type : {product::parl, product::alien_fx, product::gui_lighting}) {
        const bool offered = type == product::gui_lighting ? has_lighting
            : type == product::alien_fx                    ? !has_lighting && is_wow64()
                                                           : !has_lighting;
        if (offered)
            devices.connected += type;
        devices.ready += type;
        devices.versions[type] = 0;
    }
}

device_list read_device_list(const QByteArray &report)
{
    QVector<int> connected, ready;
    device_list devices;
    if (read_all(report, connected, ready, devices.versions, devices.ids)) {
        devices.connected = to_set(connected);
        devices.ready = to_set(ready);
    }
    add_builtin_products(devices);
    for (const product_pair &pair : product_pairs) {
        if (pair.kind == product_pair::stand)
            check_stand(devices, pair);
        else
            check_update_mode(devices, pair);
        if (pair.kind == product_pair::receiver)
            check_receiver(devices, pair);
        if (pair.kind == product_pair::headset_receiver)
            check_headset_receiver(devices, pair);
    }
    return devices;
}
