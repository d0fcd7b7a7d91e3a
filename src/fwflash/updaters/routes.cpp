#include "fwflash/updaters/routes.h"

#include "foundation/firmware_guard.h"
#include "foundation/product_pairs.h"
#include "foundation/siblings.h"
#include "fwflash/updaters/updaters.h"
#include "persistence/product_notes.h"

#include <QScopeGuard>

namespace
{
using namespace product;

const update_route routes[] = {
    {{brel_black, pesk, fenk_mk_fx, marqen, tavo_plus, tavo_plus_force, kaldor2_tkl, wicka_microphone},
        make_legacy_updater},
    {.types = {halm_gray, vask_emp, vask_nuvo_vizor, vask_orva, halm_orva_black, lidu_membrane, vambo,
         vambo_orva, kaldor, kaldor_100_orva},
        .make = make_legacy_updater,
        .restarts = true},
    {{pelto}, make_pelto_updater, 0x04D9},
    {{pelto_fx}, make_isp_updater},
    {{vask_nuvo_ultra_icafe, vask_nuvo_se, melo_100, orva_pad, rt100, kaldor_tkl_pro, vask_pro, teskor,
         vask_xp, kaldor2_mini, kaldor2_max, vask_xp_air_dock},
        make_isp_updater, 0x04D9},
    {{ixu_air_headset, ixu_air_dongle}, make_ixu_air_updater},
    {{melo_200}, make_melo_200_updater, 0x0E6A},
    {{melo_200_dongle}, make_melo_200_dongle_updater, 0x04CA},
    {{tobu_orva}, make_tobu_orva_updater},
    {{ostra}, make_ostra_updater},
    {{vask_pro_air}, make_vask_pro_updater},
    {{vask_air}, make_vintra_updater},
    {{nuvo_sel}, make_nuvo_sel_updater, maker_vendor_id, {"FW"}},
    {{zinth_pro_air, vask_xp_air}, make_nordic_mouse_updater, maker_vendor_id, {"s0", "s1"}},
    {{zinth_pro_air_dongle, vask_xp_air_dongle}, make_nordic_dongle_updater, maker_vendor_id, {"fw"}},
    {{qir_max_air}, make_qir_updater, maker_vendor_id,
        {"FW", "ATTINY", "EXTFLASH", "BT_MD", "BT_APP", "BT_VPR"}},
    {{qir_max_air_dock}, make_qir_updater, maker_vendor_id, {"FW", "EXTFLASH"}},
    {{qir_pro_air}, make_qir_updater, maker_vendor_id, {"FW", "ATTINY", "EXTFLASH"}},
    {{qir_pro_air_dongle}, make_qir_updater, maker_vendor_id, {"FW"}},
    {{kaldor2_mini_air}, make_kaldor2_mini_air_updater, maker_vendor_id, {"zip_name"}},
    {{nuvo_air}, make_nuvo_air_updater},
};
const update_route unknown_products = {{}, make_legacy_updater};

const device_pair pairs[] = {
    {{ixu_air_headset, "Please connect Headset to USB port."},
        {ixu_air_dongle, "Please plug in Transmitter."}, true},
    {{zinth_pro_air_dongle, "Please plug in Dongle."}, {zinth_pro_air, "Please connect Mouse to USB port."}},
    {{qir_max_air, "Please connect Headset to USB port."},
        {qir_max_air_dock, "Please connect Dock to USB port."}},
    {{qir_pro_air, "Please connect Headset to USB port."}, {qir_pro_air_dongle, "Please plug in Dongle."}},
    {{kaldor2_mini_air, "Please plug in Keyboard."}, {kaldor2_mini_air_dongle, "Please plug in Dongle."},
        false, 2, 5000},
    {{nuvo_air, "Please plug in the Mouse."}, {nuvo_air_dongle, "Please plug in the Dongle."}, false, 1, 0,
        check_ota_ready},
};

std::vector<int> types_in_order(int selected, const std::optional<device_pair> &pair)
{
    if (!pair)
        return {selected};
    if (pair->partner_goes_first)
        return {pair->partner_of(selected).type, selected};
    return {pair->first.type, pair->second.type};
}

void set_firmware_updating(const std::vector<int> &types, bool is_updating)
{
    for (const int type : types)
        product_notes(type).set(notes::firmware_updating, is_updating);
}

// The monitor has been told to let go of the devices, and may still have a last word to say to them.
void wait_for_monitor(int type, const firmware_guard &guard, const update_context &context)
{
    for (int seconds = 0; seconds < 300 && product_notes(type).get(notes::monitor_write_device_info);
         ++seconds)
        context.pause(1000);
    for (int tries = 0; tries < 200 && guard.is_held_off(); ++tries)
        context.pause(50);
}

bool succeeds(const std::function<void()> &work)
{
    try {
        work();
        return true;
    } catch (const firmware_failure &failure) {
        write_log(failure.log_line);
        return false;
    }
}

// An earlier attempt may have left the device in another mode than the one it was chosen in.
update_target locate(int type, const update_target &selected)
{
    const std::optional<update_target> device =
        type == selected.type && is_attached(selected.address) ? selected : find_device(type);
    require(device.has_value(), global_func_c::get_alias_name(type) + " is not connected");
    return *device;
}

bool update_device(updater &writer, int type, const update_target &selected, int attempts)
{
    bool is_done = false;
    product_notes(type).set(notes::firmware_in_doubt, true); // also when this program is cut off
    for (int attempt = 0; attempt < attempts && !is_done; ++attempt) {
        is_done = succeeds([&] { writer.firmware_update(locate(type, selected)); });
        write_log(QString("%1 update result : %2").arg(global_func_c::get_alias_name(type)).arg(is_done));
    }
    product_notes(type).set(notes::firmware_in_doubt, !is_done);
    if (is_done && is_preferred_to_rival(type)) // while it is away, its receiver would take it for old
        product_notes(get_rival(type)).set(notes::mouse_check, notes::mouse_check.if_missing);
    return is_done;
}
} // namespace

const update_route &find_route(int type)
{
    const update_route *found = find_row(routes, &update_route::types, type);
    return found ? *found : unknown_products;
}

std::optional<device_pair> find_pair(int type)
{
    const int partner = get_partner(type);
    for (int older = partner ? type : none; older; older = get_sibling(older))
        for (device_pair pair : pairs)
            if (const bool is_first = older == pair.first.type; is_first || older == pair.second.type) {
                pair.first.type = is_first ? type : partner;
                pair.second.type = is_first ? partner : type;
                return pair;
            }
    return {};
}

update_outcome run_update(const update_target &target, const update_context &context, updater_maker *make)
{
    static std::mutex one_at_a_time; // vendors' libraries keep their state in globals
    const std::lock_guard lock(one_at_a_time);

    const std::optional<device_pair> pair = find_pair(target.type);
    const std::vector<int> types = types_in_order(target.type, pair);
    QVector<int> guarded = {target.type};
    if (const int partner = get_partner(target.type))
        guarded += partner;
    firmware_guard guard;
    if (!guard.take(guarded)) {
        write_log("Another program writes firmware: no update");
        return update_outcome::refused;
    }
    set_firmware_updating(types, true);
    const auto hand_back = qScopeGuard([&] { set_firmware_updating(types, false); });

    std::vector<std::unique_ptr<updater>> updaters;
    for (const int type : types)
        if (!succeeds([&] { updaters.push_back((make ? make : find_route(type).make)(type, context)); }))
            return update_outcome::bad_files;
    wait_for_monitor(target.type, guard, context);
    for (const int type : types)
        if (!succeeds([&] { locate(type, target); }))
            return update_outcome::failed;
    if (pair && pair->is_ready && !pair->is_ready(pair->first.type, context))
        return update_outcome::switched_on;

    const int attempts = pair ? pair->attempts : 1;
    bool is_done = update_device(*updaters.front(), types.front(), target, attempts);
    if (pair && (is_done || attempts > 1)) {
        context.pause(pair->pause_between);
        is_done &= update_device(*updaters.back(), types.back(), target, attempts);
    }
    return is_done ? update_outcome::done : update_outcome::failed;
}
