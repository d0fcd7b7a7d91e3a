#include "gui/shell/pending_updates.h"

#include "foundation/product_pairs.h"
#include "foundation/product_registry.h"
#include "updates/update_list.h"

static int get_update_group(int type)
{
    if (type == product::vask_xp_air_dock)
        return product::vask_xp_air;
    const product_pair *pair = find_product_pair(type);
    return pair && pair->one_package ? pair->device : type;
}

int count_pending_updates(const QSet<int> &connected)
{
    if (!has_update_list())
        return 0;
    QSet<int> groups;
    for (const update_entry &entry : read_update_list())
        if (entry.is_offered && global_func_c::get_product_version(entry.type).toInt() < entry.latest_version)
            groups += get_update_group(entry.type);
    // The audio driver is of use only to these headsets.
    if (!connected.contains(product::qir_max_air_dock) && !connected.contains(product::qir_pro_air_dongle))
        groups -= product::audio_driver;
    return groups.size();
}
