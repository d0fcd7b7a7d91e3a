#include "dormant/gui/phone_list.h"

#include "foundation/ini_file.h"
#include "foundation/product_registry.h"

static QString get_file()
{
    return global_func_c::get_setting_path() + "APP_Clients";
}

QVector<phone> read_phones()
{
    const auto file = open_ini(get_file());
    QVector<phone> phones;
    for (const QString &group : file->childGroups()) {
        file->beginGroup(group);
        phones.append({
            .id = file->value("ID", "N/A").toString(),
            .name = file->value("Name", "N/A").toString(),
            .model = file->value("Model", "N/A").toString(),
            .standing = file->value("Friend").toInt(),
        });
        if (file->contains("CONNECTED"))
            phones.last().is_connected = file->value("CONNECTED").toBool();
        file->endGroup();
    }
    return phones;
}

QString read_computer_name()
{
    return open_ini(get_file())->value("Server", default_computer_name).toString();
}
