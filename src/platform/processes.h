#pragma once

#include <QDateTime>
#include <QStringList>
#include <QVector>

#include <functional>

class QObject;

// Programs and modules are known all over the suite by the names that profiles, products and other programs
// use. Here they are called "Vexlor_Plexa" for "Vexlor_Plexa.exe", "data/libkeydeck.so" for
// "data/keydeck.dll".
QString native_file_name(const QString &known_name);

// Running programs on the user's desktop, by either name: the whole file name, with its letter case.
bool is_process_running(const QString &name);
QVector<qint64> find_other_processes(const QString &name); // all but the calling one
QString program_of_process(qint64 pid); // its path; empty when it has gone
void end_process(qint64 pid, bool forced);
void end_with_parent(); // the calling program is asked to end when the thread that started it has gone

// From now on large blocks go back to the system when the calling program frees them. By default each thread
// keeps them for its next ones, of which there may be none for days.
void give_back_large_blocks();

// Whether the program at the other end of a local socket runs for the own user, or for the administrator.
bool is_own_program(qintptr socket);

// The program that the user works in.
struct foreground_program {
    QString path; // empty when unknown
    bool is_desktop = false; // no window at all has the focus, or the desktop itself
};
foreground_program get_foreground_program();
QString get_foreground_process_path();
QStringList get_programs_with_windows(); // full paths in window order, each once

// Starting. A program is a path, or a name on the search path. There is no shell in between: arguments arrive
// as they are.
bool start_detached(const QString &program, const QStringList &arguments = {}, const QString &folder = {});
bool start_command_line(const QString &command_line); // the program and its arguments, quoted where needed

// Sets an environment variable for this program alone: those that it starts get the desktop's value.
void set_own_variable(const char *name, const QByteArray &value);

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

// Runs a program, given with its path, with the administrator's rights, after the system has asked the user.
// "started" is false when the user declined.
void run_elevated(const QString &program, const QStringList &arguments, QObject *context,
    std::function<void(program_result)> on_end);
bool can_run_elevated(); // false: the program that would ask the user is missing

bool is_process_elevated();
bool is_wow64(); // asked for "is this a 64-bit system": what needs one is offered
QDateTime get_boot_time();
