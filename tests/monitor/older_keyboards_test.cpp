#include "persistence/settings.h"
#include "products/keyboards/keyboard_records.h"
#include "simulated/kernel_input.h"
#include "simulated/system.h"
#include "tests/monitor/set_keyboard.h"

#include <linux/input.h>

// The keyboards that speak in tables, with the real monitor.
class older_keyboards_test : public QObject
{
    Q_OBJECT

    static QByteArray order_of(const simulated_device &twin, bool of_selections)
    {
        QByteArray order;
        for (const exchanged_report &seen : twin.log())
            if (seen.direction == exchanged_report::set_feature && (seen.report[0] == 4) == of_selections)
                if (const char number = seen.report[of_selections ? 2 : 0]; !order.endsWith(number))
                    order += number;
        return order.toHex(' ');
    }

private slots:
    void initTestCase()
    {
        global_func_c::init();
        simulated_system::instance();
    }

    void each_is_read_set_and_reset_data()
    {
        QTest::addColumn<QByteArray>("read"); // the blocks, in their order
        QTest::addColumn<QByteArray>("written"); // the reports of the apply
        const auto row = [](const char *name, const char *read, const char *written) {
            QTest::newRow(name) << QByteArray(read) << QByteArray(written);
        };
        row("fenk", "a1 b2 a3 a5 a2 a0 b3 b1", "07 0b 0e 06");
        row("lidu_membrane", "a4 a1 a5 a0 b1", "07 0e 0b 06");
        row("lidu_mechanical", "a4 a1 a5 a0 b1", "07 0e 0b 06");
        row("marqen", "60 90 b0 a0 40 70 c0", "08 0e 09 06 17");
        row("tavo_plus", "a1 a4 a5 a2 a0 b1", "07 0e 0b 06");
        row("tavo_plus_force", "60 90 b0 a0 40 70 c1 c2", "08 0e 09 06");
        row("vambo_orva", "a1 a4 a5 a2 a3 a0 b1", "07 0e 0b 06");
        row("kaldor", "", "07 0b 06");
    }

    void each_is_read_set_and_reset()
    {
        QFETCH(QByteArray, read);
        QFETCH(QByteArray, written);
        set_keyboard keyboard(QTest::currentDataTag(), 100);
        table_keyboard &twin = *keyboard.twin;
        QVERIFY(keyboard.is_served() && keyboard.apply());
        QCOMPARE(order_of(twin, true), read);
        key_access &keys = keyboard.keys();
        for (const key_row &key : keys.table().keys)
            if (key.primary)
                QCOMPARE(keys.function(0, *key.primary), key.primary->factory);

        // F1 is a hotkey, Q has a macro as its second function, and L types X.
        macro_record_t macro;
        macro.set_name("Jump");
        macro.keys = {{44, macro_key_info_t::press}, {44, macro_key_info_t::release}};
        keys.set_function(0, *keys.table().find(key::f1)->primary, {function_code::hotkey, 0, 5});
        keys.set_macro(0, *keys.table().find(key::q)->second, "Games", macro);
        keys.set_usage(0, *keys.table().find(key::l), 27);
        twin.clear_log();
        QVERIFY(keyboard.apply());
        QCOMPARE(order_of(twin, false).replace("13", "").trimmed(), written);

        QVERIFY(keyboard.replug());
        QCOMPARE(keys.macro_name(0, *keys.table().find(key::q)->second), "Jump");
        keyboard.tap(key::f1);
        keyboard.tap(key::l);
        QCOMPARE(twin.typed().sent().join(' '), "+05 -05 +1B -1B");
        if (written.contains("0e")) {
            twin.press_key(key::caps_lock, true);
            keyboard.tap(key::q);
            QTRY_COMPARE(twin.typed().sent().mid(4).join(' '), "+2C -2C");
        }

        QVERIFY(keyboard.is_served_again([&] { keyboard.gui.send(keyboard.type, CSC_DRIVERRESET, {}); }));
        QCOMPARE(keys.usage(0, *keys.table().find(key::l)), 15);
    }

    void default_data_hold_the_first_profile_or_the_one_in_use()
    {
        const QString path = QDir::temp().filePath("default.dat");
        QByteArray first;
        QVector<QByteArray> all;
        keyboard_records(*find_keyboard_model(product::vambo_orva)).write_default_data(path);
        QVERIFY(read_setting(path, "key_mapping_data", first) && first.startsWith("\x06\x95"));
        QVERIFY(read_setting(path, "backlight_setting", all) && all.size() == 5);
        QVERIFY(!read_setting(path, "t_key_data", first));

        QFile::remove(path);
        keyboard_records tkl(*find_keyboard_model(product::kaldor_tkl));
        tkl.table(keyboard_item::extension)[3][0] = 7;
        tkl.write_default_data(path, profile_setting_t{.current = 3, .count = 5});
        QVERIFY(read_setting(path, "profile_setting", first));
        QCOMPARE(first.toHex(), "05040304");
        QVERIFY(read_setting(path, "custom_key_data", all));
        QCOMPARE(all[1].left(4).toHex() + all[1].right(2).toHex(), "092b01073c00");
        QVERIFY(read_setting(path, "fn_key_data", all) && !read_setting(path, "f_key_data", first));
    }

    void a_macro_recorded_on_a_fenk_gets_a_name_and_leaves_the_other_keys_alone()
    {
        set_keyboard keyboard("fenk", 100);
        QVERIFY(keyboard.is_served());
        keyboard.twin->press("Profile 3", true);
        keyboard.twin->record_macro(12, "\4\5"); // a thumb key
        QVERIFY(keyboard.soon([&] { return keyboard.twin->macro(2, 12).contains("My Macro 001"); }));
        QCOMPARE(keyboard.twin->written(14).size(), 2);

        QVERIFY(keyboard.soon([&] { return !keyboard.last_news(MSC_MACRO_LIVE_RECORD).isEmpty(); }));
        const QByteArray news = keyboard.last_news(MSC_MACRO_LIVE_RECORD);
        const auto known = make_product_state(keyboard.type), shown = make_product_state(keyboard.type);
        for (product_state *state : {known.get(), shown.get()})
            state->read(keyboard.state->write());
        shown->take_news(MSC_MACRO_LIVE_RECORD, news, *known);
        QCOMPARE(shown->write_answers(), known->write_answers()); // there is nothing to apply

        // Meanwhile the user gives other keys something to do, in this profile and in another.
        known->read(keyboard.state->write());
        key_access &keys = keyboard.keys();
        const key_entry m1 = *keys.table().find(21)->primary;
        for (const int profile : {0, 2})
            keys.set_function(profile, m1, {function_code::hotkey, 0, 5});
        keys.set_function(
            2, *keys.table().find(262)->primary, {function_code::hotkey, 0, 5}); // the recorded one
        keyboard.state->take_news(MSC_MACRO_LIVE_RECORD, news, *known);
        QVERIFY(keyboard.apply());
        for (const int profile : {0, 2})
            QCOMPARE(keyboard.twin->table(8, profile).mid(3, 3).toHex(), "b80005");
        QCOMPARE(keyboard.twin->table(9, 2).mid(9, 3).toHex(), "be0000");
        for (const product_state *state : {keyboard.state.get(), known.get()})
            QCOMPARE(state->ability<key_access>()->macro_name(2, *keys.table().find(262)->primary),
                "My Macro 001");
    }

    void a_lidu_takes_only_caps_lock_and_a_failed_write_comes_again()
    {
        set_keyboard keyboard("lidu_membrane", 100);
        QVERIFY(keyboard.is_served());
        keyboard.set(value::caps_lock, 57);
        keyboard.twin->set_mood(device_mood::refusing);
        QVERIFY(keyboard.apply());
        keyboard.twin->set_mood(device_mood::well);
        keyboard.twin->clear_log();
        QVERIFY(keyboard.apply());
        QCOMPARE(keyboard.twin->written(10), {QByteArray::fromHex("0A0D0039 00000000000000 5000")});
    }

    void the_marqen_switches_its_bluetooth()
    {
        set_keyboard keyboard("marqen", 100);
        QVERIFY(keyboard.is_served());
        const auto news = [&] {
            QByteArray last;
            for (const auto &told : std::as_const(keyboard.gui.news))
                if (told.command == MSC_GET_BLUETOOTH_CONNECT)
                    last = told.data.right(3).toHex();
            return last;
        };
        QTRY_COMPARE(news(), "000000");
        keyboard.set("bluetooth", 1);
        QVERIFY(keyboard.apply());
        QTRY_COMPARE(news(), "010101");
        keyboard.twin->set_control("Phone near", 0);
        QTRY_COMPARE(news(), "000101");
        keyboard.gui.send(keyboard.type, CSC_BLUETOOTH_PAIR, {});
        QTRY_COMPARE(keyboard.twin->written(0x17).size(), 2);
    }

    void pressure_keys_move_a_stick()
    {
        simulated_uinput kernel;
        set_keyboard keyboard("tavo_plus_force", 100);
        QVERIFY(keyboard.is_served());
        QCOMPARE(keyboard.state->find_value("pressure_preset")->get(0), 0);
        keyboard.set("pressure_preset", 4);
        QVERIFY(keyboard.apply());
        QCOMPARE(keyboard.twin->table(0x19).mid(16, 11).toHex(), "026a000000b8021ab8001a");
        QCOMPARE(kernel.device_count(), 0);

        keyboard.set("pressure_A", 1);
        QCOMPARE(keyboard.state->find_value("pressure_preset")->get(0), 1);
        QVERIFY(keyboard.apply());
        QTRY_COMPARE(kernel.device_count(), 1);
        keyboard.twin->press_key(key::a, true);
        QTRY_VERIFY(kernel.events().contains({EV_ABS, ABS_X, -127 * 256}));
    }

    void damaged_settings_and_a_pulled_plug_cost_no_profile()
    {
        set_keyboard keyboard("fenk", 100);
        QVERIFY(keyboard.is_served());
        keyboard.presets().is_custom.set(0, 1);
        keyboard.presets().heat_rate.set(3, 321);
        QVERIFY(keyboard.apply());
        keyboard.twin->set_mood(device_mood::silent);
        keyboard.gui.send(keyboard.type, CSC_APPLY_SETTINGS, keyboard.state->write_answer());
        keyboard.twin->unplug();
        keyboard.twin->set_mood(device_mood::well);
        QVERIFY(keyboard.monitor.end());

        write_setting(global_func_c::get_product_setting_name(keyboard.type), "CustomKeySetting",
            QVector<QVector<key_chain>>{
                {{}, {{.trigger = 7, .zone = 99, .effect = -3, .color_count = 500}}}});
        keyboard.twin->plug();
        running_monitor next(100);
        gui_client gui;
        QVERIFY(gui.wait_for_product(keyboard.type) && keyboard.state->read(gui.states[keyboard.type]));
        QCOMPARE(keyboard.presets().heat_rate.get(3), 321);
        QVERIFY(keyboard.soon([&] { return !keyboard.twin->frame().isEmpty(); }));
    }
};

QTEST_MAIN(older_keyboards_test)
#include "older_keyboards_test.moc"
