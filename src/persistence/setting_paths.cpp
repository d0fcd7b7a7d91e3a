#include "persistence/settings.h"

#include "foundation/product_registry.h"

#include <QDir>

QString get_default_file(const QString &name)
{
    return global_func_c::get_data_path() + "config/" + name;
}

QString get_public_ini_path()
{
    const QString folder = global_func_c::get_maker_data_root() + "plexa/request/";
    QDir().mkpath(folder);
    QFile::setPermissions(folder, QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
    QFile file(folder + "PLEXA.ini");
    file.open(QIODevice::Append); // creates it
    file.setPermissions(QFile::ReadOwner | QFile::WriteOwner);
    return file.fileName();
}
