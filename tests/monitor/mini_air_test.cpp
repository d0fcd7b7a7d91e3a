#include "persistence/product_notes.h"
#include "products/keyboards/mini_air_model.h"
#include "simulated/devices/mini_air_keyboard.h"
#include "simulated/system.h"
#include "tests/monitor/set_keyboard.h"

using namespace product;

namespace
{
constexpr char cable[] = "kaldor2_mini_air", receiver[] = "kaldor2_mini_air_dongle";
constexpr int speed = 8;
enum { tab = 45, page_down = 61, z = 88, up = 100, space = 111, fn = 116, right_arrow = 121 };

struct keyboard : set_keyboard<mini_air_keyboard> {
    explicit keyboard(const char *name, const std::function<void(mini_air_keyboard &)> &prepare = {})
        : set_keyboard(name, speed)
    {
        if (prepare)
            prepare(*twin);
    }

    // Up to their length. One that is repeated because its answer came late counts once.
    QByteArrayList requests() const
    {
        static const QByteArrayList polls = {"07034001", "07034201", "07038000"};
        QByteArrayList all;
        for (const QByteArray &report : twin->written(7))
            if (const QByteArray hex = report.left(1 + report[1]).toHex();
                !polls.contains(hex) && (all.isEmpty() || all.last() != hex))
                all.append(hex);
        return all;
    }

    bool has_heard(const char *hex) const
    {
        return soon([&] { return requests().contains(QByteArray::fromHex(hex).toHex()); });
    }

    bool is_told(int level, bool is_linked)
    {
        return soon([&] {
            const QByteArray news = last_news(MSC_WIRELESS_STATUS);
            return news.size() == 3 && news[0] == char(level) && news[2] == char(is_linked);
        });
    }

    bool has_failed() const
    {
        return std::ranges::count(gui.news, quint32(MSC_HARDWARE_NOTICE), &gui_client::message::command) > 0;
    }

    bool is_lit()
    {
        return is_served() && soon([this] { return twin->shows_frames(); });
    }

    bool is_asked_for() // as the window does with every product in the list
    {
        return soon([this] { return gui.connected.contains(type); })
            && is_served_again([this] { gui.send(type, CSC_GET_ALL_DATA, {}); });
    }

    int get(const char *value) const { return state->find_value(value)->get(0); }
    const key_row &row(int id) { return *keys().table().find(id); }

    void tap_with(int held, int id)
    {
        twin->press_key(held, true);
        tap(id);
        twin->press_key(held, false);
    }
};

QByteArrayList hex_list(std::initializer_list<const char *> requests)
{
    QByteArrayList all;
    for (const char *request : requests)
        all.append(QByteArray::fromHex(request).toHex());
    return all;
}

macro_record_t make_macro(int actions)
{
    macro_record_t macro;
    macro.set_name("Jump");
    macro.loop_count = 2;
    for (int action = 0; action < actions; ++action) {
        macro_key_info_t key;
        key.key_map = 5;
        key.key_action = action % 2 ? key.release : key.press;
        key.delay = action == 0 ? 300 : 0;
        macro.keys.append(key);
    }
    return macro;
}
} // namespace

// From a setting, through the real monitor, to the wireless keyboard.
class mini_air_test : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase()
    {
        global_func_c::init();
        simulated_system::instance();
    }

    void init()
    {
        for (const char *file : {"", ".unfinished"})
            QFile::remove(global_func_c::get_product_setting_name(kaldor2_mini_air) + file);
    }

    void settings_arrive_and_stay_data()
    {
        QTest::addColumn<int>("unused");
        QTest::newRow(cable) << 0;
        QTest::newRow(receiver) << 0;
    }

    void settings_arrive_and_stay()
    {
        keyboard one(QTest::currentDataTag());
        QVERIFY(one.is_lit());
        const QByteArrayList start = one.requests();
        QCOMPARE(start.mid(start.indexOf("0704510101"), 7),
            hex_list({"07 04 51 01 01", "07 03 53 81", "07 03 24 03", "07 03 33 01", "07 03 33 02",
                "07 04 88 00 01", "07 09 33 03 01 09 06 000000"}));
        QCOMPARE(one.get("battery") & 0xFF, 80);

        one.state->m_profile.count = 2;
        one.set("proximity_level", 1);
        one.set("sleep_after", 120);
        one.set("hibernate_on", 0);
        for (const int id : {int(space), int(key::esc), int(up)})
            one.keys().set_usage(0, one.row(id), 4);
        one.keys().set_function(1, *one.row(key::one).primary, {0x030E});
        one.keys().set_function(0, *one.row(z).second, {function_code::hotkey, 2 | 4, 7});
        one.keys().set_function(2, *one.row(z).second, {0x0304}); // of a profile that is not in use
        one.keys().set_function(1, *one.row(space).second, {0x0202});
        one.keys().set_macro(0, *one.row(space).second, "Games", make_macro(10));
        one.change_light([](light_setting &light) {
            light.effect = page_effect::color_wave;
            light.brightness = 35;
            light.speed = 11;
        });
        one.twin->clear_log();
        QVERIFY(one.apply() && one.has_heard("07 09 33 03 01 0A 00 000000"));
        const QByteArray press = "010005d00002", release = "810005d00002";
        QCOMPARE(one.requests(),
            hex_list({"07 08 5A 01 01 02 F3 F4 F5", "07 04 74 01 05", "07 04 54 01 18", "07 04 54 04 00",
                "07 07 15 01 01 24 00 04", "07 07 15 01 01 20 00 04", "07 07 15 01 01 00 00 04",
                "07 07 15 06 01 1A 30 07", "07 07 15 01 02 29 10 17",
                "07 12 18 06 02 24 10 01 01 00000000000000000000", "07 09 21 01 01 24 14 00 02 01",
                QByteArray("07 34 21 01 00 010005d0012c" + release + (press + release).repeated(3)),
                QByteArray("07 10 21 01 01" + press + release), "07 05 33 06 01 23",
                "07 09 33 03 01 0A 00 000000"}));

        one.twin->press("Game mode", true);
        one.tap_with(key::caps_lock, space);
        QVERIFY(one.soon([&] { return one.twin->typed().sent().count("-05") == 10; }));

        QVERIFY(one.replug());
        QCOMPARE(one.get("sleep_after"), 120);
        QCOMPARE(one.keys().macro_name(0, *one.row(space).second), "Jump");
        one.state->m_profile.count = 3;
        QVERIFY(one.apply() && one.has_heard("07 07 15 06 03 1A 00 B3"));
        QVERIFY(!one.has_failed());
    }

    void words_that_no_key_has_hold_nothing_up() // as a profile from elsewhere may have them
    {
        keyboard one(cable);
        QVERIFY(one.is_served());
        QMap<QByteArray, QByteArray> parts = one.state->fields().write_parts(0);
        for (const int wire : {6, 7, 9})
            parts["key_map"][4 + mini_air::first_word_at + wire] = 5;
        one.state->fields().read_parts(0, parts);
        one.keys().set_usage(0, one.row(space), 4);
        QVERIFY(one.apply() && one.has_heard("07 07 15 01 01 FF 00 05"));
        QVERIFY(one.has_heard("07 07 15 01 01 24 00 04") && !one.has_failed());
    }

    void one_key_is_lit_data()
    {
        QTest::addColumn<int>("region");
        QTest::addColumn<int>("id");
        QTest::addColumn<int>("led");
        QTest::newRow("ANSI") << 0 << 58 << 28;
        QTest::newRow("ISO") << 1 << 87 << 46;
        QTest::newRow("JIS") << 4 << int(fn) << 69;
        QTest::newRow("JIS, right of the space bar") << 4 << 115 << 68;
        QTest::newRow("JIS, left of the right Shift key") << 4 << 98 << 63;
    }

    void one_key_is_lit()
    {
        QFETCH(int, region);
        QFETCH(int, id);
        QFETCH(int, led);
        keyboard one(cable, [=](mini_air_keyboard &twin) { twin.set_region(region); });
        QVERIFY(one.is_served());
        one.change_light([=](light_setting &light) {
            light.effect = page_effect::custom;
            light.groups[0].gradient.brightness = 0;
            key_gradient_t &gradient = light.make_group({id}).gradient;
            gradient.brightness = 255;
            set_stops(gradient, solid_stops(Qt::green));
        });
        QVERIFY(one.apply() && one.lights_only({id}));

        one.change_light([=](light_setting &light) {
            light.effect = page_effect::fully_lit;
            for (const int key : light.colors.keys())
                light.colors[key] = key == id ? Qt::white : Qt::black;
        });
        QVERIFY(one.apply() && one.has_heard("07 04 34 02 01"));
        QCOMPARE(
            one.twin->held().lights[0].colors[0], QByteArray(225, 0).replace(3 * led, 3, "\xFF\x59\x3F"));
        QVERIFY(one.lights_only({id}));
    }

    void an_effect_has_the_colors_of_the_keys()
    {
        keyboard one(cable);
        QVERIFY(one.is_served());
        one.change_light([](light_setting &light) {
            light.effect = page_effect::snake;
            light.brightness = mini_air::highest_level;
            for (QColor &color : light.colors)
                color = Qt::yellow;
        });
        QVERIFY(one.apply());
        QVERIFY(one.soon([&] {
            const QMap<int, QColor> lit = one.twin->lit_keys();
            return lit.values().contains(Qt::yellow)
                && std::ranges::all_of(lit, [](QColor color) { return !color.blue(); });
        }));
    }

    void keys_with_fn_change_light_and_profile()
    {
        keyboard one(receiver);
        QVERIFY(one.is_served());
        one.change_light([](light_setting &light) { light.effect = page_effect::off; });
        QVERIFY(one.apply() && one.has_heard("07 09 33 03 01 00 06 000000"));

        one.tap_with(fn, right_arrow);
        QVERIFY(one.soon([&] { return one.last_news(MSC_GET_BACK_EFFECT).mid(8, 1) == "\1"; }));
        one.tap_with(fn, up);
        QVERIFY(one.soon([&] { return one.twin->lit_keys().value(key::w) == QColor(Qt::red); }));
        QVERIFY(one.soon([&] { return one.twin->strip_led(1) == QColor(Qt::red); }));
        QVERIFY(one.soon([&] { return !one.last_news(MSC_GET_BACK_COLOR).isEmpty(); }));
        const auto known = make_product_state(one.type);
        known->read(one.state->write());
        one.change_light([](light_setting &light) { light.colors[key::w] = Qt::blue; }); // not applied yet
        one.state->take_news(MSC_GET_BACK_COLOR, one.last_news(MSC_GET_BACK_COLOR), *known);
        QCOMPARE(one.state->ability<product_light>()->get(0).colors[key::w], QColor(Qt::red));
        QVERIFY(one.soon([&] { return one.twin->strip_led(13) != QColor(Qt::red); })); // the profile's colour
        one.tap_with(fn, page_down);
        QVERIFY(one.soon([&] { return one.last_news(MSC_GET_BACK_LIGHT).mid(10, 1).toHex() == "37"; }));

        one.tap_with(fn, tab);
        QVERIFY(one.has_heard("07 09 33 03 02 09 06 000000"));
        QVERIFY(one.monitor.end());
        QCOMPARE(one.requests().mid(one.requests().size() - 2),
            hex_list({"07 04 88 00 00", "07 09 33 03 02 09 07 000000"}));
    }

    void the_computer_acts_for_the_layer_in_use()
    {
        const QTemporaryDir folder;
        const QString noted = folder.filePath("noted");
        keyboard one(cable);
        QVERIFY(one.is_served());
        const auto assign = [&](const key_entry &entry, const QByteArray &word) {
            const QString program = folder.filePath(word);
            QVERIFY(save_file(program, "#!/bin/sh\necho " + word + " >> '" + noted.toUtf8() + "'\n"));
            QFile::setPermissions(program, QFile::ReadOwner | QFile::ExeOwner);
            one.keys().set_function(0, entry, {function_code::program});
            one.keys().launches(0, entry)[entry.slot] = program;
        };
        const auto has_started = [&](const QByteArray &words) {
            return one.soon([&] {
                QFile file(noted);
                return file.open(QFile::ReadOnly) && file.readAll().simplified() == words;
            });
        };
        assign(*one.row(z).primary, "game");
        assign(*one.row(z).second, "fn");
        assign(*one.row(space).second, "flipped");
        QVERIFY(one.apply());

        one.tap(z); // outside the game mode these two only type
        one.tap_with(key::caps_lock, space);
        one.tap_with(fn, z);
        QVERIFY(has_started("fn"));
        one.twin->press("Game mode", true);
        one.tap(space);
        one.tap(z);
        QVERIFY(has_started("fn game"));
        one.tap_with(key::caps_lock, space);
        QVERIFY(has_started("fn game flipped"));
        one.twin->send(QByteArray::fromHex("03 08 F1 01 00 02 00 00")); // as the wired ones tell of FN and Z
        QVERIFY(has_started("fn game flipped fn"));
    }

    void a_keyboard_out_of_reach_gets_its_settings_when_it_is_back()
    {
        keyboard one(receiver, [](mini_air_keyboard &twin) { twin.set_control("In range", false); });
        QVERIFY(one.is_asked_for() && one.is_told(0, false));
        QVERIFY(one.is_served_again([&] { one.twin->set_control("In range", true); }) && one.is_lit());

        one.twin->set_control("Battery", 33);
        QVERIFY(one.is_told(33, true));
        one.twin->set_control("Awake", false);
        one.set("hibernate_after", 30); // the page still has the old battery level
        QVERIFY(one.apply() && one.has_failed());
        QVERIFY(one.is_asked_for());
        QCOMPARE(one.get("battery") & 0xFF, 33);

        QVERIFY(one.is_told(33, false));
        one.twin->set_control("Awake", true);
        QVERIFY(one.soon([&] { return one.twin->held().power[mini_air_unit::sleep_time] == 30; }));
        QVERIFY(one.is_lit());
    }

    void a_keyboard_that_speaks_is_there_though_it_misses_a_question()
    {
        std::atomic<bool> misses_question = false;
        const QByteArray question = QByteArray::fromHex("07 03 40 01"); // for its battery level
        keyboard one(receiver, [&](mini_air_keyboard &twin) {
            twin.unplug();
            twin.set_noise([&](QByteArray &answer) {
                // In place of an answer it tells its level by itself.
                if (misses_question && answer.mid(2, 2) == question.right(2))
                    answer = QByteArray::fromHex("09 0A 88 05 21 00 00 01").leftJustified(answer.size(), 0);
            });
            twin.plug();
        });
        QVERIFY(one.is_lit());
        one.twin->clear_log();
        misses_question = true;
        QVERIFY(one.soon([&] {
            constexpr int tries = 5;
            return std::ranges::count(one.twin->written(7), question.leftJustified(64, 0)) >= tries;
        }));
        QVERIFY(one.apply()); // its turn comes after the question
        QCOMPARE(one.last_news(MSC_WIRELESS_STATUS).toHex(), QByteArray("215a01"));

        one.twin->set_control("Awake", false);
        QVERIFY(one.is_told(33, false));
    }

    void an_apply_that_the_cable_cuts_is_finished_through_the_receiver()
    {
        keyboard one(cable);
        const auto dongle = make_simulated<mini_air_keyboard>(receiver);
        dongle->plug();
        QVERIFY(one.is_served());
        for (int id = 46; id <= 57; ++id)
            one.keys().set_usage(0, one.row(id), 4);
        one.gui.send(one.type, CSC_APPLY_SETTINGS, one.state->write_answer());
        QVERIFY(one.soon([&] { return !one.twin->held().keys.empty(); }));
        one.twin->unplug();
        QVERIFY(one.gui.wait_for_product(kaldor2_mini_air_dongle));
        QVERIFY(one.soon([&] { return dongle->held().keys.size() == 12; }));
    }

    void a_reset_ends_however_it_goes()
    {
        keyboard one(cable);
        QVERIFY(one.is_served());
        const auto reset = [&] {
            const int unlocks = one.gui.unlocks;
            one.gui.send(one.type, CSC_DRIVERRESET, {});
            return one.soon([&] { return one.gui.unlocks > unlocks; }) && one.is_asked_for();
        };
        one.set("sleep_after", 60);
        one.state->m_profile.current = 3;
        QVERIFY(one.apply());

        one.twin->set_mood(device_mood::failed);
        QVERIFY(reset() && one.has_failed());
        QCOMPARE(one.get("sleep_after"), 60);

        one.twin->set_mood(device_mood::well);
        one.twin->clear_log();
        QVERIFY(reset() && one.has_heard("07 08 50 00 52 65 73 65 74"));
        const QByteArrayList after = one.requests();
        QCOMPARE(after.mid(after.indexOf("0704540103"), 6),
            hex_list({"07 04 54 01 03", "07 04 51 01 01", "07 08 5A 01 01 02 03 04 05", "07 03 33 01",
                "07 03 33 02", "07 04 88 00 01"}));
        QCOMPARE(one.get("sleep_after"), 15);
        QVERIFY(one.is_lit());

        // As after new firmware.
        one.set("sleep_after", 60);
        QVERIFY(one.apply() && one.monitor.end());
        product_notes(kaldor2_mini_air).set(notes::auto_reset, true);
        running_monitor next(speed);
        gui_client gui;
        QVERIFY(gui.wait_for_product(one.type) && one.state->read(gui.states[one.type]));
        QCOMPARE(one.get("sleep_after"), 15);
        QCOMPARE(one.twin->held().power[mini_air_unit::lights_off_time], 3);
    }

    void pairing_brings_a_strange_keyboard()
    {
        keyboard one(receiver, [](mini_air_keyboard &twin) { twin.set_control("Paired", false); });
        QVERIFY(one.is_asked_for() && one.is_told(0, false));
        one.gui.send(one.type, CSC_BLUETOOTH_PAIR, {});
        QVERIFY(one.has_heard("07 04 53 02 01") && one.is_told(80, true) && one.is_lit());
    }

    void a_keyboard_that_does_not_answer_is_paired_once()
    {
        keyboard one(receiver, [](mini_air_keyboard &twin) { twin.set_control("In range", false); });
        QVERIFY(one.is_asked_for() && one.is_told(0, false));
        one.gui.send(one.type, CSC_BLUETOOTH_PAIR, {});
        QVERIFY(one.soon([&] { return !one.gui.connected.contains(one.type); }));
        QVERIFY(one.is_asked_for());
        QCOMPARE(one.requests().count("0704530201"), 1);
    }

    void an_outdated_keyboard_is_not_served_through_its_receiver()
    {
        keyboard one(
            receiver, [](mini_air_keyboard &twin) { static_cast<mini_air_unit &>(twin.unit()).version = 1; });
        QVERIFY(one.has_heard("07 03 52 81"));
        QVERIFY(one.is_asked_for() && one.apply());
        QVERIFY(!one.gui.ready.contains(one.type) && !one.requests().contains("0704510101"));
    }
};

QTEST_MAIN(mini_air_test)
#include "mini_air_test.moc"
