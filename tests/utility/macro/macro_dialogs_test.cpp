#include "../../kit/real_pointer.h"
#include "../control_center.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "kit/menu_row.h"
#include "kit/message_box.h"
#include "kit/style.h"
#include "persistence/macro_files.h"
#include "persistence/settings.h"
#include "platform/input.h"
#include "utility/macro/macro_manager.h"
#include "utility/macro/macro_tree.h"
#include "utility/macro/quick_recorder.h"
#include "utility/macro/step_view.h"

#include <QtTest>

// "+04" is a press, "-04" a release, a number the delay after it.
static QString outline(const macro_record_t &macro)
{
    QStringList steps;
    for (const macro_key_info_t &key : macro.keys) {
        steps += QString::asprintf("%c%02x", key.key_action == 1 ? '+' : '-', key.key_map);
        if (key.delay)
            steps += QString::number(key.delay);
    }
    return steps.join(' ');
}

class macro_dialogs_test : public QObject, public macro_mgr_fm_client_i
{
    Q_OBJECT
    void *query_interface(const guid &) override { return nullptr; }
    void release() override { }
    void apply_macro_list(const QVector<macro_group_t> *groups) override { m_list = *groups; }

    control_center m_center;
    QVector<macro_group_t> m_list;
    QDialog *m_dialog = nullptr;

    template <class Widget> Widget *find(const char *name) { return m_dialog->findChild<Widget *>(name); }
    void click(const char *name) { find<QAbstractButton>(name)->click(); }

    // The user's steps, as soon as the dialog is on the screen.
    void when_open(QDialog *dialog, std::function<void()> steps)
    {
        m_dialog = dialog;
        QTimer::singleShot(0, dialog, [=] {
            if (QTest::qWaitForWindowActive(dialog))
                steps();
            if (dialog->isVisible())
                dialog->reject();
        });
    }

    void manage(std::function<void()> steps)
    {
        macro_manager_fm_c manager;
        when_open(&manager, steps);
        const QVector<macro_group_t> given = m_list;
        manager.exec(this, &given);
    }

    void click_row(const QString &name, bool on_box = false)
    {
        auto *tree = find<macro_tree>("tree_wg");
        const QRect row = tree->visualItemRect(tree->findItems(name, Qt::MatchRecursive).at(0));
        QTest::mouseClick(
            tree->viewport(), Qt::LeftButton, {}, {on_box ? row.right() - 10 : 80, row.center().y()});
    }

    void type_name(const QString &name)
    {
        QLineEdit *field = m_dialog->findChildren<QLineEdit *>("edit_name").last();
        QTest::keyClicks(field, name);
        QTest::keyClick(field, Qt::Key_Return);
        QTRY_VERIFY(!m_dialog->findChild<QLineEdit *>("edit_name"));
    }

    // With the real pointer: only its events can be kept from a menu by the modal dialog.
    void choose_from_menu(int step, const QVector<int> &rows)
    {
        auto *view = find<step_view>("wg_list");
        const QPoint place = view->place_of(step).center();
        QContextMenuEvent event(QContextMenuEvent::Mouse, place, view->mapToGlobal(place));
        QCoreApplication::sendEvent(view, &event);

        QWidgetList menus;
        const auto count_menus = [&] {
            int open = 0;
            for (QWidget *window : QApplication::topLevelWidgets())
                if (window->objectName() == "standard_menu_c" && window->isVisible()) {
                    ++open;
                    if (!menus.contains(window))
                        menus += window;
                }
            return open;
        };
        for (int depth = 0; depth < rows.size(); ++depth) {
            QTRY_COMPARE(count_menus(), depth + 1);
            QWidget *menu = menus.last();
            QVERIFY(QTest::qWaitForWindowExposed(menu));
            QWidgetList entries;
            for (QWidget *widget : menu->findChildren<QWidget *>())
                if (dynamic_cast<menu_row *>(widget))
                    entries += widget;
            QVERIFY(point_at(*entries.at(rows[depth])));
        }
        QVERIFY(send_button(mouse_button::left, true) && send_button(mouse_button::left, false));
        QTRY_COMPARE(count_menus(), 0);
    }

    void wait_for_step(int index) { QTRY_VERIFY(find<step_view>("wg_list")->place_of(index).isValid()); }

    void answer_file_dialog(const QString &path)
    {
        QTimer::singleShot(0, this, [=, this] {
            auto *files = m_dialog->findChild<QFileDialog *>();
            files->findChild<QLineEdit *>("fileNameEdit")->setText(path);
            static_cast<QDialog *>(files)->accept();
        });
    }

private slots:
    void initTestCase()
    {
        global_func_c::init();
        load_style();
    }

    void init()
    {
        macro_record_t jump;
        jump.set_name("Jump");
        jump.keys = {{0x2C, 1, 0, 100}, {0x2C, 2}};
        m_list = {{"FPS", {jump}}};
    }

    void cleanupTestCase() { wait_for_savings(); }

    void a_macro_is_recorded_with_real_keys_edited_and_saved()
    {
        manage([this] {
            click("btn_add_group");
            type_name("Mine");
            click_row("Add a new macro");
            type_name("Hello");
            click("cb_fixed_delay");
            find<QSpinBox>("edit_delay_time")->setValue(30);
            click("btn_record");
            QVERIFY(!find<QPushButton>("btn_ok")->isEnabled() && !find<macro_tree>("tree_wg")->isEnabled());
            for (const bool pressed : {true, false})
                QVERIFY(send_key(0xE0, pressed) && send_key(0xE4, pressed));
            QVERIFY(tap_key(quint8(0x29))); // Escape is a key like any other
            wait_for_step(10);
            click("btn_record");

            auto *view = find<step_view>("wg_list");
            auto *delay = view->findChild<QSpinBox *>();
            for (const auto &[typed, end] : {std::pair("250", Qt::Key_Return), {"999", Qt::Key_Escape}}) {
                QTest::mouseClick(view, Qt::LeftButton, {}, view->place_of(1).center());
                QTest::keyClicks(delay, typed);
                QTest::keyClick(delay, end);
                QVERIFY(m_dialog->isVisible() && !delay->isVisible());
            }
            choose_from_menu(8, {3, 1, 2}); // a right click before Escape
            wait_for_step(12);
            find<QSpinBox>("edit_repeat")->setValue(3);
            click("btn_ok");
        });
        QCOMPARE(m_list[0].name, "Mine");
        const macro_record_t macro = m_list[0].macros.value(0);
        QCOMPARE(macro.name(), "Hello");
        QCOMPARE(outline(macro), "+e0 250 +e4 30 -e0 30 -e4 30 +f1 -f1 +29 30 -29");
        QCOMPARE(macro.loop_count, 3);

        QByteArray own_groups;
        QVERIFY(load_file(global_func_c::get_macro_path() + "custom_macro_list.dat", own_groups));
        QCOMPARE(own_groups.toHex(), "0000000100000008004d0069006e0065");
        QVector<macro_group_t> preset;
        QVERIFY(load_macro_dat(global_func_c::get_preset_macro_path() + "Mine.dat", preset));
        QCOMPARE(preset, m_list.mid(0, 1));
    }

    void recording_into_the_middle_ends_when_the_macro_is_full()
    {
        m_list[0].macros[0].keys.insert(1, 476, {4, 2});
        manage([this] {
            click_row("FPS");
            click_row("Jump");
            choose_from_menu(0, {1}); // record after the first key
            QTRY_VERIFY(find<QPushButton>("btn_record")->isChecked());
            QVERIFY(tap_key(quint8(5)) && tap_key(quint8(6)));
            QTRY_VERIFY(find<QPushButton>("btn_ok")->isEnabled());
            click("btn_ok");
        });
        QCOMPARE(m_list[0].macros[0].keys.size(), 480);
        QCOMPARE(outline(m_list[0].macros[0]).left(19), "+2c +05 -05 100 -04");
    }

    void a_click_added_at_the_end_of_a_long_macro_is_in_view()
    {
        m_list[0].macros[0].keys.resize(60);
        manage([this] {
            click_row("FPS");
            click_row("Jump");
            const int end = 61; // with one delay
            wait_for_step(end - 1);
            auto *view = find<step_view>("wg_list");
            const auto is_in_view = [&](int step) {
                return view->visibleRegion().contains(view->place_of(step).center());
            };
            QVERIFY(is_in_view(0));
            choose_from_menu(-1, {3, 0, 2}); // beside the steps
            QTRY_VERIFY(is_in_view(end + 1));
        });
    }

    void a_double_click_renames_a_set_and_leaves_it_folded()
    {
        manage([this] {
            click_row("FPS");
            auto *tree = find<macro_tree>("tree_wg");
            const QTreeWidgetItem *set = tree->topLevelItem(0);
            QVERIFY(set->isExpanded());
            QTest::mouseDClick(
                tree->viewport(), Qt::LeftButton, {}, {80, tree->visualItemRect(set).center().y()});
            QVERIFY(!set->isExpanded());
            type_name("Shooters");
            click("btn_ok");
        });
        QCOMPARE(m_list[0].name, "Shooters");
    }

    void cancelling_keeps_the_list()
    {
        const QVector<macro_group_t> before = m_list;
        manage([this] {
            click_row("FPS");
            click_row("Jump");
            click_row("FPS", true);
            click("btn_delete");
            QVERIFY(!find<QPushButton>("btn_record")->isEnabled());
            click("btn_cancel");
        });
        QCOMPARE(m_list, before);
    }

    void a_set_is_exported_and_imported_and_a_foreign_file_is_refused()
    {
        const QVector<macro_group_t> before = m_list;
        const QVector<macro_group_t> empty_sets(50000, {"Set", {}});
        QVERIFY(save_file(QDir::temp().filePath("notes.dat"), "Dear diary, today I pressed many keys."));
        QVERIFY(save_macro_dat(QDir::temp().filePath("empty.dat"), empty_sets));
        manage([this] {
            click_row("FPS", true);
            answer_file_dialog(QDir::temp().filePath("set v1.2"));
            click("btn_export");
            QCoreApplication::setAttribute(Qt::AA_DontUseNativeDialogs); // an import may have the desktop's
            click("btn_delete");

            int told = 0;
            QTimer reader;
            reader.callOnTimeout([&] {
                if (auto *message = qobject_cast<message_box *>(QApplication::activeModalWidget()))
                    told += message->close();
            });
            reader.start(10);
            for (const char *foreign : {"notes.dat", "empty.dat"}) {
                answer_file_dialog(QDir::temp().filePath(foreign));
                click("btn_import");
            }
            QCOMPARE(told, 2);
            QCOMPARE(find<macro_tree>("tree_wg")->topLevelItemCount(), 0);

            answer_file_dialog(QDir::temp().filePath("set v1.2.dat"));
            click("btn_import");
            m_list.clear();
            click("btn_ok");
        });
        QCOMPARE(m_list, before);
    }

    void the_page_of_keys_offers_what_was_copied_or_renamed_here()
    {
        const QString path = global_func_c::get_macro_path() + "custom_macro_list.dat";
        write_data_file(path, QStringList());
        m_list.append(macro_group_t{"Other", {}});
        manage([this] {
            click_row("FPS", true);
            click("btn_copy");
            auto *tree = find<macro_tree>("tree_wg");
            const QTreeWidgetItem *set = tree->findItems("FPS", Qt::MatchExactly).at(0);
            QTest::mouseDClick(
                tree->viewport(), Qt::LeftButton, {}, {80, tree->visualItemRect(set).center().y()});
            type_name("Shooters");
            click("btn_ok");
        });
        QStringList offered;
        read_data_file(path, offered);
        QCOMPARE(offered, (QStringList{"FPS [1]", "Shooters"}));
    }

    void escape_closes_the_help_first_and_keeps_new_work()
    {
        manage([this] {
            const auto infos = m_dialog->findChildren<QWidget *>("info_fm_c");
            QWidget *info = *std::ranges::find_if(infos, &QWidget::isVisible);
            QTest::mouseMove(info);
            QTRY_VERIFY(info->findChild<QShortcut *>()->isEnabled()); // the help is open
            QTest::keyClick(m_dialog, Qt::Key_Escape);
            QVERIFY(m_dialog->isVisible());
            QTest::keyClick(m_dialog, Qt::Key_Escape);
            QVERIFY(!m_dialog->isVisible());
        });
        manage([this] {
            click("btn_add_group");
            type_name("Mine");
            QTest::keyClick(m_dialog, Qt::Key_Escape);
            QVERIFY(m_dialog->isVisible());
        });
    }

    void what_comes_while_the_manager_is_open_stays()
    {
        macro_manager_fm_c manager;
        QVector<macro_group_t> list = m_list;
        when_open(&manager, [&] {
            click("btn_add_group");
            type_name("Mine");
            list[0].macros[0].set_name("Renamed elsewhere");
            list.append({"Recorded", m_list[0].macros});
            click("btn_ok");
        });
        manager.exec(this, &list);
        QCOMPARE(m_list, (QVector<macro_group_t>{{"Mine", {}}, list[0], list[1]}));
    }

    void the_quick_recorder_tells_where_its_macro_went()
    {
        m_list.append({"My Macros", m_list[0].macros});
        macro_quick_recording_fm_c recorder;
        when_open(&recorder, [this] {
            QCOMPARE(find<QLineEdit>("edit_macro_name")->text(), "My Macro 001");
            click("btn_ok");
        });
        QCOMPARE(recorder.exec(&m_list, product::ostra), 1);
        QCOMPARE(recorder.saved_group_index(), 1);
        QCOMPARE(recorder.saved_macro_index(), 1);
    }

    void unplugging_ends_a_recording_keeps_it_and_frees_the_keyboard()
    {
        macro_quick_recording_fm_c recorder;
        when_open(&recorder, [&] {
            click("btn_record");
            QVERIFY(tap_key(quint8(4)));
            wait_for_step(0);
            recorder.on_product_removed(product::kaldor);
            QVERIFY(recorder.isVisible());
            recorder.on_product_removed(product::ostra);
            QVERIFY(!recorder.isVisible());
        });
        QCOMPARE(recorder.exec(&m_list, product::ostra), 1);
        QCOMPARE(recorder.saved_macro_index(), 0);
        QLineEdit field;
        field.show();
        QVERIFY(QTest::qWaitForWindowActive(&field));
        QVERIFY(tap_key(quint8(4)));
        QTRY_COMPARE(field.text(), "a");
    }
};

QTEST_MAIN(macro_dialogs_test)
#include "macro_dialogs_test.moc"
