#pragma once

#include <QMap>
#include <QStringList>

class language_listener_c;

// One product as settings.xml describes it.
struct product_t {
    bool listed = false; // false: only named in one of the lists
    quint16 pid = 0;
    quint16 updating_pid = 0; // the id in firmware-update mode
    QString dll_name;
    QString alias_name; // names the product's folders
    QString disp_name;
    int macro = -1; // bits of the macro modes, -1: no macros
    bool auto_unplug_plugin = false;
    bool plexa2 = false; // also served by the successor application
    bool orva = false; // lighting
    bool m_key = false;
    bool t_key = false;
    quint16 macro_key_count = 0;
};

// What the suite knows about its products, and where their files and the user's lie. Filled once at the
// start of a program; afterwards any thread may ask. Unknown products have type 0, pid 0 and no names.
// Folders end with "/".
class global_func_c
{
public:
    static void init(); // reads settings.xml of the application folder
    static void load_settings_xml(const QString &path);

    // Products
    static int get_product_type(quint16 pid);
    static int get_updating_product_type(quint16 pid);
    static int get_product_type_by_alias(const QString &alias); // whatever the letter case
    static int get_product_count();
    static int get_product_type_at(int index); // ascending
    static quint16 get_pid(int type);
    static quint16 get_updating_pid(int type);
    static QString get_alias_name(int type);
    static QMap<int, QString> get_alias_map();
    static QString get_dll_name(int type, bool raw = false); // unless raw with blanks in place of "_"
    static QString get_disp_name(int type, bool raw = false);
    static int get_device_type(quint16 pid); // 0 mouse, 1 keyboard, 2 headset, 3 other, -1 unknown
    static int get_macro_key_count(int type);
    static bool is_orva_product(int type);
    static bool is_m_key_product(int type);
    static bool is_t_key_product(int type);
    static bool is_macro_product(int list_number, int type);
    static bool is_auto_unplug_plugin(int type);
    static bool is_plexa2_product(int type);

    // Languages and regions
    static QList<int> get_language_ids();
    static QString get_language_name(int language);
    static QString get_language_file(int language); // without folder and extension
    static QString get_region_code(int index); // "US", "EU", ... as devices number them

    // Delivered files
    static QString get_data_path();
    static QString get_product_data_path(int type);
    static QString get_language_dir(const QString &alias);
    static QString get_translation_file(int type, int language);
    static QString get_translation_file_by_alias(const QString &alias, int language);
    static QString get_firmware_path(int type);
    static QString get_firmware_ini_path(int type);
    static QString get_keyboard_layout_path(int type);
    static QString get_dll_path(const QString &name, int type);

    // The user's files
    static QString get_maker_data_root();
    static void make_user_data_private(); // nobody else may enter that folder
    static QString get_user_data_path();
    static QString get_macro_path();
    static QString get_preset_macro_path();
    static QString get_profile_path(int type); // created when missing
    static QString get_setting_path();
    static QString get_product_setting_name(int type);
    static QString get_update_path();
    static QString get_change_log_path();
    static QString get_faq_path();
    static QString get_product_faq_name(int type);

    // Versions and switches
    static QString get_product_version(int type); // "102", "0" when unknown
    static QString get_product_version_text(int type); // "1.02"
    static int get_firmware_ini_version(int type);
    static QString get_compatibility(const QString &ini_path, int type);
    static bool is_feature_used(const QString &file_name, bool if_unset = true); // among the user's settings
    static bool is_alien_fx_used();
    static bool is_parl_used();

    // Run a feature's installer when the user has switched the feature on.
    static void install_alien_fx();
    static void install_parl();
};

// Starts a program of the suite and does not wait for it.
void start_program(const QString &name, const QStringList &arguments = {});

// Gives a module's translator the files of a product, and shows the current language.
void register_product_translations(language_listener_c *listener, int type);
