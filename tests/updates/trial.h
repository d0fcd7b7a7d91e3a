#pragma once

#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "simulated/web_service/played_service.h"
#include "simulated/web_service/trial_installation.h"

#include <QtTest>

inline QByteArray read_file(const QString &path)
{
    QFile file(path);
    return file.open(QFile::ReadOnly) ? file.readAll() : QByteArray();
}

inline QString read_log(const QString &name)
{
    const QDir folder(global_func_c::get_user_data_path() + "log/" + name);
    QString text;
    for (const QString &file : folder.entryList(QDir::Files))
        text += read_file(folder.filePath(file));
    return text;
}

// An installation of version 1.93 that trusts the played service, for a user who has no files yet.
struct trial {
    explicit trial(bool with_programs = false)
    {
        global_func_c::init();
        QDir(global_func_c::get_user_data_path()).removeRecursively();
        if (with_programs)
            suite.copy_suite();
        else
            suite.put({{"data/plexa/version.ini", "version=193"}});
        suite.trust(service.address());
    }

    int installed_version(const QString &alias = "plexa") const
    {
        return QString(read_file(suite.folder() + "data/" + alias + "/version.ini"))
            .section("version=", 1)
            .section('\n', 0, 0)
            .toInt();
    }

    QTemporaryDir place;
    played_service service;
    trial_installation suite{place.path()};
};
