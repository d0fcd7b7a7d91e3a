#include "description.h"

#include "rows.h"

#include <QFile>
#include <QRegularExpression>
#include <QXmlStreamReader>

picture picture::twin() const
{
    picture twin = *this;
    twin.path.insert(path.lastIndexOf('.'), "@2x");
    twin.scale = 2;
    return twin;
}

void descriptions::read_glyphs(const QString &file)
{
    for (const QString &line : read_lines(file))
        glyphs[line.section(' ', 0, 0)] = line.section(' ', 1).simplified();
}

// The list of products gives the kind, the marks follow it.
void descriptions::read_devices(const QString &marks, const QString &products)
{
    for (const QString &line : read_lines(marks))
        devices[line.section(' ', 0, 0)] = line.section(' ', 1).simplified();

    QFile file(products);
    if (!file.open(QIODevice::ReadOnly))
        qFatal("%s cannot be read", qPrintable(products));
    QXmlStreamReader xml(&file);
    while (!xml.atEnd()) {
        if (xml.readNext() != QXmlStreamReader::StartElement || !xml.attributes().hasAttribute("alias_name"))
            continue;
        const QString alias = xml.attributes().value("alias_name").toString();
        const QString kind = alias.endsWith("_DONGLE") ? "dongle"
            : alias.endsWith("_DOCK")                  ? "dock"
                                                       : xml.name().toString();
        m_aliases[xml.attributes().value("type").toInt()] = alias;
        devices[alias].prepend(kind + ' ');
    }
    if (xml.hasError())
        qFatal("%s: %s", qPrintable(products), qPrintable(xml.errorString()));
}

QVector<picture> descriptions::read_pictures(const QString &file) const
{
    constexpr int large = 40000;
    static const QRegularExpression columns("^(.+?\\.\\w+)\\s+(\\d+)x(\\d+)(?:x(\\d+))?(?:@(\\d))?\\s+(.+)$");
    QVector<picture> all;
    QStringList folders;
    for (const QString &line : read_lines(file)) {
        if (line.startsWith('[')) {
            folders = line.mid(1, line.indexOf(']') - 1).split(' ', Qt::SkipEmptyParts);
            continue;
        }
        const auto column = columns.match(line);
        if (!column.hasMatch())
            qFatal("%s: not a picture: %s", qPrintable(file), qPrintable(line));
        const QSize size(column.captured(2).toInt(), column.captured(3).toInt());
        const bool is_sharp =
            column.captured(5).isEmpty() ? size.width() * size.height() < large : column.captured(5) == "2";
        const row_t row{column.captured(1), column.captured(6).split(' ', Qt::SkipEmptyParts)};
        for (const row_t &one :
            expand_row(row, [this](const QString &braces) { return products_of(braces); }))
            for (const QString &folder : qAsConst(folders)) {
                all << picture{folder + '/' + one.name, size, qMax(1, column.captured(4).toInt()), one.words};
                if (is_sharp && one.name.endsWith(".png"))
                    all << all.last().twin();
            }
    }
    return all;
}

QStringList descriptions::products_of(const QString &braces) const
{
    static const QRegularExpression range("^products (\\d+)-(\\d+)$");
    const auto found = range.match(braces);
    QStringList aliases;
    for (auto alias = m_aliases.cbegin(); found.hasMatch() && alias != m_aliases.cend(); ++alias)
        if (alias.key() >= found.captured(1).toInt() && alias.key() <= found.captured(2).toInt())
            aliases << *alias;
    return aliases;
}
