#include "gui/shell/pending_updates.h"

#include "foundation/product_pairs.h"
#include "foundation/product_registry.h"
#include "foundation/siblings.h"
#include "updates/update_list.h"

static int get_update_group(int type)
{
    if (is_like(type, {product::vask_xp_air_dock})) // its pages are in the module of its mouse
        return global_func_c::get_product_type_by_alias(global_func_c::get_dll_name(type, true));
    const product_pair *pair = find_product_pair(type);
    return pair && pair->one_package ? pair->device : type;
}

int count_pending_updates(const QSet<int> &connected)
{
    QSet<int> groups;
    for (const update_entry &entry : has_update_list() ? read_update_list() : QVector<update_entry>())
        if (entry.is_pending())
            groups += get_update_group(entry.type);
    // The audio driver is of use only to these headsets.
    if (std::ranges::none_of(connected, [](int type) { return is_like(type, {product::qir_max_air_dock}); }))
        groups -= product::audio_driver;
    return groups.size();
}
