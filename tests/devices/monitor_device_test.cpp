#include "devices/base/product_table.h"
#include "persistence/product_notes.h"
#include "persistence/settings.h"
#include "platform/clock.h"
#include "platform/input.h"
#include "tests/devices/served_mouse.h"
#include "tests/monitor/heard_sounds.h"

#include <QWindow>
#include <QtTest>

using namespace product;

// A device object from its arrival to its end.
class monitor_device_test : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase() { global_func_c::init(); }

    void init() { set_clock_speed(10); }

    void cleanup()
    {
        QTRY_COMPARE(device_worker::count(), 0);
        for (const char *file : {"", ".unfinished"})
            QFile::remove(global_func_c::get_product_setting_name(vask_nuvo_vizor) + file);
    }

    void a_device_is_read_and_shown()
    {
        served_mouse mouse(vask_nuvo_vizor);
        QVERIFY(!mouse.device->is_ready());
        mouse.command(CSC_GET_ALL_DATA); // waits
        QVERIFY(mouse.is_ready());
        QVERIFY(mouse.device->is_firmware_version_ok());
        QCOMPARE(mouse.device->mcu_version(), 105);
        QCOMPARE(mouse.kernel.accepted, QSet<int>({vask_nuvo_vizor}));
        QCOMPARE(mouse.kernel.checked, 1);
        QCOMPARE(mouse.kernel.read, 1);
        QCOMPARE(mouse.device->current_profile(), 1);
        for (int profile = 0; profile < 5; ++profile)
            QCOMPARE(mouse.device->m_settings[profile], mouse.hardware.settings(profile));
        QCOMPARE(mouse.kernel.sent(MSC_GET_ALL_DATA).size(), 2);
        QVERIFY(
            mouse.kernel.sent(MSC_GET_ALL_DATA)[0].endsWith(write_all(mouse.device->m_settings, qint32(0))));
    }

    void an_apply_writes_what_differs()
    {
        served_mouse mouse(vask_nuvo_vizor);
        QVERIFY(mouse.is_ready());
        QVERIFY(mouse.apply(mouse.device->state_with(2, 9, 15)));
        QCOMPARE(mouse.hardware.written(6), 1);
        QCOMPARE(mouse.hardware.settings(2)[9], char(15));
        QVERIFY(mouse.apply(mouse.device->state_with(2, 9, 15)));
        QCOMPARE(mouse.hardware.written(6), 1);

        mouse.hardware.set_mood(device_mood::failed, 1);
        QVERIFY(mouse.apply(mouse.device->state_with(4, 9, 16)));
        QVERIFY(mouse.hardware.settings(4)[9] != char(16));
        QVERIFY(mouse.apply(mouse.device->state_with(4, 9, 16))); // the next one repairs it
        QCOMPARE(mouse.hardware.settings(4)[9], char(16));
    }

    void what_could_not_be_read_is_not_written_over()
    {
        for (const int report : {5, 6}) {
            served_mouse mouse(vask_nuvo_vizor);
            mouse.hardware.unreadable = report;
            QVERIFY(mouse.is_ready());
            const char before = mouse.hardware.settings(2)[9];
            QVERIFY(mouse.apply(mouse.device->state_with(2, 9, 15)));
            QCOMPARE(mouse.hardware.settings(2)[9], report == 6 ? before : char(15));
            QCOMPARE(mouse.hardware.written(5), 0);
        }
    }

    void damaged_settings_change_nothing()
    {
        served_mouse mouse(vask_nuvo_vizor);
        QVERIFY(mouse.is_ready());
        const QVector<QByteArray> before = mouse.device->m_settings;
        const QByteArray state = mouse.device->state_with(2, 9, 15);
        for (const QByteArray &damaged :
            {QByteArray(), state.left(state.size() / 2), QByteArray(5000, '\xFF')})
            QVERIFY(mouse.apply(damaged)); // the configuration program goes on all the same
        QCOMPARE(mouse.device->m_settings, before);
        QCOMPARE(mouse.hardware.written(6), 0);
        QCOMPARE(mouse.device->m_button_timers.size(), 5);
    }

    void stored_profiles_come_and_go_with_the_settings()
    {
        QBuffer profiles;
        profiles.open(QIODevice::WriteOnly);
        profiles.write(write_all(qint32(2)));
        const component_ptr<profile_i> profile(create_profile(vask_nuvo_vizor));
        for (const char *name : {"Racing", "Chess"}) {
            profile->set_profile_name(name);
            profile->export_profile_file(profiles);
        }
        {
            served_mouse mouse(vask_nuvo_vizor);
            QVERIFY(mouse.is_ready());
            const QByteArray state = mouse.device->state_with(0, 9, 1);
            QVERIFY(mouse.apply(state.left(state.size() - 4) + profiles.data()));
        }
        served_mouse mouse(vask_nuvo_vizor);
        QVERIFY(mouse.is_ready());
        QVERIFY(mouse.kernel.sent(MSC_GET_ALL_DATA)[0].endsWith(profiles.data()));
    }

    void a_reset_ends_however_it_goes()
    {
        served_mouse mouse(vask_nuvo_vizor);
        QVERIFY(mouse.is_ready());
        const auto unlocked = [&] { return mouse.kernel.sent(MSC_PLEXA_UNLOCK).size(); };

        mouse.command(CSC_DRIVERRESET, mouse.device->state_with(1, 9, 33));
        QTRY_COMPARE(mouse.hardware.written(9), 1);
        mouse.command(CSC_APPLY_SETTINGS, mouse.device->state_with(1, 9, 44)); // refused meanwhile
        mouse.hardware.report(8, 1);
        QTRY_COMPARE(unlocked(), 2); // one for each
        QCOMPARE(mouse.device->m_settings[1][9], char(33));
        QVERIFY(mouse.apply(mouse.device->state_with(1, 9, 33)));
        QCOMPARE(mouse.hardware.written(6), 0); // the device has reset itself to this

        mouse.command(CSC_DRIVERRESET, mouse.device->state_with(1, 9, 55));
        mouse.hardware.report(8, 3); // failed
        QTRY_COMPARE(unlocked(), 3);
        QCOMPARE(mouse.device->m_settings[1][9], char(33));
        QVERIFY(mouse.apply(mouse.device->state_with(1, 9, 66)));

        mouse.hardware.report(8, 1); // started on the device itself: nothing is known about it
        QTRY_COMPARE(unlocked(), 4);
        QCOMPARE(mouse.device->m_settings[1][9], char(66));
        QCOMPARE(mouse.device->m_settings.size(), 5);
    }

    void a_reset_left_over_from_the_last_time_comes_before_the_first_read_data()
    {
        QTest::addColumn<bool>("ends");
        QTest::addColumn<bool>("is_confirmed"); // by the status that follows the report
        QTest::newRow("it ends") << true << true;
        QTest::newRow("it ends, although its status told of a failure") << true << false;
        QTest::newRow("nobody hears of its end") << false << true;
    }
    void a_reset_left_over_from_the_last_time_comes_before_the_first_read()
    {
        QFETCH(bool, ends);
        QFETCH(bool, is_confirmed);
        const QString path = global_func_c::get_product_setting_name(vask_nuvo_vizor);
        write_setting(path, "auto_reset", true);
        if (!is_confirmed)
            set_clock_speed(1); // the end is awaited for ten seconds only
        served_mouse mouse(vask_nuvo_vizor, is_confirmed ? device_mood::well : device_mood::failed);
        QTRY_COMPARE_WITH_TIMEOUT(mouse.kernel.checked, 1, 20000);
        QVERIFY(!mouse.device->is_reading_device_info());
        QTest::qWait(50);
        QVERIFY(!mouse.device->is_ready());
        const QVector<exchanged_report> log = mouse.hardware.log();
        const auto reset = std::ranges::find_if(
            log, [](const exchanged_report &one) { return one.report.startsWith("\x09\x08\x01"); });
        QVERIFY(log.end() - reset > 1);
        QCOMPARE(reset[1].report, QByteArray("\4") + (is_confirmed ? '\1' : '\2') + '\0');
        mouse.hardware.set_mood(device_mood::well);
        if (ends)
            mouse.hardware.report(8, 1);
        QVERIFY(mouse.is_ready());
        bool is_wanted = ends;
        QVERIFY(read_setting(path, "auto_reset", is_wanted));
        QCOMPARE(is_wanted, !ends); // then it is tried again the next time
        QVERIFY(mouse.kernel.sent(MSC_PLEXA_UNLOCK).isEmpty());
    }

    void a_device_that_refuses_its_reset_after_an_update_is_read_at_once()
    {
        const QString path = global_func_c::get_product_setting_name(vask_nuvo_vizor);
        write_setting(path, "auto_reset", true);
        set_clock_speed(1); // a reset may take a minute
        served_mouse mouse(vask_nuvo_vizor);
        mouse.hardware.refuse_from(QByteArray::fromHex("09 08 01"), -1);
        QTRY_VERIFY(mouse.device->is_ready());
        bool is_wanted = false;
        QVERIFY(read_setting(path, "auto_reset", is_wanted));
        QVERIFY(is_wanted); // the next time
    }

    void a_reset_after_an_update_that_counts_as_failed_may_still_end()
    {
        const auto is_wanted = [] { return product_notes(vask_nuvo_vizor).get(notes::auto_reset); };
        product_notes(vask_nuvo_vizor).set(notes::auto_reset, true);
        set_clock_speed(2); // a reset may take a minute
        served_mouse mouse(vask_nuvo_vizor, device_mood::failed);
        QTRY_COMPARE(mouse.kernel.checked, 1);
        mouse.hardware.set_mood(device_mood::well);
        QTRY_VERIFY(mouse.device->is_ready());
        QVERIFY(is_wanted()); // the next time

        mouse.hardware.report(8, 1);
        QTRY_COMPARE(mouse.kernel.sent(MSC_DEVICE_RESET_DONE).size(), 1); // read anew
        QVERIFY(!is_wanted());
    }

    void unplugging_in_the_middle_leaves_nothing_behind_data()
    {
        QTest::addColumn<int>("command");
        QTest::addColumn<bool>("is_early");
        QTest::newRow("first read") << int(CSC_GET_ALL_DATA) << true;
        QTest::newRow("apply that waits for it") << int(CSC_APPLY_SETTINGS) << true;
        QTest::newRow("apply") << int(CSC_APPLY_SETTINGS) << false;
        QTest::newRow("reset") << int(CSC_DRIVERRESET) << false;
    }

    void unplugging_in_the_middle_leaves_nothing_behind()
    {
        QFETCH(int, command);
        QFETCH(bool, is_early);
        served_mouse mouse(vask_nuvo_vizor);
        if (is_early) {
            QTRY_VERIFY_WITH_TIMEOUT(mouse.device->is_reading_device_info(), 20000);
            mouse.command(quint32(command), mouse.device->state_with(0, 9, 1));
        } else {
            QVERIFY(mouse.is_ready());
            mouse.hardware.set_mood(device_mood::busy);
            mouse.command(quint32(command), mouse.device->state_with(0, 9, 1));
            QTest::qWait(20);
        }
        mouse.hardware.unplug();
        QElapsedTimer clock;
        clock.start();
        mouse.leave();
        QVERIFY(clock.elapsed() < 3000); // on a busy machine
        QVERIFY(device_worker::wait_for_all(100000));
        QCOMPARE(mouse.kernel.sent(MSC_PLEXA_UNLOCK).size(), command == CSC_GET_ALL_DATA ? 0 : 1);
    }

    void a_silent_device_holds_up_nobody()
    {
        served_mouse silent(halm_black, device_mood::silent);
        silent.hardware.set_transfer_limit(200000); // longer than the other is waited for
        served_mouse mouse(vask_nuvo_vizor);
        QVERIFY(mouse.is_ready());
        QVERIFY(!silent.device->is_ready());
        silent.hardware.unplug();
    }

    void older_firmware_is_offered_an_update()
    {
        served_mouse mouse(vask_nuvo_vizor, device_mood::well, 104);
        mouse.command(CSC_GET_ALL_DATA);
        QTRY_COMPARE_WITH_TIMEOUT(mouse.kernel.update_notices, 1, 20000);
        QVERIFY(mouse.device->is_firmware_version_ok()); // it told its version: the device stays
        QVERIFY(!mouse.device->is_ready());
        QVERIFY(mouse.kernel.accepted.isEmpty());
        QCOMPARE(mouse.kernel.sent(MSC_GET_ALL_DATA).size(), 1);

        mouse.command(
            CSC_APPLY_SETTINGS, mouse.device->state_with(1, 9, 44)); // of records that nobody has read
        mouse.command(CSC_DRIVERRESET, mouse.device->state_with(1, 9, 44));
        QCOMPARE(mouse.kernel.sent(MSC_PLEXA_UNLOCK).size(), 2);
        QTest::qWait(100);
        QCOMPARE(mouse.hardware.written(6) + mouse.hardware.written(7) + mouse.hardware.written(9), 0);
    }

    void keys_do_their_work()
    {
        served_mouse mouse(vask_nuvo_vizor);
        QVERIFY(mouse.is_ready());
        mouse.hardware.report(0xB0, 0); // no stage
        mouse.hardware.report(0xB0, 6);
        mouse.hardware.report(0xB0, 3);
        mouse.hardware.report(0x20, 5); // the fifth profile
        QTRY_COMPARE(mouse.device->current_profile(), 4);
        QCOMPARE(mouse.device->stages, QVector<int>({2}));
        QCOMPARE(mouse.kernel.sent(MSC_GET_PROFILE_SETTING),
            QVector<QByteArray>({write_all(profile_setting_t{.current = 4, .count = 5})}));
        mouse.hardware.report(0x20, 6);
        mouse.hardware.report(0x30, 1); // a calibration ended well
        QTRY_COMPARE(
            mouse.kernel.sent(MSC_MOUSE_LMZ_CALIBRATION_FINISH), QVector<QByteArray>({write_all(true)}));
        QCOMPARE(mouse.device->current_profile(), 4);
        QCOMPARE(mouse.hardware.written(5), 0); // it knows
    }

    void keys_start_what_the_user_chose()
    {
        QTemporaryDir folder;
        QFile program(folder.filePath("program"));
        QVERIFY(program.open(QFile::WriteOnly));
        program.write("#!/bin/sh\ntouch started\n");
        program.close();
        program.setPermissions(QFile::ReadOwner | QFile::ExeOwner);

        served_mouse mouse(vask_nuvo_vizor);
        QVERIFY(mouse.is_ready());
        mouse.device->m_quick_launches[1] = {{0, program.fileName()},
            {1, "touch \"" + folder.filePath("a file") + "\" " + folder.filePath("#2")}};
        mouse.hardware.report(0x60, 1, 1); // released
        mouse.hardware.report(0x60, 2);
        QTRY_VERIFY(QFile::exists(folder.filePath("#2")));
        QVERIFY(QFile::exists(folder.filePath("a file")));
        QVERIFY(!QFile::exists(folder.filePath("started")));
        mouse.hardware.report(0xF3, 1, 1); // the kind, then the key
        QTRY_VERIFY(QFile::exists(folder.filePath("started")));
    }

    void the_program_in_front_selects_the_profile()
    {
        served_mouse mouse(vask_nuvo_vizor);
        QVERIFY(mouse.is_ready());
        set_text(mouse.device->m_game_file_names[3].path[2], "/elsewhere/monitor_device_test");
        mouse.device->m_profile_datas[3].auto_switch = 1;
        mouse.device->m_main_sub_data.desktop_profile = 2;
        QVERIFY(mouse.apply(mouse.device->state_with(0, 9, 1)));
        QTRY_COMPARE(mouse.device->current_profile(), 2);

        QWindow window;
        window.show();
        QVERIFY(QTest::qWaitForWindowActive(&window));
        QTRY_COMPARE(mouse.device->current_profile(), 3);
        window.close();
        QTRY_COMPARE(mouse.device->current_profile(), 2);
        QTRY_COMPARE(mouse.hardware.written(5), 3);
    }

    void whoever_waits_for_a_report_gets_an_answer()
    {
        served_mouse mouse(vask_nuvo_vizor);
        QVERIFY(mouse.is_ready());
        quint8 report[4] = {5};
        QVERIFY(mouse.device->hid_get_feature(report, sizeof report));
        QCOMPARE(report[2], quint8(1));
        QCOMPARE(mouse.device->hid_set_feature(report, sizeof report, 150), quint8(report_done));
        mouse.device->stop_filter_thread();
        QCOMPARE(mouse.device->hid_set_feature(report, sizeof report, 150), quint8(report_failed));
        QVERIFY(!mouse.device->hid_get_feature(report, sizeof report));
    }

    void a_countdown_ends_by_time()
    {
        served_mouse mouse(vask_nuvo_vizor);
        QVERIFY(mouse.is_ready());
        for (const int seconds : {3, 12}) {
            mouse.kernel.timer.value = seconds;
            mouse.device->m_button_timers[1][4] = {.timer_id = 7};
            mouse.hardware.report(0x80, 5);
            QTRY_COMPARE(mouse.device->m_button_timers[1][4].seconds, seconds);
            QTRY_COMPARE(mouse.device->m_button_timers[1][4].is_running, quint8(0));
        }
        mouse.kernel.timer.value = 3000000; // no timer of the system runs for a month
        mouse.hardware.report(0x80, 5);
        mouse.hardware.report(0x20, 1);
        QTRY_COMPARE(mouse.device->current_profile(), 0);
        QCOMPARE(mouse.device->m_button_timers[1][4].is_running, quint8(0));
    }

    void a_countdown_is_heard_although_something_is_applied_meanwhile()
    {
        served_mouse mouse(vask_nuvo_vizor);
        QVERIFY(mouse.is_ready());
        mouse.kernel.timer.value = 70;
        mouse.device->m_button_timers[1][4] = {.timer_id = 7};
        quint8 &volume = mouse.device->m_profile_datas[1].volume;
        volume = 0;
        QVERIFY(!is_heard([&] { mouse.hardware.report(0x80, 5); })); // nor does its start count below
        QCOMPARE(mouse.device->m_button_timers[1][4].seconds, 70);
        volume = 100;
        QVERIFY(mouse.apply(mouse.device->state_with(1, 9, 15)));
        QVERIFY(QTest::qWaitFor([] { return is_heard([] {}); }, 60000));
    }
};

QTEST_MAIN(monitor_device_test)
#include "monitor_device_test.moc"
