#include "hid/hid_requests.h"

#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "foundation/siblings.h"

#include <algorithm>
#include <vector>

// Through which collection each product takes its settings and tells what happens on it.

namespace
{
enum id_kind { normal_ids = 1, updating_ids = 2, both_ids = normal_ids | updating_ids };

struct device_ids {
    quint16 vendor_id; // 0: any
    quint16 product_id;
};

struct collection_row {
    std::vector<int> types;
    quint16 usage;
    quint16 usage_page;
    int interface_number = -1; // -1: any
    std::vector<device_ids> others = {}; // devices that are in no product list
    id_kind ids = normal_ids;
    bool or_next = false; // when this one stays closed, the next row is tried
    int alternative = -1; // the row holds for this one only
};

using namespace product;

const std::vector<int> pro_keyboards = {kaldor_tkl_pro, teskor, kaldor2_mini, kaldor2_max, kaldor2_tkl};
const std::vector<device_ids> unlisted_keyboards = {{0, 0xF806}, {0, 0x501B}, {brand_vendor_id, 0x501D}};
const std::vector<int> lit_mice = {melo_100, vask_nuvo_ultra_icafe, rt100, vask_pro, vask_xp};

// Usage, usage page and interface. The first row that holds decides.
const std::vector<collection_row> control_collections = {
    {{pelto}, 1, 0xFF01, 2},
    {{pelto_fx}, 1, 0xFF01, 3},
    {pro_keyboards, 1, 0xFF01, 1, unlisted_keyboards},
    {{ixu_air_headset, ixu_air_dongle}, 1, 0xFF00, -1, {}, both_ids},
    {{nuvo_sel}, 1, 0xFF01, 2},
    {{orva_pad, vask_xp_air_dock}, 1, 0xFF01, 0, {{0, 0x6667}}},
    {{ostra}, 0, 0x000B, 0, {}, normal_ids, false, 0},
    {{ostra}, 0, 0x0001, 2, {}, normal_ids, false, 1},
    {{ostra}, 0, 0x0000},
    {{ostra}, 0, 0x0001, -1, {}, updating_ids},
    {{kaldor2_mini_air}, 0, 0xFF00, 2},
    {{vask_nuvo_se}, 1, 0xFF01, 3},
    {lit_mice, 1, 0xFF01, 3, {{brand_vendor_id, 0x5008}}},
    {{tobu_orva}, 1, 0x000C, 3},
    {{}, 0x0080, 0x0001, -1, {{maker_vendor_id, 0xB091}}},
    {{vask_air}, 1, 0xFF00, 3, {}, normal_ids, true, 1},
    {{vask_air}, 1, 0xFF01, 2, {}, normal_ids, true},
    {{vask_air}, 1, 0xFF02, 1, {}, normal_ids, true},
    {{vask_air}, 1, 0x0080, 1},
    {{}, 1, 0xFF0A, -1, {{0x1915, 0x520C}}},
    {{melo_200}, 1, 0xFF01, 2},
    {{vask_pro_air}, 1, 0xFF13, 1},
    {{vask_pro_dongle}, 1, 0xFF00, 2},
    {{zinth_pro_air, vask_xp_air}, 0xFF00, 0xFF03, 2},
    {{qir_max_air}, 1, 0xFF00, -1, {}, both_ids},
    {{wicka_microphone}, 1, 0x000C, 3},
    {{nuvo_air}, 1, 0xFF00, 1},
};
const collection_row other_control = {{}, 0, 0x000B};

const std::vector<collection_row> input_collections = {
    {lit_mice, 1, 0xFF02, 2, {{brand_vendor_id, 0x5008}}},
    {{nuvo_air, vask_xp_air_dock}, 1, 0xFF02, 2},
    {{melo_200}, 0, 0xFF00, 2},
    {pro_keyboards, 1, 0xFF02, 1, unlisted_keyboards},
    {{ixu_air_headset, ixu_air_dongle}, 1, 0xFF00, -1, {}, both_ids},
    {{vask_pro_air}, 1, 0xFF13, 1},
    {{vask_pro_dongle}, 1, 0xFF00, 2},
    {{zinth_pro_air, vask_xp_air}, 0xFF00, 0xFF03, 2},
    {{qir_max_air}, 1, 0xFF00, -1, {}, both_ids},
    {{kaldor2_mini_air}, 1, 0x00FF, 1},
    {{vask_air}, 1, 0xFF02, 1, {}, normal_ids, true},
    {{vask_air}, 1, 0x0080, 1},
    {{nuvo_sel}, 1, 0xFF01, 2},
    {{vask_nuvo_se}, 1, 0xFF01, 3},
    {{wicka_microphone}, 1, 0x000C, 3},
};
const collection_row other_input = {{}, 0, 0x000A};

// The products as which the rows know a device, under its normal ids and under those of its update.
struct listed_types {
    int normal;
    int updating;
};

bool holds(const collection_row &row, const device_ids &device, const listed_types &listed, int alternative)
{
    if (row.alternative >= 0 && row.alternative != alternative)
        return false;
    return ((row.ids & normal_ids) && std::ranges::count(row.types, listed.normal))
        || ((row.ids & updating_ids) && std::ranges::count(row.types, listed.updating))
        || std::ranges::any_of(row.others, [&](const device_ids &other) {
               return other.product_id == device.product_id
                   && (!other.vendor_id || other.vendor_id == device.vendor_id);
           });
}

hid_device *open_collection(const std::vector<collection_row> &rows, const collection_row &otherwise,
    quint16 vendor_id, quint16 product_id, int alternative, std::stop_token stop)
{
    const auto open = [&](const collection_row &row) {
        return open_handle(vendor_id, product_id, row.usage, row.usage_page, row.interface_number, stop);
    };
    const auto get_listed = [&](int type) { return find_listed(rows, &collection_row::types, type); };
    const listed_types listed = {get_listed(global_func_c::get_product_type(product_id)),
        get_listed(global_func_c::get_updating_product_type(product_id))};
    for (const collection_row &row : rows) {
        if (!holds(row, {vendor_id, product_id}, listed, alternative))
            continue;
        hid_device *device = open(row);
        if (device || !row.or_next)
            return device;
    }
    return open(otherwise);
}
} // namespace

hid_device *open_control_handle(
    quint16 vendor_id, quint16 product_id, quint8 alternative, std::stop_token stop)
{
    return open_collection(control_collections, other_control, vendor_id, product_id, alternative, stop);
}

hid_device *open_input_handle(quint16 vendor_id, quint16 product_id, std::stop_token stop)
{
    return open_collection(input_collections, other_input, vendor_id, product_id, 0, stop);
}
