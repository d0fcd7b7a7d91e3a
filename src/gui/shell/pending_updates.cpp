#include "gui/shell/pending_updates.h"

#include "foundation/log.h"
#include "foundation/product_pairs.h"
#include "foundation/product_registry.h"

#include <QFile>
#include <QSettings>

static int get_update_group(int type)
{
    if (type == product::vask_xp_air_dock)
        return product::vask_xp_air;
    const product_pair *pair = find_product_pair(type);
    return pair && pair->one_package ? pair->device : type;
}

int count_pending_updates(const QSet<int> &connected)
{
    const QString path = global_func_c::get_update_path() + "update.ini";
    if (!QFile::exists(path)) {
        write_log(path + " not exist");
        return 0;
    }
    const QSettings updates(path, QSettings::IniFormat);
    QSet<int> groups;
    for (const QString &alias : updates.childGroups()) {
        const int type = global_func_c::get_product_type_by_alias(alias);
        const int latest = updates.value(alias + "/lasted_version").toInt();
        if (updates.value(alias + "/CDN").toBool()
            && global_func_c::get_product_version(type).toInt() < latest)
            groups += get_update_group(type);
    }
    // The audio driver is of use only to these headsets.
    if (!connected.contains(product::qir_max_air_dock) && !connected.contains(product::qir_pro_air_dongle))
        groups -= product::audio_driver;
    return groups.size();
}
