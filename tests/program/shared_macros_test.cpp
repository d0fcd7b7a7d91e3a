#include "gui/shell/common_data.h"
#include "persistence/macro_files.h"
#include "persistence/macro_sync.h"
#include "platform/input.h"
#include "simulated/devices/table_keyboard.h"
#include "tests/kit/real_pointer.h"
#include "tests/program/profile_user.h"

// The monitor, the window, the open macro manager and a file hold the user's macros at the same time.
class shared_macros_test : public QObject
{
    Q_OBJECT

    struct macro_desk : running_suite<table_keyboard> {
        macro_desk()
            : running_suite("vambo")
        {
        }

        bool shows(const QString &set, const QString &name)
        {
            return macro_member_exists(*center.get_common_data_mgr()->macro_groups(), set, name);
        }
    };

    static bool is_saved(const QString &set, const QString &name)
    {
        return macro_member_exists(read_user_macros({}), set, name);
    }

    static bool is_set_saved(const QString &set)
    {
        QVector<macro_group_t> saved = read_user_macros({});
        return find_macro_group(saved, set);
    }

    static void click_for_real(const QString &name, const QWidget *below = nullptr)
    {
        QTRY_VERIFY2(find_shown<QWidget>(name, below), qPrintable(name));
        QVERIFY2(point_at(*find_shown<QWidget>(name, below)), qPrintable(name));
        QVERIFY(send_button(mouse_button::left, true) && send_button(mouse_button::left, false));
    }

    // The last name is not followed by Enter.
    static void make_set(const QString &name, QDialog &manager)
    {
        click_for_real("btn_add_group", &manager);
        QTRY_VERIFY(manager.findChild<QLineEdit *>("edit_name"));
        QTest::keyClicks(manager.findChild<QLineEdit *>("edit_name"), name);
    }

    static void manage_macros(std::function<void(QDialog &)> steps)
    {
        in_dialog(
            "popup_frame", [] { click_for_real("bt_macro_manager"); },
            [steps](QDialog &manager) {
                steps(manager);
                click_for_real("btn_ok", &manager);
                QTRY_VERIFY(!manager.isVisible());
            });
    }

private slots:
    void initTestCase() { prepare_suite(); }

    void what_is_recorded_on_a_keyboard_outlives_what_the_window_does_next()
    {
        macro_desk desk;
        QVERIFY(desk.is_page_open());
        desk.device->record_macro(1, "\x04\x05");
        QTRY_VERIFY(desk.shows("My Macros", "My Macro 001"));

        click_for_real("wg_rate_slider"); // how keys repeat: shared settings, too
        QTRY_VERIFY(desk.center.common_data().has_news());
        click_for_real("bt_apply");
        QTRY_VERIFY_WITH_TIMEOUT(!desk.center.common_data().has_news() && !desk.center.is_applying(), 20000);
        QVERIFY(desk.is_page_open());

        manage_macros([&](QDialog &manager) {
            desk.device->record_macro(2, "\x06");
            QTRY_VERIFY(desk.shows("My Macros", "My Macro 002"));
            make_set("Mine", manager);
        });
        QTRY_VERIFY(find_macro_group(*desk.center.get_common_data_mgr()->macro_groups(), "Mine"));
        for (const char *name : {"My Macro 001", "My Macro 002"})
            QTRY_VERIFY(desk.shows("My Macros", name) && is_saved("My Macros", name));
    }

    void the_manager_stays_open_when_a_device_leaves_and_comes_back()
    {
        macro_desk desk;
        QVERIFY(desk.is_page_open());
        manage_macros([&](QDialog &manager) {
            make_set("Kept", manager);
            desk.device->unplug();
            QTRY_VERIFY_WITH_TIMEOUT(!desk.center.get_product_kernel(product::vambo), 20000);
            desk.device->record_macro(1, "\x07"); // while nobody listens
            desk.device->plug();
            QTRY_VERIFY_WITH_TIMEOUT(desk.center.get_product_kernel(product::vambo), 20000);
            QTRY_VERIFY_WITH_TIMEOUT(desk.center.get_product_kernel(product::vambo)->is_finished(), 20000);
            QVERIFY(manager.isVisible());
        });
        QTRY_VERIFY(is_set_saved("Kept"));
    }

    // The last one: no dialog opens after the program's end.
    void a_program_that_is_asked_to_end_keeps_what_was_made_in_the_open_manager()
    {
        macro_desk desk;
        QVERIFY(desk.is_page_open());
        QTimer look;
        connect(&look, &QTimer::timeout, &look, [&] {
            if (auto *manager = find_shown<QDialog>("popup_frame")) {
                look.stop();
                make_set("Late", *manager);
                desk.window.end();
            }
        });
        look.start(1);
        click_for_real("bt_macro_manager");
        QTRY_VERIFY(is_set_saved("Late"));
    }
};

QTEST_MAIN(shared_macros_test)
#include "shared_macros_test.moc"
