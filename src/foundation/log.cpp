#include "foundation/log.h"

#include "foundation/debug_output.h"

#include <QDateTime>
#include <QDebug>
#include <QDir>
#include <QScopedValueRollback>

static thread_local bool is_writing = false; // what the log writes itself does not come back to it

// Qt's own "z" is a fraction: it would write 610 ms as "61".
QString make_time_stamp(const QDateTime &time)
{
    return time.toString("yyyyMMdd_hh:mm:ss:") + QString::number(time.time().msec());
}

void CLog::init_log(const QString &base_path, const QString &name)
{
    const QMutexLocker lock(&m_mutex);
    m_folder = base_path + "log/" + name + "/";
    QDir().mkpath(m_folder);
    open_log_file();
    remove_old_files();
}

void CLog::write_log(const QString &text, bool echo)
{
    const QScopedValueRollback writing(is_writing, true);
    const QString stamp = make_time_stamp(QDateTime::currentDateTime());
    if (echo)
        qDebug().noquote() << stamp << text;

    const QMutexLocker lock(&m_mutex);
    if (!m_file.isOpen())
        return;
    m_file.write((stamp + "\n" + text + "\n\n").toUtf8());
    m_file.flush();
    if (m_file.size() > m_max_file_size) {
        create_file();
        remove_old_files();
    }
}

QStringList CLog::list_files() const
{
    return QDir(m_folder).entryList(QDir::Files, QDir::Name);
}

bool CLog::open(const QString &name)
{
    m_file.close();
    m_file.setFileName(m_folder + name);
    return m_file.open(QFile::Append);
}

// Goes on with the first file that has room left.
void CLog::open_log_file()
{
    for (const QString &name : list_files())
        if (open(name) && m_file.size() < m_max_file_size)
            return;
    create_file();
}

void CLog::create_file()
{
    open(QDateTime::currentDateTime().toString("yyyy_MM_dd_hh_mm_ss") + ".txt");
}

void CLog::remove_old_files()
{
    const QStringList files = list_files();
    for (const QString &name : files.mid(0, qMax(0, files.size() - m_max_file_count)))
        if (m_folder + name != m_file.fileName())
            QFile::remove(m_folder + name);
}

CLog &process_log()
{
    static CLog &log = *new CLog; // never destroyed: other objects write until the very end
    return log;
}

void write_log(const QString &text, bool echo)
{
    process_log().write_log(text, echo);
}

static QtMessageHandler to_terminal = nullptr;
static bool takes_all_output = false;

static void take_output(QtMsgType type, const QMessageLogContext &context, const QString &text)
{
    to_terminal(type, context, text);
    if (!is_writing && (takes_all_output || type != QtDebugMsg))
        write_log(text, false);
}

void log_output(bool all)
{
    takes_all_output = all;
    if (!to_terminal)
        to_terminal = qInstallMessageHandler(nullptr); // the one in use
    qInstallMessageHandler(take_output);
}
