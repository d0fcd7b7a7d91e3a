#include "foundation/firmware_package.h"

#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "foundation/siblings.h"

#include <QFileInfo>
#include <QSettings>

// A description in the firmware folder names the files.
struct firmware_description {
    QVector<int> products;
    const char *file = nullptr; // none: the product has one file, as most have
    QStringList keys = {};
    QString ending = {};
    const char *if_missing = nullptr; // log texts
    const char *if_incomplete = nullptr;
};

static const QVector<firmware_description> &get_descriptions()
{
    static const QVector<firmware_description> descriptions = {
        {{product::zinth_pro_air, product::vask_xp_air}, "version.ini", {"Version/s0", "Version/s1"}},
        {{product::zinth_pro_air_dongle, product::vask_xp_air_dongle}},
        {{product::qir_max_air_dock}, "version.ini", {"Version/FW", "Version/EXTFLASH"}},
        {{product::qir_max_air}, "version.ini",
            {"Version/FW", "Version/ATTINY", "Version/EXTFLASH", "Version/BT_MD", "Version/BT_APP",
                "Version/BT_VPR"}},
        {{product::qir_pro_air_dongle}, "version.ini", {"Version/FW"}},
        {{product::qir_pro_air}, "version.ini", {"Version/FW", "Version/ATTINY", "Version/EXTFLASH"}},
        {{product::nuvo_sel}, "info.ini", {"file", "bset"}, {},
            "Can't find Nuvo SEL firmware info file: ", " not compatible not exist"},
        {{product::kaldor2_mini_air, product::kaldor2_mini_air_dongle}, "fwflash.ini", {"zip_name"}, ".zip",
            nullptr, " not compatible not exist"},
    };
    return descriptions;
}

// One file, which carries its version: NAME_V1.05.bin
static bool is_versioned_file_present(const QString &folder)
{
    const QString description = folder + "fwflash.ini";
    if (!QFileInfo(description).isFile()) {
        write_log("Can't find firmware bin file:" + description);
        return false;
    }
    const QSettings settings(description, QSettings::IniFormat);
    QString version = settings.value("version").toString();
    if (!version.isEmpty())
        version.insert(1, '.');
    const QString path = folder + settings.value("name").toString() + "_V" + version + ".bin";
    if (QFileInfo(path).isFile())
        return true;
    write_log(path + " not compatible not exist");
    return false;
}

static bool is_package_present(const firmware_description &package, const QString &folder)
{
    const QString description = folder + package.file;
    if (!QFileInfo(description).isFile()) {
        if (package.if_missing)
            write_log(package.if_missing);
        return false;
    }
    const QSettings settings(description, QSettings::IniFormat);
    for (const QString &key : package.keys) {
        const QString path = folder + settings.value(key).toString() + package.ending;
        if (QFileInfo(path).isFile())
            continue;
        if (package.if_incomplete)
            write_log(path + package.if_incomplete);
        return false;
    }
    return true;
}

bool is_firmware_package_present(int type)
{
    if (global_func_c::get_dll_name(type).isEmpty()) {
        write_log("Can't find dll! ");
        return false;
    }
    const QString folder = global_func_c::get_firmware_path(type);
    const firmware_description *package = find_row(get_descriptions(), &firmware_description::products, type);
    return package && package->file ? is_package_present(*package, folder)
                                    : is_versioned_file_present(folder);
}
