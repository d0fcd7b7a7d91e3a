#include "persistence/macro_files.h"

#include "foundation/product_registry.h"

#include <QDir>
#include <QRegularExpression>

static QString free_file_name(QString name, const QStringList &taken)
{
    name.remove(QRegularExpression(R"([/\\:*?"<>|])"));
    QString file = name + ".dat";
    for (int i = 2; taken.contains(file); ++i)
        file = QString("%1 (%2).dat").arg(name).arg(i);
    return file;
}

void write_preset_macros(const QVector<macro_group_t> &groups)
{
    QDir folder(global_func_c::get_preset_macro_path());
    folder.mkpath(".");
    QStringList written;
    for (const macro_group_t &group : groups) {
        written.append(free_file_name(group.name, written));
        save_macro_dat(folder.filePath(written.last()), {group});
    }
    for (const QString &file : folder.entryList(QDir::Files | QDir::Hidden))
        if (!written.contains(file))
            folder.remove(file);
}
