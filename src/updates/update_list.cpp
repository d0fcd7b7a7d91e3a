#include "updates/update_list.h"

#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "persistence/settings.h"

#include <QFile>

namespace
{
std::unique_ptr<QSettings> open_list(const QString &group = {})
{
    auto list = open_ini(get_update_list_path());
    list->beginGroup(group);
    return list;
}

update_entry read_entry(const QString &alias)
{
    const auto list = open_list(alias);
    const QString file = list->value("file").toString();
    return {
        .alias = alias,
        .type = global_func_c::get_product_type_by_alias(alias),
        .latest_version = list->value("lasted_version").toInt(),
        .file_version = list->value("file_version").toInt(),
        .file = is_package_name(file) ? file : QString(),
        .is_offered = list->value("CDN").toBool(),
    };
}
} // namespace

QString update_entry::package() const
{
    return file.isEmpty() ? QString() : global_func_c::get_update_path() + file;
}

bool update_entry::is_downloaded() const
{
    return file_version == latest_version && QFile::exists(package());
}

bool update_entry::is_pending() const
{
    return is_offered && global_func_c::get_product_version(type).toInt() < latest_version;
}

QString get_update_list_path()
{
    return global_func_c::get_update_path() + "update.ini";
}

bool has_update_list()
{
    const bool exists = QFile::exists(get_update_list_path());
    if (!exists)
        write_log(get_update_list_path() + " not exist", false);
    return exists;
}

QVector<update_entry> read_update_list()
{
    QStringList aliases = open_list()->childGroups();
    aliases.sort();
    QVector<update_entry> entries;
    for (const QString &alias : aliases)
        entries += read_entry(alias);
    return entries;
}

update_entry read_update_entry(int type)
{
    return read_entry(global_func_c::get_alias_name(type));
}

QString describe_update_list()
{
    QString text = "update.ini content : \n";
    for (const QString &alias : open_list()->childGroups()) {
        const auto group = open_list(alias);
        text += '[' + alias + "]\n";
        for (const QString &key : group->childKeys())
            text += key + '=' + group->value(key, "N/A").toString() + '\n';
    }
    return text;
}

void record_latest_version(int type, int version)
{
    const update_entry entry = read_update_entry(type);
    if (version == 0 || entry.file_version != version)
        remove_package(entry);
    settings_file list(get_update_list_path());
    list.set_plain_value(entry.alias + "/lasted_version", version);
    list.set_plain_value(entry.alias + "/CDN", 1);
}

void record_package(int type, int version, const QString &file)
{
    const QString alias = global_func_c::get_alias_name(type);
    settings_file list(get_update_list_path());
    list.set_plain_value(alias + "/file_version", version);
    list.set_plain_value(alias + "/file", file);
}

void remove_package(const update_entry &entry)
{
    if (!entry.file.isEmpty())
        QFile::remove(entry.package());
    else if (entry.file_version == 0)
        return;
    settings_file list(get_update_list_path());
    for (const char *key : {"/file_version", "/file"})
        list.set_plain_value(entry.alias + key, {});
}

void withdraw_offers()
{
    settings_file list(get_update_list_path());
    for (const QString &alias : open_list()->childGroups())
        list.set_plain_value(alias + "/CDN", 0);
}

bool is_package_name(const QString &name)
{
    const auto is_odd = [](QChar letter) { return letter < ' ' || letter == '/' || letter == '\\'; };
    return !name.isEmpty() && !name.startsWith('.') && !name.contains(".ini", Qt::CaseInsensitive)
        && std::none_of(name.begin(), name.end(), is_odd);
}

QString get_change_log_file(int type, int language)
{
    return global_func_c::get_change_log_path() + global_func_c::get_alias_name(type) + '/'
        + global_func_c::get_language_file(language) + ".txt";
}

QString get_faq_file(int type, int language)
{
    return global_func_c::get_product_faq_name(type) + '/' + global_func_c::get_language_file(language)
        + ".ini";
}

QString get_install_path()
{
    return global_func_c::get_user_data_path() + "install/";
}
