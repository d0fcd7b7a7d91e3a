#include "contracts/ipc.h"
#include "products/mice/radio_model.h"
#include "simulated/behaviour.h"
#include "simulated/devices/nuvo_se_mouse.h"
#include "tests/monitor/served_command_mouse.h"
#include "tests/monitor/served_device.h"

#include <sys/resource.h>

namespace
{
bool has_note(int type) // of an apply that has not reached the mouse, or its receiver
{
    return std::ranges::any_of(std::array{type, get_partner(type)},
        [](int one) { return QFile::exists(global_func_c::get_product_setting_name(one) + ".unfinished"); });
}

int second_dpi(const simulated_device &mouse) // that it moves with
{
    return dynamic_cast<const behaving_twin &>(mouse).behaviour_in(0)["dpi"].value(1);
}

bool falls_asleep(served_command_mouse &mouse) // and the receiver notices
{
    mouse.gui.news.clear();
    mouse.twin->set_control("Awake", 0);
    return mouse.soon([&] {
        const QByteArray news = mouse.last_news(MSC_WIRELESS_STATUS);
        return find_radio_model(mouse.type) ? news.startsWith('\0') : news.endsWith('\0');
    });
}
} // namespace

// Writings that do not reach their end.
class cut_writings_test : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase()
    {
        global_func_c::init();
        simulated_system::instance();
    }

    // What the device holds then is nothing that the user has ever set.
    void an_apply_that_was_cut_short_is_written_again_data()
    {
        QTest::addColumn<int>("reports"); // that still arrive
        QTest::addColumn<bool>("is_killed"); // the monitor; otherwise the device is unplugged
        for (const auto &[name, is_killed] : {std::pair("pelto", false), {"pelto", true}, {"pelto_fx", true},
                 {"rt200", false}, {"rt200", true}, {"vizor", false}, {"melo_120", true}, {"melo_200", false},
                 {"vask_pro_air", true}, {"zinth", false}, {"kaldor_pro", false}, {"vambo", false},
                 {"kaldor", true}, {"lidu_membrane", true}})
            QTest::addRow("%s %s", name, is_killed ? "killed" : "unplugged")
                << (is_killed ? 1 : 2) << is_killed;
    }

    void an_apply_that_was_cut_short_is_written_again()
    {
        QFETCH(int, reports);
        QFETCH(bool, is_killed);
        served_device device(QByteArray(QTest::currentDataTag()).split(' ').first());
        QVERIFY(device.is_served());
        const auto set_keys = [&](int usage) {
            for (const int profile : {0, 3})
                device.keys().set_function(
                    profile, device.some_key(), {function_code::hotkey, 2, quint8(usage + profile)});
        };
        const auto has_keys = [&](int usage) {
            return device.is_served() && device.keys().function(0, device.some_key()).usage == usage
                && device.keys().function(3, device.some_key()).usage == usage + 3;
        };
        const QString note = device.path + ".unfinished";
        set_keys(5);
        QVERIFY(device.apply());
        QTRY_VERIFY(!QFile::exists(note)); // the next one is that of the next apply

        set_keys(10);
        device.state->m_profile.current = 3;
        device.twin->clear_log();
        const int unlocks = device.gui->unlocks;
        device.send();
        QTRY_VERIFY((QFile::exists(note) && device.writings() >= reports) || device.gui->unlocks > unlocks);
        device.cut(is_killed);
        QTRY_VERIFY_WITH_TIMEOUT(has_keys(10), 60000);
        QTRY_VERIFY_WITH_TIMEOUT(!QFile::exists(note), 60000);
        device.cut(false); // the device has it, too
        QVERIFY(has_keys(10));
        QCOMPARE(device.state->profile(), 3);
    }

    void what_was_applied_while_it_left_reaches_it_when_it_is_back_data()
    {
        QTest::addColumn<QString>("name");
        for (const char *name : {"vizor", "pelto", "kaldor_pro"})
            QTest::newRow(name) << name;
    }

    void what_was_applied_while_it_left_reaches_it_when_it_is_back()
    {
        QFETCH(QString, name);
        served_device device(name.toLatin1());
        QVERIFY(device.is_served());
        device.keys().set_function(0, device.some_key(), {function_code::hotkey, 2, 10});
        device.twin->unplug();
        QTRY_VERIFY(!device.gui->connected.contains(device.type));
        const int unlocks = device.gui->unlocks;
        device.send();
        QTRY_VERIFY(device.gui->unlocks > unlocks);
        device.gui->states.remove(device.type);
        device.twin->plug();
        const auto has_key = [&] {
            return device.is_served() && device.keys().function(0, device.some_key()).usage == 10;
        };
        QVERIFY(has_key());
        QTRY_VERIFY_WITH_TIMEOUT(!has_note(device.type), 60000);
        device.cut(false); // it is the device that has it now
        QVERIFY(has_key());
    }

    void what_found_no_room_on_the_disk_is_there_after_a_restart_data()
    {
        QTest::addColumn<bool>("is_asleep"); // otherwise unplugged
        QTest::newRow("vizor") << false;
        QTest::newRow("vask_pro_dongle") << true;
    }

    void what_found_no_room_on_the_disk_is_there_after_a_restart()
    {
        QFETCH(bool, is_asleep);
        signal(SIGXFSZ, SIG_IGN); // also for the monitor, which inherits it
        served_device device(QTest::currentDataTag(), {}, 10);
        QVERIFY(device.is_served());
        device.keys().set_function(0, device.some_key(), {function_code::hotkey, 2, 10});
        if (is_asleep)
            device.twin->set_control("Awake", 0);
        else
            device.twin->unplug();
        QTRY_VERIFY(is_asleep || !device.gui->connected.contains(device.type));

        const auto give_room = [&device](rlim_t bytes) {
            const rlimit room = {bytes, RLIM_INFINITY};
            return prlimit(pid_t(device.monitor->process.processId()), RLIMIT_FSIZE, &room, nullptr) == 0;
        };
        QVERIFY(give_room(0));
        QVERIFY(device.apply() && !has_note(device.type));
        QVERIFY(give_room(RLIM_INFINITY));
        QVERIFY(device.monitor->end());
        if (is_asleep)
            device.twin->set_control("Awake", 1);
        else
            device.twin->plug();
        device.start_monitor();
        QVERIFY(device.is_served());
        QCOMPARE(device.keys().function(0, device.some_key()).usage, 10);
    }

    void what_waits_for_an_ostra_goes_to_the_half_that_comes_first()
    {
        served_device mouse("ostra");
        const auto stand = make_mouse("ostra_stand");
        QVERIFY(mouse.is_served());
        mouse.twin->unplug();
        QTRY_VERIFY(!mouse.gui->connected.contains(mouse.type));
        mouse.state->ability<dpi_stages>()->set_x(0, 1, 1200);
        QVERIFY(mouse.apply());
        stand->plug();
        QTRY_COMPARE_WITH_TIMEOUT(second_dpi(*stand), 1200, 60000);
        mouse.twin->plug();
        QTRY_COMPARE_WITH_TIMEOUT(second_dpi(*mouse.twin), 1200, 60000);
        QTRY_VERIFY(!has_note(mouse.type));
    }

    void an_apply_does_not_wait_for_the_profile_that_is_being_written()
    {
        served_device device("pelto_fx");
        QVERIFY(device.is_served());
        device.keys().set_function(0, device.some_key(), {function_code::hotkey, 2, 10});
        device.twin->clear_log();
        device.twin->press("Profile 3", true);
        QTRY_VERIFY(device.writings() > 0);
        device.send();
        device.gui->states.remove(device.type);
        device.gui->send(device.type, CSC_GET_ALL_DATA, {});
        QTRY_VERIFY(device.gui->states.contains(device.type)); // it has heard both
        device.cut(false);
        QVERIFY(device.is_served());
        QCOMPARE(device.keys().function(0, device.some_key()).usage, 10);
    }

    void another_mouse_of_the_kind_keeps_its_own_keys()
    {
        served_device device("vizor", "A1");
        QVERIFY(device.is_served());
        const auto usage = [&] { return device.keys().function(0, device.some_key()).usage; };
        const int before = usage();
        for (const int profile : {0, 3})
            device.keys().set_function(profile, device.some_key(), {function_code::hotkey, 2, 10});
        device.twin->clear_log();
        device.send();
        const QString note = device.path + ".unfinished";
        QTRY_VERIFY(QFile::exists(note) && device.writings() >= 2);

        const auto other = device.make_one("vizor", "A2");
        device.exchange_for(*other);
        QVERIFY(device.is_served());
        QCOMPARE(usage(), before);
        other->unplug();
        device.cut(false);
        QVERIFY(device.is_served());
        QCOMPARE(usage(), 10);
        QTRY_VERIFY_WITH_TIMEOUT(!QFile::exists(note), 60000);
    }

    void a_mouse_gets_the_rest_on_its_cable()
    {
        served_device receiver("vask_pro_dongle", "R1");
        const page_values page("vask_pro_air");
        QVERIFY(receiver.is_served());
        for (const int profile : {0, 3})
            receiver.keys().set_function(profile, receiver.some_key(), {function_code::hotkey, 2, 10});
        receiver.twin->clear_log();
        receiver.send();
        const QString note = global_func_c::get_product_setting_name(page.type) + ".unfinished";
        QTRY_VERIFY(QFile::exists(note) && receiver.writings() >= 2);

        const auto mouse = receiver.make_one("vask_pro_air", "M1");
        receiver.exchange_for(*mouse);
        gui_client &gui = *receiver.gui;
        QVERIFY(gui.wait_for_product(page.type) && page.state->read(gui.states[page.type]));
        QCOMPARE(page.keys().function(0, receiver.some_key()).usage, 10);
        QTRY_VERIFY_WITH_TIMEOUT(!QFile::exists(note), 60000);
    }

    void what_a_sleeping_mouse_has_missed_it_gets_when_it_wakes_data()
    {
        QTest::addColumn<bool>("is_noticed"); // that it sleeps, before the apply
        for (const char *name :
            {"vask_pro_dongle", "melo_200_dongle", "nuvo_air_receiver", "zinth_receiver", "xp_air_receiver"})
            for (const bool is_noticed : {true, false})
                QTest::addRow("%s %s", name, is_noticed ? "asleep" : "falling asleep") << is_noticed;
    }

    void what_a_sleeping_mouse_has_missed_it_gets_when_it_wakes()
    {
        QFETCH(bool, is_noticed);
        served_command_mouse mouse(QByteArray(QTest::currentDataTag()).split(' ').first(), 10);
        const int wanted = is_noticed ? 1200 : 1300; // the computer still knows the first of both
        QVERIFY(mouse.is_present());
        mouse.stages().set_x(0, 1, wanted);
        if (is_noticed)
            QVERIFY(falls_asleep(mouse));
        else
            mouse.twin->set_control("Awake", 0);
        QVERIFY(mouse.apply());
        QVERIFY(second_dpi(*mouse.twin) != wanted && has_note(mouse.type));
        if (is_noticed) {
            QCOMPARE(mouse.count_news(MSC_HARDWARE_NOTICE), 0); // nothing is lost
            QTest::qWait(800); // it sleeps for longer than a refusal takes
        }
        mouse.twin->set_control("Awake", 1);
        QVERIFY(mouse.soon([&] { return second_dpi(*mouse.twin) == wanted && !has_note(mouse.type); }));
    }

    void a_mouse_that_does_not_tell_all_gets_what_it_has_missed_data()
    {
        QTest::addColumn<QByteArray>("request"); // for something in the second profile
        QTest::newRow("vask_pro_dongle") << QByteArray::fromHex("00 10 13 01 00 02");
        QTest::newRow("melo_200_dongle") << QByteArray::fromHex("08 05 12 01 01");
        QTest::newRow("nuvo_air_receiver") << QByteArray::fromHex("03 f9 82 0a");
        QTest::newRow("zinth_receiver") << QByteArray("\x5BGetXAxisDpiForLevel 1");
    }

    // It is read again each time it wakes. The user hears of that once, and once for each apply.
    void a_mouse_that_does_not_tell_all_gets_what_it_has_missed()
    {
        QFETCH(QByteArray, request);
        served_command_mouse mouse(QTest::currentDataTag(), 10, request);
        QVERIFY(mouse.is_present());
        QTRY_COMPARE(mouse.count_news(MSC_HARDWARE_NOTICE), 1);

        for (const bool is_applied : {false, true}) {
            mouse.stages().set_x(0, 1, 1200);
            QVERIFY(falls_asleep(mouse)); // and the news are cleared
            QVERIFY(!is_applied || mouse.apply());
            const auto is_told_anew = [&mouse](const std::function<void()> &ask) {
                mouse.gui.states.remove(mouse.type);
                ask();
                return mouse.is_present();
            };
            QVERIFY(is_told_anew([&] { mouse.twin->set_control("Awake", 1); }));
            QVERIFY(is_told_anew([&] { mouse.gui.send(mouse.type, CSC_GET_ALL_DATA, {}); }));
            QCOMPARE(mouse.count_news(MSC_HARDWARE_NOTICE), int(is_applied));
            QCOMPARE(mouse.stages().stage(0, 1).x == 1200, is_applied);
        }
        QCOMPARE(second_dpi(*mouse.twin), 1200);
    }

    void a_mouse_that_slept_when_the_game_began_wakes_in_its_profile_data()
    {
        QTest::addColumn<QByteArray>("place"); // where the mouse keeps the profile in use
        QTest::addColumn<QByteArray>("third");
        QTest::addColumn<QByteArray>("request"); // for the third
        QTest::newRow("vask_pro_dongle")
            << QByteArray("03") << QByteArray("03") << QByteArray("00 10 03 01 00 03");
        QTest::newRow("melo_200_dongle")
            << QByteArray("16 00") << QByteArray("02") << QByteArray("08 04 16 00 02");
    }

    void a_mouse_that_slept_when_the_game_began_wakes_in_its_profile()
    {
        QFETCH(QByteArray, place);
        QFETCH(QByteArray, third);
        QFETCH(QByteArray, request);
        served_command_mouse mouse(QTest::currentDataTag(), 10);
        QVERIFY(mouse.is_present());
        set_text(mouse.state->m_game_file_names[2].path[4], QCoreApplication::applicationFilePath());
        mouse.state->m_profile_datas[2].auto_switch = 1;
        QVERIFY(mouse.apply());
        QVERIFY(falls_asleep(mouse));

        QWindow window;
        window.show();
        QVERIFY(QTest::qWaitForWindowActive(&window));
        mouse.gui.monitor.close();
        QVERIFY(mouse.soon([&] { return mouse.has_heard(request); })); // the receiver, for nothing
        QVERIFY(mouse.held(place) != third);
        mouse.twin->set_control("Awake", 1);
        QVERIFY(mouse.soon([&] { return mouse.held(place) == third; }));
    }

    void a_mouse_that_refuses_an_apply_is_not_asked_for_ever_data()
    {
        QTest::addColumn<QString>("name");
        for (const char *name : {"vask_pro_dongle", "vask_pro_air"}) // the second is on its cable
            QTest::newRow(name) << name;
    }

    void a_mouse_that_refuses_an_apply_is_not_asked_for_ever()
    {
        QFETCH(QString, name);
        served_command_mouse mouse(name.toLatin1(), 10);
        QVERIFY(mouse.is_present());
        mouse.stages().set_x(0, 1, 1200);
        mouse.twin->set_mood(device_mood::busy);
        QVERIFY(mouse.apply() && has_note(mouse.type));
        QVERIFY(mouse.soon([&] { return !has_note(mouse.type); }));
        QCOMPARE(mouse.count_news(MSC_HARDWARE_NOTICE), 1);
    }

    // It has no keys to assign. The DPI of its last stage comes first, and the others with the current stage.
    void an_office_mouse_gets_the_rest_data()
    {
        QTest::addColumn<bool>("is_killed");
        QTest::newRow("unplugged") << false;
        QTest::newRow("killed") << true;
    }

    void an_office_mouse_gets_the_rest()
    {
        QFETCH(bool, is_killed);
        served_device device("nuvo_se");
        const auto &mouse = dynamic_cast<const nuvo_se_mouse &>(*device.twin);
        QVERIFY(device.is_served());
        QTRY_VERIFY(!device.last_news(MSC_GET_MAIN_SETTING).isEmpty()); // the stage that it is in

        dpi_stages &page = *device.state->ability<dpi_stages>();
        page.set_x(0, 1, 1000);
        page.set_x(0, 4, 2000);
        page.set_current(0, 0);
        device.send();
        QVERIFY(QTest::qWaitFor([&] { return mouse.held(8).at(0) == 46; }, 60000));
        device.cut(is_killed);
        QTRY_COMPARE_WITH_TIMEOUT(mouse.held(7), QByteArray("\0\5\x08\x16\x24\x49", 6), 60000);
        QTRY_VERIFY_WITH_TIMEOUT(!QFile::exists(device.path + ".unfinished"), 60000);
        QCOMPARE(mouse.held(8)[0], char(46));
    }
};

QTEST_MAIN(cut_writings_test)
#include "cut_writings_test.moc"
