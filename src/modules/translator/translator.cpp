#include "modules/translator/translator.h"

#include "foundation/language.h"

#include <QFile>
#include <QHash>

using text_table = QHash<QString, QString>;

// A line is a number or a key in quotes, blanks, and the text. Quotes keep blanks at its ends; \n starts
// a new line; # begins a comment.
static text_table read_table(int language)
{
    Q_INIT_RESOURCE(texts);
    text_table table;
    QFile file(QString(":/texts/%1").arg(language));
    if (!file.open(QIODevice::ReadOnly))
        return table;
    for (const QString &line : QString::fromUtf8(file.readAll()).split('\n')) {
        if (line.isEmpty() || line.startsWith('#'))
            continue;
        const bool has_key = line.startsWith('"');
        const QString name = has_key ? line.section('"', 1, 1) : line.section(' ', 0, 0);
        QString text = line.mid(name.size() + (has_key ? 2 : 0)).trimmed();
        if (text.size() > 1 && text.startsWith('"') && text.endsWith('"'))
            text = text.mid(1, text.size() - 2);
        table[name] = text.replace("\\n", "\n");
    }
    return table;
}

static const text_table &table_of(int language)
{
    static QHash<int, text_table> tables;
    if (!tables.contains(language))
        tables[language] = read_table(language);
    return tables[language];
}

QString translator_c::find(const QString &name) const
{
    language_listener_mgr_i *host = query<language_listener_mgr_i>(m_registry->get_host());
    const text_table &table = table_of(host ? host->get_language() : 0);
    const auto text = table.find(name);
    return text != table.end() ? *text : table_of(0).value(name);
}

QString translator_c::get_text(int id, int)
{
    return find(QString::number(id));
}

QString translator_c::get_text_by_key(const QString &key)
{
    const QString text = find(key);
    return text.isEmpty() ? key : text;
}
