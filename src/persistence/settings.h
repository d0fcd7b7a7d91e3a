#pragma once

#include "foundation/ini_file.h"
#include "persistence/stream.h"

#include <functional>

// Typed values in INI files: each key holds the bytes that write_all() gives its value. Programs share
// these files, so a value is read with the type it was written with.

// Saving a large file takes longer than a main thread may pause. This leaves it to a thread of its own, in
// the order of the calls. Whoever then reads a file through this header finds the new content; other
// programs and modules find it a moment later.
void save_later(const std::function<void()> &save);
void after_savings(const std::function<void()> &act); // there, once the values that wait now are saved
void wait_for_savings(); // for programs that end: also tries again what could not be saved

// Hears of every saving, on the thread that did it; the failure is the system's reason, or empty.
using save_observer = std::function<void(const QString &path, const QString &failure)>;
void observe_savings(const save_observer &observer); // once, before anything is saved

// One INI file, opened once for several values. What was written reaches the disk all together: with the
// object's end, or earlier. What cannot be saved then is tried again every ten seconds, and when the program
// ends.
class settings_file
{
public:
    explicit settings_file(const QString &path)
        : m_path(path)
    {
    }
    ~settings_file();

    // False when there is no such value; then the variable stays as it was.
    template <class T> bool read(const QString &key, T &value) const
    {
        const QByteArray bytes = plain_value(key).toByteArray();
        if (bytes.isEmpty())
            return false;
        record_reader in(bytes);
        get(in, value);
        if (!in.good())
            keep_aside(bytes);
        return true;
    }

    // For a value of this file that cannot be read, or not all of it, and may be saved over.
    void keep_aside(const QByteArray &value) const { ::keep_aside(m_path, value); }

    template <class T> void write(const QString &key, const T &value)
    {
        set_plain_value(key, write_all(value));
    }

    // A few values stand there in QSettings' own form. An invalid one removes the key.
    QVariant plain_value(const QString &key, const QVariant &if_missing = {}) const;
    void set_plain_value(const QString &key, const QVariant &value) { m_changes[key] = value; }

    // False, with a line in the log, when the file cannot be written. Then the caller decides what follows.
    bool save();

    void save_later();

private:
    QString m_path;
    mutable std::unique_ptr<QSettings> m_ini; // once something was read
    mutable QMap<QString, QVariant> m_unsaved; // newer values that had found no room by then
    QMap<QString, QVariant> m_changes;
};

template <class T> bool read_setting(const QString &path, const QString &key, T &value)
{
    return settings_file(path).read(key, value);
}

template <class T> void write_setting(const QString &path, const QString &key, const T &value)
{
    settings_file(path).write(key, value);
}

template <class T> void write_setting_later(const QString &path, const QString &key, const T &value)
{
    settings_file file(path);
    file.write(key, value);
    file.save_later();
}

// Whole files. Saving replaces the file in one step, so a failure leaves the old one. Both log failures.
bool load_file(const QString &path, QByteArray &bytes);
bool save_file(const QString &path, const QByteArray &bytes);

// A file that holds one value.
template <class T> void read_data_file(const QString &path, T &value)
{
    QByteArray bytes;
    if (!load_file(path, bytes))
        return;
    record_reader in(bytes);
    get(in, value);
    if (!in.good())
        keep_aside(path);
}

template <class T> void write_data_file(const QString &path, const T &value)
{
    save_file(path, write_all(value));
}

// A file of first values that is delivered with the suite, such as "ostra/OSTRA".
QString get_default_file(const QString &name);

// Where the programs leave requests for the elevated agent: plain QSettings values in a folder that only
// the user can enter.
QString get_public_ini_path();
