#pragma once

#include <QStringList>

// The names that users give to macros and to their groups.
struct naming {
    const char *unnamed; // %1: the first free number
    int most_characters;
    int most_bytes; // in UTF-8
    int kept_characters; // of a name with more bytes
};
constexpr naming group_naming = {"My Macros %1", 40, 41, 13};
constexpr naming macro_naming = {"My Macro %1", 32, 32, 10};

QString shorten_name(const QString &typed, const naming &rules);

// What becomes of a typed name: it is shortened, gets "[1]" when it is taken, and is made up when empty.
QString settle_name(const QString &typed, const QStringList &taken, const naming &rules);
