#include "contracts/preset_effects.h"
#include "persistence/settings.h"
#include "simulated/system.h"
#include "tests/monitor/set_keyboard.h"

#include <cmath>

// From a setting, through the real monitor and its effects, to the LEDs of the older keyboards.
class keyboard_lights_test : public QObject
{
    Q_OBJECT

    static void make_group(light_setting &light, const QVector<int> &keys, const QColor &color)
    {
        key_gradient_t &gradient = light.make_group(keys).gradient;
        gradient.effect = key_group::fully_lit;
        set_stops(gradient, solid_stops(color));
    }

    static void light_only(preset_light &light, int lit) // in the custom mode
    {
        light.is_custom.set(0, 1);
        for (int id = 1; id < 280; ++id)
            if (key_chain *chain = light.chain(0, id))
                chain->first().lit = chain == light.chain(0, lit);
    }

private slots:
    void initTestCase()
    {
        global_func_c::init();
        simulated_system::instance();
    }

    void one_key_is_lit_and_no_other_data()
    {
        QTest::addColumn<int>("id");
        QTest::addColumn<int>("at"); // in the frame
        QTest::addColumn<int>("byte");
        QTest::newRow("fenk") << int(key::w) << 2 + 49 / 8 << (1 << 49 % 8);
        QTest::newRow("fenk_ansi") << 58 << 2 + 56 / 8 << 1;
        QTest::newRow("lidu_mechanical") << int(key::w) << 17 + 11 << 255;
        QTest::newRow("marqen") << 272 << 2 + 3 * 3 + 2 << 200;
        QTest::newRow("kaldor") << 3 << 9 << 255;
        QTest::newRow("kaldor_orva_ansi") << 2 << 15 << 255;
        QTest::newRow("kaldor_100_orva") << 123 << 396 << 255;
        QTest::newRow("kaldor_tkl") << 121 << 291 - 24 << 255; // the last LED
    }

    void one_key_is_lit_and_no_other()
    {
        QFETCH(int, id);
        QFETCH(int, at);
        QFETCH(int, byte);
        set_keyboard keyboard(QTest::currentDataTag(), 50);
        QVERIFY(keyboard.is_served());
        if (auto *presets = keyboard.state->ability<preset_light>())
            light_only(*presets, id);
        else
            keyboard.change_light([id](light_setting &light) {
                light.effect = page_effect::custom;
                light.groups.clear();
                make_group(light, {id}, Qt::white);
                for (const int other : light.colors.keys())
                    if (other != id)
                        light.groups[1].keys.append(other);
                light.groups[1].gradient = light.groups[0].gradient;
                light.groups[1].gradient.brightness = 0;
            });
        QVERIFY(keyboard.apply());
        QVERIFY(keyboard.lights_only({id}));
        QCOMPARE(int(quint8(keyboard.twin->frame()[at])), byte);

        QVERIFY(keyboard.monitor.end());
        QVERIFY(keyboard.twin->frame().isEmpty()); // it lights itself again
    }

    void a_file_of_the_lidu_says_which_keys_it_has()
    {
        const QTemporaryDir place; // the suite again; its programs look for files beside themselves
        const QString program = "/Vexlor_Plexa_Monitor";
        QProcess::execute("cp", {"-as", SUITE_FOLDER "/.", place.path()});
        QVERIFY(QFile::remove(place.path() + program));
        QVERIFY(QFile::copy(SUITE_FOLDER + program, place.path() + program));

        const QString folder = place.filePath("data/LIDU_MECHANICAL/graphics/keyboard_layout/base/");
        QFile file(folder + "kb_matrix.xml");
        QVERIFY(QDir().mkpath(folder) && file.open(QFile::WriteOnly));
        file.write("<LAYOUT>");
        for (int region = 0; region < 7; ++region)
            file.write(QString("<REGION value='%1' key_count='2'><KEY index='10'/><KEY index='11'/></REGION>")
                           .arg(region)
                           .toUtf8());
        file.write("</LAYOUT>");
        file.close();

        set_keyboard keyboard("lidu_mechanical", 50);
        QVERIFY(keyboard.is_served());
        keyboard.presets().is_custom.set(0, 1);
        QVERIFY(keyboard.apply());
        QVERIFY(keyboard.soon([&] { return keyboard.twin->lit_keys().size() > 50; }));
        QVERIFY(keyboard.monitor.end());
        const running_monitor next(50, {}, place.path());
        QVERIFY(keyboard.lights_only({key::q, key::w}));
    }

    void a_kaldor_runs_groups_and_answers_typing()
    {
        set_keyboard keyboard("kaldor_orva", 2);
        table_keyboard &twin = *keyboard.twin;
        QVERIFY(keyboard.is_served());
        QVERIFY(
            keyboard.soon([&] { return !twin.frame().isEmpty() && twin.lit_keys().size() > 50; })); // Orva

        keyboard.change_light([](light_setting &light) {
            light.effect = page_effect::custom;
            make_group(light, {key::q, key::w}, Qt::red);
            make_group(light, {key::a}, Qt::green);
        });
        QVERIFY(keyboard.apply());
        QVERIFY(keyboard.soon(
            [&] { return twin.lit_keys()[key::w] == Qt::red && twin.lit_keys()[key::a] == Qt::green; }));
        QVERIFY(keyboard.soon([&] { // a list of the colours alone, and one with their groups
            QVector<QMap<int, QVector<kaldor_led_setting_t>>> stored;
            read_setting(global_func_c::get_product_setting_name(keyboard.type), "LedSettings", stored);
            return stored.value(0).keys() == QList<int>{-1, 0};
        }));
        twin.tell(0x0C, 2); // the lowest brightness
        QVERIFY(keyboard.soon([&] { return twin.lit_keys()[key::q] == QColor(48, 0, 0); }));

        keyboard.change_light([](light_setting &light) { light.effect = page_effect::fade; });
        QVERIFY(keyboard.apply() && keyboard.lights_only({}));
        twin.press_key(key::l, true);
        QVERIFY(keyboard.lights_only({key::l}));
        twin.press_key(key::l, false);
        QVERIFY(keyboard.lights_only({}));

        // The first ring lies next to the key; every frame is in the log.
        twin.tell(0xCE, page_effect::ripple);
        QVERIFY(keyboard.soon([&] { return twin.written(0x13).size() == 4; }));
        QVERIFY(keyboard.soon([&] {
            if (twin.lit_keys().isEmpty()) // otherwise it hides among the later rings
                keyboard.tap(key::esc);
            return twin.lit_keys().contains(22) && twin.lit_keys().lastKey() <= key::l;
        }));
    }

    void the_knob_of_a_kaldor_dims_all_devices()
    {
        set_keyboard keyboard("kaldor_tkl");
        QVERIFY(keyboard.is_served());
        QTRY_COMPARE(keyboard.twin->feature(0x13).toHex(), "1308010000450000");
        keyboard.twin->press("Light -", true);
        QTRY_COMPARE(keyboard.twin->feature(0x13).toHex(), "1308010000320000"); // 190
        keyboard.twin->press("Light +", true);
        QTRY_COMPARE(keyboard.twin->feature(0x13).toHex(), "1308010000450000");
    }

    void the_dial_of_a_vambo_orva_colours_its_zones()
    {
        set_keyboard keyboard("vambo_orva", 50);
        QVERIFY(keyboard.is_served());
        keyboard.change_light([](light_setting &light) {
            light.effect = page_effect::custom;
            make_group(light, {2}, Qt::green);
        });
        QVERIFY(keyboard.apply());
        QTRY_COMPARE(keyboard.twin->frame().left(13).toHex(' '), "18 18 ff ff ff 00 00 00 ff 00 ff 00 00");
        for (int turn = 0; turn < 50; ++turn) {
            keyboard.twin->press("Colour", true);
            QTRY_COMPARE(keyboard.twin->frame().mid(4, 18), keyboard.twin->table(13).mid(15, 3).repeated(6));
        }
        keyboard.twin->tell(0xCF, 49);
        keyboard.twin->tell(0x0C, 10);
        QTRY_COMPARE(keyboard.twin->frame().mid(4, 18), QByteArray::fromHex("6E000A").repeated(6));
        QTRY_VERIFY(std::ranges::count(keyboard.gui.news, MSC_GET_BACK_COLOR, &gui_client::message::command));
    }

    void a_dimmed_vambo_orva_keeps_the_colours_that_are_not_applied_yet()
    {
        set_keyboard keyboard("vambo_orva", 50);
        QVERIFY(keyboard.is_served());
        const auto known = make_product_state(keyboard.type);
        known->read(keyboard.state->write());
        keyboard.change_light([](light_setting &light) {
            light.effect = page_effect::custom;
            make_group(light, {2}, Qt::green);
        });
        keyboard.twin->tell(0x0C, 10);
        QTRY_VERIFY(!keyboard.last_news(MSC_GET_BACK_LIGHT).isEmpty());
        keyboard.state->take_news(MSC_GET_BACK_LIGHT, keyboard.last_news(MSC_GET_BACK_LIGHT), *known);
        QVERIFY(keyboard.apply());
        QTRY_COMPARE(keyboard.twin->frame().mid(7, 3).toHex(), "006e00");

        // Its dial gives all zones one colour.
        known->read_answer(keyboard.state->write_answer());
        keyboard.change_light([](light_setting &light) { make_group(light, {2}, Qt::blue); });
        keyboard.twin->press("Colour", true);
        QTRY_VERIFY(!keyboard.last_news(MSC_GET_BACK_COLOR).isEmpty());
        keyboard.state->take_news(MSC_GET_BACK_COLOR, keyboard.last_news(MSC_GET_BACK_COLOR), *known);
        QCOMPARE(keyboard.state->write_answers(), known->write_answers());
    }

    void the_computer_plays_what_the_fenk_cannot()
    {
        set_keyboard keyboard("fenk", 50);
        QVERIFY(keyboard.is_served());
        using namespace preset_effect;
        for (const int effect :
            {fully_lit, equalizer, breathing, ripple, heartbeat, wave, blinking, heat_map, off, fade}) {
            keyboard.presets().effect.set(0, effect);
            QVERIFY(keyboard.apply());
            const bool is_played = QList<int>{equalizer, ripple, wave, heat_map, fade}.contains(effect);
            QTRY_COMPARE(!keyboard.twin->frame().isEmpty(), is_played);
        }
    }

    void typing_heats_the_keys_data()
    {
        QTest::addColumn<bool>("is_one_light");
        for (const char *name : {"fenk", "lidu_mechanical"})
            QTest::newRow(name) << false;
        for (const char *name : {"lidu_membrane", "marqen", "tavo_plus_force"})
            QTest::newRow(name) << true;
    }

    void typing_heats_the_keys()
    {
        QFETCH(bool, is_one_light);
        set_keyboard keyboard(QTest::currentDataTag(), 50);
        QVERIFY(keyboard.is_served());
        keyboard.presets().effect.set(0, preset_effect::heat_map);
        keyboard.presets().heat_rate.set(0, 20);
        if (const product_value &heats_all = keyboard.presets().heats_all_keys; heats_all.set)
            heats_all.set(0, is_one_light);
        QVERIFY(keyboard.apply());
        QVERIFY(keyboard.soon([&] { return !keyboard.twin->frame().isEmpty(); }));
        QMap<int, QColor> lit;
        QVERIFY(keyboard.soon([&] {
            for (int press = 0; press < 5; ++press)
                keyboard.tap(key::l);
            lit = keyboard.twin->lit_keys();
            return lit.value(key::l).red() > 200;
        }));
        QCOMPARE(lit.value(key::a).red() > 200, is_one_light);
    }

    void a_reaction_of_the_fenk_ends_on_time()
    {
        set_keyboard keyboard("fenk", 10);
        QVERIFY(keyboard.is_served());
        light_only(keyboard.presets(), key::esc);
        keyboard.presets().chain(0, key::w)->append({.trigger = key_trigger::for_a_time_by_any,
            .effect = key_effect_id::steady,
            .duration = 10,
            .red = 255});
        QVERIFY(keyboard.apply() && keyboard.lights_only({key::esc}));
        QElapsedTimer time;
        time.start();
        keyboard.tap(key::l);
        QVERIFY(keyboard.lights_only({key::esc, key::w}) && keyboard.lights_only({key::esc}));
        QVERIFY(time.elapsed() >= 990);
    }

    void a_fenk_shows_sound_and_volume()
    {
        QTemporaryDir folder;
        QVector<qint16> tone(60 * 44100);
        for (int at = 0; at < tone.size(); ++at)
            tone[at] = qint16(29000 * std::sin(M_PI * 3 * at / 1024));
        save_file(folder.filePath("tone"),
            QByteArray(reinterpret_cast<const char *>(tone.data()), 2 * tone.size()));

        set_keyboard keyboard("fenk", 10);
        QVERIFY(keyboard.is_served());
        keyboard.presets().effect.set(0, preset_effect::equalizer);
        keyboard.set(value::volume_light, 1);
        QVERIFY(keyboard.apply() && keyboard.lights_only({}));
        QProcess player;
        player.start("pacat",
            {"--rate=44100", "--channels=1", "--format=s16le", "--latency-msec=200",
                folder.filePath("tone")});
        const bool shows_its_band = keyboard.lights_only({21, 44, 66, 85, 105}); // the macro keys
        player.kill();
        player.waitForFinished();
        QVERIFY(shows_its_band && keyboard.lights_only({}));

        // Keys 13, 25, 26, 27 and 39.
        const QByteArray half_bar = QByteArray::fromHex("00 20 00 0E 80").leftJustified(15, 0);
        keyboard.presets().effect.set(0, preset_effect::fully_lit);
        QVERIFY(keyboard.apply());
        int volume = 0;
        QVERIFY(keyboard.soon([&] {
            QProcess::execute("pactl", {"set-sink-volume", "speakers", ++volume % 2 ? "55%" : "56%"});
            return std::ranges::any_of(keyboard.twin->written(0x18),
                [&](const QByteArray &frame) { return frame.mid(2, 15) == half_bar; });
        }));
        QVERIFY(keyboard.soon([&] { return keyboard.twin->frame().isEmpty(); }));
    }
};

QTEST_MAIN(keyboard_lights_test)
#include "keyboard_lights_test.moc"
