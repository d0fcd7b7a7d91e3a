#include "defaults.h"

#include "persistence/macro_files.h"

#include <QRegularExpression>

namespace
{
using key = macro_key_info_t;

constexpr quint32 held = 35; // ms
constexpr quint32 between = 50;

void append_keys(QVector<key> &keys, const QString &together)
{
    if (together.startsWith('~')) {
        keys.last().delay = together.mid(1).toUInt();
        return;
    }
    const QStringList names = together.split('+');
    for (const QString &name : names)
        keys.append({usage_of(name), key::press, 0, held});
    for (int i = names.size() - 1; i >= 0; --i)
        keys.append({usage_of(names[i]), key::release, 0, i > 0 ? 0 : between});
}
} // namespace

void write_macro_list(const QString &text, const QString &folder)
{
    QByteArray lines;
    load_file(text, lines);
    const QRegularExpression blanks("  +");
    QVector<macro_group_t> groups;
    for (const QString &line : QString::fromUtf8(lines).split('\n', Qt::SkipEmptyParts)) {
        if (line.startsWith('#'))
            continue;
        if (line.startsWith('[')) {
            groups.append({line.mid(1, line.size() - 2), {}});
            continue;
        }
        macro_record_t macro;
        macro.set_name(line.section(blanks, 0, 0));
        for (const QString &together : line.section(blanks, 1).split(' ', Qt::SkipEmptyParts))
            append_keys(macro.keys, together);
        groups.last().macros.append(macro);
    }
    save_macro_dat(folder + "macro_list.dat", groups);
}
