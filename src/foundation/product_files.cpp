#include "foundation/ini_file.h"
#include "foundation/language.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "foundation/save_ini.h"
#include "foundation/system_helpers.h"
#include "platform/processes.h"

#include <QDir>
#include <QStandardPaths>

static bool exists_or_log(const QString &path)
{
    const bool exists = QFile::exists(path);
    if (!exists)
        write_log(path + " not exist");
    return exists;
}

static QVariant read_ini(const QString &path, const QString &key, const QVariant &otherwise)
{
    return open_ini(path)->value(key, otherwise);
}

// Delivered files

QString global_func_c::get_data_path()
{
    return get_app_dir() + "data/";
}

QString global_func_c::get_product_data_path(int type)
{
    return get_data_path() + get_alias_name(type) + "/";
}

QString global_func_c::get_language_dir(const QString &alias)
{
    return get_data_path() + alias + "/language/";
}

QString global_func_c::get_translation_file(int type, int language)
{
    return get_translation_file_by_alias(get_alias_name(type), language);
}

QString global_func_c::get_translation_file_by_alias(const QString &alias, int language)
{
    return get_language_dir(alias) + get_language_file(language) + ".qm";
}

QString global_func_c::get_firmware_path(int type)
{
    return get_product_data_path(type) + "firmware/";
}

QString global_func_c::get_firmware_ini_path(int type)
{
    return get_firmware_path(type) + "fwflash.ini";
}

QString global_func_c::get_keyboard_layout_path(int type)
{
    return get_product_data_path(type) + "graphics/keyboard_layout/";
}

QString global_func_c::get_dll_path(const QString &name, int type)
{
    const QString folder = type == product::suite ? get_app_dir() : get_product_data_path(type);
    const QString path = native_file_name(folder + name + ".dll");
    exists_or_log(path);
    return path;
}

// The user's files

QString global_func_c::get_maker_data_root()
{
    return QStandardPaths::writableLocation(QStandardPaths::GenericDataLocation) + "/Vexlor/";
}

// A macro may hold a password.
void global_func_c::make_user_data_private()
{
    QDir().mkpath(get_maker_data_root());
    QFile::setPermissions(get_maker_data_root(), QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
}

QString global_func_c::get_user_data_path()
{
    return get_maker_data_root() + get_alias_name(product::suite) + "/";
}

QString global_func_c::get_macro_path()
{
    return get_user_data_path() + "macro/";
}

QString global_func_c::get_preset_macro_path()
{
    return get_user_data_path() + "preset_macro/";
}

QString global_func_c::get_profile_path(int type)
{
    const QString path = get_user_data_path() + "profile/" + get_alias_name(type) + "/";
    QDir().mkpath(path);
    return path;
}

QString global_func_c::get_setting_path()
{
    return get_user_data_path() + "setting/";
}

QString global_func_c::get_product_setting_name(int type)
{
    return get_setting_path() + get_alias_name(type);
}

QString global_func_c::get_update_path()
{
    return get_user_data_path() + "update/";
}

QString global_func_c::get_change_log_path()
{
    return get_user_data_path() + "change_log/";
}

QString global_func_c::get_faq_path()
{
    return get_user_data_path() + "faq/";
}

QString global_func_c::get_product_faq_name(int type)
{
    return get_faq_path() + get_alias_name(type);
}

// Versions and switches

QString global_func_c::get_product_version(int type)
{
    return read_ini(get_product_data_path(type) + "version.ini", "version", "0").toString();
}

QString global_func_c::get_product_version_text(int type)
{
    const QString version = get_product_version(type);
    return version == "0" ? "0.0" : QString(version).insert(1, '.');
}

int global_func_c::get_firmware_ini_version(int type)
{
    const QString path = get_firmware_ini_path(type);
    return exists_or_log(path) ? read_ini(path, "version", 0).toInt() : 0;
}

QString global_func_c::get_compatibility(const QString &ini_path, int type)
{
    if (get_alias_name(type).isEmpty())
        return {};
    return read_ini(ini_path, QString::number(type) + "/compatibility", QString()).toString();
}

bool global_func_c::is_feature_used(const QString &file_name, bool if_unset)
{
    return read_ini(get_setting_path() + file_name, "Setting/USED", if_unset).toBool();
}

bool global_func_c::is_alien_fx_used()
{
    return is_feature_used("AlienFx.ini", false);
}

bool global_func_c::is_parl_used()
{
    return is_feature_used("VexlorParl.ini", false);
}

static void install_feature(int type, bool is_used)
{
    const QString installer = native_file_name(global_func_c::get_product_data_path(type) + "setup.exe");
    if (!exists_or_log(installer))
        return;
    const int update =
        open_ini(get_user_notes(global_func_c::get_alias_name(type)))->value("update", -1).toInt();
    if (is_used && (update == -1 || update == 1))
        start_detached(installer);
}

void global_func_c::install_alien_fx()
{
    if (is_wow64())
        install_feature(product::alien_fx, is_alien_fx_used());
    else
        write_log("Alien_Fx must install on 64bit OS", false);
}

void global_func_c::install_parl()
{
    install_feature(product::parl, is_parl_used());
}

void start_program(const QString &name, const QStringList &arguments)
{
    const QString path = native_file_name(get_app_dir() + name + ".exe");
    if (!QFile::exists(path))
        write_log(path + " load failed!");
    start_detached(path, arguments);
}

void register_product_translations(language_listener_c *listener, int type)
{
    if (!listener)
        return;
    for (int language : global_func_c::get_language_ids())
        listener->set_translation_file(language, global_func_c::get_translation_file(type, language));
    listener->apply_language();
}
