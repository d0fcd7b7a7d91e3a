#include "platform/processes.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QProcess>
#include <QStandardPaths>
#include <QTimer>

#include <filesystem>
#include <memory>

#include <csignal>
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

static QVector<qint64> find_processes(const QString &name)
{
    const QString native = native_file_name(name);
    QVector<qint64> found;
    for (const QString &entry : QDir("/proc").entryList(QDir::Dirs)) {
        const qint64 pid = entry.toLongLong();
        struct stat about = {};
        if (pid <= 0 || stat(("/proc/" + entry).toLatin1(), &about) != 0 || about.st_uid != geteuid())
            continue;
        const QString program = QFileInfo(program_of_process(pid)).fileName();
        if (!program.isEmpty() && (program == native || program == name))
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

// What the suite sets for itself is not for the programs that it starts.
static QProcessEnvironment environment_for_others()
{
    QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
    environment.remove("QT_SCREEN_SCALE_FACTORS");
    return environment;
}

bool start_detached(const QString &program, const QStringList &arguments, const QString &folder)
{
    QProcess process;
    process.setProgram(program);
    process.setArguments(arguments);
    process.setWorkingDirectory(folder);
    process.setProcessEnvironment(environment_for_others());
    return process.startDetached();
}

bool start_command_line(const QString &command_line)
{
    QStringList parts = QProcess::splitCommand(command_line);
    if (parts.isEmpty())
        return false;
    const QString program = parts.takeFirst();
    return start_detached(program, parts);
}

static program_result result_of(QProcess &process, bool finished)
{
    program_result result;
    result.started = process.error() != QProcess::FailedToStart;
    result.finished = result.started && finished;
    result.exit_code =
        result.finished && process.exitStatus() == QProcess::NormalExit ? process.exitCode() : -1;
    result.output = process.readAllStandardOutput();
    result.errors = process.readAllStandardError();
    return result;
}

program_result run_program(const QString &program, const QStringList &arguments, int limit_ms)
{
    QProcess process;
    process.setProcessEnvironment(environment_for_others());
    process.start(program, arguments);
    const bool finished = process.waitForFinished(limit_ms);
    program_result result = result_of(process, finished);
    if (process.state() != QProcess::NotRunning) {
        process.kill();
        process.waitForFinished();
    }
    return result;
}

void run_program(const QString &program, const QStringList &arguments, int limit_ms, QObject *context,
    std::function<void(program_result)> on_end)
{
    auto *process = new QProcess(context);
    auto *limit = new QTimer(process);
    auto end = [process, limit, on_end](bool finished) {
        limit->stop();
        process->disconnect();
        const program_result result = result_of(*process, finished);
        if (process->state() == QProcess::NotRunning) {
            process->deleteLater();
        } else {
            QObject::connect(process, qOverload<int, QProcess::ExitStatus>(&QProcess::finished), process,
                &QObject::deleteLater);
            process->kill();
        }
        on_end(result);
    };
    QObject::connect(
        process, qOverload<int, QProcess::ExitStatus>(&QProcess::finished), context, [end] { end(true); });
    QObject::connect(process, &QProcess::errorOccurred, context, [end](QProcess::ProcessError error) {
        if (error == QProcess::FailedToStart)
            end(false);
    });
    QObject::connect(limit, &QTimer::timeout, context, [end] { end(false); });
    process->setProcessEnvironment(environment_for_others());
    if (limit_ms >= 0)
        limit->start(limit_ms);
    process->start(program, arguments);
}

void run_elevated(const QString &program, const QStringList &arguments, QObject *context,
    std::function<void(program_result)> on_end)
{
    if (is_process_elevated())
        return run_program(program, arguments, -1, context, std::move(on_end));

    run_program("pkexec", QStringList(program) + arguments, -1, context, [on_end](program_result result) {
        if (result.exit_code == 126 || result.exit_code == 127) // declined, or not allowed at all
            result.started = result.finished = false;
        on_end(result);
    });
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
