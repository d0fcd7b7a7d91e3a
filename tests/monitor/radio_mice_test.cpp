#include "persistence/product_notes.h"
#include "tests/monitor/played_partner.h"
#include "tests/monitor/served_radio_mouse.h"

using numbers = QVector<int>;

class radio_mice_test : public QObject
{
    Q_OBJECT

    static macro_record_t make_macro(int type)
    {
        macro_record_t macro;
        macro.set_name("Jump");
        macro.type = qint16(type);
        macro.loop_count = 3;
        macro.keys = {{4, macro_key_info_t::press, 0, 300}, {4, macro_key_info_t::release, 0, 20}};
        return macro;
    }

private slots:
    void initTestCase()
    {
        global_func_c::init();
        simulated_system::instance();
    }

    void init() { forget_settings(); }

    void only_what_differs_is_written_and_is_there_after_a_restart_data()
    {
        QTest::addColumn<QByteArray>("macro");
        QTest::addColumn<QByteArray>("last");
        for (const char *name : {"zinth", "zinth_receiver"})
            QTest::newRow(name) << QByteArray("SetMacro 0 2 1 2 1 3 2 1 71 ") << QByteArray(", SetHRX 0");
        for (const char *name : {"xp_air", "xp_air_receiver"})
            QTest::newRow(name) << QByteArray("SetMacro 0 2 1 0 1 3 2 1 71 ") << QByteArray();
    }

    void only_what_differs_is_written_and_is_there_after_a_restart()
    {
        QFETCH(QByteArray, macro);
        QFETCH(QByteArray, last);
        served_radio_mouse mouse(QTest::currentDataTag());
        mouse.twin->hold("XAxisDpiForLevel 3 4", {1650});
        mouse.start();
        QVERIFY(mouse.is_there());
        QCOMPARE(mouse.writes(), QByteArray()); // nothing is known that it should have instead
        QCOMPARE(mouse.stages().stage(3, 4).x, 1650);
        QCOMPARE(mouse.get("battery") & 0xFF, 80);
        QVERIFY(mouse.apply());
        QCOMPARE(mouse.writes(), "], ], [, ], [, ], [, ]" + last);

        mouse.stages().set_x(0, 2, 2450);
        mouse.stages().set_on(0, 4, false);
        mouse.set(value::polling_rate, 1);
        mouse.set(value::angle_snapping, 1);
        mouse.set(value::sleep_time, 7);
        mouse.set(value::debounce, 4);
        mouse.set("energy_saving", 0);
        mouse.state->ability<profile_color>()->set(2, QColor(1, 2, 3));
        mouse.keys().set_function(1, *mouse.keys().table().find(3)->primary, {0x0106});
        QVERIFY(mouse.apply());
        QCOMPARE(mouse.writes(),
            "], ], [, SetKeyData 1 2 17170432 0, ], SetKeyData 1 0 16842752 0, [, ], "
            "[, SetXAxisDpiForLevel 0 2 2450, SetDpiLevelEnable 0 4 0, SetPollingRate 0 250, "
            "SetAngleSnapping 0 1, SetLedTimeout 0 0 7, ], SetDpiLevel 0 1, "
            "[, SetProfileColor 2 1 100 1 2 3, ], SetDpiLevel 2 1, [, ], [, SetPowerSaving 0, ], "
            "SetZeroDebounce 4"
                + last);

        const key_entry second = *mouse.keys().table().find(3)->second;
        mouse.keys().set_macro(0, second, "Games", make_macro(MT_EXECUTE_ON_PRESS));
        mouse.light(page_effect::fully_lit, {10, 20, 30});
        QVERIFY(mouse.apply());
        QVERIFY(mouse.writes().startsWith("], ], " + macro));
        QVERIFY(mouse.writes().contains(" 4 1 300 4 2 20, "));
        QCOMPARE(mouse.twin->lights().first(), QColor(10, 20, 30));

        const QByteArray settings = mouse.state->fields().write_parts(0)["settings"];
        mouse.start();
        QVERIFY(mouse.is_there());
        QCOMPARE(mouse.state->fields().write_parts(0)["settings"], settings);
        QCOMPARE(mouse.keys().function(1, *mouse.keys().table().find(3)->primary).code, 0x0106);
        QCOMPARE(mouse.keys().macro_name(0, second), QString("Jump"));
        QCOMPARE(mouse.get(value::debounce), 4);
        QVERIFY(!mouse.twin->calls().contains("Apply"));

        mouse.gui->send(mouse.type, CSC_DRIVERRESET, {});
        QVERIFY(mouse.soon([&] { return mouse.gui->unlocks > 0; }) && mouse.is_there());
        QCOMPARE(mouse.stages().stage(0, 2).x, 1200);
        QCOMPARE(mouse.twin->held("PollingRate 0"), numbers{1000});
        QCOMPARE(mouse.get("energy_saving"), 1);
        QCOMPARE(mouse.twin->refusals(), 0);
    }

    void a_vask_that_was_set_elsewhere_gets_the_stored_settings_by_either_way()
    {
        served_radio_mouse receiver("xp_air_receiver");
        receiver.start();
        QVERIFY(receiver.is_there());
        receiver.stages().set_x(4, 0, 950);
        QVERIFY(receiver.apply());
        const numbers marker = receiver.twin->held("CheckRestOnSetting");
        QVERIFY(marker != numbers{0xFFFF});

        receiver.twin->hold("XAxisDpiForLevel 4 0", {400});
        receiver.twin->hold("CheckRestOnSetting", {0xFFFF});
        served_radio_mouse cable("xp_air");
        cable.twin->plug();
        QVERIFY(receiver.gui->wait_for_product(cable.type));
        QCOMPARE(cable.twin->held("XAxisDpiForLevel 4 0"), numbers{950});
        QCOMPARE(cable.twin->held("CheckRestOnSetting"), marker);
        QVERIFY(cable.writes().startsWith("[, SetKeyData 0 0 16842752 0, SetKeyData 0 1 "));
        QVERIFY(cable.writes().endsWith("SetZeroDebounce 0, SetPowerSaving 1, Apply, ]"));
        QCOMPARE(cable.writes().count("SetLedData 0 "), 7);
    }

    void a_vask_keeps_its_factory_settings_when_a_call_after_the_reset_is_lost()
    {
        served_radio_mouse mouse("xp_air");
        mouse.start();
        QVERIFY(mouse.is_there());
        QVERIFY(mouse.apply());
        mouse.twin->clear_log();
        mouse.twin->refuse_from("\x5BGetCheckRestOnSetting", 1);
        const int unlocks = mouse.gui->unlocks;
        mouse.gui->send(mouse.type, CSC_DRIVERRESET, {});
        QVERIFY(mouse.soon([&] { return mouse.gui->unlocks > unlocks; }));
        QVERIFY(mouse.hears("GetKeyData 4 0 0"));
        QCOMPARE(mouse.writes(), QByteArray());
    }

    void the_file_of_an_earlier_version_gives_way_to_the_defaults_but_keeps_the_dock()
    {
        served_radio_mouse mouse("xp_air");
        const QString path = global_func_c::get_product_setting_name(mouse.type);
        write_setting(path, "m_extra_settings", QVector<QByteArray>(5, QByteArray::fromHex("011f00")));
        write_setting(path, "Sync_lighting", QVector<bool>{true, false, false});
        mouse.twin->hold("PollingRate 0", {125});
        mouse.start();
        QVERIFY(mouse.is_there());
        QCOMPARE(mouse.twin->held("PollingRate 0"), numbers{1000});
        QCOMPARE(mouse.twin->held("XAxisDpiForLevel 4 4"), numbers{3200});
        QVERIFY(mouse.get("dock_sync") && !mouse.stages().stage(0, 0).is_automatic);
        QCOMPARE(mouse.twin->refusals(), 0);
    }

    void a_mouse_that_is_away_or_lost_on_the_way_is_mended_later_data()
    {
        QTest::addColumn<int>("marker_writes");
        QTest::newRow("zinth_receiver") << 0;
        QTest::newRow("xp_air_receiver") << 1;
    }

    void a_mouse_that_is_away_or_lost_on_the_way_is_mended_later()
    {
        QFETCH(int, marker_writes);
        served_radio_mouse mouse(QTest::currentDataTag());
        mouse.twin->hold("XAxisDpiForLevel 2 0", {750});
        mouse.twin->set_control("Awake", false);
        mouse.start();
        QVERIFY(mouse.is_away());
        QCOMPARE(product_notes(mouse.type).get(notes::mouse_check), 1); // or the window offers an update

        mouse.twin->lose_link_at("GetDpiLevel 1"); // in the middle of the first read
        mouse.gui->states.remove(mouse.type);
        mouse.gui->send(mouse.type, CSC_BLUETOOTH_PAIR, {});
        QVERIFY(mouse.is_known()); // the read has been given up
        QVERIFY(mouse.apply()); // writes nothing: nobody knows what the mouse holds
        QCOMPARE(mouse.writes(), QByteArray());
        QCOMPARE(mouse.news(MSC_HARDWARE_NOTICE).size(), 1);
        mouse.twin->set_control("In range", true);
        QVERIFY(mouse.is_there());
        QCOMPARE(mouse.stages().stage(2, 0).x, 750);

        const int notices = mouse.news(MSC_HARDWARE_NOTICE).size();
        mouse.stages().set_x(0, 0, 550);
        mouse.set(value::sleep_time, 3);
        mouse.twin->lose_link_at("SetLedTimeout");
        QVERIFY(mouse.apply());
        QCOMPARE(mouse.news(MSC_HARDWARE_NOTICE).size(), notices + 1);
        QVERIFY(mouse.soon([&] { return mouse.news(MSC_WIRELESS_STATUS).last().startsWith('\0'); }));
        mouse.twin->set_control("In range", true);
        QVERIFY(mouse.soon([&] { return mouse.twin->held("LedTimeout 0") == numbers{0, 3}; }));
        QVERIFY(
            mouse.soon([&] { return mouse.twin->calls().join().count("SetCheckRest") == marker_writes; }));

        mouse.twin->set_mood(device_mood::silent);
        const int unlocks = mouse.gui->unlocks;
        mouse.gui->send(mouse.type, CSC_APPLY_SETTINGS, mouse.state->write_answer());
        mouse.twin->unplug();
        QVERIFY(mouse.soon([&] { return mouse.gui->unlocks > unlocks; }));
        QVERIFY(mouse.monitor->end());
    }

    void a_key_that_the_mouse_does_not_take_is_told_and_written_again()
    {
        served_radio_mouse mouse("zinth");
        mouse.start();
        QVERIFY(mouse.is_there());
        mouse.keys().set_function(1, *mouse.keys().table().find(3)->primary, {0x0106});
        mouse.twin->refuse_from("\x5BSetKeyData 1 2", 1);
        QVERIFY(mouse.apply());
        QCOMPARE(mouse.news(MSC_HARDWARE_NOTICE).size(), 1);
        QVERIFY(mouse.soon([&] { return mouse.twin->held("KeyData 1 2") == numbers{17170432}; }));
    }

    void a_mouse_that_falls_asleep_when_asked_for_its_version_needs_no_update()
    {
        for (const char *name : {"zinth_receiver", "xp_air_receiver"}) {
            served_radio_mouse mouse(name);
            mouse.twin->refuse_from(QByteArray::fromHex("06 01 35 07"), 1);
            mouse.start();
            QVERIFY(mouse.is_there());
            QVERIFY(mouse.gui->ready.contains(mouse.type));
            QCOMPARE(product_notes(mouse.type).get(notes::mouse_check), 1);
        }
    }

    void other_firmware_or_a_missing_library_leaves_the_mouse_alone()
    {
        served_radio_mouse cable("zinth"), receiver("zinth_receiver");
        cable.twin->set_firmware_version(104);
        receiver.start();
        QVERIFY(receiver.soon([&] { return receiver.gui->connected.contains(receiver.type); }));
        QCOMPARE(product_notes(receiver.type).get(notes::mouse_check), 0);
        QCOMPARE(product_notes(receiver.type).get(notes::mouse_version), 104);
        QVERIFY(receiver.monitor->end());
        QCOMPARE(receiver.twin->calls(), QByteArrayList());

        cable.twin->set_firmware_version(receiver.twin->firmware_version());
        const QTemporaryDir nothing;
        qputenv("SIMULATED_FIRMWARE", nothing.path().toUtf8());
        const auto restore = qScopeGuard([] { qunsetenv("SIMULATED_FIRMWARE"); });
        receiver.start();
        QVERIFY(receiver.is_away());
        QVERIFY(receiver.state->why_away());
        QCOMPARE(receiver.twin->calls(), QByteArrayList());
    }

    void keys_of_other_devices_act_on_the_mouse()
    {
        served_radio_mouse mouse("xp_air");
        mouse.start();
        QVERIFY(mouse.is_there());
        partner other;
        QTRY_VERIFY_WITH_TIMEOUT(other.monitor.is_peer_present(), 20000);
        mouse.twin->clear_log();
        constexpr int shift = 0xF5, lock = 0xF6, aim = 0xF9, down = 0, up = 1;
        constexpr std::tuple<int, int, const char *> steps[] = {{shift, down, "OnFlipShift 1"},
            {shift, up, "OnFlipShift 0"}, {aim, down, "OnLockAim 3 1"}, {aim, up, "OnLockAim 3 0"},
            {lock, down, nullptr}, {lock, up, "OnFlipShiftLock 1"}, {lock, down, nullptr},
            {lock, up, "OnFlipShiftLock 0"}};
        QByteArrayList expected;
        for (const auto &[function, state, call] : steps) {
            other.monitor.send(
                {commands, quint64(state << 8 | function), quint64(global_func_c::get_pid(mouse.type))});
            if (call)
                expected += call;
        }
        const auto heard = [&] {
            QByteArrayList calls;
            for (const QByteArray &call : mouse.twin->calls())
                if (call.startsWith("OnFlip") || call.startsWith("OnLock"))
                    calls += call;
            return calls;
        };
        QTRY_COMPARE_WITH_TIMEOUT(heard(), expected, 20000);
    }

    void buttons_calibration_and_frames_of_a_zinth()
    {
        served_radio_mouse mouse("zinth");
        mouse.start();
        QVERIFY(mouse.is_there());
        mouse.twin->press_key(8, true); // the next DPI stage
        QVERIFY(mouse.soon([&] { return !mouse.news(MSC_GET_MAIN_SETTING).isEmpty(); }));
        QVector<QByteArray> settings;
        QVERIFY(read_all(mouse.news(MSC_GET_MAIN_SETTING).last(), settings));
        QCOMPARE(settings[0].mid(5, 6), QByteArray::fromHex("1f 02 0800 1000"));
        mouse.twin->report(QByteArray::fromHex("01 03"));
        QVERIFY(mouse.soon([&] { return !mouse.news(MSC_GET_PROFILE_SETTING).isEmpty(); }));
        QCOMPARE(mouse.news(MSC_GET_PROFILE_SETTING).last().right(4), QByteArray::fromHex("05 04 03 05"));

        mouse.gui->send(mouse.type, CSC_LMZ_HRX_PROCESS, {}); // means nothing
        mouse.gui->send(mouse.type, CSC_LMZ_HRX_PROCESS, write_all(qint32(1)));
        QVERIFY(mouse.soon([&] { return mouse.news(MSC_MOUSE_LMZ_CALIBRATION_FINISH).contains("\1"); }));
        QVERIFY(!mouse.twin->calls().contains("SendHRXCalibrateAction 255"));

        mouse.light(page_effect::orva);
        mouse.stages().set_automatic(0, 1, true);
        QVERIFY(mouse.apply() && mouse.hears("SetLedDirectControl 1"));
        QVERIFY(mouse.soon([&] { return mouse.twin->lights().first() != Qt::black; }));
        QVERIFY(mouse.monitor->end());
        QCOMPARE(mouse.twin->calls().join(", ").split(',').mid(mouse.twin->calls().size() - 4).join(),
            " SetLedDirectControl 0 SetSlightlyAdjustDPIValue 0 800 1 SaveTemporaryLighting "
            "OnDeviceDisconnected");
    }
};

QTEST_MAIN(radio_mice_test)
#include "radio_mice_test.moc"
