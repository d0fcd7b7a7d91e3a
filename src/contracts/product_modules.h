#pragma once

#include "foundation/product_types.h"
#include "foundation/siblings.h"

#include <array>

// Which modules of the configuration program offer the kernels of which products. A kernel's component
// number is its group and, in the byte above, its place in the group, counted from 1. A product that only has
// a sibling in the table joins its group, with its own type for a place.
struct product_group {
    int number;
    std::array<int, 7> products;
};

inline constexpr product_group product_groups[] = {
    {0x02, {product::brel_white, product::brel_black}},
    {0x03, {product::fenk_mk_fx}},
    {0x04, {product::pesk}},
    {0x05,
        {product::halm_white, product::halm_black, 0, product::halm_gray, product::halm_orva_white,
            product::halm_orva_black, product::halm_orva_gray}},
    {0x06, {product::pelto}},
    {0x07, {product::marqen}},
    {0x08, {product::lidu_mechanical}},
    {0x09, {product::lidu_membrane}},
    {0x0B, {product::pelto_fx}},
    {0x0C, {product::tavo_plus}},
    {0x0D, {product::ostra, 0, product::ostra_stand}},
    {0x0E, {product::tavo_plus_force}},
    {0x0F, {product::vask_emp}},
    {0x10, {product::vask_nuvo_vizor}},
    {0x11, {product::vask_orva, 0, product::vask_orva_16k}},
    {0x12, {product::kaldor, product::kaldor_100_orva, product::kaldor_orva, product::kaldor_tkl}},
    {0x13, {product::vask_nuvo_se, 0, product::vask_nuvo_sel}},
    {0x15, {product::vambo}},
    {0x16, {product::tobu_orva, 0, product::ixu_usb, 0, product::ixu_air_dongle}},
    {0x17, {product::vambo_orva}},
    {0x19, {product::melo_120, product::melo_100, 0, product::melo_200, product::melo_200_dongle}},
    {0x1A, {product::orva_pad, 0, product::orva_pad_wide}},
    {0x1B, {product::vask_nuvo_ultra, 0, product::vask_nuvo_ultra_icafe}},
    {0x1D, {product::rt100, product::rt200, 0, product::zinth_pro_air, product::zinth_pro_air_dongle}},
    {0x1E, {product::ixu_air_headset}},
    {0x1F, {product::kaldor_pro, product::kaldor_tkl_pro, 0, product::kaldor_tkl_pro_2}},
    {0x20, {product::vask_pro, 0, product::vask_pro_air, product::vask_pro_dongle}},
    {0x21, {product::teskor}},
    {0x22, {product::solen}},
    {0x23, {product::vask_xp}},
    {0x24, {product::wicka_microphone}},
    {0x25,
        {product::qir_max_air, product::qir_max_air_dock, 0, product::qir_pro_air,
            product::qir_pro_air_dongle}},
    {0x26, {product::vask_xp_air, 0, product::vask_xp_air_dongle, product::vask_xp_air_dock}},
    {0x27, {product::kaldor2_max}},
    {0x28, {product::kaldor2_mini}},
    {0x29, {product::vask_air}},
    {0x2A, {product::solen_mini}},
    {0x2B, {product::kaldor2_mini_air, product::kaldor2_mini_air_dongle}},
    {0x2D, {product::nuvo_sel}},
    {0x2E, {product::nuvo_air, product::nuvo_air_dongle}},
    {0x31, {product::kaldor2_mk}},
};

constexpr int get_product_group(int component)
{
    return component & 0xFF;
}

// 0 for what is no product of a module.
inline int get_product_component(int type)
{
    const product_group *group = find_row(product_groups, &product_group::products, type);
    if (!group)
        return 0;
    const auto place = std::ranges::find(group->products, type);
    return int(place == group->products.end() ? type : place - group->products.begin() + 1) << 8
        | group->number;
}
