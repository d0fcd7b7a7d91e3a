#pragma once

#include "persistence/stream.h"

#include <QSettings>

// Typed values in INI files: each key holds the bytes that write_all() gives its value. Programs share
// these files, so a value is read with the type it was written with.

// One INI file, opened once for several values. What was written reaches the disk with the object's end.
class settings_file
{
public:
    explicit settings_file(const QString &path)
        : m_ini(path, QSettings::IniFormat)
    {
    }
    ~settings_file() { save(); }

    // False when there is no such value; then the variable stays as it was.
    template <class T> bool read(const QString &key, T &value) const
    {
        const QByteArray stored = bytes(key);
        if (stored.isEmpty())
            return false;
        record_reader in(stored);
        get(in, value);
        return true;
    }

    template <class T> void write(const QString &key, const T &value) { set_bytes(key, write_all(value)); }

    QByteArray bytes(const QString &key) const;
    void set_bytes(const QString &key, const QByteArray &bytes);

    bool save(); // false, with a line in the log, when the file could not be written

private:
    QSettings m_ini;
    bool m_changed = false;
};

template <class T> bool read_setting(const QString &path, const QString &key, T &value)
{
    return settings_file(path).read(key, value);
}

template <class T> void write_setting(const QString &path, const QString &key, const T &value)
{
    settings_file(path).write(key, value);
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
}

template <class T> void write_data_file(const QString &path, const T &value)
{
    save_file(path, write_all(value));
}

// Where the programs leave requests for the elevated agent: plain QSettings values in a folder that only
// the user can enter.
QString get_public_ini_path();
