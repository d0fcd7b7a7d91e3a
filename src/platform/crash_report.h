#pragma once

class QString;

// From now on a crash of this program leaves a report in the folder, "NAME_Dump_2026_12_26_08_30_00.txt": the
// signal, the time and the stack. Then the crash takes its course as it would without. The newest ten reports
// are kept. `addr2line -Cfe program 0x1234` gives the line of code for "program(+0x1234)".
void report_crashes(const QString &folder, const char *name);
