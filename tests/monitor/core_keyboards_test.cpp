#include "persistence/settings.h"
#include "simulated/devices/core_keyboard.h"
#include "simulated/system.h"
#include "tests/monitor/input/played_macros.h"
#include "tests/monitor/set_keyboard.h"

#include <QLineEdit>

// The real monitor with a Teskor or a Solen, whose profiles are kept on the computer.
class core_keyboards_test : public QObject
{
    Q_OBJECT

    using keyboard = set_keyboard<core_keyboard>;

    static QString settings_of(int type) { return global_func_c::get_product_setting_name(type); }

    static bool has_started(keyboard &one)
    {
        return one.is_served() && one.soon([&] { return one.twin->feature(14).toHex() == "0e05010000"; });
    }

    static void change_every_record(keyboard &one)
    {
        key_access &keys = one.keys();
        const auto hotkey = function_word{function_code::hotkey, 2, 5};
        keys.set_function(0, *keys.table().find(key::caps_lock)->primary, {function_code::flip_shift_all});
        keys.set_function(0, *keys.table().find(key::q)->second, hotkey);
        keys.set_function(0, *keys.table().find(100)->primary, hotkey); // Up
        keys.set_usage(0, *keys.table().find(key::w), 27);
        one.change_light([](light_setting &light) {
            light.effect = page_effect::fully_lit;
            light.colors.first() = Qt::green;
        });
    }

    simulated_uhid m_uhid;

private slots:
    void initTestCase()
    {
        global_func_c::init();
        simulated_system::instance();
    }

    void settings_arrive_and_stay_data()
    {
        QTest::addColumn<QByteArray>("heads"); // of the records, as they are written at the start
        QTest::addColumn<int>("fn_at");
        QTest::addColumn<bool>("has_macros");
        QTest::newRow("teskor") << QByteArray("070b00 0c5500 0a9d00 068600 116d01") << 100 << false;
        QTest::newRow("solen") << QByteArray("070b00 0c5500 0a9d00 069600 111a00") << 144 << false;
        QTest::newRow("solen_mini") << QByteArray("070b00 0c3d00 0a2601 069600 111a00") << 144 << true;
    }

    void settings_arrive_and_stay()
    {
        QFETCH(QByteArray, heads);
        QFETCH(int, fn_at);
        QFETCH(bool, has_macros);
        keyboard one(QTest::currentDataTag());
        core_keyboard &twin = *one.twin;
        QVERIFY(has_started(one));
        QCOMPARE(one.state->has_macros(), has_macros);
        QCOMPARE(one.written_reports(), "0d 05 07 0c 0a 06 11 0e");
        QCOMPARE(twin.feature(5).toHex(), "05040005");
        for (const QByteArray &head : heads.split(' '))
            QCOMPARE(twin.record(quint8(head.left(2).toInt(nullptr, 16))).left(3).toHex(), head);
        QCOMPARE(twin.record(6).at(fn_at), '\xF1');
        QCOMPARE(twin.record(7).mid(3, 6).toHex(), "00000b0a0000");
        QCOMPARE(twin.record(12).mid(one.keys().table().find(key::q)->second->at, 4).toHex(), "0000140c");

        change_every_record(one);
        twin.clear_log();
        QVERIFY(one.apply() && one.apply());
        QCOMPARE(one.written_reports(), "07 06 11 0c 0a");
        QVERIFY(one.soon([&] { return twin.lit_keys().value(key::esc) == Qt::green; }));

        twin.clear_log();
        twin.press("Next profile", true);
        QVERIFY(one.soon([&] { return one.written_reports() == "07 06 11 0c 0a"; }));
        one.tap(key::w);
        QCOMPARE(twin.typed().sent().last(), "-1A");

        QVERIFY(one.replug());
        QCOMPARE(one.state->profile(), 1);
        one.state->m_profile.current = 0;
        QVERIFY(one.apply());
        one.tap(key::w);
        QCOMPARE(twin.typed().sent().last(), "-1B");

        const int unlocks = one.gui.unlocks;
        QVERIFY(one.is_served_again([&] { one.gui.send(one.type, CSC_DRIVERRESET, {}); }));
        QVERIFY(one.soon([&] { return one.gui.unlocks > unlocks; }) && one.replug());
        QCOMPARE(one.keys().usage(0, *one.keys().table().find(key::w)), 0x1A);

        QVERIFY(has_started(one));
        one.gui.send(one.type, CSC_DEACTIVATE_DEVICE, {});
        QVERIFY(one.soon([&] { return twin.feature(14).toHex() == "0e05000000"; }));
        one.gui.send(one.type, CSC_ACTIVATE_DEVICE, {});
        QVERIFY(has_started(one) && one.monitor.end());
        QCOMPARE(twin.feature(14).toHex(), "0e05000000");
    }

    void the_teskor_lights_one_key()
    {
        keyboard one("teskor");
        QVERIFY(one.is_served());
        one.change_light([](light_setting &light) {
            light.effect = page_effect::custom;
            light.groups[0].gradient.brightness = 0;
            key_gradient_t &gradient = light.make_group({key::l}).gradient;
            gradient.brightness = 255;
            set_stops(gradient, solid_stops(Qt::green));
        });
        QVERIFY(one.apply() && one.lights_only({key::l}));
    }

    // The keyboard names its keys by numbers of its own.
    void a_key_of_the_solen_lights_its_stripe()
    {
        keyboard one("solen");
        QVERIFY(one.is_served());
        one.change_light([](light_setting &light) {
            light.effect = page_effect::fade;
            for (QColor &color : light.colors)
                color = QColor(1, 2, 255);
        });
        QVERIFY(one.apply());
        const auto shows = [&](const QByteArray &colors) {
            const exchanged_report last = one.twin->log().last();
            return last.direction == exchanged_report::output
                && last.report.mid(1, 18) == "\xA1\x01\x40" + colors;
        };
        for (int stripe = 0; const int number : {139, 129, 62, 65, 148}) {
            QByteArray colors(15, 0);
            QVERIFY(one.soon([&] { return shows(colors); }));
            colors[stripe] = 1;
            colors[5 + stripe] = 2;
            colors[10 + stripe++] = '\xFF';
            one.twin->tell({0xFB, number, 1});
            QVERIFY(one.soon([&] { return shows(colors); }));
            one.twin->tell({0xFB, number, 0});
        }
    }

    void light_changed_on_the_keyboard_is_kept()
    {
        keyboard one("solen_mini");
        QVERIFY(has_started(one));
        const auto last_news = [&](quint32 command) { return one.last_news(command).toHex(); };
        one.twin->press("Effect", true);
        QVERIFY(one.soon([&] { return last_news(10).startsWith("0000001a111a000a0645"); }));
        one.twin->press("Colour", true);
        QVERIFY(one.soon([&] { return last_news(12) == "02"; }));
        one.twin->press("Light +", true); // it is as bright as can be
        QVERIFY(one.soon([&] { return last_news(9).startsWith("0000001a111a000a0645"); }));
        one.twin->press("Light -", true);
        QVERIFY(one.soon([&] { return last_news(9).startsWith("0000001a111a000a0644"); }));
        QVERIFY(one.replug() && has_started(one));
        QCOMPARE(one.twin->record(17).mid(3).chopped(2).toHex(' '),
            "0a 06 44 00 00 00 ff 00 00 ff 00 00 00 ff 00 00 ff ff ff ff ff");
    }

    void the_computer_plays_the_macros_of_the_mini()
    {
        QLineEdit field;
        field.show();
        QVERIFY(QTest::qWaitForWindowActive(&field));
        keyboard one("solen_mini");
        QVERIFY(one.is_served());
        const key_entry entry = *one.keys().table().find(key::l)->primary;
        macro_data_t played;
        const QByteArray bytes = device_macro(MT_EXECUTE_ON_PRESS, 1, "+12 -12 +0e -0e");
        memcpy(static_cast<void *>(&played), bytes.constData(), qMin<size_t>(bytes.size(), sizeof played));
        macro_record_t macro = macro_data_layout.decode(&played, 0);
        macro.set_name("Ok");
        one.keys().set_macro(0, entry, "Mine", macro);
        QVERIFY(one.apply() && one.replug() && has_started(one));
        QCOMPARE(one.keys().macro_name(0, entry), "Ok");
        QVERIFY(one.soon([&] { // the player needs a moment to start
            one.tap(key::l);
            return QTest::qWaitFor([&] { return field.text().contains("ok"); }, 500);
        }));
    }

    void a_damaged_value_costs_only_itself()
    {
        keyboard one("solen");
        QVERIFY(one.is_served());
        change_every_record(one);
        QVERIFY(one.apply() && one.monitor.end());
        const QByteArray flip_shift = one.twin->record(12);
        {
            settings_file settings(settings_of(one.type));
            settings.write("GameModeKeys", QVector<QByteArray>(2, QByteArray(150, 0)));
            settings.set_plain_value("BacklightSettings", QByteArray("\0\0\0\5\xFF\xFF", 6));
            settings.write("ProfileSettings", QByteArray("\5\4\x77\5", 4));
        }
        one.twin->clear_log();
        running_monitor next;
        QVERIFY(one.soon([&] { return !one.twin->written(14).isEmpty(); }));
        QCOMPARE(one.twin->written(12).value(0), flip_shift);
        QCOMPARE(one.twin->record(6).at(144), '\xF1');
        QCOMPARE(one.twin->record(17).mid(3, 3).toHex(), "090645");
    }

    void what_the_keyboard_missed_comes_with_the_next_apply()
    {
        keyboard one("teskor");
        QVERIFY(has_started(one));
        change_every_record(one);
        one.twin->set_transfer_limit(10);
        one.twin->set_mood(device_mood::silent);
        QVERIFY(one.apply());
        one.twin->set_mood(device_mood::well);
        one.twin->clear_log();
        QVERIFY(one.apply());
        QCOMPARE(one.written_reports(), "07 06 11 0c 0a");

        one.keys().set_usage(0, *one.keys().table().find(key::w), 28);
        one.twin->set_mood(device_mood::busy);
        one.twin->clear_log();
        one.gui.send(one.type, CSC_APPLY_SETTINGS, one.state->write_answer());
        QVERIFY(one.soon([&] { return !one.twin->written(6).isEmpty(); }));
        one.twin->unplug();
        one.twin->set_mood(device_mood::well);
        QVERIFY(one.replug() && has_started(one));
        one.tap(key::w);
        QCOMPARE(one.twin->typed().sent().last(), "-1C");
    }
};

QTEST_MAIN(core_keyboards_test)
#include "core_keyboards_test.moc"
