#include "kit/drop_down.h"
#include "kit/eliding.h"
#include "kit/style.h"

#include <QtTest>
#include <QtWidgets>

namespace
{
struct client_c final : combobox_fm_client_i {
    void *query_interface(const guid &id) override { return find_interface<combobox_fm_client_i>(this, id); }
    void release() override { }
    void on_selection_changed(combobox_fm_i *sender, int id) override
    {
        picked.append(id);
        if (releases)
            sender->release();
    }

    QList<int> picked;
    bool releases = false;
};

// A button with three entries, of which the second is disabled.
struct button_with_list {
    explicit button_with_list(combobox_fm_c *list_of_test)
        : list(list_of_test)
    {
        button.setText("Static");
        button.setGeometry(100, 100, 160, 26);
        button.show();
        list->init(&button, &client);
        for (const char *text : {"Static", "Breathing", "Rain"})
            list->add_item(text, {}, {}, -1, 0);
        list->set_current_item(1);
        list->set_item_enabled(2, false);
        QVERIFY(QTest::qWaitForWindowExposed(&button));
    }

    QListWidget *rows() const { return list->findChild<QListWidget *>(); }
    void click(int row) const
    {
        QTest::mouseClick(
            rows()->viewport(), Qt::LeftButton, {}, rows()->visualItemRect(rows()->item(row)).center());
    }

    QPushButton button;
    client_c client;
    combobox_fm_c *list;
};
} // namespace

class drop_down_test : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase() { load_style(); }

    void entries_are_found_by_their_number()
    {
        combobox_fm_c list;
        list.add_item("second", "icon", "hover", 2, 20);
        list.add_item("first", {}, {}, 1, 10);
        QCOMPARE(list.add_item("third", {}, {}, -1, 30), 3);
        QCOMPARE(list.insert_item(1, "between", {}, {}, 2, 99), 2);
        QCOMPARE(list.item_data_at(1), 99);
        QCOMPARE(list.item_text(2), QString("second")); // the first of two
        QCOMPARE(list.item_hover_icon(2), QString("hover"));
        list.remove_item(2);
        QCOMPARE(list.item_text(2), QString("between"));

        for (const int index : {-1, list.item_count()})
            QCOMPARE(list.item_data_at(index), 0);
        QCOMPARE(list.item_text(7), QString());
        QVERIFY(!list.is_item_visible(7));
        list.set_current_item(7);
        QCOMPARE(list.current_item(), 7);
    }

    void the_list_covers_the_button_and_stays_on_the_screen_data()
    {
        QTest::addColumn<QRect>("button");
        QTest::addColumn<int>("entries");
        QTest::addColumn<bool>("upward");
        QTest::addColumn<QRect>("list");

        QTest::newRow("below") << QRect(10, 100, 160, 26) << 5 << false << QRect(10, 100, 160, 149);
        QTest::newRow("no room below") << QRect(10, 900, 160, 26) << 40 << false << QRect(10, 900, 160, 100);
        QTest::newRow("above") << QRect(10, 674, 160, 26) << 5 << true << QRect(10, 541, 160, 159);
        QTest::newRow("no room above") << QRect(10, 74, 160, 26) << 5 << true << QRect(10, 0, 160, 100);
        QTest::newRow("at the lower edge")
            << QRect(10, 950, 160, 26) << 5 << false << QRect(10, 817, 160, 159);
        QTest::newRow("at the upper edge") << QRect(10, 20, 160, 26) << 5 << true << QRect(10, 20, 160, 149);
        QTest::newRow("very many above") << QRect(10, 974, 160, 26) << 40 << true << QRect(10, 400, 160, 600);
    }

    void the_list_covers_the_button_and_stays_on_the_screen()
    {
        QFETCH(QRect, button);
        QFETCH(int, entries);
        QFETCH(bool, upward);
        QTEST(place_drop_down(button, entries, upward, {0, 0, 1600, 1000}), "list");
    }

    void a_pick_reaches_the_client_and_the_button_once()
    {
        combobox_fm_c list;
        const button_with_list test(&list);
        QTest::mouseClick(const_cast<QPushButton *>(&test.button), Qt::LeftButton);
        QVERIFY(list.isVisible());
        QVERIFY(test.client.picked.isEmpty()); // what the program sets is no news

        test.click(1);
        QTest::qWait(30);
        QVERIFY(list.isVisible());
        QVERIFY(test.client.picked.isEmpty()); // disabled

        test.click(2);
        QTRY_COMPARE(test.client.picked, QList<int>{3});
        QCOMPARE(test.button.text(), QString("Rain"));
        QTRY_VERIFY(!list.isVisible());
    }

    void the_keyboard_opens_and_picks()
    {
        combobox_fm_c list;
        button_with_list test(&list);
        QTest::keyClick(&test.button, Qt::Key_Down);
        QVERIFY(list.isVisible());
        QTest::keyClick(test.rows(), Qt::Key_End);
        QTest::keyClick(test.rows(), Qt::Key_Return);
        QTRY_COMPARE(test.client.picked, QList<int>{3});
        QTRY_VERIFY(!list.isVisible());

        QTest::keyClick(&test.button, Qt::Key_Space);
        QTest::keyClick(test.rows(), Qt::Key_Escape);
        QVERIFY(!list.isVisible());
        QCOMPARE(test.client.picked.size(), 1);
    }

    void a_list_at_the_lower_edge_opens_upwards()
    {
        combobox_fm_c list;
        button_with_list test(&list);
        test.button.move(100, 960);
        QTRY_VERIFY(test.button.mapToGlobal({0, 0}).y() >= 960);
        QTest::mouseClick(&test.button, Qt::LeftButton);
        QCOMPARE(list.geometry().bottomLeft(), test.button.mapToGlobal(test.button.rect().bottomLeft()));
        test.click(2);
        QTRY_COMPARE(test.client.picked, QList<int>{3});
    }

    void an_upward_list_leaves_the_tool_tip_of_its_button()
    {
        combobox_fm_c list(true);
        button_with_list test(&list);
        test.button.move(100, 500);
        test.button.setToolTip("Colours");
        QTest::mouseClick(&test.button, Qt::LeftButton);
        test.click(2);
        QTRY_COMPARE(test.button.text(), QString("Rain"));
        QCOMPARE(test.button.toolTip(), QString("Colours"));
    }

    void changes_show_when_the_list_opens_next()
    {
        combobox_fm_c list;
        button_with_list test(&list);
        list.set_item_visible(1, false);
        list.set_item_text(3, "Wave");
        QTest::mouseClick(&test.button, Qt::LeftButton);
        QCOMPARE(test.rows()->count(), 2);
        list.remove_item(2); // an open list follows
        QCOMPARE(test.rows()->count(), 1);
        QCOMPARE(test.rows()->item(0)->text(), QString("Wave"));
        list.clear_items();
        QCOMPARE(test.rows()->count(), 0);
    }

    void a_client_may_release_the_list()
    {
        const QPointer<combobox_fm_c> list = new combobox_fm_c;
        button_with_list test(list);
        test.client.releases = true;
        QTest::mouseClick(&test.button, Qt::LeftButton);
        test.click(2);
        QTRY_VERIFY(!list);
    }

    void a_text_that_fits_beside_the_arrow_stays_whole()
    {
        elide_push_button_c button("15 min");
        button.setProperty("look", "drop_down");
        button.ensurePolished();
        button.resize(11 + button.fontMetrics().horizontalAdvance(button.text()) + 26, 26);
        const QImage whole = button.grab().toImage();
        button.write_elide_mode(Qt::ElideRight);
        QCOMPARE(button.grab().toImage(), whole);
        button.resize(button.width() - 2, 26);
        const QImage shortened = button.grab().toImage();
        button.write_elide_mode(Qt::ElideNone);
        QVERIFY(shortened != button.grab().toImage());
    }

    void the_list_goes_with_its_button()
    {
        combobox_fm_c list;
        {
            button_with_list test(&list);
            QTest::mouseClick(&test.button, Qt::LeftButton);
            QVERIFY(list.isVisible());
        }
        QVERIFY(!list.isVisible());
    }
};

QTEST_MAIN(drop_down_test)
#include "drop_down_test.moc"
