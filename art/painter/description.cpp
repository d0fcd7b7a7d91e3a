#include "description.h"

#include <QFile>
#include <QRegularExpression>

static QStringList lines_of(const QString &file)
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

void descriptions::read_names(const QString &file, QMap<QString, QString> &names) const
{
    for (const QString &line : lines_of(file))
        names[line.section(' ', 0, 0)] = line.section(' ', 1).simplified();
}

QVector<picture> descriptions::read_pictures(const QString &file) const
{
    static const QRegularExpression columns("^(.+?\\.\\w+)\\s+(\\d+)x(\\d+)(?:x(\\d+))?\\s+(.+)$");
    QVector<picture> all;
    QStringList folders;
    for (const QString &line : lines_of(file)) {
        if (line.startsWith('[')) {
            folders = line.mid(1, line.indexOf(']') - 1).split(' ', Qt::SkipEmptyParts);
            continue;
        }
        const auto column = columns.match(line);
        if (!column.hasMatch())
            qFatal("%s: not a picture: %s", qPrintable(file), qPrintable(line));
        picture row;
        row.size = {column.captured(2).toInt(), column.captured(3).toInt()};
        row.frames = qMax(1, column.captured(4).toInt());
        row.look = column.captured(5).split(' ', Qt::SkipEmptyParts);
        for (const QString &folder : folders) {
            row.path = folder + '/';
            expand(row, column.captured(1), {}, all);
        }
    }
    return all;
}

// Walks through a name: plain text goes to the path, each pair of braces forks into its alternatives.
void descriptions::expand(
    const picture &row, const QString &rest, const QStringList &chosen, QVector<picture> &all) const
{
    const int open = rest.indexOf('{');
    const int close = rest.indexOf('}');
    picture next = row;
    next.path += rest.left(open);
    if (open < 0) {
        for (QString &word : next.look)
            for (int i = chosen.size(); i > 0; --i)
                word.replace(QString("$%1").arg(i), chosen[i - 1]);
        all << next;
        return;
    }
    const QString before = next.path;
    for (const QString &text : alternatives(rest.mid(open + 1, close - open - 1))) {
        next.path = before + text;
        expand(next, rest.mid(close + 1), chosen + QStringList(text), all);
    }
}

QStringList descriptions::alternatives(const QString &braces) const
{
    static const QRegularExpression range("^(products )?(\\d+)(?:\\.\\.|-)(\\d+)$");
    const auto found = range.match(braces);
    if (!found.hasMatch())
        return braces.split(',');
    QStringList all;
    const int digits = found.captured(2).startsWith('0') ? found.captured(2).size() : 1;
    for (int i = found.captured(2).toInt(); i <= found.captured(3).toInt(); ++i) {
        if (found.captured(1).isEmpty())
            all << QString("%1").arg(i, digits, 10, QChar('0'));
        else if (aliases.contains(i))
            all << aliases[i];
    }
    return all;
}
