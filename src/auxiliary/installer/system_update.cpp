#include "auxiliary/installer/system_update.h"

#include "auxiliary/common/system_steps.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "foundation/save_ini.h"
#include "foundation/system_helpers.h"
#include "persistence/settings.h"
#include "updates/update_list.h"

#include <QDir>
#include <QSettings>

static void note(const QString &text)
{
    write_log(text, false);
}

static QVariant read_ini(const QString &path, const QString &key, const QVariant &otherwise)
{
    return QSettings(path, QSettings::IniFormat).value(key, otherwise);
}

// Drivers

static void update_virtual_hid_driver(const QString &installation, system_setup &system)
{
    const QString id = R"(Brisvane\synthhid)", package = installation + "virtual_hid/x64/synthhid.inf";
    const QVector<system_setup::driver> installed = system.find_drivers(id);
    if (installed.isEmpty())
        return note("Can't find Virtual HID driver");
    if (!QFile::exists(package))
        return note("Can't find Virtual HID driver file, " + package);
    const QStringList date_and_version =
        read_ini(package, "Version/DriverVer", QStringList{"10/30/2019", "1.0.0.1"}).toStringList();
    const QVersionNumber version = QVersionNumber::fromString(date_and_version.value(1));
    if (installed.first().package.isEmpty()) // damaged: it is put in anew
        remove_drivers(system, id);
    else if (version <= installed.first().version)
        return;
    if (system.install_driver(package, id))
        note("Update Virtual HID driver finish, Vertion = " + version.toString());
}

// The machine's registry

// Each generation of the suite's first installer has left an entry of its own. 19475 is shown as 1.94.750.
static void update_registry_version(const QString &version, system_setup &system)
{
    QStringList entries = {"VEXLOR PLEXA"};
    for (const QString id :
        {"{32C24F2E-923F-49C1-8E60-2B3DC5482255}", "{1594022A-AB87-4C5B-A12A-14E4B4D8EAFF}",
            "{AF651D5F-1122-4CEC-8EDF-F7265FECC697}", "{9D12397F-45AF-4517-B492-1D1E2FA475EE}",
            "{FB4C0825-1132-4D76-B726-BCB2B1723ACC}", "{E9CA669A-8FB1-4F3D-A771-2E0767D20F89}"})
        entries << "InstallShield_" + id << id;
    QString shown = version + '0';
    shown.insert(qMax(0, shown.size() - 3), '.').insert(1, '.');
    const std::pair<QString, QString> values[] = {
        {"DisplayVersion", shown}, {"VersionMajor", version.left(1)}, {"VersionMinor", version.mid(1, 2)}};
    for (const QString &entry : entries)
        for (const auto &[name, value] : values) {
            const QString key = "Microsoft/Windows/CurrentVersion/Uninstall/" + entry + '/' + name;
            if (system.machine_value(key).isValid())
                system.set_machine_value(key, value);
        }
}

static void save_release_id(system_setup &system)
{
    if (const int release = system.machine_value("Microsoft/Windows NT/CurrentVersion/ReleaseId").toInt())
        settings_file(get_user_notes(global_func_c::get_alias_name(product::suite)))
            .set_plain_value("WindowsReleaseId", release);
}

static void register_alien_fx_device(const QString &installation, int type, system_setup &system)
{
    const QString id = QString::asprintf("VID_%X&PID_%X", maker_vendor_id, global_func_c::get_pid(type));
    for (const QString &folder : QDir(installation + "data").entryList(QDir::Dirs))
        for (const QString bits : {"32", "64"}) {
            const QString key = "/AFXCapableDevices/" + id + "/1.0/CommunicationDLL" + bits;
            const QString file =
                installation + "data/" + folder + "/alien_fx/AlienFX" + bits + '_' + id + ".dll";
            if (QFile::exists(file) && system.set_machine_value("AlienWare/System" + key, file))
                note("create_alienware_info\npath " + key + "\nfile " + file);
        }
}

// Tasks

static void create_device_service_task(const QString &installation, system_setup &system)
{
    note("auto update: try to create VEXLOR DEVICE SERVICE task");
    const QString program = installation + native_file_name("Vexlor_dev_service.exe");
    if (!QFile::exists(program))
        return note(program + " didn't exist.");
    if (system.has_task(device_service_task) && system.remove_task(device_service_task))
        note("auto update: remove VEXLOR DEVICE SERVICE task finish");
    note(system.create_task(device_service_task, program)
            ? "auto update: create VEXLOR DEVICE SERVICE task finish"
            : "auto update: create VEXLOR DEVICE SERVICE task failed");
}

void update_system(const QString &installation, system_setup &system)
{
    constexpr int last_with_registered_effects = 19412;
    const QString data = installation + "data/", suite = global_func_c::get_alias_name(product::suite);
    const QString version = read_ini(data + suite + "/version.ini", "version", "0").toString();

    note("auto update: Try to Remove Vexlor_Plexa_HWMonitor task");
    remove_statistics_task(system);
    if (remove_drivers(system, "*vinput*"))
        note("Remove old vinput driver finish");
    update_registry_version(version, system);
    save_release_id(system);
    if (version.toInt() <= last_with_registered_effects)
        for (const bool is_registered : {false, true})
            system.register_library(installation + native_file_name("OrvaEffect.dll"), is_registered);
    create_device_service_task(installation, system);
    update_virtual_hid_driver(installation, system);

    const QString metadata = system.device_metadata_folder();
    for (const update_entry &entry : read_update_list()) {
        if (entry.type == product::none)
            continue;
        if (entry.type != product::suite && entry.type != product::alien_fx)
            register_alien_fx_device(installation, entry.type, system);
        if (!metadata.isEmpty())
            copy_folder(data + entry.alias + "/device_meta_data/", metadata);
    }
}
