#include "persistence/product_notes.h"
#include "products/base/key_access.h"
#include "products/mice/dpi_stages.h"
#include "simulated/devices/nuvo_air_mouse.h"
#include "simulated/devices/nuvo_sel_mouse.h"
#include "tests/monitor/served_command_mouse.h"

namespace
{
enum button { middle = 3, thumb_front = 6, thumb_rear };

macro_record_t make_macro(quint8 letter, int strokes = 1)
{
    macro_record_t macro;
    macro.set_name(QString("Letter %1").arg(letter));
    macro.loop_count = 2;
    for (int stroke = 0; stroke < strokes; ++stroke)
        macro.keys += {{letter, 1, 0, 5}, {letter, 2, 0, 5}};
    return macro;
}

QByteArray as_text(const QByteArray &bytes)
{
    return bytes.toHex(' ').toUpper();
}

struct served_nuvo : served_command_mouse {
    using served_command_mouse::served_command_mouse;

    bool is_sel() const { return type == product::nuvo_sel; }
    nuvo_sel_mouse &sel() const { return static_cast<nuvo_sel_mouse &>(*twin); }
    nuvo_air_mouse &air() const { return static_cast<nuvo_air_mouse &>(*twin); }

    QByteArrayList sent(const char *head) const // the reports that begin so
    {
        QByteArrayList found;
        for (const exchanged_report &one : twin->log())
            if ((one.direction == exchanged_report::output || one.direction == exchanged_report::set_feature)
                && QString(as_text(one.report)).contains(QRegularExpression(QString("^") + head)))
                found += as_text(one.report);
        return found;
    }

    QByteArray colors_head() const { return is_sel() ? "00 51 0D 06" : "03 .. 82 0A 00 .. 40 01 0C 01"; }

    void change_everything()
    {
        stages().set_x(0, 2, 1250);
        stages().set_on(0, 4, false);
        set(value::polling_rate, 1);
        set(value::debounce, 4);
        light(page_effect::color_wave, QColor(200, 100, 50), 128);
        keys().set_function(0, entry(thumb_rear), {0x0207}); // one that the Nuvo Air numbers otherwise
        keys().set_function(0, entry(thumb_rear, key_layer::second), {0x0304});
        keys().set_macro(0, entry(thumb_front), "Mine", make_macro(4, 30));
    }

    QByteArrayList holdings() const
    {
        if (is_sel())
            return {as_text(sel().saved(0, sel().settings).mid(6, 23)),
                as_text(sel().saved(0, sel().first_layer).mid(24, 8)),
                as_text(sel().saved(0, sel().second_layer).mid(28, 4)),
                as_text(sel().saved(0, sel().debounce).left(8))};
        return {as_text(air().block(air().sensor)), as_text(air().block(air().lighting)),
            as_text(air().block(air().buttons_block).mid(20, 8)), as_text(air().block(air().debounce)),
            as_text(air().block(air().macro, 0, thumb_front).mid(72, 8))};
    }

    QByteArrayList changed_holdings() const
    {
        if (is_sel())
            return {"0F 01 07 00 0F 00 18 00 1F 00 3F 00 00 00 01 0A 06 80 00 00 C8 64 32",
                "00 00 00 07 00 00 07 02", "00 00 04 03", "51 11 08 04 00 00 6E 00"};
        return {
            "0F 01 08 00 10 00 19 00 20 00 40 00 01 FF 00 00 00 01 00 FF 00 00 01 00 64 64 00 01 00 00 FF "
            "00 01 E3 20 CA 00 01 00 00",
            "06 06 80 C8 64 32 00 00 00 00 00 00", "00 01 02 07 00 00 04 02", "04",
            "01 00 02 00 01 04 85 04"};
    }
};

void add_all()
{
    QTest::addColumn<QByteArray>("name");
    for (const char *name : {"nuvo_sel_rgb", "nuvo_air", "nuvo_air_receiver"})
        QTest::newRow(name) << QByteArray(name);
}
} // namespace

// The Nuvo SEL, and the Nuvo Air on its cable and behind its receiver.
class nuvo_mice_test : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase()
    {
        global_func_c::init();
        simulated_system::instance();
    }

    void each_is_read_set_and_reset_data() { add_all(); }
    void each_is_read_set_and_reset()
    {
        QFETCH(QByteArray, name);
        served_nuvo served(name, 10);
        QVERIFY(served.is_present());
        QCOMPARE(served.stages().stage(2, 3).x, 1600);
        const QByteArrayList from_factory = served.holdings();

        // A mouse that fails in the middle is made good by the next apply.
        served.change_everything();
        served.twin->set_mood(served.is_sel() ? device_mood::silent : device_mood::failed);
        served.twin->set_transfer_limit(1);
        QVERIFY(served.apply());
        QCOMPARE(served.count_news(MSC_HARDWARE_NOTICE), 1);
        served.twin->set_mood(device_mood::well);
        QVERIFY(served.apply());
        QCOMPARE(served.holdings(), served.changed_holdings());
        served.click(thumb_front);
        QTRY_COMPARE(served.twin->typed().sent().size(), 2 * 60);

        QVERIFY(served.replug());
        QCOMPARE(served.stages().stage(0, 2).x, 1250);
        QCOMPARE(served.state->ability<product_light>()->get(0).effect, int(page_effect::color_wave));
        QCOMPARE(served.keys().function(0, served.entry(thumb_rear)).code, quint16(0x0207));
        QCOMPARE(served.keys().macro_name(0, served.entry(thumb_front)), "Letter 4");
        served.twin->clear_log();
        QVERIFY(served.apply());
        QCOMPARE(served.holdings(), served.changed_holdings());
        QCOMPARE(served.sent("(00 51 (06|07|08|11)|03 .. 82 0A 00 .. 40 01 05)"), {});
        if (!served.is_sel()) {
            served.light(page_effect::battery);
            QVERIFY(served.apply() && served.replug());
            QCOMPARE(served.state->ability<product_light>()->get(0).effect, int(page_effect::battery));
        }

        QVERIFY(served.reset());
        QCOMPARE(served.holdings(), from_factory);
        QCOMPARE(served.stages().stage(0, 2).x, 1200);
        QCOMPARE(served.count_news(MSC_HARDWARE_NOTICE), 1);
    }

    void buttons_and_the_light_of_the_suite_work_data() { add_all(); }
    void buttons_and_the_light_of_the_suite_work()
    {
        QFETCH(QByteArray, name);
        served_nuvo served(name, 10);
        QVERIFY(served.is_present());
        QVERIFY(served.sent(served.colors_head()).isEmpty());
        served.light(page_effect::orva, Qt::black);
        QVERIFY(served.apply());
        QVERIFY(served.soon([&] {
            return served.twin->lights()[0] != Qt::black && served.sent(served.colors_head()).size() > 2;
        }));

        const auto known = make_product_state(served.type);
        QVERIFY(known->read(served.state->write()));
        served.twin->press("DPI +", true);
        QVERIFY(served.soon([&] { return served.count_news(MSC_GET_MAIN_SETTING); }));
        served.state->take_news(MSC_GET_MAIN_SETTING, served.last_news(MSC_GET_MAIN_SETTING), *known);
        QCOMPARE(served.stages().current(0), 2);
        served.twin->press("Next profile", true);
        QVERIFY(served.soon([&] { return served.count_news(MSC_GET_PROFILE_SETTING); }));
        QCOMPARE(as_text(served.last_news(MSC_GET_PROFILE_SETTING).left(10)),
            served.is_sel() ? "00 00 00 40 51 05 07 02 00 01" : "00 00 00 04 05 04 01 05");
        if (served.is_sel()) { // which has a record of its own for it
            served.state->take_news(
                MSC_GET_PROFILE_SETTING, served.last_news(MSC_GET_PROFILE_SETTING), *known);
            QCOMPARE(served.state->profile(), 1);
        }
    }

    void the_sel_saves_only_the_profile_that_has_changed()
    {
        served_nuvo served("nuvo_sel_rgb", 10);
        served.sel().interrupt_replies();
        QVERIFY(served.is_present());
        served.state->find_value(value::debounce)->set(1, 0);
        served.state->m_profile.current = 2;
        served.twin->clear_log();
        QVERIFY(served.apply());
        QByteArrayList records;
        for (const QByteArray &report : served.sent("00 51 (05|11)"))
            records += report.mid(3, 20);
        QCOMPARE(records,
            (QByteArrayList{"51 05 07 02 00 00 00", "51 05 07 02 00 01 00", "51 11 08 00 00 00 6A",
                "51 05 07 03 00 01 00", "51 05 07 02 00 02 00", "51 05 07 02 00 02 00",
                "51 05 07 03 00 02 00"}));

        served.state->m_profile = {.current = 4, .count = 5}; // it has three
        QVERIFY(served.apply());
        QCOMPARE(served.sel().profile(), 2);
    }

    void the_buttons_of_the_sel_share_eight_macros()
    {
        served_nuvo served("nuvo_sel_rgb", 10);
        QVERIFY(served.is_present());
        key_access &keys = served.keys();
        const auto second = [&](int id) { return served.entry(id, key_layer::second); };
        QVERIFY(!keys.set_macro(0, second(1), "Mine", make_macro(4, 60))); // too long
        for (int id = 1; id <= 8; ++id)
            QVERIFY(keys.set_macro(id % 3, second(id), "Mine", make_macro(quint8(3 + id))));
        QVERIFY(!keys.set_macro(0, served.entry(middle), "Mine", make_macro(20)));
        QCOMPARE(keys.function(0, served.entry(middle)).code, quint16(0x0103));
        QVERIFY(keys.set_macro(0, served.entry(middle), "Mine", make_macro(7)));
        QVERIFY(keys.set_macro(2, second(8), "Mine", make_macro(20))); // in place of its own

        QVERIFY(keys.follow_macro({.old_group = "Mine",
            .old_macro = make_macro(7),
            .new_group = "Mine",
            .new_macro = make_macro(9)}));
        QVERIFY(served.apply());
        served.click(middle);
        QTRY_COMPARE(served.twin->typed().sent().join(' '), "+09 -09 +09 -09");
        QVERIFY(served.replug());
        QCOMPARE(keys.macro_name(2, second(8)), "Letter 20");
        QCOMPARE(served.sent("00 12 08 40 07").value(0).mid(15, 5), "FF FF");
        QCOMPARE(served.sent("00 12 08 40 07").value(5).mid(15, 5), "D2 00");
    }

    void the_receiver_waits_for_the_air_and_follows_it()
    {
        const auto mouse = make_simulated<nuvo_air_mouse>("nuvo_air");
        mouse->set_control("Awake", 0);
        served_nuvo served("nuvo_air_receiver", 2); // its farewell has one second
        QVERIFY(served.soon([&] { return served.gui.ready.contains(served.type); }));
        served.gui.send(served.type, CSC_GET_ALL_DATA, {});
        QVERIFY(served.is_known() && served.state->is_away());
        served.gui.send(served.type, CSC_BLUETOOTH_PAIR, {});
        QTRY_COMPARE(served.air().pairings(), 1);

        served.air().spoil_packets(1);
        mouse->set_control("Awake", 1);
        QVERIFY(served.is_present());
        QCOMPARE(served.stages().stage(4, 4).x, 3200);
        QCOMPARE(as_text(served.air().block(8)), "01"); // it knows of the suite
        const auto hears = [&](const char *news) {
            return served.soon([&] { return as_text(served.last_news(MSC_WIRELESS_STATUS)) == news; });
        };
        mouse->set_control("Battery", 15);
        QVERIFY(hears("0F 01"));
        mouse->set_control("In range", 0);
        QVERIFY(hears("0F 00"));
        mouse->set_control("In range", 1);
        QVERIFY(hears("0F 01"));

        // The time of a light that stays on is kept on the computer.
        served.set(value::sleep_time, 7);
        QVERIFY(served.apply() && served.replug());
        QCOMPARE(served.get(value::sleep_time), 7);
        QCOMPARE(served.get(value::sleep_effect), 255);
        QVERIFY(served.monitor.end());
        QCOMPARE(as_text(served.air().block(8)), "00");
    }

    void the_air_keeps_its_settings_between_cable_and_receiver()
    {
        const auto cable = make_simulated<nuvo_air_mouse>("nuvo_air");
        served_nuvo served("nuvo_air_receiver", 10);
        QVERIFY(served.is_present());
        product_notes(product::nuvo_air).set(notes::auto_reset, true); // missed, and soon out of date
        QVERIFY(served.replug());
        served.change_everything();
        served.set("icon_on", 1); // which only the computer keeps
        QVERIFY(served.apply());

        cable->plug();
        const auto page = make_product_state(product::nuvo_air);
        QVERIFY(served.gui.wait_for_product(product::nuvo_air)
            && page->read(served.gui.states[product::nuvo_air]));
        QCOMPARE(page->find_value("icon_on")->get(0), 1);
        QCOMPARE(page->ability<dpi_stages>()->stage(0, 2).x, 1250);
        served.gui.send(product::nuvo_air, CSC_BLUETOOTH_PAIR, {}); // goes to the receiver all the same
        QTRY_COMPARE_WITH_TIMEOUT(served.air().pairings(), 1, 20000);
        served.gui.states.remove(served.type);
        cable->unplug();
        QVERIFY(served.soon([&] {
            return !served.gui.connected.contains(product::nuvo_air)
                && served.gui.ready.contains(served.type);
        }));
        served.gui.send(served.type, CSC_GET_ALL_DATA, {});
        QVERIFY(served.is_present());
        QCOMPARE(served.holdings(), served.changed_holdings());

        // The window is released when the receiver goes in the middle of an apply.
        const int before = served.gui.unlocks;
        served.twin->clear_log();
        served.gui.send(served.type, CSC_APPLY_SETTINGS, served.state->write_answer());
        QVERIFY(served.soon([&] { return !served.sent("03 .. 82 0A 00 01 40 01 02").isEmpty(); }));
        served.twin->unplug();
        QVERIFY(served.soon([&] { return served.gui.unlocks > before; }));
    }

    void the_light_of_the_air_fades_when_it_rests()
    {
        served_nuvo served("nuvo_air", 10);
        QVERIFY(served.is_present());
        served.light(page_effect::orva, Qt::black);
        QVERIFY(served.apply());
        const auto is_lit = [&] { return served.twin->lights()[0] != Qt::black; };
        QVERIFY(served.soon(is_lit));
        served.twin->press("Rest", true);
        served.twin->press("Rest", true);
        QVERIFY(served.soon(std::not_fn(is_lit)));
        served.twin->clear_log();
        served.twin->press("Move", true);
        QVERIFY(served.soon([&] { return is_lit() && served.sent(served.colors_head()).size() > 22; }));
    }

    void the_air_is_reset_once_after_an_update()
    {
        const auto mouse = make_simulated<nuvo_air_mouse>("nuvo_air");
        mouse->press("DPI +", true);
        product_notes(product::nuvo_air).set(notes::auto_reset, true);
        served_product served("nuvo_air");
        QVERIFY(served.is_known());
        QCOMPARE(served.state->ability<dpi_stages>()->current(0), 1);
        QTRY_VERIFY(!product_notes(product::nuvo_air).get(notes::auto_reset));
    }

    void an_air_that_refuses_its_reset_after_an_update_is_read_at_once()
    {
        product_notes(product::nuvo_air).set(notes::auto_reset, true);
        constexpr int speed = 1; // a reset may take a minute
        served_product served("nuvo_air", speed, QByteArray::fromHex("03 DE 82 0B 00 00 40 01 10"));
        QTRY_VERIFY(served.gui.states.contains(served.type));
        QVERIFY(product_notes(product::nuvo_air).get(notes::auto_reset)); // the next time
    }

    void a_reset_that_the_air_has_missed_is_made_good_until_something_is_applied()
    {
        served_nuvo served("nuvo_air", 25);
        QVERIFY(served.is_present());
        const QByteArray reset = QByteArray::fromHex("03 DE 82 0B 00 00 40 01 10");
        const auto is_reset_due = [] { return product_notes(product::nuvo_air).get(notes::auto_reset); };
        const auto miss_reset = [&] {
            served.twin->refuse_from(reset, -1);
            product_notes(product::nuvo_air).set(notes::auto_reset, true);
            const bool is_back = served.replug();
            served.twin->refuse_from({}, 0);
            return is_back && is_reset_due();
        };
        served.stages().set_x(0, 2, 1250);
        QVERIFY(served.apply());
        QVERIFY(miss_reset());
        QCOMPARE(served.stages().stage(0, 2).x, 1250);
        QVERIFY(served.replug());
        QVERIFY(!is_reset_due());
        QCOMPARE(served.stages().stage(0, 2).x, 1200);

        QVERIFY(miss_reset());
        served.stages().set_x(0, 2, 1250);
        QVERIFY(served.apply() && served.replug());
        QCOMPARE(served.stages().stage(0, 2).x, 1250);
    }

    void what_has_waited_for_the_air_outlasts_its_reset_after_an_update_data()
    {
        QTest::addColumn<bool>("is_missed"); // the reset
        QTest::newRow("reset") << false;
        QTest::newRow("reset missed") << true;
    }

    void what_has_waited_for_the_air_outlasts_its_reset_after_an_update()
    {
        QFETCH(bool, is_missed);
        served_nuvo served("nuvo_air", 25);
        QVERIFY(served.is_present());
        served.twin->unplug();
        QVERIFY(served.soon([&] { return !served.gui.connected.contains(served.type); }));
        served.stages().set_x(0, 2, 1250);
        QVERIFY(served.apply());
        product_notes(served.type).set(notes::auto_reset, true);
        const char *reset = "03 DE 82 0B 00 00 40 01 10";
        if (is_missed)
            served.twin->refuse_from(QByteArray::fromHex(reset), -1);
        for (const bool is_reset : {!is_missed, false}) { // at this start
            QVERIFY(served.replug());
            QCOMPARE(!served.sent(reset).isEmpty(), is_reset);
            QCOMPARE(served.stages().stage(0, 2).x, 1250);
            served.twin->refuse_from({}, 0);
        }
    }
};

QTEST_MAIN(nuvo_mice_test)
#include "nuvo_mice_test.moc"
