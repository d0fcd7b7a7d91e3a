#include "auxiliary/installer/old_files.h"

#include "foundation/log.h"
#include "platform/processes.h"
#include "updates/installation.h"

#include <QDirIterator>
#include <QStandardPaths>

static constexpr const char *obsolete_in_installation[] = {"setting", "language", "firmware",
    "device_meta_data", "version", "web_loader", "data/KALDOR_120_ORVA", "data/utility", "vinput",
    "data/PLEXA_CONNECT", "data/~VASK_XP", "obs-plugins", "bearer", "fwflash.ini", "brel.dll",
    "Vexlor_Fwflash.exe", "Vexlor_process_service.exe", "privagent_uninstall.exe", "patchrunner.ini",
    "data/tobu_orva/Driver/devcon_x32.exe", "data/tobu_orva/Driver/devcon_x64.exe",
    "data/tobu_orva/Driver/pnputil.exe", "tool/pnputil.exe", "tool/devcon_x32.exe", "Network_DLL.dll",
    "Network_DLL.a.dll", "UDPServer.dll", "vexlor.ico", "SettingsServer_DLL.xml",
    "data/QIR_MAX_AIR/QIR_MAX_AIR.DLL", "data/QIR_MAX_AIR_DOCK/QIR_MAX_AIR.DLL", "OrvaEffectWrapper.dll",
    "OrvaClrWrapper.dll", "OrvaFX.dll"};

void remove_old_files(const QString &installation, const QString &user_data)
{
    write_log("Try to remove unecessary old files", false);
    for (const char *entry : obsolete_in_installation)
        remove_entry(installation + native_file_name(entry));
    for (const char *entry : {"patchrunner", "Orva_log.txt"})
        remove_entry(user_data + entry);
    write_log("Remove unecessary old files finish", false);
}

static bool copy_over(const QString &source, const QString &target)
{
    const QString copy = target + ".new";
    QFile::remove(copy);
    return QDir().mkpath(QFileInfo(target).path()) && QFile::copy(source, copy)
        && rename(QFile::encodeName(copy), QFile::encodeName(target)) == 0;
}

// False when a file could not be copied.
static bool copy_tree(const QString &source, const QString &target, bool replaces)
{
    bool is_whole = true;
    for (QDirIterator file(source, QDir::Files | QDir::Hidden, QDirIterator::Subdirectories);
         file.hasNext();) {
        const QString twin = target + QDir(source).relativeFilePath(file.next());
        if (replaces || !QFile::exists(twin))
            is_whole &= copy_over(file.filePath(), twin);
    }
    return is_whole;
}

void take_over_old_data(const QString &user_data)
{
    const QString presets = user_data + "macro/Brel_Black/";
    if (copy_tree(presets, user_data + "macro/", true))
        remove_entry(presets);

    // This folder stays, and is found again at every update: it must not undo what the user has set since.
    const QString documents =
        QStandardPaths::writableLocation(QStandardPaths::DocumentsLocation) + "/VEXLOR/PLEXA/";
    if (QFile::exists(documents)) {
        write_log("Try to remove old local datas", false);
        remove_entry(documents + "update");
        copy_tree(documents, user_data, false);
        write_log("Remove old local datas finish", false);
    }

    const QString old_settings = user_data + "setting/KALDOR_120_ORVA";
    if (QFile::exists(old_settings)) {
        write_log("Try to rename Kaldor 120 orva setting to Kaldor orva.", false);
        if (rename(QFile::encodeName(old_settings), QFile::encodeName(user_data + "setting/KALDOR_ORVA"))
            == 0)
            write_log("Rename Kaldor 120 orva setting to Kaldor orva finish.", false);
    }
}
