#include "monitor/lock_files.h"

#include "foundation/log.h"

#include <QDir>
#include <QDirIterator>
#include <QLockFile>

void remove_stale_lock_files(const QString &folder)
{
    constexpr auto subfolders = QDir::Dirs | QDir::Hidden | QDir::NoSymLinks | QDir::NoDotAndDotDot;
    for (const QString &name : QDir(folder).entryList(subfolders)) {
        QDirIterator files(folder + name, {"*.lock"},
            QDir::Files | QDir::Hidden | QDir::NoSymLinks | QDir::CaseSensitive,
            QDirIterator::Subdirectories);
        while (files.hasNext())
            if (const QString path = files.next(); QLockFile(path).removeStaleLockFile())
                write_log("remove_all_lock_file success " + files.fileName());
    }
}
