#include "contracts/ipc.h"
#include "contracts/lighting.h"
#include "platform/audio.h"
#include "simulated/devices/kaldor2_keyboard.h"
#include "simulated/system.h"
#include "tests/monitor/set_keyboard.h"

// From a setting, through the real monitor, to the Kaldor2 keyboards.
class kaldor2_keyboards_test : public QObject
{
    Q_OBJECT

    struct keyboard : set_keyboard<kaldor2_keyboard> {
        explicit keyboard(const QByteArray &name)
            : set_keyboard(name, 50)
        {
        }

        const key_entry &first(int id) { return *keys().table().find(id)->primary; }
        const key_entry &second(int id) { return *keys().table().find(id)->second; }

        QByteArray written_by_apply()
        {
            twin->clear_log();
            if (!apply())
                return "failed";
            QByteArray ids;
            for (const exchanged_report &one : twin->log())
                if (one.direction == exchanged_report::set_feature)
                    ids += one.report[0];
            return ids.toHex(' ');
        }

        QByteArray last_frame(int size) const
        {
            QByteArray whole, next;
            for (const exchanged_report &one : twin->log()) {
                if (one.direction != exchanged_report::output)
                    continue;
                next = (one.report[2] == char(1) ? QByteArray() : next) + one.report.mid(1);
                if (next.size() >= size)
                    whole = next;
            }
            return whole;
        }

        void light_only(int key) { light_keys({{key, Qt::red}}); }

        void light_keys(const QMap<int, QColor> &colors)
        {
            change_light([&colors](light_setting &light) {
                light.effect = page_effect::custom;
                light.groups[0].gradient.brightness = 0;
                for (const auto &[key, color] : colors.toStdMap()) {
                    key_gradient_t &gradient = light.make_group({key}).gradient;
                    gradient.effect = key_group::fully_lit;
                    gradient.brightness = 255;
                    set_stops(gradient, solid_stops(color));
                }
            });
        }

        void tap_with_fn(int key)
        {
            twin->press_key(key_id::fn, true);
            tap(key);
            twin->press_key(key_id::fn, false);
        }
    };

    static constexpr int insert = 37;

    static macro_record_t macro_named(const char *name, int type)
    {
        macro_record_t macro;
        macro.set_name(name);
        macro.type = decltype(macro.type)(type);
        macro.loop_count = 3;
        return macro;
    }

private slots:
    void initTestCase()
    {
        global_func_c::init();
        simulated_system::instance();
    }

    void settings_arrive_and_stay_data()
    {
        QTest::addColumn<QByteArray>("selectors"); // of a profile
        QTest::addColumn<QByteArray>("always"); // what every apply writes
        QTest::addColumn<int>("word_at"); // of Q's second function
        QTest::addColumn<QByteArray>("frame_head");
        QTest::addColumn<int>("escape_at"); // in the frame
        QTest::newRow("kaldor2_max") << QByteArray("a0a1a2a3a4a5b0b2") << QByteArray(" 16").repeated(5) << 44
                                     << QByteArray("a1013702") << 10;
        QTest::newRow("kaldor2_mini")
            << QByteArray("a0a1a2a3a5b0b2b3") << QByteArray() << 44 << QByteArray("a1015901") << 4;
        QTest::newRow("kaldor2_mk") << QByteArray("a0a1a2a3a4a5b0") << QByteArray() << 23
                                    << QByteArray("a1018a01") << 10;
    }

    void settings_arrive_and_stay()
    {
        QFETCH(QByteArray, selectors);
        QFETCH(QByteArray, always);
        QFETCH(int, word_at);
        QFETCH(QByteArray, frame_head);
        QFETCH(int, escape_at);
        keyboard one(QTest::currentDataTag());
        kaldor2_keyboard &twin = *one.twin;
        QVERIFY(one.is_served());
        QByteArray asked;
        for (const QByteArray &request : twin.written(4))
            asked += request[2];
        QCOMPARE(asked.toHex(), selectors.repeated(5) + "c1");
        QVERIFY(one.apply());
        QCOMPARE(one.written_by_apply(), always.trimmed());

        const key_entry &flipped = one.second(key::q),
                        &with_fn = one.second(one.keys().table().find(key::f1) ? 6 : 27);
        one.keys().set_macro(0, flipped, "Games", macro_named("Jump", 0));
        one.keys().set_function(0, with_fn, {0x0304});
        one.light_only(key::esc);
        QCOMPARE(one.written_by_apply(), "08 0a 0c 11" + always);
        QCOMPARE(twin.record(12).mid(word_at + 2, 2).toHex(), "0207"); // a counted macro
        QCOMPARE(twin.written(8).last().mid(3, 3).toHex(), "001a01");
        QCOMPARE(one.written_by_apply(), always.trimmed());

        QVERIFY(one.lights_only({key::esc}));
        const QByteArray length = QByteArray::fromHex(frame_head).mid(2);
        QByteArray frame;
        QVERIFY(one.soon(
            [&] { return !(frame = one.last_frame(quint8(length[0]) | length[1] << 8)).isEmpty(); }));
        QCOMPARE(frame.left(4).toHex(), frame_head);
        QCOMPARE(frame.mid(escape_at, 3).toHex(), "ff0000");
        QCOMPARE(frame.mid(320, 4).toHex(), "a1060000");

        QVERIFY(one.replug());
        QCOMPARE(one.keys().macro_name(0, flipped), "Jump");
        twin.tell({0x0C, 2, 0xFF}); // the lowest brightness
        QVERIFY(one.soon([&] { return twin.lit_keys().value(key::esc) == QColor(13, 0, 0); }));
        QVERIFY(one.monitor.end());
        QCOMPARE(twin.feature(14).toHex(), "0e05000000");
    }

    void a_macro_key_has_a_macro_in_each_layer()
    {
        keyboard one("kaldor2_mk");
        QVERIFY(one.is_served());
        one.keys().set_macro(0, one.first(insert), "Games", macro_named("Alone", 0));
        one.keys().set_macro(0, one.second(insert), "Games", macro_named("Held", 1));
        QCOMPARE(one.written_by_apply(), "08 08 0b");
        QCOMPARE(one.twin->record(8, 0, 64, 3).mid(46, 5), "Alone");
        QCOMPARE(one.twin->record(8, 0, 64, 2).mid(80, 2).toHex(), "0000");
        QCOMPARE(one.twin->record(11).mid(3 + 4 * 6 + 2, 2).toHex(), "0107");
        QVERIFY(one.replug());
        QCOMPARE(one.keys().macro_name(0, one.first(insert)), "Alone");
        QCOMPARE(one.keys().macro_name(0, one.second(insert)), "Held");
        QCOMPARE(one.written_by_apply(), "");
    }

    void what_a_refusing_keyboard_missed_comes_with_the_next_apply()
    {
        keyboard one("kaldor2_mk");
        QVERIFY(one.is_served());
        QVERIFY(one.apply());
        one.keys().set_function(0, one.first(key::f1), {function_code::program});
        one.twin->set_mood(device_mood::refusing);
        one.apply();
        one.twin->set_mood(device_mood::well);
        QCOMPARE(one.written_by_apply(), "0a");
        QCOMPARE(one.twin->record(10).mid(5, 2).toHex(), "010b");
    }

    void the_light_comes_back_after_a_silent_keyboard_was_pulled()
    {
        keyboard one("kaldor2_max");
        QVERIFY(one.is_served());
        one.light_only(key::w);
        QVERIFY(one.apply() && one.lights_only({key::w}));
        one.twin->set_mood(device_mood::silent);
        one.gui.send(one.type, CSC_APPLY_SETTINGS, one.state->write_answer());
        one.twin->unplug();
        QVERIFY(one.soon([&] { return !one.gui.connected.contains(one.type); }));

        one.twin->set_mood(device_mood::well);
        one.twin->clear_log();
        QVERIFY(one.is_served_again([&] { one.twin->plug(); }));
        constexpr int first_profile_at = 375 + 64; // the smart LED of F1
        QVERIFY(one.soon([&] { return one.last_frame(567).mid(first_profile_at, 3).toHex() == "2319ff"; }));
        QVERIFY(one.lights_only({key::w}));
    }

    void smart_keys_light_data()
    {
        QTest::addColumn<int>("key");
        QTest::addColumn<int>("slot");
        QTest::addColumn<int>("report"); // while the keyboard runs the effect
        QTest::addColumn<int>("slots_at");
        QTest::addColumn<int>("active");
        QTest::newRow("kaldor2_max") << 16 << 29 << 20 << 4 << 1;
        QTest::newRow("kaldor2_mini") << 31 << 25 << 19 << 3 << 160 + 25;
    }

    void smart_keys_light()
    {
        QFETCH(int, key);
        QFETCH(int, slot);
        QFETCH(int, report);
        QFETCH(int, slots_at);
        QFETCH(int, active);
        keyboard one(QTest::currentDataTag());
        kaldor2_keyboard &twin = *one.twin;
        const quint16 second_profile = function_code::smart_key | 2;
        QVERIFY(one.is_served());
        QVERIFY(!one.keys().table().takes(key, key_layer::primary, second_profile));
        QVERIFY(one.keys().table().takes(key, key_layer::second, second_profile));
        for (const int profile : {0, 1})
            one.keys().set_function(profile, one.second(key), {second_profile});
        one.light_only(key);
        product_light &light = *one.state->ability<product_light>();
        light.set(1, light.get(0));
        QVERIFY(one.apply());
        QVERIFY(one.soon([&] { return twin.smart_light(key) == Qt::red; })); // it follows its key

        one.tap_with_fn(key);
        const auto is_in_own_color = [&] {
            const QColor color = twin.smart_light(key);
            return color.isValid() && color != Qt::red && color != Qt::black;
        };
        QVERIFY(one.soon(is_in_own_color));
        const QColor color = twin.smart_light(key);
        QCOMPARE(twin.lit_keys().value(key), QColor(Qt::red));

        one.state->m_profile.current = 1;
        light_setting own = light.get(1);
        own.effect = page_effect::fully_lit;
        light.set(1, own);
        QVERIFY(one.apply());
        QVERIFY(one.soon([&] { return twin.smart_light(key) == color; }));
        QCOMPARE(quint8(twin.written(quint8(report)).last().at(slots_at + 4 * slot)), active);

        // The keyboard keeps the colour of the second profile.
        const QByteArray kept = report == 20 ? twin.record(22).mid(27, 3) : twin.record(22, 1).mid(20, 3);
        QCOMPARE("#" + kept.toHex(), color.name());
    }

    void the_second_led_of_each_key_follows_the_first_data()
    {
        QTest::addColumn<int>("unused");
        QTest::newRow("kaldor2_max") << 0;
        QTest::newRow("kaldor2_mini") << 0;
    }

    void the_second_led_of_each_key_follows_the_first()
    {
        keyboard one(QTest::currentDataTag());
        QVERIFY(one.is_served());
        for (const key_row &row : one.keys().table().keys) // an active smart function has its own colour
            if (row.second)
                one.keys().set_function(0, *row.second, {function_code::none});
        QMap<int, QColor> colors;
        for (const int key : one.twin->smart_keys())
            if (key > 0)
                colors[key] = QColor(255, 8 * colors.size(), 0);
        one.light_keys(colors);
        QVERIFY(one.apply() && one.lights_only(colors.keys()));
        const auto second_leds = [&] {
            QMap<int, QColor> shown;
            for (const int key : colors.keys())
                shown[key] = one.twin->smart_light(key);
            return shown;
        };
        QVERIFY(one.soon([&] { return second_leds() == one.twin->lit_keys(); }));
    }

    void a_smart_key_breathes_while_the_effect_rests()
    {
        constexpr int mute_key = 8;
        keyboard one("kaldor2_max");
        QVERIFY(one.is_served());
        one.light_only(key::q);
        QVERIFY(one.apply() && one.lights_only({key::q}));
        audio_control desktop;
        QVERIFY(one.soon([&] { return desktop.has_device(audio_end::speaker); }));
        for (const bool is_muted : {true, false}) {
            desktop.set_muted(audio_end::speaker, is_muted);
            QSet<int> reds;
            QVERIFY(one.soon([&] {
                const int red = one.twin->smart_light(mute_key).red();
                return is_muted ? (reds << red).size() > 3 : red == 0;
            }));
        }
    }

    void the_max_records_macros()
    {
        keyboard one("kaldor2_max");
        QVERIFY(one.is_served());
        one.twin->record_macro(insert, 2, "\x04");
        one.twin->tell({0x04, 64, 1, 3}); // no layer of a macro key
        QVERIFY(one.soon([&] { return one.twin->written(4).last().toHex() == "04004002"; }));
        one.twin->record_macro(insert, 3, "\x05");
        QVERIFY(
            one.soon([&] { return one.twin->record(8, 0, 64, 3).mid(46).startsWith("Live Record [1]"); }));
        QCOMPARE(one.twin->record(8, 0, 64, 3).mid(82, 4).toHex(), "14059405");
        QVERIFY(one.replug());
        QVERIFY(one.keys().macro_name(0, one.second(insert)).startsWith("Live Record"));
    }

    void stored_key_lists_that_lack_keys_are_dropped()
    {
        keyboard one("kaldor2_mk");
        QVERIFY(one.is_served());
        one.light_only(key::esc);
        QVERIFY(one.apply() && one.replug());
        const auto zones = [&] { return one.state->ability<product_light>()->get(0).groups.size(); };
        QCOMPARE(zones(), 2);

        // An apply takes any list; the next start does not.
        QMap<QByteArray, QByteArray> parts = one.state->fields().write_parts(0);
        QMap<int, QVector<kaldor_led_setting_t>> lists;
        QVERIFY(read_all(parts["key_colors"], lists));
        lists[0].resize(122);
        one.state->fields().read_parts(0, {{"key_colors", write_all(lists)}});
        QCOMPARE(zones(), 2);
        QVERIFY(one.apply() && one.replug());
        QCOMPARE(zones(), 1);
    }

    void an_effect_chosen_on_the_keyboard_finds_the_users_theme()
    {
        keyboard one("kaldor2_mk");
        QVERIFY(one.is_served());
        QByteArray answer = one.state->write_answer();
        const int light_at = answer.indexOf(QByteArray::fromHex("117901000906"));
        answer[light_at + 4] = 1;
        answer[light_at + 7] = 4;
        QVERIFY(one.gui.apply(one.type, answer));
        one.twin->tell({0xCE, 7, 9}); // only effect 1 has a theme
        one.twin->tell({0xCE, 5, 0}); // none
        one.twin->tell({0xCE, 1, 11});
        one.twin->tell({0xCE, 10, 0});
        const auto is_known = [&] {
            return one.is_served_again([&] { one.gui.send(one.type, CSC_GET_ALL_DATA, "all"); })
                && one.state->write_answer().mid(light_at + 4, 4).toHex() == "0a064504";
        };
        QVERIFY(one.soon(is_known));
    }
};

QTEST_MAIN(kaldor2_keyboards_test)
#include "kaldor2_keyboards_test.moc"
