#pragma once

#include <QStringList>

inline const QString gui_program = "Vexlor_Plexa.exe";
inline const QString monitor_program = "Vexlor_Plexa_Monitor.exe";
inline const QString recovery_tool = "Vexlor_Recover_Tool.exe";

// Both first wait for whoever writes firmware: his device would not start any more.

// Ends the suite's other programs. False, with a line in the log, at the first that stays.
bool stop_suite_processes(const QStringList &further_programs = {});

// Asks the monitor to end, and returns when it has left or the time is up. False when it is still there.
bool dismiss_monitor(int limit_ms);
