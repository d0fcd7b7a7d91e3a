#include "platform/processes.h"

#include <QFile>
#include <QFileInfo>
#include <QHash>

#include <filesystem>

#include <csignal>
#include <malloc.h>
#include <sys/prctl.h>
#include <sys/socket.h>
#include <sys/stat.h>
#include <unistd.h>

QString native_file_name(const QString &known_name)
{
    static const QHash<QString, QString> other_names = {{"obs64.exe", "obs"}, {"Discord.exe", "Discord"}};

    const QFileInfo file(QString(known_name).replace('\\', '/'));
    QString name = other_names.value(file.fileName());
    if (name.isEmpty()) {
        const QString ending = file.suffix().toLower();
        name = ending == "exe" ? file.completeBaseName()
            : ending == "dll"  ? "lib" + file.completeBaseName() + ".so"
                               : file.fileName();
    }
    const QString folder = file.path();
    return folder == "." ? name : folder == "/" ? folder + name : folder + "/" + name;
}

QString program_of_process(qint64 pid)
{
    const std::string folder = "/proc/" + std::to_string(pid);
    std::error_code error;
    QString path = QString::fromStdString(std::filesystem::read_symlink(folder + "/exe", error).string());
    if (path.endsWith(" (deleted)")) // replaced by an upgrade while it runs
        path.chop(10);

    // Windows programs run inside a loader; the user knows them by their own names.
    if (QFileInfo(path).fileName().startsWith("wine")) {
        QFile file(QString::fromStdString(folder + "/cmdline"));
        if (file.open(QFile::ReadOnly)) {
            const QString first = QString::fromUtf8(file.readAll().split('\0').first());
            if (first.endsWith(".exe", Qt::CaseInsensitive))
                return QString(first).replace('\\', '/');
        }
    }
    return path;
}

// A second desktop of the same user has programs of its own. Some packages get a folder below the desktop's.
static bool is_on_this_desktop(qint64 pid)
{
    QByteArray folder;
    QFile file(QString("/proc/%1/environ").arg(pid));
    if (file.open(QFile::ReadOnly))
        for (const QByteArray &variable : file.readAll().split('\0'))
            if (variable.startsWith("XDG_RUNTIME_DIR="))
                folder = variable.mid(16);
    return folder.startsWith(qgetenv("XDG_RUNTIME_DIR"));
}

static QVector<qint64> find_processes(const QString &name)
{
    const QString native = native_file_name(name);
    QVector<qint64> found;
    std::error_code error;
    for (const auto &entry : std::filesystem::directory_iterator("/proc", error)) {
        const qint64 pid = atoll(entry.path().filename().c_str());
        struct stat about = {};
        if (pid <= 0 || stat(entry.path().c_str(), &about) != 0 || about.st_uid != geteuid())
            continue;
        const QString path = program_of_process(pid);
        const QString program = path.mid(path.lastIndexOf('/') + 1);
        if (!program.isEmpty() && (program == native || program == name) && is_on_this_desktop(pid))
            found.append(pid);
    }
    return found;
}

bool is_process_running(const QString &name)
{
    return !find_processes(name).isEmpty();
}

QVector<qint64> find_other_processes(const QString &name)
{
    QVector<qint64> found = find_processes(name);
    found.removeOne(getpid());
    return found;
}

void end_with_parent()
{
    prctl(PR_SET_PDEATHSIG, SIGTERM);
}

void give_back_large_blocks()
{
    mallopt(M_MMAP_THRESHOLD, 128 * 1024); // once set, it no longer grows
}

void end_process(qint64 pid, bool forced)
{
    if (pid > 0 && pid != getpid())
        kill(pid_t(pid), forced ? SIGKILL : SIGTERM);
}

bool is_own_program(qintptr socket)
{
    ucred peer = {};
    socklen_t size = sizeof peer;
    return getsockopt(int(socket), SOL_SOCKET, SO_PEERCRED, &peer, &size) == 0
        && (peer.uid == geteuid() || peer.uid == 0);
}

bool is_process_elevated()
{
    return geteuid() == 0;
}

bool is_wow64()
{
    return QSysInfo::currentCpuArchitecture().contains("64");
}

QDateTime get_boot_time()
{
    QFile file("/proc/stat");
    if (file.open(QFile::ReadOnly))
        for (const QByteArray &line : file.readAll().split('\n'))
            if (line.startsWith("btime "))
                return QDateTime::fromSecsSinceEpoch(line.mid(6).toLongLong());
    return {};
}
