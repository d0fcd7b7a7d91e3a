#pragma once

#include <QDateTime>
#include <QStringList>
#include <QVector>

#include <functional>
#include <optional>

class QIcon;
class QObject;

// Programs: the suite's own and those of the user. Programs and modules are known all over the suite by the
// names that profiles and products store ("Vexlor_Plexa.exe", "data/keydeck/keydeck.dll"). Every function
// here takes such a name as well as a native one.

QString native_file_name(const QString &stored_name); // "Vexlor_Plexa", "data/keydeck/libkeydeck.so"

// Running programs. Only those of the own user count, by the whole file name with its letter case.
bool is_process_running(const QString &name);
QVector<qint64> find_processes(const QString &name); // never the calling process itself
void end_process(qint64 pid, bool forced);

// The program that the user works in.
struct foreground_program {
    QString path; // empty when unknown
    bool is_desktop = false; // no window at all has the focus, or the desktop itself
};
foreground_program get_foreground_program();
QString get_foreground_process_path();
QStringList get_programs_with_windows(); // full paths in window order, each once

// Starting. A program without a folder is looked for in the application folder, then on the search path.
// There is no shell in between: arguments arrive as they are.
bool start_detached(const QString &program, const QStringList &arguments = {}, const QString &folder = {});
bool start_command_line(const QString &command_line); // the program and its arguments, quoted where needed

struct program_result {
    bool started = false;
    bool finished = false; // false: the time was up and the program was ended
    int exit_code = -1;
    QByteArray output;
    QByteArray errors;
};
program_result run_program(const QString &program, const QStringList &arguments, int limit_ms); // blocks
void run_program(const QString &program, const QStringList &arguments, int limit_ms, QObject *context,
    std::function<void(program_result)> on_end); // for the main thread

// Runs one of the suite's programs with the administrator's rights, after the system has asked the user.
// "started" is false when the user declined.
void run_elevated(const QString &program, const QStringList &arguments, QObject *context,
    std::function<void(program_result)> on_end);

// Programs that are installed on this computer, by their name in the desktop's menu, whatever the letter
// case.
struct installed_program {
    QString name;
    QString path;
};
std::optional<installed_program> find_installed_program(const QString &name);
QIcon get_program_icon(const QString &path); // the picture from the menu, else the file's; may be empty

bool is_process_elevated();
bool is_wow64(); // asked for "is this a 64-bit system": what needs one is offered
QDateTime get_boot_time();
