#include "foundation/product_registry.h"
#include "persistence/macro_history.h"

#include <QtTest>

// "a1" is a macro named a; the number stands for its keys.
static macro_record_t macro(const QString &text)
{
    macro_record_t macro;
    macro.set_name(text.left(1));
    macro.keys = {{quint8(text.mid(1).toInt()), macro_key_info_t::press, 0, 123456}};
    return macro;
}

class macro_history_test : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase() { global_func_c::init(); }

    void a_copy_learns_what_has_become_of_it_data()
    {
        QTest::addColumn<QString>("edits"); // one after the other; each may change several macros
        QTest::addColumn<QString>("now"); // in the user's list
        QTest::addColumn<QString>("copy");
        QTest::addColumn<QString>("news"); // "-": it was deleted
        const auto row = [](const char *name, const char *edits, const char *now, const char *copy,
                             const char *news) {
            QTest::newRow(name) << QString(edits) << QString(now) << QString(copy) << QString(news);
        };
        row("edited", "a1>a2", "a2", "a1", "a2");
        row("edited again", "a1>a2; b1>b2; a2>a3", "a3 b2", "a1", "a3");
        row("renamed, then edited", "a1>c1; c1>c2", "c2", "a1", "c2");
        row("deleted", "a1>a2; a2>-", "b1", "a1", "-");
        row("replaced by another one in the same edit", "a1>b1 b2>-", "b1", "a1", "b1");
        row("names exchanged", "a1>b1 b2>a2", "b1 a2", "a1", "b1");
        row("the very one that the list has", "a1>a2; a2>a1", "a1", "a1", "");
        row("deleted and made once more", "a1>-", "a1", "a1", "");
        row("deleted, and its name given to another", "a1>-", "a2", "a1", "-");
        row("one of the same name, from elsewhere", "a1>a2", "a2", "a7", "");
        row("the list was lost", "a1>a2", "b1", "a1", "");
    }

    void a_copy_learns_what_has_become_of_it()
    {
        QFETCH(QString, edits);
        QFETCH(QString, now);
        QFETCH(QString, copy);
        QFETCH(QString, news);
        QFile::remove(global_func_c::get_macro_path() + "macro_history.dat");
        QDir().mkpath(global_func_c::get_macro_path());
        const QString set(50, 'g'); // longer than a device can keep
        for (const QString &edit : edits.split(';')) {
            QList<macro_change_t> changes;
            for (const QString &change : edit.split(' ', Qt::SkipEmptyParts)) {
                const QString after = change.section('>', 1);
                const bool is_removed = after == "-";
                changes.append({is_removed, set, macro(change.section('>', 0, 0)), is_removed ? "" : set,
                    is_removed ? macro_record_t() : macro(after)});
            }
            macro_history::add(changes);
        }
        QVector<macro_group_t> list = {{set, {}}};
        for (const QString &one : now.split(' '))
            list[0].macros.append(macro(one));

        for (const macro_layout *layout : {&macro_data_layout, &mcu_macro_layout, &kb_macro_layout}) {
            QByteArray record(layout->size, 0);
            layout->encode(set, macro(copy), record.data());
            const auto change = macro_history::read().find_change(*layout, record.constData(), 0, list);
            QCOMPARE(change.has_value(), !news.isEmpty());
            QVERIFY(!change || change->removed == (news == "-"));
            QVERIFY(!change || change->removed || change->new_macro == macro(news));
        }
    }
};

QTEST_GUILESS_MAIN(macro_history_test)
#include "macro_history_test.moc"
