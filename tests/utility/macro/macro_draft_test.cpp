#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "persistence/macro_limits.h"
#include "utility/macro/macro_draft.h"
#include "utility/macro/macro_names.h"
#include "utility/macro/macro_steps.h"

#include <QtTest>

static macro_record_t named(const QString &name, int key = 4)
{
    macro_record_t macro;
    macro.set_name(name);
    macro.keys = {{quint8(key), 1}};
    return macro;
}

static QString outline(const macro_draft &draft)
{
    QStringList groups;
    for (const macro_draft::group &group : draft.groups())
        groups += group.name + ": " + group.macro_names().join(',');
    return groups.join("; ");
}

class macro_draft_test : public QObject
{
    Q_OBJECT
    enum { fps = 1, jump, first_default, rpg, heal }; // the ids, in the order of the list
    macro_draft m_draft;

private slots:
    void init()
    {
        m_draft = {};
        m_draft.load({{"FPS", {named("Jump"), named("My Macro 001")}}, {"RPG", {named("Heal")}}});
    }

    void names_are_settled()
    {
        const QString longest(32, 'x');
        QCOMPARE(settle_name("", {"My Macro 001", "My Macro 003"}, macro_naming), "My Macro 002");
        QCOMPARE(settle_name("X", {"X", "X[1]"}, macro_naming), "X[2]");
        QCOMPARE(settle_name(longest, {}, macro_naming), longest);
        QCOMPARE(settle_name(longest, {longest}, macro_naming), longest.left(29) + "[1]");
        QCOMPARE(settle_name(longest.left(31), {longest.left(31)}, macro_naming), longest.left(27) + "[1]");
        QCOMPARE(settle_name(QString(11, QChar(0x20AC)), {}, macro_naming), QString(10, QChar(0x20AC)));
        QCOMPARE(settle_name(QString(14, QChar(0x20AC)), {}, group_naming), QString(13, QChar(0x20AC)));
    }

    void a_new_macro_is_not_taken_for_the_one_that_had_its_name()
    {
        m_draft.rename(first_default, "Duck");
        const int added = m_draft.add_macro(fps);
        QCOMPARE(m_draft.find_macro(added)->name(), "My Macro 001");
        m_draft.find_macro(added)->loop_count = 9;
        const QList<macro_change_t> changes = m_draft.changes();
        QCOMPARE(changes.size(), 1);
        QCOMPARE(changes[0].old_macro, named("My Macro 001"));
        QCOMPARE(changes[0].new_macro, named("Duck"));
    }

    void groups_take_their_macros_along()
    {
        QCOMPARE(m_draft.rename(rpg, "FPS"), "FPS[1]");
        m_draft.remove({fps});
        const QList<macro_change_t> changes = m_draft.changes();
        QCOMPARE(changes.size(), 3);
        QVERIFY(changes[0].removed && changes[1].removed && !changes[2].removed);
        QCOMPARE(changes[2].old_group + ">" + changes[2].new_group, "RPG>FPS[1]");

        m_draft.remove({m_draft.add_group()});
        m_draft.rename(m_draft.add_group(), "Mine");
        QCOMPARE(m_draft.update_own_groups({"FPS", "RPG"}), QStringList({"FPS[1]", "Mine"}));
    }

    void copies_and_imports_change_nothing_that_was_there()
    {
        m_draft.duplicate({jump, rpg, heal});
        m_draft.duplicate({jump});
        m_draft.merge({{"RPG", {named("Heal"), named("Heal", 5)}}, {"New", {}}});
        QCOMPARE(outline(m_draft),
            "New: ; RPG [1]: Heal; FPS: Jump,My Macro 001,Jump[1],Jump[2]; RPG: Heal,Heal[1]");
        QVERIFY(m_draft.changes().isEmpty());
        QCOMPARE(m_draft.update_own_groups({}), QStringList({"New", "RPG [1]", "FPS", "RPG"}));
    }

    void steps_keep_each_delay_with_the_key_before_it()
    {
        using keys = QVector<macro_key_info_t>;
        macro_steps steps;
        steps.load({{4, 1, 7, 70000}, {5, 1, 0, 50}, {6, 1}, {7, 2}});
        QCOMPARE(steps.count(), 6);
        steps.remove(2);
        QCOMPARE(steps.keys(), keys({{4, 1, 7, 65535}, {6, 1}, {7, 2}}));
        steps.set_all_delays(20);
        QCOMPARE(steps.keys(), keys({{4, 1, 7, 20}, {6, 1, 0, 20}, {7, 2}}));

        steps.load(keys(500));
        QCOMPARE(steps.keys().size(), 480);
        steps.remove(0);
        QVERIFY(steps.has_room_for(1) && !steps.has_room_for(2));
    }

    void products_have_their_limits()
    {
        global_func_c::init();
        const struct {
            int product, keys, delay, type;
            bool fits;
        } cases[] = {
            {product::pelto, 62, 1270, 0, true},
            {product::pelto, 32, 1271, 0, false},
            {product::pelto, 2, 0, MT_EXECUTE_WHILE_PRESSING, false},
            {product::pelto_fx, 62, 126, 0, true},
            {product::pelto_fx, 32, 127, 0, false},
            {product::melo_100, 160, 128, 0, true},
            {product::melo_100, 161, 128, 0, false},
            {product::rt100, 161, 128, 0, false},
            {product::kaldor_pro, 161, 128, 0, false},
            {product::melo_200, 241, 0, 0, false},
            {product::vask_nuvo_se, 0, 0, 0, false},
            {product::ostra, 480, 9000, MT_EXECUTE_INFINITE, true},
        };
        for (const auto &row : cases) {
            macro_record_t macro;
            macro.type = qint16(row.type);
            macro.keys.fill({.delay = quint32(row.delay)}, row.keys);
            QVERIFY2(
                macro_fits_product(macro, row.product) == row.fits, QByteArray::number(int(&row - cases)));
        }
    }
};

QTEST_GUILESS_MAIN(macro_draft_test)
#include "macro_draft_test.moc"
