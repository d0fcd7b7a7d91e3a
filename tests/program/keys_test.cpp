#include "contracts/common_data.h"
#include "persistence/macro_files.h"
#include "platform/keys.h"
#include "simulated/devices/radio_mouse.h"
#include "simulated/devices/table_keyboard.h"
#include "tests/program/key_desk.h"
#include "tests/suite/pictures.h"

#include <QSpinBox>

class keys_test : public QObject
{
    Q_OBJECT

    static constexpr int left = 1, middle = 3, thumb = 6, rear_thumb = 7; // of a Vizor
    static constexpr int f2 = 3, q = 46, p = 55, caps_lock = 67, fn = 116;

    static QByteArray entry(const block_mouse &mouse, int index)
    {
        return mouse.buttons_block(0).mid(3 + 3 * index, 3).toHex();
    }

    static macro_group_t greeting()
    {
        macro_record_t macro;
        macro.set_name("<b>Hi");
        macro.keys = {{11, macro_key_info_t::press, 0, 10}, {11, macro_key_info_t::release, 0, 10}};
        return {"Greetings", {macro}};
    }

private slots:
    void initTestCase() { prepare_suite(); }

    void a_button_gets_a_dpi_value_of_its_own()
    {
        key_desk<radio_mouse> desk("xp_air");
        QVERIFY(desk.open_keys());
        desk.user.drag("CUSTOM DPI", {desk.user.key(middle)})
            .in_dialog<QSpinBox>("sb_dpi", [](QSpinBox &box) { box.setValue(1650); })
            .confirm();
        desk.until_selected("wd_primary", "CUSTOM DPI 1650");
        QVERIFY(desk.apply().play());
        const QByteArray call = "SetKeyData 0 2 " + QByteArray::number(0x020C7206) + " 0";
        QTRY_VERIFY_WITH_TIMEOUT(desk.device->calls().contains(call), 20000);
    }

    void functions_are_dragged_onto_a_mouse_and_work()
    {
        key_desk<block_mouse> desk("vizor");
        key_user &user = desk.user;
        block_mouse &mouse = *desk.device;
        QVERIFY(desk.open_keys());
        QVERIFY(user.is_used("FORWARD") && !user.is_used("PLAY / PAUSE"));

        const QTemporaryDir folder;
        QFile program(folder.filePath("my program"));
        QVERIFY(program.open(QFile::WriteOnly) && program.write("#!/bin/sh\ntouch started\n"));
        program.setPermissions(program.permissions() | QFile::ExeOwner);
        program.close();

        user.drag("PLAY / PAUSE", {user.key(thumb)});
        desk.until_selected("wd_primary", "PLAY / PAUSE");
        user.drag("HOTKEY", {user.key(middle), user.widget("CAssign_Func", "wd_second")});
        user.press("cb_ctrl").type(62, "edit_key", "F5").confirm();
        choose(user.drag("OPEN PROGRAM", {user.key(rear_thumb)}), program.fileName());
        desk.until_selected("wd_primary", "Program: my program");
        user.drag("NEW TIMER", {user.widget("CSelect_Key", "wd_second")}).fill("edit_name", "Tea").confirm();
        desk.until_selected("wd_second", "Tea");
        QVERIFY(desk.apply().play());
        QVERIFY(!user.is_used("FORWARD") && user.is_used("PLAY / PAUSE") && user.is_used("Tea"));
        QTRY_COMPARE_WITH_TIMEOUT(entry(mouse, 5), "230000", 20000);
        QCOMPARE(entry(mouse, 9 + 2), "05043e");
        QCOMPARE(entry(mouse, 9 + 6), "310000");
        QVERIFY(desk.is_page_open());

        mouse.unplug();
        QTRY_VERIFY_WITH_TIMEOUT(!user.picture(), 20000);
        mouse.plug();
        QVERIFY(desk.open_keys());
        desk.tap(rear_thumb);
        QTRY_VERIFY_WITH_TIMEOUT(QFile::exists(folder.filePath("started")), 20000);

        // The timer goes, and its button follows; the other button gets its default in the list.
        user.click(user.key(rear_thumb));
        desk.until_selected("wd_second", "Tea").click(user.entry("EDIT TIMERS")).press("btn_del");
        user.in_dialog<QLineEdit>("edit_name", [](auto &) {}).confirm();
        desk.until_selected("wd_second", "NONE").click(user.widget("CKey_Assignment", "bt_list_view"));
        user.drag("SCROLL UP", {[&]() -> std::optional<QPoint> {
            for (const QLabel *slot : desk.window.findChildren<QLabel *>("wd_primary"))
                if (slot->isVisible() && slot->text() == "MIDDLE CLICK")
                    return slot->mapToGlobal(slot->rect().center());
            return {};
        }});
        QVERIFY(user.until([&] { return !user.is_used("MIDDLE CLICK"); }).play() && desk.apply().play());
        QTRY_COMPARE_WITH_TIMEOUT(entry(mouse, 2), "0d0000", 20000);
        QCOMPARE(entry(mouse, 9 + 6), "000000");
    }

    // The mouse switches while each of the dialogs is open.
    void an_answer_goes_to_the_profile_that_was_asked()
    {
        key_desk<block_mouse> desk("vizor");
        key_user &user = desk.user;
        QVERIFY(desk.open_keys());
        const QByteArray other = desk.device->buttons_block(1);
        const QTemporaryDir folder;

        const struct {
            int button;
            const char *function;
            std::function<void()> answer;
            QString shown;
        } dialogs[] = {
            {middle, "HOTKEY", [&] { user.type(62, "edit_key", "F5").confirm(); }, "F5"},
            {4, "RECORD A MACRO", [&] { user.confirm(); }, "My Macro 001"},
            {5, "OPEN FOLDER", [&] { choose(user, folder.path()); },
                "Folder: " + QDir(folder.path()).dirName()},
            {thumb, "OPEN WEBSITE", [&] { user.fill("edit_web", "http://a.org/").confirm(); },
                "Website: http://a.org/"},
            {rear_thumb, "NEW TIMER", [&] { user.fill("edit_name", "Tea").confirm(); }, "Tea"},
        };
        for (const auto &dialog : dialogs) {
            user.drag(dialog.function, {user.key(dialog.button)}).until([] { return key_user::dialog(); });
            desk.switch_to(1);
            dialog.answer();
            desk.switch_to(0);
            QVERIFY(desk.until_selected("wd_primary", dialog.shown).play());
        }
        QVERIFY(desk.apply().play());
        QTRY_COMPARE_WITH_TIMEOUT(entry(*desk.device, 2), "05003e", 20000);
        QVERIFY(desk.is_page_open());
        QCOMPARE(desk.device->buttons_block(1), other);
    }

    void so_does_the_key_that_another_one_types()
    {
        key_desk<table_keyboard> desk("vambo");
        key_user &user = desk.user;
        QVERIFY(desk.open_keys());
        user.drag("RE-MAP KEY", {user.key(p)}).until([] { return key_user::dialog(); });
        desk.switch_to(1).type(41, "lb_key", get_usage_key_name(41)).confirm();
        desk.until_selected("wd_primary", get_usage_key_name(19));
        desk.switch_to(0);
        QVERIFY(desk.until_selected("wd_primary", get_usage_key_name(41)).play());
    }

    // The mouse switches while the function is in the hand.
    void a_function_reaches_no_key_of_another_profile()
    {
        key_desk<block_mouse> desk("vizor");
        key_user &user = desk.user;
        QVERIFY(desk.open_keys());
        const auto thumb_of_other_profile = [&, is_switched = false]() mutable -> std::optional<QPoint> {
            if (!std::exchange(is_switched, true))
                desk.device->press("Profile 2", true);
            return desk.center.get_current_profile() == 1 ? user.key(thumb)() : std::nullopt;
        };
        QVERIFY(user.drag("PLAY / PAUSE", {user.key(thumb), thumb_of_other_profile}).play());
        QVERIFY(!desk.center.get_current_product_kernel()->has_changes());
        user.drag("PLAY / PAUSE", {user.key(thumb)});
        QVERIFY(desk.until_selected("wd_primary", "PLAY / PAUSE").play());
    }

    // They are there for all products.
    void timers_are_edited_without_the_mouse()
    {
        key_desk<block_mouse> desk("vizor");
        key_user &user = desk.user;
        QVERIFY(desk.open_keys());
        user.drag("NEW TIMER", {user.key(thumb)}).fill("edit_name", "Tea").confirm();
        user.until([&] { return user.item("Tea"); })
            .click(user.entry("EDIT TIMERS"))
            .fill("edit_name", "Eggs");
        user.then([&] { desk.device->unplug(); }).until([&] { return !user.picture(); }).confirm();
        QVERIFY(user.play());
        QCOMPARE(QString(desk.center.get_common_data_mgr()->timer_at(0)->name), "Eggs");
    }

    void a_mouse_keeps_its_last_click()
    {
        key_desk<block_mouse> desk("vizor");
        key_user &user = desk.user;
        QVERIFY(desk.open_keys());
        user.drag("FORWARD", {user.key(left)}).confirm();
        user.click(user.widget("CSelect_Key", "bt_primary_del")).confirm();
        desk.until_selected("wd_primary", "CLICK").drag("CLICK", {user.key(thumb)});
        user.until([&] { return user.picture()->selected_keys() == QVector{thumb}; });
        user.until([&] { return !user.is_used("FORWARD"); }).click(user.key(left));
        user.until([&] { return user.picture()->selected_keys() == QVector{left}; });
        user.click(user.widget("CSelect_Key", "bt_primary_del"));
        desk.until_selected("wd_primary", "NONE").click(user.widget("CSelect_Key", "bt_primary_default"));
        QVERIFY(desk.until_selected("wd_primary", "CLICK").play());
    }

    void keys_of_a_keyboard_are_remapped_and_play_imported_macros()
    {
        key_desk<table_keyboard> desk("vambo");
        key_user &user = desk.user;
        table_keyboard &keyboard = *desk.device;
        QVERIFY(desk.open_keys());

        const QTemporaryDir folder;
        QFile text(folder.filePath("text.dat"));
        QVERIFY(text.open(QFile::WriteOnly) && text.write("These are no macros.") && text.flush());
        QVERIFY(save_macro_dat(folder.filePath("macros.dat"), {greeting()}));
        const QVector<macro_group_t> before = *desk.center.get_common_data_mgr()->macro_groups();
        choose(user.click(user.widget("CKey_Assignment", "bt_preset_collection")), text.fileName());
        QVERIFY(user.confirm().play());
        choose(user.click(user.widget("CKey_Assignment", "bt_preset_collection")), "Modal Editor.dat");
        QVERIFY(user.until([&] { return user.item("Change Word"); }).play()); // a delivered one
        QVERIFY(*desk.center.get_common_data_mgr()->macro_groups() == before);
        choose(user.click(user.widget("CKey_Assignment", "bt_preset_collection")),
            folder.filePath("macros.dat"));

        user.drag("<b>Hi", {user.key(q)});
        desk.until_selected("wd_second", "<b>Hi").drag("RE-MAP KEY", {user.key(p)});
        user.type(41, "lb_key", get_usage_key_name(41)).confirm();
        desk.until_selected("wd_primary", get_usage_key_name(41));
        QVERIFY(user.play());
        QVERIFY(user.item("MUTE")->isDisabled() && !user.item("RE-MAP KEY")->isDisabled());
        user.drag("MUTE", {user.key(p)})
            .drag("Ctrl + 3", {user.key(f2), user.widget("CAssign_Func", "wd_second")});
        QVERIFY(user.until([&] { return user.is_used("<b>Hi"); }).play() && desk.apply().play());
        QTRY_COMPARE_WITH_TIMEOUT(keyboard.table(6).at(3 + 62), char(41), 20000);
        QVERIFY(desk.is_page_open());

        desk.tap(p);
        keyboard.press_key(fn, true);
        desk.tap(f2);
        keyboard.press_key(fn, false);
        keyboard.press_key(caps_lock, true);
        desk.tap(q);
        keyboard.press_key(caps_lock, false);
        QTRY_COMPARE(keyboard.typed().sent().join(' ').toLower(), "+29 -29 +e0 +20 -20 -e0 +0b -0b");

        // The macro is deleted in the manager, and the keyboard hears of it without an apply.
        QTimer::singleShot(0, [&] { desk.center.get_common_data_mgr()->show_macro_manager(); });
        user.in_dialog<QTreeWidget>("tree_wg", [](QTreeWidget &tree) {
            QTreeWidgetItem *set = tree.findItems("Greetings", Qt::MatchExactly).at(0);
            tree.scrollToItem(set);
            const QRect row = tree.visualItemRect(set);
            QTest::mouseClick(tree.viewport(), Qt::LeftButton, {}, {row.right() - 10, row.center().y()});
        });
        QVERIFY(user.press("btn_delete").confirm().play());
        QTRY_COMPARE_WITH_TIMEOUT(keyboard.table(11).at(3 + 3 * 5), char(0), 20000);
    }

    void the_selected_key_has_whole_words_on_half_a_screen()
    {
        key_desk<table_keyboard> desk("vambo");
        QVERIFY(desk.open_keys());
        desk.window.resize(960, 900);
        const auto *remap = desk.window.findChild<QWidget *>("bt_remap");
        QVERIFY(desk.user.click(desk.user.key(p)).until([=] { return remap->isVisible(); }).play());
        QCOMPARE(desk.window.width(), 960);
        for (const QWidget *part : remap->parentWidget()->findChildren<QWidget *>())
            QTRY_VERIFY2(!part->isVisible() || !is_cut(*part), qPrintable(part->objectName()));
    }

    void unplugging_closes_what_is_open_data()
    {
        QTest::addColumn<QString>("function");
        for (const char *function : {"HOTKEY", "RE-MAP KEY", "OPEN FOLDER", "OPEN WEBSITE", "NEW TIMER"})
            QTest::newRow(function) << function;
    }

    void unplugging_closes_what_is_open()
    {
        QFETCH(QString, function);
        key_desk<table_keyboard> desk("kaldor_tkl");
        key_user &user = desk.user;
        QVERIFY(desk.open_keys());
        user.drag(function, {user.key(q)}).until([] { return key_user::dialog(); });
        user.then([&] { desk.device->unplug(); }).until([&] { return !user.picture(); });
        QVERIFY(user.play());
        QVERIFY(!QWidget::keyboardGrabber());
    }
};

QTEST_MAIN(keys_test)
#include "keys_test.moc"
