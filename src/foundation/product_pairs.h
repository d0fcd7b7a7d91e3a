#pragma once

#include "foundation/product_types.h"

// One device in two forms, such as a mouse and its receiver: it has one place among the products.
struct product_pair {
    enum kind { stand, receiver, headset_receiver, other };

    int device; // shown in place of the partner when its firmware needs an update
    int partner;
    int preferred = 0; // the one that the monitor serves while both are there; 0: it serves both
    kind kind = other;
    bool one_package = true; // installed, updated and removed together
};

inline constexpr product_pair product_pairs[] = {
    {product::ostra, product::ostra_stand, product::none, product_pair::stand},
    {product::melo_200, product::melo_200_dongle, product::melo_200, product_pair::receiver},
    {product::vask_pro_air, product::vask_pro_dongle, product::vask_pro_air, product_pair::receiver},
    {product::ixu_air_headset, product::ixu_air_dongle, product::ixu_air_dongle,
        product_pair::headset_receiver},
    {product::zinth_pro_air, product::zinth_pro_air_dongle, product::zinth_pro_air, product_pair::receiver},
    {product::vask_xp_air, product::vask_xp_air_dongle, product::vask_xp_air, product_pair::receiver},
    {product::qir_max_air_dock, product::qir_max_air, product::qir_max_air_dock, product_pair::receiver},
    {product::qir_pro_air, product::qir_pro_air_dongle, product::qir_pro_air_dongle},
    {product::kaldor2_mini_air, product::kaldor2_mini_air_dongle, product::kaldor2_mini_air,
        product_pair::other, false},
    {product::nuvo_air, product::nuvo_air_dongle, product::nuvo_air},
};

constexpr const product_pair *find_product_pair(int type) // null for a device of its own
{
    for (const product_pair &pair : product_pairs)
        if (pair.device == type || pair.partner == type)
            return &pair;
    return nullptr;
}

constexpr int get_partner(int type) // 0 for none
{
    const product_pair *pair = find_product_pair(type);
    return !pair ? 0 : pair->device == type ? pair->partner : pair->device;
}

// The one of a pair in whose file both keep their settings, when they share them.
constexpr int get_settings_owner(int type)
{
    const product_pair *pair = find_product_pair(type);
    return !pair ? type : pair->preferred ? pair->preferred : pair->device;
}

// The partner of a product that takes turns with it in the monitor; 0 for none.
constexpr int get_rival(int type)
{
    const product_pair *pair = find_product_pair(type);
    return pair && pair->preferred ? get_partner(type) : 0;
}

// Products that take turns are one device to its user: the same number for both.
constexpr int get_owned_device(int type)
{
    const int rival = get_rival(type);
    return type > rival ? type : rival;
}

constexpr bool is_preferred_to_rival(int type)
{
    return get_rival(type) && find_product_pair(type)->preferred == type;
}

// Features of the program that stand among the products.
constexpr bool is_builtin_product(int type)
{
    return type == product::mobile_app || type == product::parl || type == product::alien_fx
        || type == product::gui_lighting;
}
