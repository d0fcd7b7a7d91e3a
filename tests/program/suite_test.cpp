#include "contracts/profile_records.h"
#include "foundation/input_settings.h"
#include "foundation/ui_text.h"
#include "persistence/settings.h"
#include "platform/x_display.h"
#include "products/base/panel_row.h"
#include "tests/program/running_suite.h"

#include <QAbstractButton>
#include <QPointer>
#include <QSpinBox>

#include <csignal>

#include <X11/XKBlib.h>
#include <sys/resource.h>

class suite_test : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase() { prepare_suite(); }

    void a_user_sets_the_dpi()
    {
        running_suite<block_mouse> suite("vizor");
        block_mouse &mouse = *suite.device;
        control_center &center = suite.center;
        main_window &window = suite.window;

        // The page opens by itself. A new value goes to the mouse when it is applied, not before.
        QSpinBox *second_level = nullptr;
        QVERIFY(suite.is_page_open());
        QVERIFY(second_level = find_level(window, 2));
        QCOMPARE(second_level->value(), 800);
        second_level->setFocus();
        second_level->selectAll();
        QTest::keyClicks(second_level, "2500");
        QTest::keyClick(second_level, Qt::Key_Return);
        QCOMPARE(mouse.settings()[8], char(7));
        QTimer::singleShot(0, [&] { click(window, "bt_apply"); });
        QTRY_COMPARE_WITH_TIMEOUT(mouse.settings()[8], char(24), 20000);
        QTRY_VERIFY_WITH_TIMEOUT(!center.is_main_form_dark(), 20000);

        // A mouse that missed its settings gets them with the next apply. The user is told.
        second_level->setValue(2600);
        mouse.set_mood(device_mood::refusing);
        QPointer<QTimer> answer = answer_question("bt_ok");
        QTimer::singleShot(0, [&] { click(window, "bt_apply"); });
        QTRY_VERIFY_WITH_TIMEOUT(!answer, 20000);
        QTRY_VERIFY(!center.is_main_form_dark());
        QCOMPARE(mouse.settings()[8], char(24));
        mouse.set_mood(device_mood::well);
        QTimer::singleShot(0, [&] { click(window, "bt_apply"); });
        QTRY_COMPARE_WITH_TIMEOUT(mouse.settings()[8], char(25), 20000);
        QTRY_VERIFY_WITH_TIMEOUT(!center.is_main_form_dark(), 20000);

        // Without room to hand them over the mouse does not get them. OK says so and keeps the window.
        second_level->setValue(2700);
        signal(SIGXFSZ, SIG_IGN);
        rlimit room = {}, none = {};
        getrlimit(RLIMIT_FSIZE, &room);
        none.rlim_max = room.rlim_max;
        for (const char *button : {"bt_apply", "bt_ok"}) {
            setrlimit(RLIMIT_FSIZE, &none);
            answer = answer_question("bt_ok");
            QTimer::singleShot(0, [&] { click(window, button); });
            QTRY_VERIFY_WITH_TIMEOUT(!answer, 20000);
            setrlimit(RLIMIT_FSIZE, &room);
            QVERIFY(window.isVisible());
            QCOMPARE(mouse.settings()[8], char(25));
        }
        QTimer::singleShot(0, [&] { click(window, "bt_apply"); });
        QTRY_COMPARE_WITH_TIMEOUT(mouse.settings()[8], char(26), 20000);
        QTRY_VERIFY_WITH_TIMEOUT(!center.is_main_form_dark(), 20000);

        // The mouse's own button: the window follows.
        const auto is_in_use = [&](int level) {
            auto *row = window.findChild<QWidget *>(QString("wg_slot_%1").arg(level));
            return row && !row->findChild<QAbstractButton *>("cb_dpi")->isEnabled();
        };
        QVERIFY(is_in_use(1));
        mouse.press("DPI +", true);
        mouse.press("DPI +", false);
        QTRY_VERIFY(is_in_use(2));

        // Out and in again.
        mouse.unplug();
        QTRY_VERIFY_WITH_TIMEOUT(!find_level(window, 2), 20000);
        QVERIFY(!center.get_current_product_kernel());
        mouse.plug();
        QTRY_VERIFY_WITH_TIMEOUT(find_level(window, 2), 20000);
        QTRY_COMPARE_WITH_TIMEOUT(find_level(window, 2)->value(), 2700, 20000);
    }

    void a_level_adapts_to_the_user()
    {
        running_suite<block_mouse> suite("melo_100");
        block_mouse &mouse = *suite.device;
        main_window &window = suite.window;
        QVERIFY(suite.is_page_open());
        QVERIFY(find_level(window, 2));

        constexpr int automatic_levels = 53;
        QCOMPARE(mouse.settings()[automatic_levels], char(0));
        auto *row = window.findChild<QWidget *>("wg_slot_2");
        row->findChild<QAbstractButton *>("cb_ad")->click();
        QTimer::singleShot(0, [&] { click(window, "bt_apply"); });
        QTRY_COMPARE_WITH_TIMEOUT(mouse.settings()[automatic_levels], char(1 << 1), 20000);
        QVERIFY(suite.is_page_open());

        // It also has a value for each direction. Both are alike until the user wants them apart.
        const auto are_alike = [&] { return mouse.settings().mid(11, 2) == mouse.settings().mid(21, 2); };
        row = window.findChild<QWidget *>("wg_slot_3");
        const int low_row = row->height();
        row->findChild<QSpinBox *>("sb_value_x")->setValue(2400);
        window.findChild<QAbstractButton *>("cb_x_y_sens")->click();
        QTRY_VERIFY(row->height() > low_row + 20);
        row->findChild<QSpinBox *>("sb_value_y")->setValue(400);
        QTimer::singleShot(0, [&] { click(window, "bt_apply"); });
        QTRY_VERIFY_WITH_TIMEOUT(!are_alike(), 20000);
        QVERIFY(suite.is_page_open());
        window.findChild<QAbstractButton *>("cb_x_y_sens")->click();
        QTimer::singleShot(0, [&] { click(window, "bt_apply"); });
        QTRY_COMPARE(row->height(), low_row);
        QTRY_VERIFY_WITH_TIMEOUT(are_alike(), 20000);
    }

    // The factory settings cost all others: the user is asked, and what was not applied goes as well.
    void a_user_resets_the_mouse()
    {
        running_suite<block_mouse> suite("vizor");
        QSpinBox *second_level = nullptr;
        QVERIFY(suite.is_page_open());
        QVERIFY(second_level = find_level(suite.window, 2));

        // The mouse moves to a level that was just switched off: it is on again.
        auto *is_used =
            suite.window.findChild<QWidget *>("wg_slot_2")->findChild<QAbstractButton *>("cb_dpi");
        is_used->click();
        QVERIFY(!is_used->isChecked());
        suite.device->press("DPI +", true);
        suite.device->press("DPI +", false);
        QTRY_VERIFY(is_used->isChecked());
        const char level_in_use = suite.device->settings()[dpi_level];
        QCOMPARE(level_in_use, char(1));

        second_level->setValue(2500);
        QAbstractButton *reset = nullptr;
        for (auto *button : suite.window.findChildren<QAbstractButton *>("btn_reset"))
            if (button->property("look") == "action")
                reset = button;
        QVERIFY(reset);

        QPointer<QTimer> answer = answer_question("btn_cancel");
        reset->click();
        QTRY_VERIFY(!answer);
        QVERIFY(!suite.center.is_main_form_dark());
        QCOMPARE(suite.device->settings()[dpi_level], level_in_use);
        QCOMPARE(second_level->value(), 2500);

        answer = answer_question("btn_ok");
        reset->click();
        QTRY_COMPARE_WITH_TIMEOUT(suite.device->settings()[dpi_level], char(0), 20000);
        QTRY_VERIFY_WITH_TIMEOUT(!suite.center.is_main_form_dark(), 20000);
        QTRY_COMPARE(second_level->value(), 800);

        // Also when the mouse has nothing new to tell.
        second_level->setValue(2500);
        answer = answer_question("btn_ok");
        reset->click();
        QTRY_COMPARE_WITH_TIMEOUT(second_level->value(), 800, 20000);
    }

    void a_user_sets_up_a_keyboard()
    {
        constexpr quint8 macro_keys = 8, special_keys = 10, light = 13, macros = 14; // reports
        constexpr int text_none = 194;
        running_suite<table_keyboard> suite("vambo");
        table_keyboard &keyboard = *suite.device;
        QVERIFY(suite.is_page_open());
        const QByteArray from_the_factory = keyboard.table(special_keys);

        // What the user does on the keyboard itself is known at once.
        product_kernel_i *product = suite.center.get_current_product_kernel();
        keyboard.press("Light -", true);
        keyboard.press("Macro", true);
        QTRY_COMPARE(keyboard.written(macros).size(), 1); // with the name that it got
        const QByteArray dimmed = keyboard.table(light);
        const QByteArray recorded = keyboard.table(macro_keys) + keyboard.macro(0, 0);
        keyboard.press("Profile 2", true);
        QTRY_COMPARE(product->current_profile(), 1);
        keyboard.press("Profile 1", true);
        QTRY_COMPARE(product->current_profile(), 0);

        // Another function for the Caps Lock key, and a sound for every key.
        auto *function = suite.window.findChild<QWidget *>("caps_lock_ctrl_funcs_fm_c")
                             ->findChild<QAbstractButton *>("btn_drop_down");
        const QString flip_shift = get_ui_text(164) + " VAMBO";
        QCOMPARE(function->text(), flip_shift);
        function->click();
        const auto find_entry = [](int text) -> QWidget * {
            for (QWidget *widget : QApplication::allWidgets())
                if (widget->isVisible() && widget->objectName() == get_ui_text(text))
                    return widget;
            return nullptr;
        };
        QTRY_VERIFY(find_entry(text_none));
        QTest::mouseClick(find_entry(text_none), Qt::LeftButton);
        QTRY_COMPARE(function->text(), get_ui_text(text_none));
        suite.window.findChild<QAbstractButton *>("rb_typewriter_sound")->click();

        QCOMPARE(keyboard.table(special_keys), from_the_factory);
        QTimer::singleShot(0, [&] { click(suite.window, "bt_apply"); });
        QTRY_COMPARE_WITH_TIMEOUT(
            keyboard.table(special_keys), QByteArray("\x0A\x08\0\0\xF1\0\x03\x01", 8), 20000);
        QTRY_VERIFY_WITH_TIMEOUT(!suite.center.is_main_form_dark(), 20000);
        QCOMPARE(keyboard.table(light), dimmed);
        QCOMPARE(keyboard.table(macro_keys) + keyboard.macro(0, 0), recorded);
        QVector<kb_sound_fb_data_t> sounds;
        QTRY_VERIFY(
            read_setting(global_func_c::get_product_setting_name(product::vambo), "KBSoundFBData", sounds));
        QCOMPARE(sounds[0].theme, quint8(2));

        // How keys repeat belongs to the desktop: it changes at once.
        auto *repeat_rate = suite.window.findChild<QWidget *>("wg_rate_slider");
        QVERIFY(read_input_setting(input_setting::repeat_speed) > 10);
        QTest::mouseClick(repeat_rate, Qt::LeftButton, {}, {20, repeat_rate->height() / 2});
        QTRY_VERIFY(read_input_setting(input_setting::repeat_speed) < 5);

        // The other profiles are as they were, and the page shows the one in use.
        keyboard.press("Profile 2", true);
        QTRY_COMPARE(function->text(), flip_shift);
        QVERIFY(suite.window.findChild<QAbstractButton *>("rb_no_typing")->isChecked());
    }

    void the_desktops_own_key_repeat_comes_back_unless_another_is_applied()
    {
        const std::pair own(660u, 40u); // ms, both between two steps
        for (const char *button : {"bt_cancel", "bt_ok"}) {
            {
                const x_display display;
                XkbSetAutoRepeatRate(display, XkbUseCoreKbd, own.first, own.second);
            }
            {
                running_suite<simulated_device> suite("vambo");
                QVERIFY(suite.is_page_open());
                suite.center.get_current_product_kernel()->show_page(page_id::settings);
                for (const char *name : {"wg_delay_slider", "wg_rate_slider"}) {
                    auto *slider = suite.window.findChild<QWidget *>(name);
                    QTest::mouseClick(slider, Qt::LeftButton, {}, {20, slider->height() / 2});
                }
                QTRY_VERIFY(get_key_repeat().first > own.first && get_key_repeat().second > own.second);
                click(suite.window, button);
                QTRY_VERIFY_WITH_TIMEOUT(!suite.window.isVisible(), 20000);
            }
            QCOMPARE(get_key_repeat() == own, button == QByteArray("bt_cancel"));
        }
    }

private:
    static std::pair<unsigned, unsigned> get_key_repeat() // delay and interval
    {
        const x_display display;
        std::pair<unsigned, unsigned> repeat;
        XkbGetAutoRepeatRate(display, XkbUseCoreKbd, &repeat.first, &repeat.second);
        return repeat;
    }

    static constexpr int dpi_level = 17; // where the settings of a Vizor say which one is in use

    // Clicks a button of the next question, which holds up whoever asked it.
    static QTimer *answer_question(const QString &button)
    {
        auto *timer = new QTimer(qApp);
        connect(timer, &QTimer::timeout, [timer, button] {
            if (QWidget *question = QApplication::activeModalWidget()) {
                timer->stop();
                timer->deleteLater();
                question->findChild<QAbstractButton *>(button)->click();
            }
        });
        timer->start(20);
        return timer;
    }

    static QSpinBox *find_level(const QWidget &window, int level)
    {
        auto *row = window.findChild<QWidget *>(QString("wg_slot_%1").arg(level));
        return row && row->isVisible() ? row->findChild<QSpinBox *>("sb_value_x") : nullptr;
    }

    static void click(const QWidget &window, const QString &name)
    {
        QTest::mouseClick(window.findChild<QAbstractButton *>(name), Qt::LeftButton);
    }
};

QTEST_MAIN(suite_test)
#include "suite_test.moc"
