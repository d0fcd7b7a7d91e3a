#include "platform/installed_programs.h"
#include "platform/processes.h"

#include <QDirIterator>
#include <QIcon>
#include <QProcess>
#include <QRegularExpression>
#include <QStandardPaths>

#include <functional>

struct menu_entry {
    QString name;
    QString command;
    QString icon;
};

static menu_entry read_entry(const QString &path)
{
    menu_entry entry;
    QFile file(path);
    if (!file.open(QFile::ReadOnly))
        return entry;
    bool is_main_group = false;
    for (const QByteArray &line : file.readAll().split('\n')) {
        if (line.startsWith('['))
            is_main_group = line.trimmed() == "[Desktop Entry]";
        const int equals = line.indexOf('=');
        if (!is_main_group || equals < 0)
            continue;
        const QByteArray key = line.left(equals).trimmed();
        const QString value = QString::fromUtf8(line.mid(equals + 1).trimmed());
        if (key == "Name")
            entry.name = value;
        else if (key == "Exec")
            entry.command = value;
        else if (key == "Icon")
            entry.icon = value;
    }
    return entry;
}

static QString program_of(const menu_entry &entry)
{
    const QString program = QProcess::splitCommand(entry.command).value(0);
    return program.startsWith('/') || program.isEmpty() ? program : QStandardPaths::findExecutable(program);
}

static std::optional<menu_entry> find_entry(const std::function<bool(const menu_entry &)> &fits)
{
    for (const QString &folder : QStandardPaths::standardLocations(QStandardPaths::ApplicationsLocation)) {
        QDirIterator files(folder, {"*.desktop"}, QDir::Files, QDirIterator::Subdirectories);
        while (files.hasNext()) {
            menu_entry entry = read_entry(files.next());
            if (fits(entry))
                return entry;
        }
    }
    return {};
}

std::optional<installed_program> find_installed_program(const QString &name)
{
    const auto entry = find_entry([&](const menu_entry &entry) {
        return !name.isEmpty() && entry.name.compare(name, Qt::CaseInsensitive) == 0;
    });
    if (!entry)
        return {};
    return installed_program{entry->name, program_of(*entry)};
}

bool start_menu_entry(const QString &desktop_file)
{
    static const QRegularExpression place_for_files("%[a-zA-Z]");
    return start_command_line(read_entry(desktop_file).command.remove(place_for_files));
}

QIcon get_menu_icon(const QString &path)
{
    const QString file = QFileInfo(path).canonicalFilePath();
    const auto entry = find_entry([&](const menu_entry &entry) {
        // comparing the names first spares a search for each program
        return !file.isEmpty() && entry.command.contains(QFileInfo(path).fileName())
            && QFileInfo(program_of(entry)).canonicalFilePath() == file;
    });
    if (!entry)
        return {};
    return entry->icon.startsWith('/') ? QIcon(entry->icon) : QIcon::fromTheme(entry->icon);
}
