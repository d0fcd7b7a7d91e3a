#include "persistence/macro_merge.h"

#include <QtTest>

// "Fps: Jump=1 Run=2; Mine:" is two sets; the number stands for the keys of a macro.
static QVector<macro_group_t> sets(const QString &text)
{
    QVector<macro_group_t> groups;
    for (const QString &part : text.split(';', Qt::SkipEmptyParts)) {
        groups.append({part.section(':', 0, 0).trimmed(), {}});
        for (const QString &macro : part.section(':', 1).split(' ', Qt::SkipEmptyParts)) {
            macro_record_t record;
            record.set_name(macro.section('=', 0, 0));
            record.keys = {{quint8(macro.section('=', 1).toInt()), macro_key_info_t::press}};
            groups.last().macros.append(record);
        }
    }
    return groups;
}

static QString text_of(const QVector<macro_group_t> &groups)
{
    QStringList parts;
    for (const macro_group_t &group : groups) {
        QString part = group.name + ":";
        for (const macro_record_t &macro : group.macros)
            part += QString(" %1=%2").arg(macro.name()).arg(macro.keys[0].key_map);
        parts += part;
    }
    return parts.join("; ");
}

class macro_merge_test : public QObject
{
    Q_OBJECT

private slots:
    void only_what_the_sender_changed_goes_into_what_there_is_now_data()
    {
        QTest::addColumn<QString>("told");
        QTest::addColumn<QString>("sent");
        QTest::addColumn<QString>("now");
        QTest::addColumn<QString>("merged");
        const auto row = [](const char *name, const char *told, const char *sent, const char *now,
                             const char *merged) {
            QTest::newRow(name) << QString(told) << QString(sent) << QString(now) << QString(merged);
        };
        row("an old copy", "A: a=1", "A: a=1", "New:; A: a=1 b=2", "New:; A: a=1 b=2");
        row("nothing else has changed", "A: a=1; B:", "B:; C: c=1", "A: a=1; B:", "B:; C: c=1");
        row("never told", "", "Mine: m=1", "A: a=1; B: b=2", "A: a=1; B: b=2; Mine: m=1");
        row("new ones of both", "A: a=1", "A: a=1 s=2", "A: a=1 n=3", "A: a=1 n=3 s=2");
        row("their places", "A:; B:", "S:; A:; B:; T:", "N:; A:; M:; B:", "N:; S:; A:; M:; B:; T:");
        row("deleted by the sender", "A: a=1 b=2; B: b=1", "A: a=1", "A: a=1 b=2; B: b=1; C:", "A: a=1; C:");
        row("deleted by others", "A: a=1 b=2; B: b=1", "A: a=1 b=2; B: b=1; C:", "A: a=1", "A: a=1; C:");
        row("deleted there, edited here", "A: a=1 b=2", "A: a=1 b=9", "A: a=1", "A: a=1 b=9");
        row("deleted here, edited there", "A: a=1; B:", "B:", "A: a=9; B:", "A: a=9; B:");
        row("into a set that was deleted", "A: a=1; B:", "B:", "A: a=1 n=2; B:", "A: n=2; B:");
        row("into a set that was renamed", "A: a=1", "R: a=1", "A: a=1 n=2", "A: n=2; R: a=1");
        row("a renamed macro", "A: a=1 b=2", "A: r=1 b=2", "A: a=1 b=2 n=3", "A: r=1 b=2 n=3");
        row("edited by both", "A: a=1", "A: a=2", "A: a=3", "A: a=2");
        row("one name for two", "A:", "A: n=1", "A: n=2", "A: n=2 n[1]=1");
        row("one name for two, told again", "A:", "A: n=1", "A: n=2 n[1]=1", "A: n=2 n[1]=1");
        row("the same on both sides", "", "A: n=1", "A: n=1; B:", "A: n=1; B:");
        row("twice the same name", "A: a=1 a=2", "A: a=1 a=2 s=3", "A: a=1 a=2 n=4", "A: a=1 a=2 n=4 s=3");
    }
    void only_what_the_sender_changed_goes_into_what_there_is_now()
    {
        QFETCH(QString, told);
        QFETCH(QString, sent);
        QFETCH(QString, now);
        QTEST(text_of(merge_macros(sets(told), sets(sent), sets(now))), "merged");
    }
};

QTEST_GUILESS_MAIN(macro_merge_test)
#include "macro_merge_test.moc"
