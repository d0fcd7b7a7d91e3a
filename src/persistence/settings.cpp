#include "persistence/settings.h"

#include "foundation/log.h"

#include <QCoreApplication>
#include <QFileInfo>
#include <QSaveFile>
#include <QThreadPool>

namespace
{
// Writes in the order of the calls.
class background_writer
{
public:
    background_writer()
    {
        m_thread.setMaxThreadCount(1);
        qAddPostRoutine([] { instance().finish(); });
    }

    static background_writer &instance()
    {
        static background_writer writer;
        return writer;
    }

    void run(const std::function<void()> &write) { m_thread.start(write); }
    void finish() { m_thread.waitForDone(); }

private:
    QThreadPool m_thread;
};

bool save_changes(const QString &path, const QMap<QString, QVariant> &changes)
{
    const QFileInfo file(path);
    if (file.isFile() && !file.permission(QFile::WriteOwner))
        QFile::setPermissions(path, file.permissions() | QFile::WriteOwner | QFile::WriteUser);

    QSettings ini(path, QSettings::IniFormat);
    for (auto change = changes.begin(); change != changes.end(); ++change)
        ini.setValue(change.key(), change.value());
    ini.sync();
    if (ini.status() == QSettings::NoError)
        return true;
    write_log("can not write the settings file: " + path);
    return false;
}
} // namespace

QVariant settings_file::plain_value(const QString &key, const QVariant &if_missing) const
{
    if (!m_ini) {
        background_writer::instance().finish();
        if (!QFile::exists(m_path))
            return if_missing;
        m_ini = std::make_unique<QSettings>(m_path, QSettings::IniFormat);
    }
    return m_ini->value(key, if_missing);
}

bool settings_file::save()
{
    if (m_changes.isEmpty())
        return true;
    background_writer::instance().finish();
    return save_changes(m_path, std::exchange(m_changes, {}));
}

void settings_file::save_later()
{
    background_writer::instance().run(
        [path = m_path, changes = std::exchange(m_changes, {})] { save_changes(path, changes); });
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
