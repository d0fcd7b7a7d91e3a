#include "simulated/devices/pro_keyboard.h"
#include "simulated/system.h"
#include "tests/monitor/set_keyboard.h"

// From a setting, through the real monitor, to the newer keyboards.
class pro_keyboards_test : public QObject
{
    Q_OBJECT

    using keyboard = set_keyboard<pro_keyboard>;

private slots:
    void initTestCase()
    {
        global_func_c::init();
        simulated_system::instance();
    }

    void settings_arrive_and_stay_data()
    {
        QTest::addColumn<QByteArray>("selectors"); // of a profile, behind the key maps
        QTest::newRow("kaldor_pro") << QByteArray("a2a3a4a5b0");
        QTest::newRow("kaldor_tkl_pro") << QByteArray("a2a3a5b0");
        QTest::newRow("kaldor_tkl_pro_2") << QByteArray("a2a3a5b0");
    }

    void settings_arrive_and_stay()
    {
        QFETCH(QByteArray, selectors);
        keyboard one(QTest::currentDataTag(), 50);
        pro_keyboard &twin = *one.twin;
        QVERIFY(one.is_served());
        QByteArray asked;
        for (const QByteArray &request : twin.written(4))
            asked += request[2];
        QCOMPARE(asked.toHex(), QByteArray("a0a1").repeated(5) + "c1" + selectors.repeated(5));
        QVERIFY(one.soon([&] { return twin.feature(14).toHex() == "0e05010000"; }));

        const key_entry with_fn = *one.keys().table().find(key::f1)->second;
        const key_entry flipped = *one.keys().table().find(key::one)->second;
        macro_record_t macro;
        macro.set_name("Jump");
        macro.loop_count = 3;
        one.keys().set_macro(2, flipped, "Games", macro);
        one.keys().set_function(0, with_fn, {function_code::website});
        one.keys().launches(0, with_fn)[with_fn.slot] = "https://example.org";
        one.change_light([](light_setting &light) {
            light.effect = page_effect::custom;
            light.groups[0].gradient.brightness = 0;
            key_gradient_t &gradient = light.make_group({key::w}).gradient;
            gradient.effect = key_group::fully_lit;
            gradient.brightness = 255;
            set_stops(gradient, solid_stops(Qt::green));
        });
        twin.clear_log();
        QVERIFY(one.apply());
        QCOMPARE(one.written_reports(), "08 0a 0c 11");
        QCOMPARE(twin.record(12, 2).mid(5, 2).toHex(), "0207"); // a counted macro
        constexpr int wire_of_one = 39;
        QCOMPARE(twin.record(8, 2, wire_of_one).mid(80, 2).toHex(), "0300");
        QVERIFY(one.lights_only({key::w}));
        QCOMPARE(twin.lit_keys()[key::w], QColor(Qt::green));

        QVERIFY(one.replug());
        QCOMPARE(one.keys().macro_name(2, flipped), "Jump");
        QCOMPARE(one.keys().launches(0, with_fn).value(key::f1), "https://example.org");
        twin.tell({0x0C, 2, 0xFF}); // the lowest brightness
        QVERIFY(one.soon([&] { return twin.lit_keys().value(key::w) == QColor(0, 48, 0); }));

        QVERIFY(one.monitor.end());
        QCOMPARE(twin.feature(14).toHex(), "0e05000000");
    }

    void a_reset_on_the_keyboard_is_followed()
    {
        keyboard one("kaldor_pro", 50);
        QVERIFY(one.is_served());
        const key_entry f1 = *one.keys().table().find(key::f1)->primary;
        for (int round = 0; round < 2; ++round) {
            one.keys().set_function(0, f1, {function_code::program});
            QVERIFY(one.apply());
            QCOMPARE(one.twin->record(10).mid(5, 2).toHex(), "010b");
            const int unlocks = one.gui.unlocks;
            QVERIFY(one.is_served_again([&] { one.twin->press("Reset", true); }));
            QVERIFY(one.soon([&] { return one.gui.unlocks > unlocks; })); // the reset ends with one, too
            QVERIFY(one.keys().function(0, f1) == f1.factory);
        }
    }

    void a_knob_turned_during_an_apply_is_not_turned_back()
    {
        keyboard one("kaldor_pro", 5);
        QVERIFY(one.is_served());
        one.change_light([](light_setting &light) { light.effect = page_effect::color_wave; });
        QVERIFY(one.apply());

        const auto level = [&] { return one.twin->behaviour_in(0)["brightness"][0]; };
        const int before = level(), unlocks = one.gui.unlocks;
        one.keys().set_function(0, *one.keys().table().find(key::f1)->primary, {function_code::program});
        one.change_light([](light_setting &light) { light.speed = 100; });
        one.twin->clear_log();
        one.twin->set_mood(device_mood::busy); // with the keys; the light comes behind them
        one.gui.send(one.type, CSC_APPLY_SETTINGS, one.state->write_answer());
        QVERIFY(one.soon([&] { return !one.twin->written(10).isEmpty(); }));
        one.twin->press("Light -", true);
        QVERIFY(one.soon([&] { return !one.last_news(MSC_GET_BACK_LIGHT).isEmpty(); }));
        one.twin->set_mood(device_mood::well);
        QVERIFY(one.soon([&] { return one.gui.unlocks > unlocks && one.twin->written(17).size() > 1; }));
        QVERIFY(one.soon([&] { return level() == before - 1; }));
    }

    void a_knob_does_what_the_user_gave_it()
    {
        keyboard one("kaldor_pro", 50);
        QVERIFY(one.is_served());
        const key_table &keys = one.keys().table();
        constexpr quint16 next_effect = 0x0809;
        QVERIFY(keys.takes(key_id::volume_knob, key_layer::second, next_effect));
        QVERIFY(!keys.takes(key::f1, key_layer::primary, next_effect));
        QVERIFY(!keys.takes(key::f1, key_layer::second, function_code::partner_flip_shift));
        one.keys().set_function(0, *keys.find(key_id::volume_knob)->second, {next_effect});
        QVERIFY(one.apply());
        QCOMPARE(one.twin->record(11).mid(39, 4).toHex(), "00000908");
        one.twin->press_key(key::caps_lock, true);
        one.tap(key_id::volume_knob);
        QCOMPARE(int(one.twin->record(17).at(4)), 10);
    }

    void the_keys_of_the_small_one_dim_all_devices()
    {
        keyboard one("kaldor_tkl_pro");
        QVERIFY(one.is_served());
        QVERIFY(one.soon([&] { return one.twin->feature(13).at(6) == 69; }));
        one.twin->press("Light -", true);
        QVERIFY(one.soon([&] { return one.twin->feature(13).at(6) == 50; })); // 190
        one.twin->press("Light +", true);
        QVERIFY(one.soon([&] { return one.twin->feature(13).at(6) == 69; }));
    }
};

QTEST_MAIN(pro_keyboards_test)
#include "pro_keyboards_test.moc"
