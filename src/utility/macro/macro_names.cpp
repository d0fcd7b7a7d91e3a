#include "utility/macro/macro_names.h"

#include "persistence/macro_sync.h"

QString shorten_name(const QString &typed, const naming &rules)
{
    if (typed.toUtf8().size() <= rules.most_bytes)
        return typed;
    const bool splits_character = typed[rules.kept_characters].isLowSurrogate();
    return typed.left(rules.kept_characters - splits_character);
}

QString settle_name(const QString &typed, const QStringList &taken, const naming &rules)
{
    if (!typed.isEmpty())
        return find_free_name(shorten_name(typed, rules), taken, rules.most_characters);
    for (int number = 1;; ++number)
        if (const QString name = QString(rules.unnamed).arg(number, 3, 10, QChar('0')); !taken.contains(name))
            return name;
}
