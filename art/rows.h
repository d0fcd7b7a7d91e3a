#pragma once

#include <QStringList>

#include <functional>

// The lists that pictures and sounds are made from have one row for each file, or for many: {a,b,c} and
// {0..9} stand for several texts, and $1 in the words behind the name for the first of them.
struct row_t {
    QString name;
    QStringList words;
};

// The lines of a list, without comments (#) and empty ones.
QStringList read_lines(const QString &file);

// "special" may answer for braces with a meaning of their own.
QVector<row_t> expand_row(const row_t &row, const std::function<QStringList(const QString &)> &special = {});
