#include "contracts/ipc.h"
#include "foundation/firmware_guard.h"
#include "persistence/macro_files.h"
#include "persistence/macro_sync.h"
#include "persistence/product_notes.h"
#include "products/mice/mouse_model.h"
#include "simulated/system.h"
#include "tests/monitor/running_monitor.h"

using namespace product;

// The real program, with simulated devices and the configuration program's side of the socket.
class monitor_test : public QObject
{
    Q_OBJECT

    static QString monitor_ini() { return global_func_c::get_setting_path() + "monitor.ini"; }
    static int safe_close()
    {
        return settings_file(monitor_ini()).plain_value("Status/SafeClose", 1).toInt();
    }

    // The mouse's settings with another DPI.
    static QByteArray with_dpi(int type, QByteArray settings, int stage, int dpi)
    {
        const mouse_model &model = *find_mouse_model(type);
        model.dpi.set(settings, stage, dpi);
        return model.settings.sealed(settings, quint8(settings[2]));
    }

private slots:
    void initTestCase()
    {
        global_func_c::init();
        simulated_system::instance(); // before the first monitor, which then shares it
    }

    void it_runs_once_for_each_user_and_ends_in_order()
    {
        running_monitor monitor;
        gui_client gui;
        QTRY_VERIFY_WITH_TIMEOUT(gui.monitor.is_connected(), 20000);
        QCOMPARE(safe_close(), 0);
        QVERIFY(running_monitor().has_ended());
        QCOMPARE(safe_close(), 0);
        QVERIFY(monitor.is_running());
        QVERIFY(monitor.end());
        QCOMPARE(safe_close(), 1);
    }

    void the_session_starts_it_if_the_user_wants()
    {
        const QString settings = global_func_c::get_product_setting_name(suite);
        write_setting(settings, "AutoStart", false);
        QVERIFY(running_monitor(10, {"0"}).has_ended());
        {
            running_monitor asked_for(10, {"1"});
            gui_client gui;
            QTRY_VERIFY_WITH_TIMEOUT(gui.monitor.is_connected(), 20000);
        }
        write_setting(settings, "AutoStart", true);
        running_monitor monitor(10, {"0"});
        gui_client gui;
        QTRY_VERIFY_WITH_TIMEOUT(gui.monitor.is_connected(), 20000);
    }

    void other_programs_can_ask_it_to_end()
    {
        running_monitor monitor;
        {
            record_channel closer("vexlor_monitor");
            QTRY_VERIFY_WITH_TIMEOUT(closer.is_connected(), 20000);
            closer.send(IPC_QUIT, 0);
        }
        QVERIFY(monitor.has_ended());
    }

    void devices_come_and_go_data()
    {
        QTest::addColumn<int>("stay"); // ms; in the monitor it is ten times as long
        QTest::newRow("before it is served") << 50;
        QTest::newRow("while it tells its version") << 170;
        QTest::newRow("while it is read") << 260;
        QTest::newRow("in use") << 700;
    }

    void devices_come_and_go()
    {
        QFETCH(int, stay);
        running_monitor monitor;
        gui_client gui;
        const auto keeps = make_mouse("vizor");
        keeps->plug();
        QVERIFY(gui.wait_for_product(vask_nuvo_vizor));
        QCOMPARE(monitor.device_threads(), 1);
        const auto moves = make_mouse("halm_gray");
        for (int time = 0; time < 3; ++time) {
            moves->plug();
            QTest::qWait(stay);
            moves->unplug();
            QTRY_COMPARE(gui.connected, QSet<int>{vask_nuvo_vizor});
            QTRY_COMPARE(monitor.device_threads(), 1);
        }
        gui.states.clear();
        moves->plug();
        QVERIFY(gui.wait_for_product(halm_gray));
        QVERIFY(gui.connected.contains(vask_nuvo_vizor));
        QVERIFY(monitor.end());
    }

    void a_monitor_that_starts_during_an_update_leaves_the_device_to_the_updater()
    {
        product_notes mark(vask_nuvo_vizor);
        mark.set(notes::firmware_updating, true);
        const auto mouse = make_mouse("vizor");
        mouse->plug();
        firmware_guard updater;
        QVERIFY(updater.take({vask_nuvo_vizor}));
        {
            running_monitor monitor;
            gui_client gui;
            QTRY_VERIFY_WITH_TIMEOUT(!gui.records.isEmpty(), 20000);
            QVERIFY(monitor.end());
        }
        QVERIFY(product_notes(vask_nuvo_vizor).get(notes::firmware_updating));
        QVERIFY(mouse->log().isEmpty());

        updater.release(); // it has crashed
        running_monitor monitor;
        gui_client gui;
        QVERIFY(gui.wait_for_product(vask_nuvo_vizor));
    }

    // The window saves them, and tells the monitor a moment later.
    void a_new_device_does_not_undo_what_the_user_has_done_to_the_macros()
    {
        const QString path = global_func_c::get_macro_path() + "macro_list.dat";
        const QVector<macro_group_t> edited = {{"After", {macro_record_t()}}};
        QDir().mkpath(global_func_c::get_macro_path());
        QVERIFY(save_macro_dat(path, {{"Before", {}}}));
        running_monitor monitor;
        gui_client gui;
        QTRY_VERIFY_WITH_TIMEOUT(gui.states.contains(IPC_GUI), 20000);
        gui.states.clear();
        QVERIFY(save_macro_dat(path, edited));
        const auto mouse = make_mouse("vizor");
        mouse->plug();
        QTRY_VERIFY_WITH_TIMEOUT(gui.states.contains(IPC_GUI), 20000); // told of all macros once more
        QVERIFY(monitor.end());
        QVector<macro_group_t> kept;
        QVERIFY(load_macro_dat(path, kept));
        QCOMPARE(kept, edited);
        QFile::remove(path);
    }

    void instead_of_an_unreadable_macro_list_the_delivered_one_is_offered()
    {
        const QString path = global_func_c::get_macro_path() + "macro_list.dat";
        QVector<macro_group_t> delivered;
        QVERIFY(load_macro_dat(get_default_file("macro_list.dat"), delivered));
        for (const QByteArray &left_by_a_power_cut : {QByteArray(), QByteArray(5000, '\0')}) {
            QVERIFY(save_file(path, left_by_a_power_cut));
            running_monitor monitor;
            gui_client gui;
            QTRY_VERIFY_WITH_TIMEOUT(gui.states.contains(IPC_GUI), 20000);
            QVERIFY(gui.states[IPC_GUI].endsWith(write_all(delivered)));
        }
        QFile::remove(path);
    }

    void the_first_macros_press_what_they_name_on_the_users_keyboard()
    {
        const auto keys_after_start = [](const char *layout) {
            QProcess::execute("setxkbmap", {layout});
            running_monitor monitor;
            gui_client gui;
            const bool is_told = QTest::qWaitFor([&] { return gui.states.contains(IPC_GUI); }, 20000);
            QVector<macro_group_t> saved;
            QByteArray keys;
            if (is_told && monitor.end() && load_macro_dat(user_macro_path(), saved))
                for (const auto &key : find_macro_member(saved, "Modal Editor", "Save And Quit")->keys)
                    keys += char(key.key_map);
            return keys.toHex(' ');
        };
        const QByteArray french = "29 29 e1 33 33 e1 1d 1d 04 04 28 28"; // Esc Shift+; W Q Enter
        QFile::remove(user_macro_path());
        QCOMPARE(keys_after_start("fr"), french);
        QCOMPARE(keys_after_start("us"), french); // the list is the user's now
        QFile::remove(user_macro_path());
    }

    void a_device_that_never_answers_costs_the_others_nothing()
    {
        const auto silent = make_mouse("halm_gray");
        silent->set_mood(device_mood::silent);
        silent->set_transfer_limit(200000); // longer than the other is waited for
        silent->plug();
        running_monitor monitor;
        gui_client gui;
        QTRY_VERIFY_WITH_TIMEOUT(gui.monitor.is_connected(), 20000);
        const auto mouse = make_mouse("vizor");
        mouse->plug();
        QVERIFY(gui.wait_for_product(vask_nuvo_vizor));
        const QByteArray before = mouse->settings(0);
        QVERIFY(gui.apply(vask_nuvo_vizor, before, with_dpi(vask_nuvo_vizor, before, 0, 800)));
        QVERIFY(monitor.end());
        silent->unplug();
    }

    void a_device_without_a_version_has_one_try_each_time_it_is_plugged_in()
    {
        const auto mouse = make_mouse("ostra");
        mouse->set_mood(device_mood::refusing);
        mouse->plug();
        running_monitor monitor(100);
        QByteArray told;
        const auto has_failed = [&] {
            told += monitor.process.readAll();
            return told.contains("read device FW version failed");
        };
        QVERIFY(QTest::qWaitFor(has_failed, 20000));
        QTest::qWait(500);
        told += monitor.process.readAll();
        QCOMPARE(told.count("On device plugging"), 1);
        mouse->unplug();
        mouse->set_mood(device_mood::well);
        mouse->plug();
        gui_client gui;
        QVERIFY(gui.wait_for_product(ostra));
    }

    void killed_in_the_middle_of_writing_it_starts_again()
    {
        const auto mouse = make_mouse("vizor");
        mouse->plug();
        const QByteArray before = mouse->settings(3);
        const QByteArray wanted = with_dpi(vask_nuvo_vizor, before, 4, 5000);
        for (const int moment : {0, 5, 20, 60}) {
            running_monitor monitor;
            gui_client gui;
            QVERIFY(gui.wait_for_product(vask_nuvo_vizor));
            QByteArray state = gui.states[vask_nuvo_vizor];
            for (int profile = 0; profile < 5; ++profile) {
                const QByteArray settings = mouse->settings(profile);
                state.replace(settings, with_dpi(vask_nuvo_vizor, settings, 4, 100 * (moment + profile + 1)));
            }
            gui.send(vask_nuvo_vizor, CSC_APPLY_SETTINGS, state);
            QTest::qWait(moment);
            monitor.kill();
        }
        running_monitor monitor;
        gui_client gui;
        QVERIFY(gui.wait_for_product(vask_nuvo_vizor));
        // What was cut off is written once more.
        QTRY_VERIFY_WITH_TIMEOUT(gui.states[vask_nuvo_vizor].contains(mouse->settings(3)), 20000);
        QVERIFY(gui.apply(vask_nuvo_vizor, mouse->settings(3), wanted));
        QCOMPARE(mouse->settings(3), wanted);
        const QDir crashes(global_func_c::get_user_data_path() + "log/monitor/Crash");
        QVERIFY(!crashes.entryList(QDir::Files).isEmpty());
    }

    void a_headset_in_the_middle_of_its_update_is_shown()
    {
        const simulated_model &model = *find_simulated_model("ixu_usb_chip");
        const std::unique_ptr<simulated_device> chip = model.make(model);
        running_monitor monitor;
        gui_client gui;
        QTRY_VERIFY_WITH_TIMEOUT(gui.monitor.is_connected(), 20000);
        chip->plug();
        QTRY_COMPARE(gui.connected, QSet<int>{ixu_usb});
        QCOMPARE(gui.ids.value(ixu_usb), QPoint(maker_vendor_id, global_func_c::get_updating_pid(ixu_usb)));
        QVERIFY(!gui.ready.contains(ixu_usb));
        chip->unplug();
        QTRY_VERIFY(gui.connected.isEmpty());
    }

    void it_lives_on_when_nobody_reads_its_output_any_more()
    {
        QProcess monitor, reader;
        monitor.setProcessChannelMode(QProcess::MergedChannels);
        monitor.setStandardOutputProcess(&reader);
        monitor.start(SUITE_FOLDER "/Vexlor_Plexa_Monitor", QStringList());
        reader.start("true", QStringList());
        gui_client gui;
        QTRY_VERIFY_WITH_TIMEOUT(!gui.news.isEmpty(), 20000);
        monitor.terminate();
        QVERIFY(monitor.waitForFinished());
    }

    void it_serves_its_window_without_input_and_outputs()
    {
        QProcess monitor;
        monitor.start("sh", {"-c", "exec " SUITE_FOLDER "/Vexlor_Plexa_Monitor <&- >&- 2>&-"});
        gui_client gui;
        QTRY_VERIFY_WITH_TIMEOUT(!gui.news.isEmpty(), 20000);
        monitor.terminate();
        QVERIFY(monitor.waitForFinished());
    }

    void a_crash_leaves_a_report()
    {
#if __has_feature(address_sanitizer)
        QSKIP("The sanitizer reports crashes itself.");
#endif
        const QDir logs(global_func_c::get_user_data_path() + "log");
        QDir crashes(logs.filePath("monitor/Crash"));
        crashes.removeRecursively();
        {
            running_monitor monitor;
            gui_client gui;
            QTRY_VERIFY_WITH_TIMEOUT(gui.monitor.is_connected(), 20000);
            const auto main_thread = pid_t(monitor.process.processId());
            QTest::qWait(700); // the simulation's own locks are free when it is idle
            tgkill(main_thread, main_thread, SIGSEGV); // others may run the system's code alone
            QVERIFY(!monitor.has_ended());
            QVERIFY(!monitor.is_running());
        }
        const QStringList reports = logs.entryList({"MONITOR_Dump_????_??_??_??_??_??.txt"});
        QCOMPARE(reports.size(), 1);
        QFile report(logs.filePath(reports[0]));
        QVERIFY(report.open(QFile::ReadOnly));
        const QByteArray text = report.readAll();
        QVERIFY2(text.startsWith("SIGSEGV at 0x"), text);
        QVERIFY2(text.count("Vexlor_Plexa_Monitor(") > 1, text);

        running_monitor next;
        gui_client gui;
        QTRY_VERIFY_WITH_TIMEOUT(gui.monitor.is_connected(), 20000);
        QCOMPARE(crashes.entryList(QDir::Files).size(), 1);
    }

    void many_mice_at_once()
    {
        const QMap<int, const char *> names = {{vask_nuvo_vizor, "vizor"}, {vask_emp, "emp"},
            {halm_gray, "halm_gray"}, {halm_white, "halm_white"}, {halm_black, "halm_black"}, {pesk, "pesk"},
            {brel_black, "brel_black"}, {ostra, "ostra"}, {vask_orva, "vask_orva"}, {rt100, "rt100"}};
        running_monitor monitor;
        gui_client gui;
        QTRY_VERIFY_WITH_TIMEOUT(gui.monitor.is_connected(), 20000);
        std::vector<std::unique_ptr<block_mouse>> mice;
        for (const char *name : names) {
            mice.push_back(make_mouse(name));
            mice.back()->plug();
        }
        for (const int type : names.keys())
            QVERIFY(gui.wait_for_product(type));
        QCOMPARE(gui.connected.size(), names.size());
        mice.clear();
        QTRY_VERIFY(gui.connected.isEmpty());
        QVERIFY(monitor.end());
    }

    void a_setting_reaches_the_mouse_and_comes_back()
    {
        const auto mouse = make_mouse("vizor");
        mouse->plug();
        running_monitor monitor;
        {
            gui_client gui;
            QVERIFY(gui.wait_for_product(vask_nuvo_vizor));
            QVERIFY(gui.ready.contains(vask_nuvo_vizor));
            QCOMPARE(gui.versions.value(vask_nuvo_vizor), 105);
            QCOMPARE(gui.ids.value(vask_nuvo_vizor),
                QPoint(maker_vendor_id, global_func_c::get_pid(vask_nuvo_vizor)));

            const QByteArray before = mouse->settings(2);
            QVERIFY(gui.apply(vask_nuvo_vizor, before, with_dpi(vask_nuvo_vizor, before, 1, 3200)));
            QCOMPARE(mouse->settings(2), with_dpi(vask_nuvo_vizor, before, 1, 3200));
        }
        gui_client next;
        QVERIFY(next.wait_for_product(vask_nuvo_vizor));
        QVERIFY(next.states[vask_nuvo_vizor].contains(mouse->settings(2)));
    }
};

QTEST_MAIN(monitor_test)
#include "monitor_test.moc"
