#pragma once

#include <QDir>

// The number behind a name in what the system tells about a process.
inline qint64 read_status(const QString &process, const QByteArray &name)
{
    QFile source("/proc/" + process + "/status");
    const QByteArray status = source.open(QFile::ReadOnly) ? source.readAll() : QByteArray();
    return QString(status.mid(status.indexOf('\n' + name) + 1)).simplified().section(' ', 1, 1).toLongLong();
}

// How often its threads have gone to sleep so far.
inline qint64 count_switches(qint64 process)
{
    const QString tasks = QString("%1/task/").arg(process);
    qint64 sum = 0;
    for (const QString &task : QDir("/proc/" + tasks).entryList(QDir::Dirs | QDir::NoDotAndDotDot))
        sum += read_status(tasks + task, "voluntary_ctxt_switches");
    return sum;
}
