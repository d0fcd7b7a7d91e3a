#include "persistence/settings.h"

#include "foundation/log.h"

#include <QFileInfo>
#include <QSaveFile>

QByteArray settings_file::bytes(const QString &key) const
{
    return QFile::exists(m_ini.fileName()) ? m_ini.value(key).toByteArray() : QByteArray();
}

void settings_file::set_bytes(const QString &key, const QByteArray &bytes)
{
    m_ini.setValue(key, bytes);
    m_changed = true;
}

bool settings_file::save()
{
    if (!std::exchange(m_changed, false))
        return true;
    const QFileInfo file(m_ini.fileName());
    if (file.isFile() && !file.permission(QFile::WriteOwner))
        QFile::setPermissions(file.filePath(), file.permissions() | QFile::WriteOwner | QFile::WriteUser);
    m_ini.sync();
    if (m_ini.status() == QSettings::NoError)
        return true;
    write_log("can not write the settings file: " + m_ini.fileName());
    return false;
}

bool load_file(const QString &path, QByteArray &bytes)
{
    QFile file(path);
    if (!file.exists()) {
        write_log(path + " not exist");
        return false;
    }
    if (!file.open(QIODevice::ReadOnly)) {
        write_log("can not open the file: " + path);
        return false;
    }
    bytes = file.readAll();
    return file.error() == QFile::NoError;
}

bool save_file(const QString &path, const QByteArray &bytes)
{
    QSaveFile file(path);
    if (!file.open(QIODevice::WriteOnly)) {
        write_log("can not open the file: " + path);
        return false;
    }
    file.write(bytes);
    if (file.commit())
        return true;
    write_log("can not write the file: " + path);
    return false;
}
