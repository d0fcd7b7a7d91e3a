#include "simulated_monitor.h"
#include "simulated_product.h"

#include "contracts/lighting.h"
#include "contracts/product_modules.h"
#include "contracts/progress.h"
#include "contracts/run_record.h"
#include "foundation/product_registry.h"
#include "foundation/run_guard.h"
#include "foundation/system_helpers.h"
#include "gui/shell/common_data.h"
#include "gui/shell/control_center.h"
#include "gui/shell/main_window.h"
#include "kit/host.h"
#include "persistence/macro_files.h"
#include "persistence/product_notes.h"
#include "persistence/record.h"
#include "persistence/settings.h"
#include "platform/clock.h"

#include <QtTest>

// The program without its windows, beside a monitor that is played.
struct running_program {
    simulated_monitor monitor;
    QStringList diary;
    control_center center;

    running_program()
    {
        center.start();
        (void)QTest::qWaitFor([this] { return monitor.count(CSC_SOCKET_CONNECTED) == 1; });
    }

    simulated_product *add_product(int type)
    {
        auto *product = new simulated_product(type, diary);
        center.add_product(type, component_ptr<product_kernel_i>(product));
        return product;
    }
};

static QByteArray make_common_data(const QVector<macro_group_t> &macros = {})
{
    mouse_common_data_t mouse;
    mouse.pointer_speed = 4;
    QVector<timer_data_t> timers(1);
    timers[0].id = 7;
    return write_all(mouse, timers, kernel_kb_common_data_t(), macros);
}

static QString monitor_path()
{
    return get_app_dir() + "Vexlor_Plexa_Monitor";
}

class control_center_test : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase() { global_func_c::init(); }
    void init()
    {
        QFile::remove(monitor_path()); // also one that a failed run has left
        QFile::remove(user_macro_path());
    }

    void a_monitor_that_starts_later_is_found()
    {
        settings_file(global_func_c::get_setting_path() + "monitor.ini")
            .set_plain_value("local_server_name/vexlor_monitor", "vexlor_monitor_of_yesterday");
        control_center center;
        center.start();
        QTest::qWait(300);
        const simulated_monitor monitor;
        QTRY_COMPARE(monitor.count(CSC_SOCKET_CONNECTED), 1);
    }

    void a_monitor_that_never_answers_is_missed()
    {
        const auto end = qScopeGuard([] { set_clock_speed(1); });
        set_clock_speed(100);
        control_center center;
        center.start();
        QVERIFY(!center.misses_monitor());
        QTRY_VERIFY(center.misses_monitor());
        const simulated_monitor monitor;
        QTRY_VERIFY(!center.misses_monitor());
    }

    void a_monitor_that_is_just_ending_gets_a_successor()
    {
        const QString started = QDir::homePath() + "/monitor_was_started"; // this test's alone
        QFile program(monitor_path());
        QVERIFY(program.open(QFile::WriteOnly));
        program.write("#!/bin/sh\n: >\"$HOME/monitor_was_started\"\n");
        program.setPermissions(QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
        program.close();

        RunGuard ending("VexlorPlexaMonitor");
        QVERIFY(ending.acquire_instance());
        control_center center;
        center.start();
        QTest::qWait(700);
        QVERIFY(!QFile::exists(started));
        ending.release_instance();
        QTRY_VERIFY(QFile::exists(started));
    }

    void devices_appear_with_the_features_that_fit_them_data()
    {
        QTest::addColumn<QVector<int>>("connected");
        QTest::addColumn<QVector<int>>("ready");
        QTest::addColumn<QVector<int>>("shown");
        QTest::addColumn<QVector<int>>("paired");
        using list = QVector<int>;
        QTest::newRow("no lighting") << list{12} << list{12} << list{6, 7, 12} << list{};
        QTest::newRow("lighting") << list{12, 26} << list{12, 26} << list{12, 26, 27} << list{};
        QTest::newRow("a mouse behind its receiver") << list{48} << list{48} << list{27, 43} << list{43};
        QTest::newRow("a receiver that needs an update") << list{48} << list{} << list{27, 48} << list{};
        QTest::newRow("a checked receiver") << list{58} << list{58} << list{27, 58} << list{};
        QTest::newRow("a headset with the receiver's firmware")
            << list{52} << list{52} << list{6, 7, 52} << list{};
        QTest::newRow("a keyboard beside its receiver's boot loader")
            << list{80, 81} << list{80} << list{27, 81} << list{};
        QTest::newRow("a keyboard's boot loader beside its receiver")
            << list{80, 81} << list{81} << list{27, 80} << list{};
        QTest::newRow("a headset's boot loader beside its receiver")
            << list{50, 52} << list{52} << list{6, 7, 50} << list{};
        QTest::newRow("a headset's boot loader beside its dock")
            << list{66, 67} << list{67} << list{27, 66} << list{};
        QTest::newRow("a mouse beside its receiver's boot loader")
            << list{43, 48} << list{43} << list{27, 48} << list{};
        QTest::newRow("nothing") << list{} << list{} << list{6, 7} << list{};
    }
    void devices_appear_with_the_features_that_fit_them()
    {
        settings_file(global_func_c::get_product_setting_name(58)).set_plain_value("mouse_check", 1);
        settings_file(global_func_c::get_product_setting_name(48)).set_plain_value("mouse_version", 112);
        QFETCH(QVector<int>, connected);
        QFETCH(QVector<int>, ready);
        running_program program;
        const QSignalSpy changed(&program.center, &control_center::devices_changed);
        program.monitor.tell_devices(connected, ready);
        QTRY_COMPARE(changed.size(), 1);

        const device_list &devices = program.center.devices();
        const auto sorted = [](const QSet<int> &types) {
            QVector<int> list(types.begin(), types.end());
            std::sort(list.begin(), list.end());
            return list;
        };
        QTEST(sorted(devices.connected), "shown");
        QTEST(sorted(devices.paired), "paired");
        if (devices.paired.contains(43)) {
            QCOMPARE(devices.versions[43], 112);
            QCOMPARE(int(devices.ids[43].product), int(global_func_c::get_pid(43)));
        }
    }

    void a_headset_is_shown_for_its_receiver_only_when_an_update_helps()
    {
        const QVector<int> receiver = {product::ixu_air_dongle};
        const QByteArray report =
            write_all(receiver, receiver, QMap<int, int>(), QMap<int, product_device_ids_t>());
        const int newest = global_func_c::get_firmware_ini_version(product::ixu_air_headset);
        product_notes noted(product::ixu_air_headset);
        noted.set(notes::dongle_version, newest + 1);
        for (const int headset : {0, newest - 1, newest}) { // 0: never seen
            noted.set(notes::headset_version, headset);
            QCOMPARE(
                read_device_list(report).connected.contains(product::ixu_air_headset), headset == newest - 1);
        }
    }

    void damaged_reports_show_no_devices()
    {
        running_program program;
        program.monitor.tell_devices({12}, {12});
        QTRY_VERIFY(program.center.devices().connected.contains(12));
        program.monitor.tell(IPC_GUI, MSC_DEVICES_CONNECTED_INFO, QByteArray(40, '\x7F'));
        QTRY_VERIFY(!program.center.devices().connected.contains(12));
    }

    void shared_settings_go_back_when_they_changed()
    {
        running_program program;
        common_data_mgr_c &data = program.center.common_data();
        data.on_value_changed(control_type::pointer_speed, 9);
        QVERIFY(!data.send_changes()); // the monitor has not told its own yet

        program.monitor.tell(IPC_GUI, MSC_GET_ALL_DATA, make_common_data());
        QTRY_VERIFY(data.find_timer(7));
        QCOMPARE(int(data.mouse_common_data()->pointer_speed), 4);
        QVERIFY(!data.send_changes());

        data.on_value_changed(control_type::pointer_speed, 9);
        const QString long_name = QString("ü").repeated(12);
        data.rename_timer(7, "a" + long_name);
        QVERIFY(data.send_changes());
        QVERIFY(!data.send_changes());
        QTRY_COMPARE(program.monitor.count(CSC_APPLY_SETTINGS), 1);
        mouse_common_data_t mouse;
        kernel_kb_common_data_t keyboard;
        QVector<timer_data_t> timers;
        QVector<macro_group_t> macros;
        QVERIFY(read_all(program.monitor.data_of_last(), mouse, timers, keyboard, macros));
        QCOMPARE(int(mouse.pointer_speed), 9);
        QCOMPARE(read_text(timers[0].name, 24), "a" + long_name.chopped(1)); // no half characters
    }

    void news_of_the_monitor_leave_what_the_user_has_changed()
    {
        running_program program;
        common_data_mgr_c &data = program.center.common_data();
        const QSignalSpy changed(&program.center, &control_center::shared_settings_changed);
        program.monitor.tell(IPC_GUI, MSC_GET_ALL_DATA, make_common_data());
        QTRY_COMPARE(changed.size(), 1); // pages may be open already, with other values

        data.on_value_changed(control_type::pointer_speed, 9);
        program.monitor.tell(IPC_GUI, MSC_GET_ALL_DATA, make_common_data({{"Recorded", {}}}));
        QTRY_COMPARE(data.macro_groups()->size(), 1);
        QCOMPARE(int(data.mouse_common_data()->pointer_speed), 9);
        QCOMPARE(changed.size(), 2); // an open page shows the recorded macro
        QVERIFY(data.send_changes());
    }

    // Both at once: the monitor's were on their way when the user applied his own.
    void old_news_undo_nothing()
    {
        running_program program;
        common_data_mgr_c &data = program.center.common_data();
        data.load(make_common_data());
        data.on_value_changed(control_type::pointer_speed, 9);
        QVERIFY(data.send_changes());
        data.load(make_common_data({{"Recorded", {}}}));
        QCOMPARE(int(data.mouse_common_data()->pointer_speed), 9);
        QCOMPARE(data.macro_groups()->size(), 1);
        QVERIFY(!data.has_news());
    }

    void what_cannot_be_read_is_no_news_and_asked_for_again()
    {
        running_program program;
        const device_list &devices = program.center.devices();
        program.monitor.tell_devices({12}, {12});
        QTRY_VERIFY(devices.connected.contains(12));
        program.add_product(12);
        const QSignalSpy no_room(&program.center, &control_center::monitor_has_no_room);
        for (const int times : {1, 2}) {
            program.monitor.tell(IPC_GUI, MSC_DEVICES_CONNECTED_INFO); // there was no room for them
            program.monitor.tell(IPC_GUI, MSC_GET_ALL_DATA);
            program.monitor.tell(12, MSC_GET_ALL_DATA);
            QTRY_COMPARE(program.monitor.count(CSC_GET_ALL_DATA), 2 * times);
        }
        const auto asks_for = [&](int channel) {
            return std::ranges::count_if(program.monitor.heard, [channel](const ipc_message &message) {
                const ipc_data_s record = message.record();
                return record.product_type == channel && record.command == CSC_GET_ALL_DATA;
            });
        };
        QCOMPARE(asks_for(IPC_GUI), 2);
        QCOMPARE(asks_for(12), 2);
        QCOMPARE(no_room.size(), 1);
        QVERIFY(devices.connected.contains(12));
        QVERIFY(!program.center.common_data().is_told());
    }

    void who_was_never_told_the_macros_deletes_none()
    {
        const QVector<macro_group_t> saved = {{"Saved", {}}}, made = {{"Made", {}}};
        QDir().mkpath(global_func_c::get_macro_path());
        QVERIFY(save_macro_dat(user_macro_path(), saved));
        running_program program;
        common_data_mgr_c &data = program.center.common_data();
        data.apply_macro_list(&made);
        QTRY_COMPARE(program.monitor.count(CSC_UPDATE_MACRO_LIST), 1);
        QCOMPARE(read_user_macros({}), saved + made);
        QVERIFY(!data.has_news());
    }

    void damaged_shared_settings_change_nothing()
    {
        running_program program;
        common_data_mgr_c &data = program.center.common_data();
        data.load(make_common_data());
        const QByteArray longer = write_all(
            QByteArray(9, 1), QVector<timer_data_t>(), kernel_kb_common_data_t(), QVector<macro_group_t>());
        for (const QByteArray &damaged :
            {QByteArray(), QByteArray(50, '\xFF'), make_common_data().chopped(1), longer})
            data.load(damaged);
        QCOMPARE(int(data.mouse_common_data()->pointer_speed), 4);
        QVERIFY(data.find_timer(7));
    }

    void the_monitor_hears_of_macros_once_they_are_saved()
    {
        const QVector<macro_group_t> groups = {{"My Macros 001", {}}};
        const QString path = user_macro_path();
        {
            running_program program;
            program.center.common_data().apply_macro_list(&groups);
            QTRY_COMPARE(program.monitor.count(CSC_UPDATE_MACRO_LIST), 1);
            QVector<macro_group_t> saved;
            QVERIFY(load_macro_dat(path, saved));
            QCOMPARE(saved, groups);
        }
        // Also when the program ends right away
        simulated_monitor monitor;
        {
            control_center center;
            center.start();
            QTRY_COMPARE(monitor.count(CSC_SOCKET_CONNECTED), 1);
            center.common_data().apply_macro_list(&groups);
        }
        QTRY_COMPARE(monitor.count(CSC_UPDATE_MACRO_LIST), 1);
    }

    void changed_products_are_applied_one_after_the_other()
    {
        running_program program;
        program.add_product(12)->has_changes = true;
        program.add_product(13);
        program.add_product(26)->has_changes = true;
        program.center.common_data().load(make_common_data());
        program.center.common_data().on_scroll_page_changed(true);

        QStringList &diary = program.diary;
        control_center &center = program.center;
        QSignalSpy applied(&center, &control_center::applied);
        QVERIFY(center.apply_all());
        QTRY_COMPARE(program.monitor.count(CSC_APPLY_SETTINGS), 1);
        QVERIFY(diary.isEmpty());
        program.monitor.tell(IPC_GUI, MSC_PLEXA_UNLOCK);
        QTRY_COMPARE(diary, QStringList({"12 apply"}));

        // A dialog that closes is no answer, and an answer closes no dialog.
        center.dim_behind_dialog(true);
        center.dim_behind_dialog(false);
        QVERIFY(center.is_main_form_dark());
        QCOMPARE(diary.size(), 1);
        program.monitor.tell(IPC_GUI, MSC_PLEXA_UNLOCK);
        QTRY_COMPARE(diary, QStringList({"12 apply", "13 nothing to apply", "26 apply"}));
        center.dim_behind_dialog(true);
        program.monitor.tell(IPC_GUI, MSC_PLEXA_UNLOCK);
        QTRY_COMPARE(applied.size(), 1);
        QVERIFY(center.is_main_form_dark());
        center.dim_behind_dialog(false);
        QVERIFY(!center.is_main_form_dark());
        QVERIFY(!center.apply_all());
    }

    void the_stand_follows_the_profile_on_its_mouses_page_data()
    {
        QTest::addColumn<bool>("is_automatic");
        QTest::newRow("APPLY") << false;
        QTest::newRow("AUTO APPLY") << true;
    }

    void the_stand_follows_the_profile_on_its_mouses_page()
    {
        QFETCH(bool, is_automatic);
        running_program program;
        const auto apply = [&] {
            if (is_automatic)
                program.center.apply_changes();
            else
                program.center.apply_all();
        };
        simulated_product *stand = program.add_product(product::ostra_stand);
        stand->profile = 1;
        apply(); // from the page of another product
        QCOMPARE(stand->profile, 1);
        const simulated_product *mouse = program.add_product(product::ostra);
        program.center.set_current_product(product::ostra_stand); // the mouse is leaving
        apply();
        QCOMPARE(stand->profile, 1);
        program.center.set_current_product(product::ostra);
        apply();
        QCOMPARE(stand->profile, mouse->profile);
    }

    void a_device_that_leaves_holds_nobody_up()
    {
        running_program program;
        program.add_product(12)->has_changes = true;
        program.add_product(13);
        QTimer::singleShot(100, &program.center, [&] { program.center.remove_product(12); });
        program.center.apply_later({12, 13, 14});
        QTRY_COMPARE(program.diary, QStringList({"12 apply", "12 gone", "13 nothing to apply"}));
        QVERIFY(!program.center.is_main_form_dark());
    }

    void a_device_that_is_back_at_once_has_its_pages()
    {
        running_program program;
        program.add_product(12);
        program.center.remove_product(12);
        const simulated_product *product = program.add_product(12);
        QTRY_COMPARE(program.diary, QStringList({"12 gone"}));
        QCOMPARE(program.center.get_product_kernel(12), product);
    }

    void a_monitor_that_ends_ends_the_waiting()
    {
        running_program program;
        program.add_product(12)->has_changes = true;
        program.add_product(13);
        QSignalSpy lost(&program.center, &control_center::monitor_lost);
        QTimer::singleShot(100, &program.center, [&] { program.monitor.gui->close(); });
        program.center.apply_all();
        QTRY_COMPARE(lost.size(), 1);
        QCOMPARE(lost[0][0].toBool(), true);
        QCOMPARE(program.diary, QStringList({"12 apply"}));
    }

    void the_window_closes_when_all_devices_have_their_settings()
    {
        running_program program;
        for (const bool is_impatient : {false, true}) {
            main_window window(program.center);
            window.show();
            program.diary.clear();
            for (const int type : {12, 13})
                program.add_product(type)->has_changes = true;
            program.center.apply_all();
            QVERIFY(!window.close());
            if (is_impatient) {
                QVERIFY(window.close());
                break;
            }
            program.monitor.tell(IPC_GUI, MSC_PLEXA_UNLOCK);
            QTRY_COMPARE(program.diary, QStringList({"12 apply", "13 apply"}));
            QVERIFY(window.isVisible());
            program.monitor.tell(IPC_GUI, MSC_PLEXA_UNLOCK);
            QTRY_VERIFY(!window.isVisible());
        }
    }

    // Meanwhile it is covered. Who clicks it again neither maximises the window nor cuts the apply short.
    void the_x_closes_the_window_also_during_an_apply()
    {
        running_program program;
        main_window window(program.center);
        window.show();
        const auto *button = window.findChild<QWidget *>("bt_close");
        const QPoint x = button->mapTo(&window, button->rect().center());
        simulated_product *product = program.add_product(12);
        const auto apply = [&](const std::function<void(QWindow *)> &use_pointer) {
            product->has_changes = true;
            program.center.apply_all();
            use_pointer(window.windowHandle());
            QVERIFY(window.isVisible() && !window.isMaximized());
            program.monitor.tell(IPC_GUI, MSC_PLEXA_UNLOCK);
            QTRY_VERIFY(!program.center.is_applying());
        };
        apply([x](QWindow *place) {
            QTest::mousePress(place, Qt::LeftButton, {}, x + QPoint(0, 30));
            QTest::mouseRelease(place, Qt::LeftButton, {}, x);
        });
        QVERIFY(window.isVisible());
        apply([x](QWindow *place) {
            QTest::mouseClick(place, Qt::LeftButton, {}, x);
            QTest::mouseDClick(place, Qt::LeftButton, {}, x);
        });
        QTRY_VERIFY(!window.isVisible());
    }

    void the_user_hears_of_a_crash_of_the_monitor()
    {
        for (const bool has_crashed : {false, true}) {
            running_program program;
            main_window window(program.center);
            window.show();
            has_crashed ? record_start() : record_end();
            bool is_told = false;
            QTimer user;
            connect(&user, &QTimer::timeout, [&] {
                if (QWidget *message = QApplication::activeModalWidget())
                    is_told |= window.isVisible() && message->close();
            });
            user.start(10);
            program.monitor.gui->close();
            QApplication::exec(); // it ends with the window
            QCOMPARE(is_told, has_crashed);
        }
    }

    void a_module_serves_its_products_from_the_first_to_the_last()
    {
        running_program program;
        control_center &center = program.center;
        const auto *registry = static_cast<comp_creator_c *>(get_component_registry());
        const int component = get_product_component(product::halm_gray);
        for (int round = 0; round < 2; ++round) {
            center.add_product(product::halm_gray);
            center.add_product(product::vask_emp); // another name for the same module
            QVERIFY(center.get_product_kernel(product::halm_gray));
            center.remove_product(product::halm_gray);
            QTRY_VERIFY(!center.get_product_kernel(product::halm_gray));
            QVERIFY(center.get_product_kernel(product::vask_emp));
            QVERIFY(registry->has_factory(component));
            center.remove_product(product::vask_emp);
            QTRY_VERIFY(!registry->has_factory(component));
        }
        center.add_product(product::audio_driver); // no module has pages for it
        QVERIFY(!center.get_product_kernel(product::audio_driver));
    }

    void the_module_of_widgets_is_loaded_for_the_first_that_is_wanted()
    {
        const control_center center;
        const auto *registry = static_cast<comp_creator_c *>(get_component_registry());
        QVERIFY(!registry->has_factory(component::frame_animation));
        QVERIFY(create_component<animation_tool_i>(component::frame_animation));
        QVERIFY(registry->has_factory(component::frame_animation));
    }

    void a_brightness_from_the_monitor_is_not_sent_back()
    {
        running_program program;
        orva_effect_controller_i *effects = program.center.get_effect_controller();
        program.monitor.tell(product::gui_lighting, MSC_GET_BACK_LIGHT, write_all(qint32(200)));
        QTRY_COMPARE(effects->brightness(), 200);
        effects->set_brightness(90);
        QTRY_VERIFY(program.monitor.count(CSC_GLOBAL_BRIGHTNESS)
            && program.monitor.data_of_last() == write_all(qint32(90)));
        QCOMPARE(program.monitor.count(CSC_GLOBAL_BRIGHTNESS), 1);
    }

    void records_reach_their_product()
    {
        running_program program;
        program.add_product(12);
        program.center.set_current_product(12);
        program.monitor.tell(13, MSC_GET_ALL_DATA, "settings");
        program.monitor.tell(12, MSC_GET_ALL_DATA, "settings");
        QTRY_COMPARE(program.diary, QStringList({"12 record"}));
        QTRY_COMPARE(program.center.get_current_profile(), 2);
    }

    void a_driver_reset_dims_the_window_until_it_is_done()
    {
        running_program program;
        program.center.send_to_monitor(12, CSC_DRIVERRESET, {});
        QVERIFY(program.center.dark().has_animation);
        QCOMPARE(QGuiApplication::overrideCursor()->shape(), Qt::WaitCursor);
        program.monitor.tell(IPC_GUI, MSC_PLEXA_UNLOCK);
        QTRY_VERIFY(!program.center.is_main_form_dark());
        QVERIFY(!QGuiApplication::overrideCursor());
    }

    void keyboard_settings_that_were_not_applied_go_back()
    {
        constexpr int own_blink = 530; // between two steps
        set_keyboard_param(KP_DELAY, 1);
        set_keyboard_param(KP_SPEED, 20);
        set_keyboard_param(KP_CARET_BLINK, own_blink);
        {
            running_program program;
            common_data_mgr_c &data = program.center.common_data();
            data.load(make_common_data());
            data.reset_to_default(control_type::character_repeat);
            QCOMPARE(get_keyboard_param(KP_DELAY), 2.0);
            data.on_repeat_delay_changed(3);
            data.on_repeat_rate_changed(12);
            data.on_blink_rate_changed(0);
            QCOMPARE(get_keyboard_param(KP_DELAY), 3.0);
            QCOMPARE(get_keyboard_param(KP_SPEED), 12.0);
            QCOMPARE(QApplication::cursorFlashTime(), 0);
        }
        QCOMPARE(get_keyboard_param(KP_DELAY), 1.0);
        QCOMPARE(get_keyboard_param(KP_SPEED), 20.0);
        QCOMPARE(get_keyboard_param(KP_CARET_BLINK), double(own_blink));
        QCOMPARE(QApplication::cursorFlashTime(), 2 * own_blink);
    }
};

QTEST_MAIN(control_center_test)
#include "control_center_test.moc"
