#include "simulated/devices/pro_keyboard.h"
#include "simulated/system.h"
#include "tests/monitor/set_keyboard.h"

// What keyboards of all generations go through alike.
class keyboard_life_test : public QObject
{
    Q_OBJECT

    using any_keyboard = set_keyboard<simulated_device>;

    static void add_rows(std::initializer_list<const char *> twins)
    {
        QTest::addColumn<bool>("unused");
        for (const char *name : twins)
            QTest::newRow(name) << true;
    }

private slots:
    void initTestCase()
    {
        global_func_c::init();
        simulated_system::instance();
    }

    void a_reset_reaches_what_the_computer_keeps_data()
    {
        add_rows({"pelto", "vambo_orva", "kaldor_tkl_pro", "solen"});
    }

    void a_reset_reaches_what_the_computer_keeps()
    {
        any_keyboard one(QTest::currentDataTag(), 30);
        QVERIFY(one.is_served());
        const auto kept = [&one] {
            QMap<QByteArray, QByteArray> parts = one.state->fields().write_parts(0);
            return parts["data"] + parts["key_gradients"] + parts["custom_modes"]
                + char(one.state->find_value(value::typing_sound)->get(0));
        };
        const QByteArray first = kept();
        one.set(value::typing_sound, 2);
        set_text(one.state->m_profile_datas[0].name, "Night");
        if (one.state->ability<product_light>())
            one.change_light([](light_setting &light) { light.make_group({2}).gradient.speed = 1; });
        QVERIFY(one.apply());

        const int unlocks = one.gui.unlocks;
        one.gui.send(one.type, CSC_DRIVERRESET, {});
        QTRY_VERIFY_WITH_TIMEOUT(one.gui.unlocks > unlocks, 60000);
        QVERIFY(one.soon([&] { return one.is_served() && kept() == first; }));
    }

    void a_japanese_keyboard_has_its_own_keys()
    {
        constexpr int kana = 115;
        set_keyboard<pro_keyboard> one("kaldor2_mk", 100);
        QVERIFY(one.is_served());
        QVERIFY(one.keys().layout().find(kana));
        one.change_light([](light_setting &light) { light.effect = page_effect::fade; });
        QVERIFY(one.apply() && one.lights_only({}));
        QVERIFY(one.soon([&] {
            one.twin->press_key(kana, true);
            return one.twin->lit_keys().keys() == QList{kana};
        }));
    }

    void outside_the_game_mode_keys_type_as_printed_data() { add_rows({"vambo", "kaldor_pro"}); }

    void outside_the_game_mode_keys_type_as_printed()
    {
        constexpr int f3 = 4;
        any_keyboard one(QTest::currentDataTag(), 100);
        QVERIFY(one.is_served());
        one.keys().set_usage(0, *one.keys().table().find(key::w), 0x1B);
        QVERIFY(one.apply());
        for (const char *typed : {"-1B", "-1A", "-1B"}) {
            one.tap(key::w);
            QCOMPARE(one.twin->typed().sent().last(), typed);
            one.twin->press_key(key_id::fn, true);
            one.tap(f3);
            one.twin->press_key(key_id::fn, false);
        }
    }

    void a_light_key_outlasts_the_profile_on_its_way_data()
    {
        QTest::addColumn<int>("report");
        QTest::addColumn<int>("effect_at");
        QTest::newRow("kaldor") << 13 << 4;
        QTest::newRow("solen") << 17 << 3;
    }

    void a_light_key_outlasts_the_profile_on_its_way()
    {
        QFETCH(int, report);
        QFETCH(int, effect_at);
        any_keyboard one(QTest::currentDataTag(), 5);
        QVERIFY(one.is_served() && one.apply());
        const QByteArray tail(one.type == product::solen ? 4 : 1, 0);
        one.twin->clear_log();
        one.twin->set_mood(device_mood::busy);
        one.twin->send(QByteArray::fromHex("03 05 01 01") + tail); // the second profile
        one.twin->send(QByteArray::fromHex("03 05 CE 11") + tail); // fade
        QVERIFY(one.soon([&] {
            return std::ranges::count(one.gui.news, MSC_GET_BACK_EFFECT, &gui_client::message::command);
        }));
        one.twin->set_mood(device_mood::well);
        QVERIFY(one.soon([&] {
            const auto written = one.twin->written(quint8(report));
            return !written.isEmpty() && written.last()[effect_at] == char(page_effect::fade);
        }));
    }
};

QTEST_MAIN(keyboard_life_test)
#include "keyboard_life_test.moc"
