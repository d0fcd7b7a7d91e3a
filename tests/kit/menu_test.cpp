#include "kit/menus.h"
#include "kit/style.h"
#include "menu_rows.h"

#include <QtTest>
#include <QtWidgets>

namespace
{
struct client_c final : menu_button_item_client_i, listener_i, menu_listener_i {
    void *query_interface(const guid &id) override
    {
        return find_interface<menu_button_item_client_i, listener_i, menu_listener_i>(this, id);
    }
    void release() override { }
    void on_mgr_released(listener_mgr_i *) override { }
    void clicked(menu_button_item_i *item) override { heard << QString("clicked %1").arg(item->id()); }
    void on_menu_shown(menu_i *) override { heard << "shown"; }
    void on_menu_closed(menu_i *) override { heard << "closed"; }

    QStringList heard;
};

QStringList get_texts(const QList<menu_item_i *> &entries)
{
    QStringList texts;
    for (menu_item_i *entry : entries)
        texts << entry->text();
    return texts;
}

// Play, Media > (Play next, Players > (Replay))
struct media_menu : standard_menu_c {
    explicit media_menu(bool searches = false)
        : standard_menu_c(searches)
        , client()
        , play(create_btn_menu_item(this, "Play", 1, 0, &client))
        , media(create_standard_menu(this, "Media"))
        , next(create_btn_menu_item(media, "Play next", 2, 0, &client))
        , players(create_standard_menu(media, "Players"))
        , replay(create_btn_menu_item(players, "Replay", 3, 0, &client))
    {
        attach_listener(&client);
    }
    ~media_menu() { close_menu(); } // while the client can hear it

    client_c client;
    menu_item_i *play;
    menu_i *media;
    menu_item_i *next;
    menu_i *players;
    menu_item_i *replay;
};

// The row that shows an entry in any open menu.
void rest_on(const QString &text)
{
    const QWidget *row = find_row(text);
    QVERIFY(row);
    QCursor::setPos(row->mapToGlobal(row->rect().center()));
}
} // namespace

class menu_test : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase() { load_style(); }

    void a_menu_shows_when_it_has_something_to_show()
    {
        standard_menu_c menu;
        menu.add_separator();
        QVERIFY(menu.is_visible());
        menu.set_show_when_empty(false);
        QVERIFY(!menu.is_visible());
        create_btn_menu_item(&menu, "Play", 1);
        QVERIFY(menu.is_visible());
        menu.item_at(1)->set_visible(false);
        QVERIFY(!menu.is_visible());
    }

    void checks_climb_and_widths_sink()
    {
        media_menu menu;
        menu.replay->set_checked(true);
        QVERIFY(query<menu_item_i>(menu.players)->is_checked() && menu.is_checked());
        menu.next->set_checked(false);
        QVERIFY(!menu.is_checked());

        menu.set_width(300);
        QCOMPARE(static_cast<standard_menu_c *>(menu.players)->configured_width(), 300);
        menu_i *late = create_standard_menu(menu.media, "Late");
        QCOMPARE(static_cast<standard_menu_c *>(late)->configured_width(), 300);
    }

    void entries_are_kept_once()
    {
        media_menu menu;
        menu.add_item(menu.play);
        menu.add_item(nullptr);
        QCOMPARE(menu.count(), 2);
        QCOMPARE(menu.index_of(nullptr), -1);
        QVERIFY(!menu.item_at(2) && !menu.item_at(-1));
    }

    void a_search_looks_through_the_whole_tree()
    {
        media_menu menu;
        create_standard_menu(&menu, "Play nothing"); // has no entries
        QCOMPARE(
            get_texts(find_entries(&menu, "play")), (QStringList{"Play", "Play next", "Players", "Replay"}));
        menu.next->set_visible(false);
        query<menu_item_i>(menu.players)->set_searchable(false);
        QCOMPARE(get_texts(find_entries(&menu, "play")), QStringList{"Play"});
    }

    void rows_keep_their_distance()
    {
        standard_menu_c menu;
        QCOMPARE(get_content_height(menu.items()), 0);
        create_btn_menu_item(&menu, "One", 1);
        create_btn_menu_item(&menu, "Two", 2);
        QCOMPARE(get_content_height(menu.items()), 25 + 8 + 25);
        menu.add_separator();
        create_btn_menu_item(&menu, "Three", 3);
        QCOMPARE(get_content_height(menu.items()), 25 + 8 + 25 + 2 + 2 + 2 + 25);
        menu.item_at(0)->set_visible(false);
        QCOMPARE(get_content_height(menu.items()), 25 + 2 + 2 + 2 + 25);
    }

    void rows_are_named_after_their_menu()
    {
        media_menu menu;
        menu.set_text("My \\menu");
        menu.play->set_visible(false); // still counts
        menu.popup({200, 200});
        QCOMPARE(find_row("Media")->parentWidget()->objectName(), QString("My__menu1"));
    }

    void menus_stay_on_the_screen()
    {
        const QRect screen(0, 0, 1600, 1000);
        QCOMPARE(place_menu({10, 20}, {200, 300}, screen, 0), QPoint(10, 20));
        QCOMPARE(place_menu({10, 900}, {200, 300}, screen, 0), QPoint(10, 700));
        QCOMPARE(place_menu({1500, 20}, {200, 300}, screen, 0), QPoint(1400, 20));
        QCOMPARE(place_menu({1500, 20}, {200, 300}, screen, 150), QPoint(1500 - 150 - 200 + 12, 20));
    }

    void long_menus_scroll()
    {
        media_menu menu;
        for (int i = 0; i < 60; ++i) {
            create_btn_menu_item(&menu, "Entry", i);
            create_btn_menu_item(menu.media, "Entry", i);
        }
        menu.popup({10, 10});
        menu.media->popup({300, 10});
        for (const QWidget *window : QApplication::topLevelWidgets())
            if (window->isVisible())
                QCOMPARE(window->height(), window->x() == 10 ? 1000 : 600);
    }

    void a_choice_closes_all_menus_before_the_client_hears_of_it()
    {
        media_menu menu;
        menu.popup({200, 200});
        rest_on("Media");
        QTRY_VERIFY(menu.media->is_open());
        rest_on("Players");
        QTRY_VERIFY(menu.players->is_open());
        QTest::mouseClick(find_row("Replay"), Qt::LeftButton);
        QVERIFY(!menu.is_open() && !menu.media->is_open() && !menu.players->is_open());
        QTRY_COMPARE(menu.client.heard, (QStringList{"shown", "closed", "clicked 3"}));
    }

    void keys_choose_an_entry()
    {
        media_menu menu(true);
        create_btn_menu_item(&menu, "Stop", 4, 0, &menu.client);
        menu.popup({200, 200});
        QVERIFY(QTest::qWaitForWindowActive(find_row("Play")->window()));
        for (const Qt::Key key : {Qt::Key_Down, Qt::Key_Down, Qt::Key_Down, Qt::Key_Return})
            QTest::keyClick(QApplication::focusWidget(), key);
        QVERIFY(!menu.is_open());
        QTRY_VERIFY(menu.client.heard.contains("clicked 4"));
    }

    // A sub-menu does not take the focus: all keys reach the first one.
    void keys_lead_through_sub_menus()
    {
        media_menu menu;
        menu.popup({200, 200});
        QVERIFY(QTest::qWaitForWindowActive(find_row("Play")->window()));
        const auto press = [](std::initializer_list<Qt::Key> keys) {
            for (const Qt::Key key : keys)
                QTest::keyClick(QApplication::focusWidget(), key);
        };
        press({Qt::Key_Down, Qt::Key_Right});
        QVERIFY(menu.media->is_open() && !menu.players->is_open());
        press({Qt::Key_Down, Qt::Key_Return});
        QVERIFY(menu.players->is_open());
        press({Qt::Key_Left});
        QVERIFY(menu.media->is_open() && !menu.players->is_open());
        press({Qt::Key_Escape});
        QVERIFY(menu.is_open() && !menu.media->is_open());
        press({Qt::Key_Return, Qt::Key_Down, Qt::Key_Right, Qt::Key_Return});
        QVERIFY(!menu.is_open());
        QTRY_VERIFY(menu.client.heard.contains("clicked 3"));
    }

    void a_sub_menu_closes_when_the_pointer_goes_elsewhere()
    {
        media_menu menu;
        menu.popup({200, 200});
        rest_on("Media");
        QTRY_VERIFY(menu.media->is_open());
        rest_on("Play");
        QTRY_VERIFY(!menu.media->is_open());
        QVERIFY(menu.is_open());
    }

    void typing_filters_and_a_result_can_be_chosen()
    {
        media_menu menu(true);
        menu.popup({200, 200});
        auto *field = find_row("Media")->window()->findChild<QLineEdit *>();
        QTest::keyClicks(field, "repl");
        QVERIFY(!find_row("Media"));
        QTest::mouseClick(find_row("Replay"), Qt::LeftButton);
        QVERIFY(!menu.is_open());
        QTRY_VERIFY(menu.client.heard.contains("clicked 3"));
        menu.popup({200, 200});
        QVERIFY(field->text().isEmpty() && find_row("Media"));
    }

    void results_stay_on_the_screen()
    {
        media_menu menu(true);
        for (int i = 0; i < 60; ++i)
            create_btn_menu_item(menu.players, "Replay", i);
        menu.popup({200, 800});
        const QWidget *window = find_row("Media")->window();
        QTest::keyClicks(window->findChild<QLineEdit *>(), "repl");
        QCOMPARE(window->geometry().bottom(), 999);
    }

    void another_window_closes_the_menu()
    {
        QWidget other;
        other.setGeometry(700, 500, 200, 200);
        other.show();
        media_menu menu;
        menu.popup({200, 200});
        QCursor::setPos(800, 600);
        QVERIFY(QTest::qWaitForWindowActive(find_row("Media")->window()));
        other.activateWindow();
        QTRY_VERIFY(!menu.is_open());
    }

    void a_menu_over_a_button_goes_with_it()
    {
        media_menu menu;
        auto button = std::make_unique<QPushButton>("Play");
        button->setGeometry(300, 300, 150, 28);
        button->show();
        menu.popup_below(button.get());
        QCOMPARE(find_row("Play")->window()->pos(), button->mapToGlobal({0, 0}));
        button.reset();
        QVERIFY(!menu.is_open());
    }

    void a_menu_over_a_button_at_the_lower_edge_shows_its_entries()
    {
        media_menu menu;
        QPushButton button("Play");
        button.setGeometry(300, 960, 150, 28);
        button.show();
        menu.popup_below(&button);
        const QWidget *row = find_row("Media");
        QVERIFY(row->mapToGlobal(row->rect().bottomLeft()).y() < 1000);
        QVERIFY(!row->visibleRegion().isEmpty());
    }

    void entries_can_leave_an_open_menu()
    {
        media_menu menu;
        menu.popup({200, 200});
        menu.remove_item(menu.play);
        menu.play->release();
        QVERIFY(!find_row("Play"));
        menu.clear();
        QVERIFY(!find_row("Media"));
        query<menu_item_i>(menu.media)->release();
    }
};

QTEST_MAIN(menu_test)
#include "menu_test.moc"
