#include "platform/processes.h"

#include <QProcess>
#include <QStandardPaths>
#include <QTimer>

#include <thread>
#include <vector>

#include <csignal>
#include <spawn.h>
#include <sys/wait.h>

static QMap<QString, QString> desktop_variables; // those that have another value here; null: not set

void set_own_variable(const char *name, const QByteArray &value)
{
    if (!desktop_variables.contains(name))
        desktop_variables[name] = qEnvironmentVariable(name);
    qputenv(name, value);
}

static QProcessEnvironment environment_for_others()
{
    QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
    for (auto variable = desktop_variables.cbegin(); variable != desktop_variables.cend(); ++variable) {
        if (variable->isNull())
            environment.remove(variable.key());
        else
            environment.insert(variable.key(), *variable);
    }
    return environment;
}

static std::vector<QByteArray> to_local(const QStringList &texts)
{
    std::vector<QByteArray> local;
    for (const QString &text : texts)
        local.push_back(text.toLocal8Bit());
    return local;
}

static std::vector<char *> pointers_to(std::vector<QByteArray> &texts)
{
    std::vector<char *> pointers;
    for (QByteArray &text : texts)
        pointers.push_back(text.data());
    pointers.push_back(nullptr);
    return pointers;
}

// QProcess would first make a copy of this program, and the main thread would stand still meanwhile.
bool start_detached(const QString &program, const QStringList &arguments, const QString &folder)
{
    posix_spawnattr_t attributes;
    posix_spawnattr_init(&attributes);
    posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSID | POSIX_SPAWN_SETSIGDEF);
    sigset_t ignored;
    sigemptyset(&ignored);
    sigaddset(&ignored, SIGPIPE); // Qt programs ignore it
    posix_spawnattr_setsigdefault(&attributes, &ignored);
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    if (!folder.isEmpty())
        posix_spawn_file_actions_addchdir_np(&actions, folder.toLocal8Bit());

    std::vector<QByteArray> words = to_local(QStringList(program) + arguments);
    std::vector<QByteArray> variables = to_local(environment_for_others().toStringList());
    pid_t pid = 0;
    const int error = posix_spawnp(
        &pid, words[0], &actions, &attributes, pointers_to(words).data(), pointers_to(variables).data());
    posix_spawn_file_actions_destroy(&actions);
    posix_spawnattr_destroy(&attributes);
    if (error == 0)
        std::thread([pid] { waitpid(pid, nullptr, 0); }).detach(); // the system wants someone to note its end
    return error == 0;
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

bool can_run_elevated()
{
    return is_process_elevated() || !QStandardPaths::findExecutable("pkexec").isEmpty();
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
