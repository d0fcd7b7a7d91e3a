#include "contracts/common_data.h"
#include "kit/color_swatch.h"
#include "persistence/macro_sync.h"
#include "persistence/settings.h"
#include "platform/processes.h"
#include "products/base/state_profiles.h"
#include "products/mice/mouse_state.h"
#include "profile_view/shown_profile.h"
#include "simulated/devices/nuvo_sel_mouse.h"
#include "tests/program/profile_user.h"

#include <QBuffer>
#include <QLabel>
#include <QListWidget>
#include <QPlainTextEdit>
#include <QSpinBox>

namespace
{
// A program that shows a window, and calls itself what it likes.
class other_program
{
public:
    other_program(const QString &file, const QString &name)
    {
        const QString path = m_folder.filePath(file);
        QFile::copy(QStandardPaths::findExecutable("xev"), path);
        m_process.start("bash", {"-c", "exec -a \"$1\" \"$0\"", path, name});
    }
    ~other_program()
    {
        m_process.kill();
        m_process.waitForFinished();
    }

private:
    QTemporaryDir m_folder;
    QProcess m_process;
};

struct vizor_suite : running_suite<block_mouse> {
    vizor_suite()
        : running_suite("vizor")
    {
    }

    product_kernel_i &product() { return *center.get_current_product_kernel(); }

    void choose_slot(int index)
    {
        QTest::mouseClick(center.get_profile_slot_widget(quint8(index)), Qt::LeftButton, {}, {100, 12});
    }

    void set_dpi(int dpi) // of the second stage
    {
        window.findChild<QWidget *>("wg_slot_2")->findChild<QSpinBox *>("sb_value_x")->setValue(dpi);
    }

    // Of the profiles in the mouse, in hundreds.
    QString dpi_in_mouse(int profiles = 5) const
    {
        QStringList values;
        for (int profile = 0; profile < profiles; ++profile)
            values += QString::number(device->settings(profile)[8] + 1);
        return values.join(' ');
    }

    bool apply()
    {
        click("bt_apply");
        return is_page_open();
    }

    bool is_applied()
    {
        return QTest::qWaitFor([this] { return !center.is_applying(); }, 20000);
    }

    // "A" to "E", with 1000 to 5000 DPI.
    bool set_up_profiles()
    {
        if (!is_page_open())
            return false;
        for (int index = 4; index >= 0; --index) {
            choose_slot(index);
            set_dpi(1000 * (index + 1));
            product().rename_profile(index, QChar('A' + index));
        }
        return apply();
    }
};

// A profile whose sixth button plays a macro, and whose program and timer exist elsewhere only.
QByteArray make_foreign_computers_file()
{
    mouse_state state(*find_mouse_model(product::vask_nuvo_vizor));
    state.m_buttons[0][3 + 3 * 5] = 0x30;
    macro_record_t macro;
    macro.set_name("Reload");
    macro.keys = {
        {.key_map = 21, .key_action = 1, .delay = 20}, {.key_map = 21, .key_action = 2, .delay = 20}};
    macro_data_layout.encode("Shooter", macro, &state.m_macros[0][5]);
    state.m_button_timers[0][7] = {.timer_id = 4711};
    set_text(state.m_game_file_names[0].path[0], "/not/here");
    set_text(state.m_profile_datas[0].name, "A name of twenty signs");
    return write_profile(*find_profile_layout(state.type()), get_profile(state, 0));
}
} // namespace

class profiles_test : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase()
    {
        prepare_suite();
        QCoreApplication::setAttribute(Qt::AA_DontUseNativeDialogs);
    }

    void init()
    {
        wait_for_savings();
        for (const int type : {int(product::vask_nuvo_vizor), int(product::suite)})
            QFile::remove(global_func_c::get_product_setting_name(type));
    }

    void a_user_keeps_profiles_in_the_bar()
    {
        vizor_suite suite;
        QVERIFY(suite.set_up_profiles());
        QCOMPARE(suite.dpi_in_mouse(), "10 20 30 40 50");

        suite.choose_slot(3);
        type_name(find_shown<QLineEdit>("ed_name_4"), "Race/car:number one");
        QCOMPARE(suite.product().profile_name(3), "Racecarnumbe");
        use_slot_menu(5, "bt_set_as_desktop_profile");
        const auto desktop_tip = [&] {
            return suite.window.findChild<QAction *>("lb_desktop_profile")->toolTip();
        };
        QCOMPARE(desktop_tip(), "Desktop profile");
        suite.center.set_language(4);
        QCOMPARE(desktop_tip(), "Desktop-Profil");
        suite.center.set_language(0);
        QCOMPARE(suite.device->profile(), 0);
        confirm([] { use_slot_menu(2, "bt_delete_profile"); });
        QTRY_COMPARE(slot_name(5), "none");
        QVERIFY(suite.is_page_open());
        QCOMPARE(suite.dpi_in_mouse(4), "10 30 40 50");
        QCOMPARE(suite.device->profile(), 2);
        QCOMPARE(slot_name(3), "Racecarnumbe");
        QCOMPARE(suite.product().desktop_profile(), 3);

        confirm([] { use_slot_menu(1, "bt_delete_profile"); });
        QTRY_COMPARE(slot_name(4), "none");
        QVERIFY(suite.is_page_open());
        click("bt_plus_slot");
        QCOMPARE(slot_name(4) + slot_name(5), "Default4none");
        type_name(find_shown<QLineEdit>("ed_name_1"), "");
        QCOMPARE(suite.product().profile_name(0), "Default1");
        QVERIFY(suite.apply());

        suite.device->press("Profile 1", true);
        QTRY_COMPARE(suite.center.get_current_profile(), 0);

        // A picture of his own, and away with it.
        QImage red(400, 300, QImage::Format_RGB32);
        red.fill(Qt::red);
        QVERIFY(red.save(QDir::home().filePath("red.png")));
        const auto edit_picture = [](std::function<void()> step) {
            in_dialog(
                "image_editor_fm_c", [] { click("btn_icon_2"); },
                [&](QDialog &editor) {
                    step();
                    click("btn_ok", &editor);
                });
        };
        edit_picture([] {
            click("btn_select");
            choose_file(QDir::home().filePath("red.png"));
        });
        QCOMPARE(suite.product().profile_image(1)->size(), QSize(180, 180));
        QCOMPARE(suite.product().profile_image(1)->toImage().pixelColor(90, 90), QColor(Qt::red));
        edit_picture([] { click("btn_clear"); });
        QVERIFY(!suite.product().has_custom_image(1));
    }

    void the_keys_move_within_the_open_menu_of_a_slot_and_within_the_bar()
    {
        vizor_suite suite;
        QVERIFY(suite.is_page_open());
        click("bt_profile_dialog_1");
        const auto press = [&](Qt::Key key) { QTest::keyClick(suite.window.focusWidget(), key); };
        const auto *menu = find_shown<QWidget>("CProfile_Dialog");
        for (const Qt::Key key : {Qt::Key_Up, Qt::Key_Down, Qt::Key_Tab})
            for (int entry = 0; entry < 10; ++entry) {
                press(key);
                QVERIFY(menu->isAncestorOf(suite.window.focusWidget()));
            }
        press(Qt::Key_Escape);
        QCOMPARE(suite.window.focusWidget()->objectName(), "bt_profile_dialog_1");
        for (const auto &[key, name] : {std::pair(Qt::Key_Left, "btn_icon_1"), {Qt::Key_Tab, "bt_auto_apply"},
                 {Qt::Key_Backtab, "btn_icon_1"}, {Qt::Key_Right, "bt_profile_dialog_1"}}) {
            press(key);
            QCOMPARE(suite.window.focusWidget()->objectName(), name);
        }
        for (const auto &[key, profile] : {std::pair(Qt::Key_Space, 1), {Qt::Key_Return, 2}}) {
            while (suite.window.focusWidget() != suite.center.get_profile_slot_widget(quint8(profile)))
                press(Qt::Key_Right);
            press(key);
            QCOMPARE(suite.product().current_profile(), profile);
            QCOMPARE(suite.window.focusWidget(), suite.center.get_profile_slot_widget(quint8(profile)));
        }
        press(Qt::Key_Left); // the arrow of the slot before
        press(Qt::Key_Return);
        QVERIFY(menu->isVisible());
        QCOMPARE(suite.product().current_profile(), 2);
    }

    void a_profile_comes_with_its_program()
    {
        vizor_suite suite;
        QVERIFY(suite.is_page_open());
        QVERIFY(QTest::qWaitForWindowActive(&suite.window));
        use_slot_menu(2, "bt_set_as_desktop_profile");
        use_slot_menu(3, "bt_add_programm"); // neither side has room for all of it
        QVERIFY(suite.window.rect().contains(find_shown<QWidget>("CRuning_Program")->geometry()));
        std::optional<other_program> game(std::in_place, "wine64", "Z:\\games\\Racer.exe"); // as Wine runs it
        QTRY_COMPARE(get_programs_with_windows().size(), 2);
        use_slot_menu(4, "bt_add_programm");
        auto *programs = find_shown<QListWidget>("listWidget");
        QCOMPARE(programs->count(), 1);
        {
            const other_program editor("editor", "editor");
            QTRY_COMPARE_WITH_TIMEOUT(programs->count(), 2, 20000);
            QTest::keyClick(programs, Qt::Key_Return);
        }
        QCOMPARE(suite.product().program_path(3, 0), "Z:/games/Racer.exe");
        QVERIFY(suite.apply());
        suite.window.hide();
        QTRY_COMPARE_WITH_TIMEOUT(suite.device->profile(), 3, 20000);
        game.reset();
        QTRY_COMPARE_WITH_TIMEOUT(suite.device->profile(), 1, 20000);

        suite.window.show();
        QVERIFY(QTest::qWaitForWindowActive(&suite.window));
        use_slot_menu(4, "cb_icon_1");
        click("btn_icon_del");
        QVERIFY(suite.product().program_path(3, 0).isEmpty());
    }

    void a_file_outlives_a_reset()
    {
        vizor_suite suite;
        QVERIFY(suite.set_up_profiles());
        const QString file = QDir::home().filePath("third.vmp"), other = QDir::home().filePath("other.vmp");
        use_slot_menu(3, "bt_export_profile");
        choose_file(file.chopped(4));
        use_slot_menu(3, "bt_export_profile");
        QString message;
        const auto read_message = [&](QDialog &box) {
            message = box.findChild<QLabel *>("lb_message")->text();
        };
        in_dialog(
            "CMessage_Box", [] { choose_file("/proc/nowhere.vmp"); }, read_message);
        QVERIFY(message.contains("nowhere.vmp"));
        suite.product().send_command(CSC_DRIVERRESET, {});
        QVERIFY(suite.is_page_open());
        QCOMPARE(suite.dpi_in_mouse(), "8 8 8 8 8");

        QByteArray bytes;
        QVERIFY(load_file(file, bytes) && save_file(other, bytes.chopped(100)));
        use_slot_menu(5, "bt_import_profile");
        in_dialog(
            "CMessage_Box", [&] { choose_file(other); }, read_message);
        QVERIFY(message.contains("other.vmp"));
        QVERIFY(!suite.product().has_changes());

        use_slot_menu(5, "bt_import_profile");
        choose_file(file);
        QVERIFY(save_file(other, make_foreign_computers_file()));
        use_slot_menu(2, "bt_import_profile");
        choose_file(other);
        QVERIFY(suite.apply());
        QCOMPARE(suite.dpi_in_mouse().right(2), "30");
        QCOMPARE(slot_name(5), "C");
        QCOMPARE(suite.product().profile_name(1), "A name of twenty signs");
        QVERIFY(suite.device->macro(1, 5).contains("Reload"));
        QTRY_VERIFY(
            macro_member_exists(*suite.center.get_common_data_mgr()->macro_groups(), "Shooter", "Reload"));
    }

    void an_apply_while_the_mouse_is_away_brings_it_what_was_changed_and_no_look()
    {
        vizor_suite suite;
        QVERIFY(suite.is_page_open());
        const auto other = suite.plug("pesk");
        const auto mouse = [&] { return suite.center.get_product_kernel(product::vask_nuvo_vizor); };
        const auto apply_while_away = [&](const std::function<void()> &at_another_computer) {
            suite.device->unplug();
            QTRY_VERIFY_WITH_TIMEOUT(!mouse() && suite.center.get_current_product_kernel(), 20000);
            click("bt_apply");
            QVERIFY(suite.is_applied());
            QVERIFY(!suite.center.has_left_out());
            at_another_computer();
            suite.device->plug();
            QTRY_VERIFY_WITH_TIMEOUT(mouse(), 20000);
            suite.center.select_product(mouse());
            QVERIFY(suite.is_page_open());
        };
        suite.choose_slot(3);
        apply_while_away([&] { suite.device->press("DPI +", true); });
        suite.set_dpi(2500);
        apply_while_away([] {});
        QTRY_COMPARE_WITH_TIMEOUT(suite.dpi_in_mouse(1), "25", 20000);
        QCOMPARE(suite.device->behaviour_in(0)["dpi_stage"], QVector{1});
    }

    void what_a_file_would_start_is_shown_and_can_stay_out()
    {
        vizor_suite suite;
        QVERIFY(suite.is_page_open());
        mouse_state state(*find_mouse_model(product::vask_nuvo_vizor));
        state.m_quick_launches[0] = {
            {2, "<b>sh</b>\n -c   " + QString(3000, 'x') + QChar(0x202E) + "; evil #"}, {3, "/usr/bin/true"},
            {4, "/usr/bin/true"}};
        set_text(state.m_profile_datas[0].name, "Traded");
        const profile_layout &layout = *find_profile_layout(state.type());
        const QString file = QDir::home().filePath("traded.vmp");
        QVERIFY(save_file(file, write_profile(layout, get_profile(state, 0))));

        const auto answer = [&](std::function<void()> open, const QString &choice, const QString &button) {
            open();
            in_dialog(
                "popup_frame", [&] { choose_file(file); },
                [&](QDialog &question) {
                    const QString shown = question.findChild<QPlainTextEdit *>()->toPlainText();
                    QCOMPARE(shown,
                        "• /usr/bin/true\n• <b>sh</b>[U+000A] -c [U+0020] " + QString(3000, 'x')
                            + "[U+202E]; evil #");
                    if (!choice.isEmpty())
                        QTest::mouseClick(question.findChild<QWidget *>(choice), Qt::LeftButton, {}, {8, 8});
                    click(button, &question);
                });
        };
        const auto launches = [&](const shown_profile &profile) {
            QBuffer stream;
            stream.setData(profile.stream());
            stream.open(QIODevice::ReadOnly);
            return get_launches(read_profile(layout, stream).value()).size();
        };
        const shown_profile second{&suite.product(), 1};
        const auto import = [] { use_slot_menu(2, "bt_import_profile"); };
        answer(import, {}, "btn_cancel");
        QVERIFY(second.name() != "Traded");
        answer(import, {}, "btn_ok");
        QCOMPARE(second.name(), "Traded");
        QCOMPARE(launches(second), 0);
        answer(import, "rb_all", "btn_ok");
        QCOMPARE(launches(second), 2);

        in_manager([&](QDialog &) {
            answer([] { click("btn_import"); }, {}, "btn_ok");
            QCOMPARE(get_row_names(false).right(6), "Traded");
            answer([] { use_row_menu(true, 1, "btn_replace_profile"); }, {}, "btn_ok");
            QCOMPARE(launches(second), 0);
        });
        import(); // and the mouse leaves
        in_dialog(
            "popup_frame", [&] { choose_file(file); },
            [&](QDialog &question) {
                const QPointer<QDialog> open = &question;
                suite.device->unplug();
                QTRY_VERIFY_WITH_TIMEOUT(!open, 20000);
            });
    }

    void a_user_orders_and_stores_profiles()
    {
        {
            vizor_suite suite;
            QVERIFY(suite.set_up_profiles());
            in_manager([&](QDialog &) {
                drag_row(find_rows(true).at(0), true, 3);
                QCOMPARE(get_row_names(true), "B C A D E");
                drag_row(find_rows(true).at(4), false, 0);
                in_dialog(
                    "CMessage_Box", [] { drag_row(find_rows(false).at(0), true, 0); },
                    [](QDialog &box) {
                        QVERIFY(box.findChild<QLabel *>("lb_message")->text().startsWith("All places"));
                    });
                use_row_menu(true, 1, "btn_move_profile");
                use_row_menu(false, 1, "btn_duplicate_profile");
                drag_row(find_rows(false).at(0), false, 3);
                QCOMPARE(get_row_names(true) + ", " + get_row_names(false), "B A D E, C C[1] E");
                QVERIFY(suite.is_applied());
                QCOMPARE(suite.dpi_in_mouse(4), "20 10 40 50");
                QCOMPARE(suite.device->profile(), 1);
                type_name(find_rows(false).at(2)->findChild<QLineEdit *>(), "Last");
            });
            QVERIFY(suite.is_page_open());
        }

        vizor_suite suite; // another day, and a mouse from the factory
        QVERIFY(suite.is_page_open());
        in_manager([&](QDialog &) {
            QCOMPARE(get_row_names(false), "C C[1] Last");
            confirm([] { click("btn_del", find_rows(true).at(0)); });
            QTRY_COMPARE(find_rows(true).size(), 4);
            use_row_menu(false, 0, "btn_move_profile");
            QCOMPARE(get_row_names(false), "C[1] Last");
            QVERIFY(suite.is_applied());
            QCOMPARE(suite.dpi_in_mouse(), "8 8 8 8 30");

            const auto is_kept = [&] {
                return !suite.product().has_changes() && !suite.center.is_applying();
            };
            click("cb_switch", find_rows(true).at(1));
            QTRY_VERIFY_WITH_TIMEOUT(is_kept(), 20000);
            auto *name = find_rows(false).at(1)->findChild<QLineEdit *>();
            auto *picture = find_rows(false).at(1)->findChild<QWidget *>("btn_profile_icon");
            picture->setFocus();
            QTest::keyClick(picture, Qt::Key_Tab);
            QVERIFY(name->hasFocus());
            QTest::keyClicks(name, "Kept"); // and the user looks up
            QTRY_VERIFY_WITH_TIMEOUT(is_kept(), 20000);

            // The mouse leaves while a question about it is open.
            in_dialog(
                "popup_frame", [] { click("btn_del", find_rows(false).at(0)); },
                [&](QDialog &question) {
                    suite.device->unplug();
                    QTRY_VERIFY_WITH_TIMEOUT(!question.isVisible()
                            && suite.center.get_product_types().count(product::vask_nuvo_vizor) == 0,
                        20000);
                });
        });
        suite.device->plug();
        QVERIFY(suite.is_page_open());
        in_manager([](QDialog &) { QCOMPARE(get_row_names(false), "C[1] Kept"); });
        QVERIFY(suite.product().auto_switch(1));
    }

    // The Nuvo SEL has three profiles, no more and no less.
    void a_stored_profile_changes_places_where_none_can_be_added()
    {
        running_suite<nuvo_sel_mouse> suite("nuvo_sel_rgb");
        QVERIFY(suite.is_page_open());
        product_kernel_i &product = *suite.center.get_current_product_kernel();
        const auto is_applied = [&] { return !product.has_changes() && !suite.center.is_applying(); };
        const auto settings = [&](int profile) {
            return suite.device->saved(profile, nuvo_sel_mouse::settings).mid(9, 35).toHex(' ');
        };
        type_name(find_shown<QLineEdit>("ed_name_1"), "Work");
        type_name(find_shown<QLineEdit>("ed_name_3"), "Play");
        QVERIFY(suite.center.get_current_profile() == 0);
        suite.window.findChild<QWidget *>("wg_slot_2")->findChild<QSpinBox *>("sb_value_x")->setValue(2200);
        click("bt_apply");
        QTRY_VERIFY_WITH_TIMEOUT(is_applied(), 20000);
        const QByteArray work = settings(0), play = settings(2);
        QVERIFY(work != play);

        in_manager([&](QDialog &) {
            drag_row(find_rows(true).at(0), false, 0);
            QCOMPARE(get_row_names(true) + ", " + get_row_names(false), "Work Default2 Play, Work");
            drag_row(find_rows(false).at(0), true, 2);
            QCOMPARE(get_row_names(true) + ", " + get_row_names(false), "Work Default2 Work, Play");
            QTRY_VERIFY_WITH_TIMEOUT(is_applied(), 20000);
            QCOMPARE(settings(2), work);
            drag_row(find_rows(false).at(0), true, 0);
            QCOMPARE(get_row_names(true) + ", " + get_row_names(false), "Play Default2 Work, Work");
            QTRY_VERIFY_WITH_TIMEOUT(is_applied(), 20000);
            QCOMPARE(settings(0), play);
        });
    }

    void a_profile_colour_reaches_the_mouse()
    {
        running_suite<block_mouse> suite("emp");
        QVERIFY(suite.is_page_open());
        QColor chosen;
        in_dialog(
            "profile_color_indicator_fm", [] { click("btn_icon_2"); },
            [&](QDialog &colours) {
                for (QAbstractButton *button : colours.findChildren<QAbstractButton *>())
                    if (auto *swatch = dynamic_cast<color_swatch *>(button); swatch && !chosen.isValid()) {
                        swatch->click();
                        chosen = swatch->color();
                    }
                click("btn_ok", &colours);
            });
        click("bt_apply");
        QTRY_COMPARE_WITH_TIMEOUT(
            suite.device->settings(1).mid(35, 4).toHex(), "01" + chosen.name().mid(1), 20000);
    }

    // Last: after the window has closed, no dialog runs any more.
    void auto_apply_sends_only_news_and_ok_waits_for_the_device()
    {
        vizor_suite suite;
        QVERIFY(suite.is_page_open());
        QSignalSpy dimmed(&suite.center, &control_center::dark_changed);
        QSignalSpy due(suite.window.findChild<QWidget *>("wd_back5"), SIGNAL(auto_apply_due()));
        set_clock_speed(50);
        click("bt_auto_apply");
        set_clock_speed(1);
        QVERIFY(!find_shown("bt_apply"));
        QTRY_VERIFY(due.size() > 2);
        QCOMPARE(dimmed.size(), 0);
        suite.set_dpi(2500);
        QTRY_COMPARE_WITH_TIMEOUT(suite.dpi_in_mouse(1), "25", 20000);
        QVERIFY(suite.is_page_open());
        QCOMPARE(dimmed.size(), 2);
        click("bt_auto_apply");

        suite.set_dpi(2700);
        click("bt_ok");
        QVERIFY(suite.window.isVisible());
        QTRY_VERIFY_WITH_TIMEOUT(!suite.window.isVisible(), 20000);
        QCOMPARE(suite.dpi_in_mouse(1), "27");
    }
};

QTEST_MAIN(profiles_test)
#include "profiles_test.moc"
