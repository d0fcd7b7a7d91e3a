#include "utility/key_assignment/macro_import.h"

#include "contracts/common_data.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "kit/host.h"
#include "persistence/macro_files.h"
#include "persistence/macro_sync.h"
#include "persistence/settings.h"

static QString list_path()
{
    return global_func_c::get_macro_path() + "custom_macro_list.dat";
}

QStringList read_imported_groups()
{
    QStringList names;
    if (QFile::exists(list_path()))
        read_data_file(list_path(), names);
    return names;
}

void hide_imported_group(const QString &name)
{
    QStringList names = read_imported_groups();
    names.removeAll(name);
    write_data_file(list_path(), names);
}

QStringList import_macro_files(const QStringList &paths)
{
    auto *keeper = query<macro_mgr_fm_client_i>(get_common_data_mgr());
    if (!keeper || !get_common_macro_data())
        return {};
    QVector<macro_group_t> macros = *get_common_macro_data();
    QStringList shown = read_imported_groups();
    QStringList refused;
    for (const QString &path : paths) {
        QVector<macro_group_t> imported;
        if (!load_macros_to_import(path, imported)) {
            write_log("Select incorrect macro!");
            refused += path;
            continue;
        }
        merge_macro_groups(imported, macros);
        for (const macro_group_t &group : imported)
            shown += group.name;
    }
    if (refused != paths) {
        shown.removeDuplicates();
        write_data_file(list_path(), shown);
        keeper->apply_macro_list(&macros); // saves them, then tells the monitor
    }
    return refused;
}
