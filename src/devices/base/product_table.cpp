#include "devices/base/product_table.h"

#include "foundation/product_types.h"

#include <algorithm>

using namespace product;

namespace
{
constexpr auto over = partner_role::over;
constexpr auto unless = partner_role::unless;
constexpr auto served = updating_mode::served;
constexpr auto if_alien = updating_mode::served_if_alien;

// Products that have nothing special are not listed.
constexpr product_traits products[] = {
    // Wired mice
    {.type = pesk, .keeps_profile_record = true},
    {.type = ostra, .updating = served, .firmware_pair = ostra},
    {.type = ostra_stand, .updating = served, .settings_type = ostra, .firmware_pair = ostra},
    {.type = vask_nuvo_ultra_icafe, .updating = if_alien},
    {.type = vask_nuvo_se, .updating = if_alien, .resets_itself = true},
    {.type = vask_nuvo_sel, .updating = if_alien, .resets_itself = true},
    {.type = melo_100, .updating = if_alien},
    {.type = melo_120, .updating = if_alien},
    {.type = vask_nuvo_ultra, .updating = if_alien},
    {.type = rt100, .updating = if_alien},
    {.type = rt200, .updating = if_alien},
    {.type = vask_pro, .updating = if_alien},
    {.type = vask_xp, .updating = if_alien},
    {.type = vask_air, .updating = if_alien},
    {.type = nuvo_sel, .updating = served, .resets_itself = true, .keeps_profile_record = true},

    // Wireless mice
    {.type = melo_200, .partner = melo_200_dongle, .role = over, .partner_delay = 1000, .updating = served},
    {.type = melo_200_dongle, .partner = melo_200, .role = unless, .partner_delay = 1000, .updating = served},
    {.type = vask_pro_air,
        .delay = 2000,
        .partner = vask_pro_dongle,
        .role = over,
        .partner_delay = 2000,
        .updating = served},
    {.type = vask_pro_dongle, .delay = 2000, .partner = vask_pro_air, .role = unless, .updating = served},
    {.type = zinth_pro_air,
        .delay = 2000,
        .partner = zinth_pro_air_dongle,
        .role = over,
        .partner_delay = 2000,
        .updating = served,
        .update_id_too = true,
        .leaves_to_updater = true,
        .resets_itself = true},
    {.type = zinth_pro_air_dongle,
        .delay = 2000,
        .partner = zinth_pro_air,
        .role = unless,
        .partner_delay = 2000,
        .updating = served,
        .update_id_too = true,
        .resets_itself = true},
    {.type = vask_xp_air,
        .delay = 2000,
        .partner = vask_xp_air_dongle,
        .role = over,
        .partner_delay = 2000,
        .updating = served,
        .update_id_too = true,
        .leaves_to_updater = true,
        .resets_itself = true},
    {.type = vask_xp_air_dongle,
        .delay = 2000,
        .partner = vask_xp_air,
        .role = unless,
        .partner_delay = 2000,
        .updating = served,
        .update_id_too = true,
        .resets_itself = true},
    {.type = vask_xp_air_dock, .updating = served, .newer_firmware_ok = true},
    {.type = nuvo_air, .delay = 2000, .partner = nuvo_air_dongle, .role = over, .partner_delay = 2000},
    {.type = nuvo_air_dongle, .delay = 2000, .partner = nuvo_air, .role = unless, .partner_delay = 2000},

    // Keyboards
    {.type = fenk_mk_fx, .short_profile_record = true},
    {.type = lidu_membrane, .live_delay = 3000},
    {.type = lidu_mechanical, .live_delay = 3000},
    {.type = pelto, .updating = served},
    {.type = pelto_fx, .updating = served},
    {.type = vambo, .delay = 3000},
    {.type = vambo_orva, .delay = 6000},
    {.type = kaldor_tkl_pro, .updating = if_alien},
    {.type = kaldor_tkl_pro_2, .updating = if_alien},
    {.type = kaldor_pro, .updating = if_alien},
    {.type = teskor, .updating = if_alien},
    {.type = solen, .updating = if_alien},
    {.type = kaldor2_mini, .updating = if_alien},
    {.type = kaldor2_max, .updating = if_alien},
    {.type = kaldor2_mk, .updating = if_alien},
    {.type = solen_mini, .updating = if_alien},
    {.type = kaldor2_mini_air,
        .partner = kaldor2_mini_air_dongle,
        .role = over,
        .partner_delay = 1000,
        .updating = if_alien},
    {.type = kaldor2_mini_air_dongle,
        .partner = kaldor2_mini_air,
        .role = unless,
        .partner_delay = 1000,
        .updating = if_alien},

    // Headsets, lit mouse pads
    {.type = tobu_orva, .delay = 6000, .updating = served},
    {.type = ixu_usb, .delay = 6000},
    {.type = hb300_receiver,
        .delay = 6000,
        .partner = hb300_headset,
        .role = unless,
        .partner_delay = 1000,
        .updating = served},
    {.type = hb300_headset,
        .delay = 6000,
        .partner = hb300_receiver,
        .role = over,
        .partner_delay = 1000,
        .updating = served},
    {.type = qir_max_air,
        .delay = 2000,
        .partner = qir_max_air_dock,
        .role = unless,
        .partner_delay = 2000,
        .updating = served,
        .stays_while_updating = true},
    {.type = qir_max_air_dock,
        .partner = qir_max_air,
        .role = over,
        .partner_delay = 2000,
        .updating = served,
        .stays_while_updating = true,
        .needs_audio_driver = true},
    {.type = qir_pro_air,
        .delay = 2000,
        .partner = qir_pro_air_dongle,
        .role = unless,
        .partner_delay = 2000,
        .updating = served,
        .stays_while_updating = true},
    {.type = qir_pro_air_dongle,
        .partner = qir_pro_air,
        .role = over,
        .partner_delay = 2000,
        .updating = served,
        .stays_while_updating = true,
        .needs_audio_driver = true},
    {.type = orva_pad, .updating = served},
    {.type = orva_pad_wide, .updating = served},
};

struct reset_report {
    int size;
    quint8 head[3];
    std::initializer_list<int> types;
};

const reset_report resets[] = {
    {8, {0x09, 0x08, 0x01},
        {brel_black, brel_white, halm_gray, halm_white, halm_black, vask_emp, ostra, ostra_stand,
            vask_nuvo_vizor, halm_orva_black, halm_orva_gray, halm_orva_white}},
    {9, {0x09, 0x08, 0x01},
        {vask_orva, vask_orva_16k, vask_nuvo_ultra_icafe, vask_nuvo_ultra, melo_100, melo_120, rt100, rt200,
            vask_pro, vask_xp}},
    {8, {0x09, 0x06, 0x01}, {pesk}},
    {8, {0x11, 0x03, 0x04},
        {fenk_mk_fx, lidu_membrane, lidu_mechanical, marqen, tavo_plus, tavo_plus_force, vambo, vambo_orva,
            kaldor, kaldor_100_orva, kaldor_orva}},
    {3, {0x11, 0x03, 0x04}, {kaldor_tkl}},
    {3, {0x05, 0xAA, 0x55}, {orva_pad, orva_pad_wide}},
    {9, {0x09, 0x09, 0x01},
        {kaldor_tkl_pro, kaldor_tkl_pro_2, kaldor_pro, teskor, solen, kaldor2_mini, kaldor2_max, kaldor2_mk,
            solen_mini, vask_air}},
};
} // namespace

const product_traits &get_product_traits(int product_type)
{
    static constexpr product_traits nothing_special;
    const auto *found = std::find_if(std::begin(products), std::end(products),
        [product_type](const product_traits &product) { return product.type == product_type; });
    return found == std::end(products) ? nothing_special : *found;
}

QByteArray make_reset_report(int product_type)
{
    for (const auto &[size, head, types] : resets)
        if (std::find(types.begin(), types.end(), product_type) != types.end())
            return QByteArray(reinterpret_cast<const char *>(head), sizeof head).leftJustified(size, 0);
    return QByteArray(8, 0);
}

void device_factories::add(std::initializer_list<int> product_types, factory make)
{
    for (const int type : product_types)
        m_factories[type] = make;
}

monitor_device_i *device_factories::make(int product_type) const
{
    const auto found = m_factories.find(product_type);
    return found == m_factories.end() ? nullptr : found->second(product_type);
}
