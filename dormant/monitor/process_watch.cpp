#include "dormant/monitor/process_watch.h"

#include "foundation/log.h"

#include <QProcess>

void read_detect_start_process_output(QProcess &watch)
{
    const QString text = QString::fromLocal8Bit(watch.readAllStandardOutput());
    write_log("read_detect_start_process_output " + text);
    if (text.contains("start a process"))
        write_log("detect a process start");
}
