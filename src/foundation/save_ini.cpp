#include "foundation/save_ini.h"

#include "foundation/ini_file.h"
#include "foundation/kept_file.h"

#include <QFile>

// Each key has its line, and the last one its end.
static bool is_whole(const QString &path, int keys)
{
    QFile file(path);
    if (!file.open(QFile::ReadOnly))
        return keys == 0 && !file.exists(); // there was nothing to save
    const QByteArray content = file.readAll();
    int end = 0;
    for (int start = 0; (end = content.indexOf('\n', start)) >= 0; start = end + 1)
        keys -= end > start && content[start] != '[';
    return keys == 0 && (content.isEmpty() || content.endsWith('\n'));
}

QString save_ini(const QString &path, const QMap<QString, QVariant> &changes)
{
    const std::unique_ptr<QSettings> ini = open_ini(path);
    kept_file old(path);
    for (auto change = changes.begin(); change != changes.end(); ++change)
        change->isValid() ? ini->setValue(change.key(), *change) : ini->remove(change.key());
    ini->sync();
    if (ini->status() != QSettings::NoError)
        return qt_error_string(ini->status() == QSettings::AccessError ? EACCES : EIO);
    if (old.is_replaced() && !is_whole(path, ini->allKeys().size()))
        return qt_error_string(ENOSPC);
    old.let_go();
    return {};
}

QString get_user_notes(const QString &name)
{
    return QSettings("Vexlor", name).fileName();
}
