#include "persistence/product_notes.h"
#include "tests/monitor/served_command_mouse.h"

namespace
{
enum button { middle = 3, thumb_rear = 4, thumb_front = 5, top = 6 };

bool is_melo(const served_command_mouse &served)
{
    return served.type == product::melo_200 || served.type == product::melo_200_dongle;
}

// Shift and A go down and up, so many times, and then a click.
macro_record_t make_macro(int strokes, quint8 letter = 4)
{
    macro_record_t macro;
    macro.set_name(QString("Letter %1").arg(letter));
    macro.type = MT_EXECUTE_ON_PRESS;
    macro.loop_count = 2;
    for (int stroke = 0; stroke < strokes; ++stroke)
        macro.keys += {{0xE1, 1, 0, 0}, {letter, 1, 0, 300}, {letter, 2, 0, 2}, {0xE1, 2, 0, 2}};
    macro.keys += {{0xF1, 1, 0, 2}, {0xF1, 2, 0, 2}};
    return macro;
}

void change_everything(served_command_mouse &served)
{
    served.stages().set_x(0, 2, 1200);
    served.stages().set_on(0, 4, false);
    served.set(value::polling_rate, 1);
    served.set(value::lift_off, 1);
    served.set(value::angle_snapping, 1);
    served.set("standby_switch_1", 0);
    served.set("standby_time", is_melo(served) ? 600 : 10);
    served.set("energy_saving", 1);
    served.light(page_effect::breathing, QColor(200, 100, 50), 128);
    served.keys().set_function(0, served.entry(thumb_rear), {function_code::hotkey, 4, 6});
    served.keys().set_function(0, served.entry(thumb_rear, key_layer::second), {0x0310});
    served.keys().set_macro(0, served.entry(thumb_front), "Mine", make_macro(3));
}

using held_bytes = std::pair<const char *, const char *>;

const held_bytes melo_holds[] = {{"12 00 00 02", "0C 00 00 00"}, {"12 02 00", "01 01 01 01 00"},
    {"51 00 00", "03"}, {"14 01 00", "00 00 01 01"}, {"54 00", "01 00 01"}, {"74 00", "58 02"},
    {"55 02", "01"}, {"33 02 00", "64 32 19 64 32 19"}, {"33 05 00", "02 00 01 04 00 01"},
    {"15 00 00 03", "06 01 06 02 94 01"}, {"15 00 00 04", "09 04 01 0F 00 00"},
    {"21 00 04", "01 E1 00 F0 01 00 01 04 00 F0 2C 01 81 04 00 F0 02 00"},
    {"34 00", "80 80 C8 64 32 FF C8 64 32 FF 00 00 00 80 FF FF 00 00 FF E6 8C 00 FF"}};

const held_bytes ror_avo_holds[] = {
    {"50 01 00", "01 02 01 01 08 00 10 00 18 00 40 00 00 00 06 00 01 00 FF 01"},
    {"50 01 01", "02 64 64 32 06 C8 64 32 C8 64 32"},
    {"50 01 02", "40 40 40 40 05 41 40 40 00 00 00 40 00 00 00 00 00 00 00 00 02 00"},
    {"50 01 03", "00 01 00 00 02 00 00 03 00 01 01 06 00 00 00 00 00 00 00 07 00 00 08 00"},
    {"50 01 04", "00 00 00 00 00 00 00 00 00 02 94 01"}, {"71", "AA 0A 00 AA 00"}, {"72", "AA"},
    {"24", "05 09 04 38 4D 69 6E 65 00"}};

using done_functions = QMap<quint16, function_word>; // what the mouse does, by what a button was given

const done_functions done_by_both = {{function_code::flip_shift, {0x0A01}},
    {function_code::flip_shift_others, {0x0A01}}, {0x0207, {0x0207}}, {0x0208, {0x0208}}, {0x0209, {0x0209}},
    {0x020A, {0x020A}}, {0x020B, {0x020B}}, {0x0403, {function_code::hotkey, 0, 0x4A}},
    {0x0404, {function_code::hotkey, 0, 0x4D}}, {0x0405, {function_code::hotkey, 0, 0x4B}},
    {0x0406, {function_code::hotkey, 0, 0x4E}}, {0x0407, {function_code::hotkey, 4}},
    {0x0408, {function_code::hotkey, 2}}, {0x0409, {function_code::hotkey, 8}}};
const done_functions done_by_the_ror_avo = {{0x020D, {0x020D}}, {0x030E, {function_code::hotkey, 4, 0x17}},
    {0x030F, {function_code::hotkey, 4, 0x11}}, {0x0401, {function_code::hotkey, 0, 0x49}},
    {0x0402, {function_code::hotkey, 0, 0x4C}}, {0x0902, {0x0902}}, {0x0903, {0x0903}}, {0x0904, {0x0904}},
    {0x0905, {0x0905}}, {0x0906, {0x0906}}};

// The first setting that does not begin as it should.
QByteArray what_is_missing(const served_command_mouse &served)
{
    for (const auto &[name, content] : is_melo(served) ? std::span<const held_bytes>(melo_holds)
                                                       : std::span<const held_bytes>(ror_avo_holds))
        if (!served.held(name).startsWith(content))
            return name + (": " + served.held(name));
    return {};
}

void add_rows(std::initializer_list<const char *> names)
{
    QTest::addColumn<QByteArray>("name");
    for (const char *name : names)
        QTest::newRow(name) << QByteArray(name);
}
} // namespace

// The mice that are set with commands, on their cables and behind their receivers.
class command_mice_test : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase()
    {
        global_func_c::init();
        simulated_system::instance();
    }

    void each_is_read_set_and_reset_data()
    {
        add_rows({"melo_200", "melo_200_dongle", "vask_pro_air", "vask_pro_dongle"});
    }
    void each_is_read_set_and_reset()
    {
        QFETCH(QByteArray, name);
        served_command_mouse served(name);
        QVERIFY(served.is_present());
        QCOMPARE(served.stages().stage(4, 3).x, 3200);
        QCOMPARE(served.get(value::polling_rate), 3);
        QCOMPARE(served.keys().function(4, served.entry(thumb_rear)).code, quint16(0x0106));
        served.twin->clear_log();
        QVERIFY(served.apply());
        QCOMPARE(served.requests(), {});

        change_everything(served);
        const int sound = served.get(value::profile_sound); // which only the computer keeps
        served.set(value::profile_sound, !sound);
        QVERIFY(served.apply());
        QCOMPARE(what_is_missing(served), "");
        served.click(thumb_front);
        QTRY_COMPARE(served.twin->typed().sent().size(), 2 * 14);
        QCOMPARE(served.twin->typed().sent().mid(0, 4).join(' ').toUpper(), "+E1 +04 -04 -E1");

        const QByteArray applied = served.page().m_settings[0].left(29) + served.page().m_buttons[0];
        QVERIFY(served.replug());
        QCOMPARE(served.page().m_settings[0].left(29) + served.page().m_buttons[0], applied);
        QCOMPARE(served.keys().macro_name(0, served.entry(thumb_front)), "Letter 4");
        if (is_melo(served)) // its check code spares the rest
            QVERIFY(served.has_heard("08 04 34 01 01 38") && !served.has_heard("08 03 15 05 1B"));

        QCOMPARE(served.get(value::profile_sound), !sound);
        QVERIFY(served.reset());
        QCOMPARE(served.get(value::profile_sound), sound);
        QCOMPARE(served.stages().stage(0, 2).x, 1600);
        QCOMPARE(served.keys().function(0, served.entry(thumb_front)).code, quint16(0x0105));
        QCOMPARE(served.mouse().refused(), 0);
        QCOMPARE(served.count_news(MSC_HARDWARE_NOTICE), 0);
    }

    void another_computer_reads_every_function_and_macro_back_data()
    {
        add_rows({"melo_200", "vask_pro_air"});
    }
    void another_computer_reads_every_function_and_macro_back()
    {
        QFETCH(QByteArray, name);
        QVector<QByteArray> buttons;
        macro_data_t macro;
        const auto keeps_the_mouse = make_simulated<simulated_device>(name);
        {
            served_command_mouse served(name);
            QVERIFY(served.is_present());
            QVector<quint16> functions = served.keys().table().functions;
            functions.removeAll(function_code::edit_timers);
            functions.removeAll(function_code::flip_shift_others); // to the mouse the same as its own
            for (int place = 0; place < 5 * 16 && !functions.isEmpty(); ++place)
                served.keys().set_function(place / 16,
                    served.entry(place % 8 + 1, place & 8 ? key_layer::second : key_layer::primary),
                    {functions.takeFirst(), 0, 0});
            served.keys().set_macro(0, served.entry(top, key_layer::second), "Mine", make_macro(38));
            QVERIFY(served.apply());
            buttons = served.page().m_buttons;
            macro = served.page().m_macros[0][13];
        }
        served_command_mouse served(name);
        QVERIFY(served.is_present());
        buttons[0][1 + 13 * 4 + 2] = served.page().m_buttons[0][1 + 13 * 4 + 2]; // its top bit means nothing
        QCOMPARE(served.page().m_buttons, buttons);
        const macro_data_t &read = served.page().m_macros[0][13];
        QCOMPARE(read.type_and_count, macro.type_and_count);
        QCOMPARE(read.loop_count, macro.loop_count);
        for (int key = 0; key < 154; ++key)
            QVERIFY(!memcmp(read.keys[key], macro.keys[key], key % 4 ? 4 : 2));
    }

    void each_button_does_what_it_was_given_data() { add_rows({"melo_200", "vask_pro_air"}); }
    void each_button_does_what_it_was_given()
    {
        constexpr int buttons = 16;
        QFETCH(QByteArray, name);
        served_command_mouse served(name);
        QVERIFY(served.is_present());
        done_functions done;
        for (const quint16 code : served.keys().table().functions)
            if (code != function_code::edit_timers && code != function_code::macro)
                done[code] = {code};
        done.insert(done_by_both);
        if (!is_melo(served))
            done.insert(done_by_the_ror_avo);

        while (!done.isEmpty()) {
            const QList<quint16> given = done.keys().mid(0, profile_count * buttons);
            for (int place = 0; place < given.size(); ++place)
                served.keys().set_function(place / buttons,
                    served.entry(place % 8 + 1, place & 8 ? key_layer::second : key_layer::primary),
                    {given[place]});
            QVERIFY(served.apply());
            for (int place = 0; place < given.size(); ++place)
                QVERIFY2(served.mouse().button_function(place / buttons, place % buttons)
                        == done.take(given[place]),
                    qPrintable(QString::number(given[place], 16)));
        }
    }

    void the_melo_is_told_only_what_it_needs()
    {
        served_command_mouse served("melo_200");
        QVERIFY(served.is_present());
        served.twin->clear_log();
        served.light(page_effect::color_wave, Qt::red, 128);
        served.set(value::debounce, 7);
        QVERIFY(served.apply());
        QByteArrayList commands;
        for (const QByteArray &request : served.requests())
            commands += request.mid(6, 5);
        QCOMPARE(commands.join(','),
            "34 80,34 00,33 03,33 04,33 02,33 05,33 02,33 02,33 02,33 02,34 80,34 00,34 00,34 00,34 00,34 "
            "00,15 04");
        QCOMPARE(served.held("33 04 00"), "80 00 80 80 00 04");
    }

    void its_buttons_reach_the_window_and_the_macros_follow_the_profile_data()
    {
        add_rows({"melo_200_dongle", "vask_pro_dongle"});
    }
    void its_buttons_reach_the_window_and_the_macros_follow_the_profile()
    {
        QFETCH(QByteArray, name);
        served_command_mouse served(name);
        QVERIFY(served.is_present());
        served.stages().set_on(0, 2, false);
        served.keys().set_function(0, served.entry(middle), {0x0202});
        served.keys().set_function(0, served.entry(top), {0x0801});
        served.keys().set_macro(0, served.entry(thumb_front), "Mine", make_macro(1));
        served.keys().set_macro(1, served.entry(thumb_front), "Mine", make_macro(1, 5));
        QVERIFY(served.apply());

        served.click(middle);
        QVERIFY(served.soon(
            [&] { return read_all(served.last_news(MSC_GET_MAIN_SETTING), served.page().m_settings); }));
        QCOMPARE(served.stages().current(0), 3);
        served.click(top);
        QVERIFY(served.soon(
            [&] { return read_all(served.last_news(MSC_GET_PROFILE_SETTING), served.state->m_profile); }));
        QCOMPARE(served.state->profile(), 1);
        QVERIFY(served.apply()); // behind whatever the switch has caused
        served.twin->clear_log();
        served.click(thumb_front);
        QTRY_VERIFY(served.twin->typed().sent().contains("+05"));
        QVERIFY(served.apply());
        QCOMPARE(served.requests(), {});
    }

    void the_receiver_waits_for_its_mouse_and_the_cable_takes_over_data()
    {
        add_rows({"melo_200", "vask_pro_air"});
    }
    void the_receiver_waits_for_its_mouse_and_the_cable_takes_over()
    {
        QFETCH(QByteArray, name);
        const auto cable = make_simulated<simulated_device>(name);
        cable->set_control("Awake", 0);
        cable->set_control("Battery", 40);
        served_command_mouse served(name == "melo_200" ? "melo_200_dongle" : "vask_pro_dongle");
        QVERIFY(served.soon([&] { return served.gui.connected.contains(served.type); }));
        served.gui.send(served.type, CSC_GET_ALL_DATA, {});
        QVERIFY(served.is_known() && served.state->is_away());

        cable->set_control("Awake", 1);
        QVERIFY(served.is_present());
        QCOMPARE(served.get("battery"), 40);
        served.light(page_effect::orva, Qt::red);
        QVERIFY(served.apply());
        QVERIFY(served.soon([&] {
            return served.has_heard(is_melo(served) ? "08 09 33 00" : "00 10 10 0B 00 09 64 64 64 06");
        }));
        change_everything(served);
        QVERIFY(served.apply());
        QCOMPARE(served.get("time_left"), is_melo(served) ? 452 + 385 : 331 + 476 + 699 + 487 + 247);

        cable->plug();
        const int type = cable->model().type;
        const auto by_cable = make_product_state(type);
        QVERIFY(served.gui.wait_for_product(type) && by_cable->read(served.gui.states[type]));
        QCOMPARE(by_cable->ability<key_access>()->macro_name(0, served.entry(thumb_front)), "Letter 4");
        QCOMPARE(by_cable->ability<product_light>()->get(0).brightness, 128);
        served.gui.states.remove(served.type);
        cable->unplug();
        QVERIFY(served.is_present());
        QCOMPARE(what_is_missing(served), "");
    }

    void a_failed_apply_is_told_and_the_next_one_repairs_it_data()
    {
        add_rows({"melo_200_dongle", "vask_pro_dongle"});
    }
    void a_failed_apply_is_told_and_the_next_one_repairs_it()
    {
        QFETCH(QByteArray, name);
        served_command_mouse served(name);
        QVERIFY(served.is_present());
        change_everything(served);
        const QByteArray wanted = served.state->write_answer();

        served.twin->set_mood(device_mood::busy);
        QVERIFY(served.gui.apply(served.type, wanted));
        QCOMPARE(served.count_news(MSC_HARDWARE_NOTICE), 1);
        served.twin->set_mood(device_mood::well);

        QTimer babbling; // notifications, stray answers and nonsense between all requests
        babbling.callOnTimeout([&] {
            for (const char *report : is_melo(served)
                    ? QVector{"07 04 41 00 00", "07 FF 34 07 01", "07 06 15 02 FF 01 0B"}
                    : QVector{"00 90 09", "00 90 07 04 00 45 00 00 FF", "00 90 07 04 00 3C", "00 10 10 FF"})
                served.twin->send(QByteArray::fromHex(report).leftJustified(is_melo(served) ? 22 : 65, 0), 2);
        });
        babbling.start(20);
        QVERIFY(served.gui.apply(served.type, wanted));
        QCOMPARE(what_is_missing(served), "");
        QCOMPARE(served.count_news(MSC_HARDWARE_NOTICE), 1);
        babbling.stop();

        served.twin->set_mood(device_mood::busy);
        QVERIFY(served.reset());
        QVERIFY(served.soon([&] { return served.count_news(MSC_HARDWARE_NOTICE) == 2; }));

        const int before = served.gui.unlocks;
        served.gui.send(served.type, CSC_APPLY_SETTINGS, wanted);
        served.twin->unplug();
        QVERIFY(served.soon([&] { return served.gui.unlocks > before && !served.monitor.device_threads(); }));
    }

    void a_melo_that_has_missed_an_apply_gets_it_when_it_is_back()
    {
        served_command_mouse served("melo_200");
        QVERIFY(served.is_present());
        served.stages().set_x(0, 2, 1200);
        served.twin->set_mood(device_mood::busy);
        QVERIFY(served.apply());
        served.twin->set_mood(device_mood::well);
        QVERIFY(served.replug());
        QVERIFY(served.soon([&] { return served.is_known() && served.stages().stage(0, 2).x == 1200; }));
        QVERIFY(served.soon([&] { return served.held("12 00 00 02").startsWith("0C"); }));
    }

    void records_that_could_not_be_read_are_not_written_but_read_when_it_is_back()
    {
        const auto cable = make_simulated<command_twin>("vask_pro_air");
        cable->set_control("Awake", 0);
        served_command_mouse served("vask_pro_dongle");
        served.twin->set_mood(device_mood::busy);
        cable->set_control("Awake", 1);
        QVERIFY(served.is_present());
        QVERIFY(served.apply());
        QCOMPARE(served.count_news(MSC_HARDWARE_NOTICE), 1);
        QVERIFY(!served.has_heard("00 10 50"));
        served.twin->set_mood(device_mood::well);
        cable->set_control("Awake", 0);
        QVERIFY(served.soon([&] { return served.last_news(MSC_WIRELESS_STATUS).endsWith('\0'); }));
        cable->set_control("Awake", 1);
        QVERIFY(served.soon([&] { return served.is_known() && served.stages().stage(0, 2).x == 1600; }));
    }

    void a_ror_avo_is_paired_and_reset_after_an_update()
    {
        const auto cable = make_simulated<command_twin>("vask_pro_air");
        cable->hold(QByteArray::fromHex("72"), "\xAA");
        served_command_mouse served("vask_pro_dongle", 5); // its farewell has one second
        QVERIFY(served.is_present());
        QCOMPARE(served.held("0A"), "00");
        served.twin->set_control("Paired", 0);
        QVERIFY(served.soon([&] { return served.last_news(MSC_WIRELESS_STATUS).endsWith('\0'); }));
        served.gui.send(served.type, CSC_BLUETOOTH_PAIR, {});
        QVERIFY(served.soon([&] { return served.last_news(MSC_WIRELESS_STATUS).endsWith('\1'); }));

        QVERIFY(served.monitor.end());
        QCOMPARE(served.held("0A"), "01");
        product_notes(served.type).set(notes::auto_reset, true);
        running_monitor again;
        QVERIFY(served.soon(
            [&] { return served.held("72") == "00" && !product_notes(served.type).get(notes::auto_reset); }));
    }

    void a_ror_avo_that_refuses_its_reset_after_an_update_is_reset_the_next_time()
    {
        const auto is_due = [] { return product_notes(product::vask_pro_air).get(notes::auto_reset); };
        product_notes(product::vask_pro_air).set(notes::auto_reset, true);
        served_product served("vask_pro_air", 10, QByteArray::fromHex("00 10 62"));
        QVERIFY(served.is_known() && served.monitor.end() && is_due());
        served.twin->refuse_from({}, 0);
        running_monitor next;
        QVERIFY(served.soon(std::not_fn(is_due)));
    }

    // It needs an update more than any other.
    void a_wireless_mouse_that_does_not_tell_its_version_stays_connected()
    {
        for (const char *name : {"melo_200", "vask_pro_air", "zinth"}) {
            const auto twin = make_simulated<simulated_device>(name);
            const int type = twin->model().type;
            twin->set_mood(device_mood::refusing);
            twin->plug();
            running_monitor monitor(25);
            gui_client gui;
            QVERIFY(page_values::soon([&] { return gui.connected.contains(type); }));
            QVERIFY(!gui.ready.contains(type));
            QCOMPARE(gui.versions.value(type, -1), 0);
        }
    }

    void a_melo_with_old_firmware_is_not_served_through_its_dongle()
    {
        const auto cable = make_simulated<command_twin>("melo_200");
        static_cast<command_unit &>(cable->unit()).version = 12;
        served_command_mouse served("melo_200_dongle");
        QVERIFY(served.soon([&] {
            return served.gui.connected.contains(served.type)
                && product_notes(served.type).get(notes::mouse_check) == 0;
        }));
        QCOMPARE(product_notes(served.type).get(notes::mouse_version), 12);
        QVERIFY(served.gui.ready.contains(served.type)); // or it is offered an update that it already has
        served.gui.send(served.type, CSC_GET_ALL_DATA, {});
        QVERIFY(served.is_known());
        QVERIFY(!served.has_heard("08 03 16 01")); // for the profile, with which each read begins
    }
};

QTEST_MAIN(command_mice_test)
#include "command_mice_test.moc"
