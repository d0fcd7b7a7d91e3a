#include "auxiliary/common/administrator.h"

#include "foundation/log.h"
#include "platform/processes.h"

#include <QEventLoop>
#include <QFileInfo>

#include <sys/stat.h>

bool is_administrators_own(const QString &path)
{
    for (QString place = QFileInfo(path).canonicalFilePath();; place = QFileInfo(place).path()) {
        struct stat about = {};
        if (stat(QFile::encodeName(place), &about) != 0 || about.st_uid != 0)
            return false;
        // In a sticky folder nobody can rename what is not his.
        const bool is_open = (about.st_mode & S_IWOTH) || ((about.st_mode & S_IWGRP) && about.st_gid != 0);
        if (is_open && !(S_ISDIR(about.st_mode) && (about.st_mode & S_ISVTX)))
            return false;
        if (place == "/")
            return true;
    }
}

std::optional<update_failure> run_as_administrator(const QString &installation, privagent_kind_e kind)
{
    const QString named = installation + "privagent";
    const QString agent = QFileInfo(named).canonicalFilePath(); // users could turn a link elsewhere meanwhile
    if (!is_administrators_own(agent)) {
        write_log(named + " does not belong to the administrator, and gets none of his rights.");
        return update_failure::not_writable;
    }
    constexpr int elevation_declined = 126; // as pkexec ends when its question is dismissed
    QEventLoop waiting;
    std::optional<program_result> result;
    run_elevated(agent, {QString::number(kind)}, &waiting, [&](const program_result &end) {
        result = end;
        waiting.quit();
    });
    if (!result)
        waiting.exec();
    if (result && result->exit_code == elevation_declined)
        return std::nullopt;
    if (!result || !result->finished || result->exit_code < 0)
        return update_failure::not_started;
    if (!result->output.isEmpty())
        write_log(QString::fromUtf8(result->output).trimmed());
    return update_failure(result->exit_code);
}
