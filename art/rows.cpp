#include "rows.h"

#include <QFile>
#include <QRegularExpression>

QStringList read_lines(const QString &file)
{
    QFile source(file);
    if (!source.open(QIODevice::ReadOnly))
        qFatal("%s cannot be read", qPrintable(file));
    QStringList lines;
    for (const QString &line : QString::fromUtf8(source.readAll()).split('\n'))
        if (const QString text = line.trimmed(); !text.isEmpty() && !text.startsWith('#'))
            lines << text;
    return lines;
}

// {a,b}, {0..9}, {01..32} with leading zeros, {200..1000..200} in steps
static QStringList alternatives(const QString &braces)
{
    const QStringList range = braces.split("..");
    if (range.size() < 2)
        return braces.split(',');
    const int digits = range[0].startsWith('0') ? range[0].size() : 1;
    QStringList all;
    for (int i = range[0].toInt(); i <= range[1].toInt(); i += qMax(1, range.value(2).toInt()))
        all << QString("%1").arg(i, digits, 10, QChar('0'));
    return all;
}

QVector<row_t> expand_row(const row_t &row, const std::function<QStringList(const QString &)> &special)
{
    QVector<row_t> rows = {row};
    for (int number = 1; rows.value(0).name.contains('{'); ++number) {
        QVector<row_t> next;
        for (const row_t &one : qAsConst(rows)) {
            const int open = one.name.indexOf('{'), close = one.name.indexOf('}');
            const QString braces = one.name.mid(open + 1, close - open - 1);
            QStringList texts = special ? special(braces) : QStringList();
            for (const QString &text : texts.isEmpty() ? alternatives(braces) : texts) {
                row_t chosen{one.name.left(open) + text + one.name.mid(close + 1), one.words};
                next << row_t{chosen.name, chosen.words.replaceInStrings(QString("$%1").arg(number), text)};
            }
        }
        rows = next;
    }
    return rows;
}
