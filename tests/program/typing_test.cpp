#include "tests/program/profile_user.h"

#include <QClipboard>
#include <QSpinBox>

#include <csignal>

#include <sys/resource.h>

namespace
{
// A user who never presses Enter: his clicks go where the pointer is, his letters where the keyboard is.
struct hasty_user : running_suite<block_mouse> {
    hasty_user()
        : running_suite("vizor")
    {
    }

    bool is_ready() { return is_page_open() && QTest::qWaitForWindowActive(&window); }

    void show_tab(const QString &title)
    {
        for (QPushButton *tab : window.findChildren<QPushButton *>())
            if (tab->text() == title)
                return tab->click();
    }

    QSpinBox *dpi(int level = 2) const
    {
        return window.findChild<QWidget *>(QString("wg_slot_%1").arg(level))
            ->findChild<QSpinBox *>("sb_value_x");
    }
    int dpi_in_mouse(int profile = 0, int level = 2) const
    {
        return 100 * (quint8(device->settings(profile)[6 + level]) + 1);
    }

    void switch_to(int profile)
    {
        device->press(QString("Profile %1").arg(profile + 1), true);
        QTRY_COMPARE(center.get_current_profile(), profile);
    }

    void press(const QWidget *target)
    {
        QTest::mouseClick(
            window.windowHandle(), Qt::LeftButton, {}, target->mapTo(&window, target->rect().center()));
    }
    void press(const char *name) { press(find_shown<QWidget>(name, &window)); }

    void type(const QString &text)
    {
        for (const QChar letter : text)
            QTest::keyClick(window.windowHandle(), letter.toLatin1());
    }

    // The panels of a new page may still find their places.
    void click_into(const QWidget *field) { QTRY_VERIFY((press(field), field->hasFocus())); }

    void begin_to_type(const QWidget *field, const QString &text)
    {
        click_into(field);
        QTest::keyClick(window.windowHandle(), Qt::Key_A, Qt::ControlModifier);
        type(text);
    }
};
} // namespace

class typing_test : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase() { prepare_suite(); }

    void a_number_counts_when_apply_is_clicked()
    {
        hasty_user user;
        QVERIFY(user.is_ready());
        for (const auto &[typed, taken] : {std::pair{"2500", 2500}, {"2749", 2700}, {"9", 200}}) {
            user.begin_to_type(user.dpi(), typed);
            user.press("bt_apply");
            QTRY_COMPARE_WITH_TIMEOUT(user.dpi_in_mouse(), taken, 20000);
            QVERIFY(user.is_ready());
            QCOMPARE(user.dpi()->text(), QString::number(taken));
        }

        QApplication::clipboard()->setText("3100");
        user.begin_to_type(user.dpi(), {});
        QTest::keyClick(user.window.windowHandle(), Qt::Key_V, Qt::ControlModifier);
        user.press("bt_apply");
        QTRY_COMPARE_WITH_TIMEOUT(user.dpi_in_mouse(), 3100, 20000);
    }

    void auto_apply_takes_it_and_lets_the_user_go_on()
    {
        hasty_user user;
        QVERIFY(user.is_ready());
        user.press("bt_auto_apply");
        user.begin_to_type(user.dpi(), "250");
        QTRY_COMPARE_WITH_TIMEOUT(user.dpi_in_mouse(), 200, 20000);
        QVERIFY(user.is_ready());
        QCOMPARE(user.dpi()->text(), "250");
        user.type("0");
        QTRY_COMPARE_WITH_TIMEOUT(user.dpi_in_mouse(), 2500, 20000);
        QVERIFY(user.is_ready());

        user.begin_to_type(user.dpi(), "2749");
        QTRY_COMPARE_WITH_TIMEOUT(user.dpi_in_mouse(), 2700, 20000);
        QVERIFY(user.is_ready());
        user.begin_to_type(user.dpi(), "3"); // of 3300, but a game takes the keyboard
        QWidget game;
        game.show();
        QVERIFY(QTest::qWaitForWindowActive(&game));
        QCOMPARE(user.dpi()->text(), "2700");
        QVERIFY(!user.center.get_current_product_kernel()->has_changes());
        game.close();
        user.press("bt_auto_apply");
    }

    void auto_apply_finishes_when_it_is_switched_off_or_the_user_logs_out()
    {
        hasty_user user;
        QVERIFY(user.is_ready());
        user.press("bt_auto_apply");
        user.begin_to_type(user.dpi(), "2500");
        alignas(QObject) char manager[sizeof(QObject)] = {}; // nobody asks it anything
        emit qGuiApp->commitDataRequest(reinterpret_cast<QSessionManager &>(manager));
        QCOMPARE(user.dpi_in_mouse(), 2500);
        QVERIFY(user.is_ready());

        user.begin_to_type(user.dpi(), "2600");
        user.press("bt_auto_apply");
        QTRY_COMPARE_WITH_TIMEOUT(user.dpi_in_mouse(), 2600, 20000);
    }

    void the_mouses_own_keys_leave_a_number_alone()
    {
        hasty_user user;
        QVERIFY(user.is_ready());
        user.begin_to_type(user.dpi(), "2");
        user.device->press("DPI +", true);
        user.device->press("DPI +", false);
        QWidget *second = user.window.findChild<QWidget *>("wg_slot_2")->findChild<QWidget *>("cb_dpi");
        QTRY_VERIFY(!second->isEnabled()); // now in use
        QCOMPARE(user.dpi()->text(), "2");
        user.type("300");

        // The number belongs to the profile for which it was typed.
        const int before = user.dpi_in_mouse(1);
        user.switch_to(1);
        QCOMPARE(user.dpi()->value(), before);
        user.type("5"); // nowhere
        user.press("bt_apply");
        QTRY_COMPARE_WITH_TIMEOUT(user.dpi_in_mouse(0), 2300, 20000);
        QCOMPARE(user.dpi_in_mouse(1), before);
    }

    void half_a_number_counts_only_when_the_user_leaves_it()
    {
        hasty_user user;
        QVERIFY(user.is_ready());
        const int before = user.dpi_in_mouse();
        user.begin_to_type(user.dpi(), "33"); // of 3300
        user.switch_to(1);
        user.switch_to(0);
        QCOMPARE(user.dpi()->value(), before);

        user.begin_to_type(user.dpi(), "250");
        QTest::keyClick(user.window.windowHandle(), Qt::Key_Backspace);
        QWidget game;
        game.show();
        QVERIFY(QTest::qWaitForWindowActive(&game));
        QCOMPARE(user.dpi()->value(), before);
        QVERIFY(!user.center.get_current_product_kernel()->has_changes());
    }

    void the_pointer_lets_go_when_the_profile_changes()
    {
        hasty_user user;
        QVERIFY(user.is_ready());
        QWindow *window = user.window.windowHandle();
        const auto *slider =
            user.window.findChild<QWidget *>("wg_slot_2")->findChild<QWidget *>("wg_slider_x");
        const auto at = [&](double part) {
            return slider->mapTo(&user.window, QPoint(int(part * slider->width()), slider->height() / 2));
        };
        const int before = user.dpi_in_mouse(0), other = user.dpi_in_mouse(1);
        user.click_into(user.dpi());
        QTest::mousePress(window, Qt::LeftButton, {}, at(0.6));
        QTest::mouseMove(window, at(0.7));
        QTRY_VERIFY(user.dpi()->value() != before);
        const int reached = user.dpi()->value();
        user.switch_to(1);
        QTest::mouseMove(window, at(0.9));
        QTest::mouseRelease(window, Qt::LeftButton, {}, at(0.9));
        QCOMPARE(user.dpi()->value(), other);
        user.press("bt_apply");
        QTRY_COMPARE_WITH_TIMEOUT(user.dpi_in_mouse(0), reached, 20000);
        QVERIFY(user.is_ready());
        QCOMPARE(user.dpi_in_mouse(1), other);

        user.show_tab("LIGHTING");
        click("btn_led_color");
        QTRY_VERIFY(QApplication::activePopupWidget());
        user.switch_to(0);
        QVERIFY(!QApplication::activePopupWidget());
        user.show_tab("SETTINGS");
    }

    void a_calibration_sets_the_profile_in_which_it_began()
    {
        hasty_user user;
        QVERIFY(user.is_ready());
        const QByteArray other = user.device->settings(1);
        int proposed = 0;
        const auto aim = [&](QDialog &window) {
            user.switch_to(1);
            QTRY_VERIFY_WITH_TIMEOUT(!window.findChild<QWidget *>("wg_countdown"), 20000);
            for (int target = 0; target < 5; ++target) {
                QTest::mouseMove(&window, {100 + 10 * target, 100});
                QTest::mouseClick(&window, Qt::LeftButton, {}, {200, 100 + 50 * target});
            }
            proposed = window.findChild<QLabel *>("lb_proposed_dpi_setting_result")->text().toInt();
            click("btn_accept", &window);
        };
        in_dialog(
            "popup_frame", [] { click("btn_calibrate_dpi"); },
            [&](QDialog &popup) {
                in_dialog(
                    "dpi_calibration_process_fm_c", [&] { click("btn_start", &popup); }, aim);
            });
        QTRY_COMPARE_WITH_TIMEOUT(user.dpi_in_mouse(0, 1), proposed, 20000);
        QVERIFY(user.is_ready());
        QCOMPARE(user.device->settings(1), other);
        QCOMPARE(user.dpi(1)->value(), user.dpi_in_mouse(1, 1));
    }

    void a_name_stays_with_its_mouse()
    {
        hasty_user user;
        QVERIFY(user.is_ready());
        const auto other = running_suite<block_mouse>::plug("melo_100");
        QTRY_VERIFY_WITH_TIMEOUT(user.center.get_product_kernel(other->model().type), 60000);
        QVERIFY(user.is_ready());
        user.begin_to_type(find_shown<QLineEdit>("ed_name_1"), "Ra");
        user.device->unplug();
        const auto *left = user.center.get_product_kernel(other->model().type);
        QTRY_COMPARE_WITH_TIMEOUT(user.center.get_current_product_kernel(), left, 20000);
        QTRY_COMPARE(slot_name(1), "Default1");
        user.type("cing");
        QCOMPARE(slot_name(1), "Default1");
    }

    void apply_reaches_a_mouse_that_was_unplugged_before()
    {
        hasty_user user;
        QVERIFY(user.is_ready());
        const auto other = running_suite<block_mouse>::plug("melo_100");
        const auto kernel = [&](const block_mouse &mouse) {
            return user.center.get_product_kernel(mouse.model().type);
        };
        QTRY_VERIFY_WITH_TIMEOUT(kernel(*other), 60000);
        for (const bool is_just_back : {false, true}) {
            const int dpi = is_just_back ? 2600 : 2500;
            QVERIFY(user.is_ready());
            user.begin_to_type(user.dpi(), QString::number(dpi));
            user.device->unplug();
            QTRY_VERIFY_WITH_TIMEOUT(!kernel(*user.device), 20000);
            QTRY_VERIFY_WITH_TIMEOUT(
                kernel(*other)->is_finished() && !user.center.is_main_form_dark(), 20000);
            user.click_into(user.dpi()); // at work with the other mouse, he is not called away from it
            if (is_just_back) {
                user.device->plug();
                QTRY_VERIFY_WITH_TIMEOUT(kernel(*user.device), 20000);
            }
            user.press("bt_apply");
            if (!is_just_back) {
                QTRY_VERIFY_WITH_TIMEOUT(!user.center.is_applying(), 20000);
                user.device->plug();
            }
            QTRY_COMPARE_WITH_TIMEOUT(user.dpi_in_mouse(), dpi, 20000);
            QTRY_VERIFY_WITH_TIMEOUT(kernel(*user.device), 20000);
            user.center.select_product(kernel(*user.device));
            QVERIFY(user.is_ready());
            QTRY_COMPARE(user.dpi()->value(), dpi);
            QVERIFY(!kernel(*user.device)->has_changes());
        }
    }

    // The last ones: closing ends the program, and no dialog opens after that.

    void the_second_click_on_the_x_closes_it_when_there_is_no_room_for_what_is_left()
    {
        write_setting(suite_settings_path(), "auto_apply", true);
        hasty_user user;
        QVERIFY(user.is_ready());
        user.begin_to_type(user.dpi(), "2500");
        signal(SIGXFSZ, SIG_IGN);
        rlimit room = {};
        getrlimit(RLIMIT_FSIZE, &room);
        const rlimit none = {0, room.rlim_max};
        setrlimit(RLIMIT_FSIZE, &none);
        int told = 0;
        QTimer reader;
        reader.callOnTimeout([&told] {
            if (QWidget *message = QApplication::activeModalWidget())
                told += message->close();
        });
        reader.start(20);
        user.press("bt_close");
        QTRY_COMPARE(told, 1);
        QVERIFY(user.window.isVisible());
        user.press("bt_close");
        QTRY_VERIFY(!user.window.isVisible());
        setrlimit(RLIMIT_FSIZE, &room);
        write_setting(suite_settings_path(), "auto_apply", false);
    }

    void auto_apply_reaches_a_mouse_that_was_unplugged_at_once()
    {
        hasty_user user;
        QVERIFY(user.is_ready());
        user.press("bt_auto_apply");
        user.begin_to_type(user.dpi(), "2500");
        user.device->unplug();
        QTRY_VERIFY_WITH_TIMEOUT(!user.center.get_product_kernel(user.device->model().type), 20000);
        user.press("bt_close");
        QTRY_VERIFY_WITH_TIMEOUT(!user.window.isVisible(), 20000);
        user.device->plug();
        QTRY_COMPARE_WITH_TIMEOUT(user.dpi_in_mouse(), 2500, 20000);
        write_setting(suite_settings_path(), "auto_apply", false);
    }

    void a_closing_window_leaves_nothing_for_auto_apply()
    {
        const struct {
            const char *name;
            void (*end)(hasty_user &user);
            bool is_applied;
        } endings[] = {{"the X", [](hasty_user &user) { user.press("bt_close"); }, true},
            {"the desktop", [](hasty_user &user) { user.window.close(); }, true},
            {"SIGTERM", [](hasty_user &user) { user.window.end(); }, true},
            {"CANCEL", [](hasty_user &user) { user.press("bt_cancel"); }, false}};
        for (const auto &[name, end, is_applied] : endings) {
            write_setting(suite_settings_path(), "auto_apply", true);
            hasty_user user;
            QVERIFY(user.is_ready());
            const int before = user.dpi_in_mouse();
            user.begin_to_type(user.dpi(), "2500");
            end(user);
            QTRY_VERIFY2_WITH_TIMEOUT(!user.window.isVisible(), name, 20000);
            QVERIFY2(user.dpi_in_mouse() == (is_applied ? 2500 : before), name);
        }
        write_setting(suite_settings_path(), "auto_apply", false);
    }
};

QTEST_MAIN(typing_test)
#include "typing_test.moc"
