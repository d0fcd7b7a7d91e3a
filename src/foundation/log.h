#pragma once

#include <QFile>
#include <QMutex>
#include <QObject>

// A series of text files in a folder of its own. An entry is a time stamp, the text and an empty line.
// A file that has grown past the size limit is followed by a new one; the oldest files are deleted.
class CLog : public QObject
{
public:
    // Opens the series in base_path + "log/" + name + "/"; entries written earlier are dropped.
    void init_log(const QString &base_path, const QString &name);
    void write_log(const QString &text, bool echo); // from any thread; echo: to the debug output as well

    void set_max_file_size(qint64 bytes) { m_max_file_size = bytes; }
    void set_max_file_count(int count) { m_max_file_count = count; }
    void remove_old_files(); // runs once a minute by itself; never deletes the open file

protected:
    void timerEvent(QTimerEvent *) override { remove_old_files(); }

private:
    QStringList list_files() const;
    void open_log_file();
    void create_file();
    bool open(const QString &name);

    QMutex m_mutex;
    QFile m_file;
    QString m_folder;
    qint64 m_max_file_size = 2000000;
    int m_max_file_count = 5;
};

// The log of this program or module.
CLog &process_log();
void write_log(const QString &text, bool echo = true);
