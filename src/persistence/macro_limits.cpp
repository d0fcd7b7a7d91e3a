#include "persistence/macro_limits.h"

#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "foundation/siblings.h"

namespace
{
using key_list = QVector<macro_key_info_t>;

int count_keys(const key_list &keys)
{
    return keys.size();
}

int count_pelto_units(const key_list &keys)
{
    return keys.size() + int(std::ranges::count_if(keys, [](const auto &key) { return key.delay > 1270; }));
}

// A long delay is a unit in front of the next key, so that of the last key costs nothing.
int count_pelto_fx_units(const key_list &keys)
{
    int units = keys.size();
    for (int i = 1; i < keys.size(); ++i)
        units += keys[i - 1].delay >= 127;
    return units;
}

// A key carries up to 127 ms itself. Longer delays take blocks that count in steps of 20, 50 or 100 ms.
int count_melo_bytes(const key_list &keys)
{
    constexpr quint32 most_steps = 65535;
    int bytes = 2 * keys.size();
    for (const macro_key_info_t &key : keys)
        for (quint32 rest = key.delay; rest > 127; bytes += 4)
            rest = rest > most_steps * 100 ? rest - most_steps * 100 : 0;
    return bytes;
}

struct macro_limit {
    QVector<int> products;
    int (*size_of)(const key_list &keys);
    int room; // -1: no macros at all
    QVector<int> types; // empty: as the product registry says
};

const macro_limit limits[] = {
    {{product::pesk, product::vask_nuvo_se, product::tobu_orva}, count_keys, -1},
    {{product::pelto}, count_pelto_units, 62, {MT_EXECUTE_ON_PRESS, MT_EXECUTE_INFINITE}},
    {{product::pelto_fx}, count_pelto_fx_units, 62, {MT_EXECUTE_ON_PRESS, MT_EXECUTE_INFINITE}},
    {{product::melo_100, product::rt100, product::vask_nuvo_ultra_icafe, product::vask_pro, product::vask_xp,
         product::vask_air, product::nuvo_air, product::kaldor_tkl_pro, product::kaldor2_max,
         product::kaldor2_mini},
        count_melo_bytes, 960},
    {{product::nuvo_sel}, count_melo_bytes, 238},
    {{product::zinth_pro_air, product::vask_xp_air}, count_keys, 480},
    {{product::melo_200, product::vask_pro_air}, count_keys, 240,
        {MT_EXECUTE_ON_PRESS, MT_EXECUTE_WHILE_PRESSING, MT_EXECUTE_INFINITE}},
    {{product::kaldor2_mini_air}, count_keys, 240},
};

const macro_limit *find_limit(int product_type)
{
    return find_row(limits, &macro_limit::products, product_type);
}
} // namespace

bool product_plays_type(int macro_type, int product_type)
{
    const macro_limit *limit = find_limit(product_type);
    return limit && !limit->types.isEmpty() ? limit->types.contains(macro_type)
                                            : global_func_c::is_macro_product(macro_type, product_type);
}

bool macro_fits_product(const macro_record_t &macro, int product_type)
{
    const macro_limit *limit = find_limit(product_type);
    return product_plays_type(macro.type, product_type)
        && (!limit || limit->size_of(macro.keys) <= limit->room);
}
