#pragma once

#include <QDateTime>
#include <QFile>
#include <QMutex>

QString make_time_stamp(const QDateTime &time); // 20240305_14:07:09:5, with 5 ms at its end

// A series of text files in a folder of its own. An entry is a time stamp, the text and an empty line.
// A file that has grown past the size limit is followed by a new one; the oldest files are deleted then.
class CLog
{
public:
    // Opens the series in base_path + "log/" + name + "/"; entries written earlier are dropped.
    void init_log(const QString &base_path, const QString &name);
    void write_log(const QString &text, bool echo); // from any thread; echo: to the debug output as well

    void set_max_file_size(qint64 bytes) { m_max_file_size = bytes; }
    void set_max_file_count(int count) { m_max_file_count = count; }

private:
    QStringList list_files() const; // oldest first
    bool open(const QString &name);
    void open_log_file();
    void create_file();
    void remove_old_files();

    QMutex m_mutex;
    QString m_folder;
    QFile m_file;
    qint64 m_max_file_size = 2000000;
    int m_max_file_count = 5;
};

// The log of this program or module.
CLog &process_log();
void write_log(const QString &text, bool echo = true);
