#include "persistence/settings.h"
#include "platform/input.h"
#include "platform/processes.h"
#include "simulated/system.h"
#include "tests/monitor/served_keyboard.h"

using namespace product;

// The real monitor with a keyboard that holds one profile; the others are kept on the computer.
class kaldor_test : public QObject
{
    Q_OBJECT

    static bool is_asking() { return get_foreground_process_path().endsWith("Vexlor_Plexa_Monitor"); }
    static QString settings_of(int type) { return global_func_c::get_product_setting_name(type); }

private slots:
    void initTestCase()
    {
        global_func_c::init();
        simulated_system::instance(); // before the first monitor, which then shares it
    }
    void init()
    {
        for (const int type : {kaldor_100_orva, kaldor_orva, kaldor_tkl})
            QFile::remove(settings_of(type));
    }

    void a_new_keyboard_gets_the_first_settings_data()
    {
        QTest::addColumn<QByteArray>("name");
        QTest::addColumn<QByteArray>("function_keys"); // the first bytes of report 7
        QTest::newRow("100 Orva") << QByteArray("kaldor_100_orva") << QByteArray("\x07\x5F\0\x3A", 4);
        QTest::newRow("Orva") << QByteArray("kaldor_orva") << QByteArray("\x07\x5F\0\x3A", 4);
        QTest::newRow("TKL") << QByteArray("kaldor_tkl") << QByteArray("\x07\x8F\0\x3A", 4);
    }

    void a_new_keyboard_gets_the_first_settings()
    {
        QFETCH(QByteArray, name);
        QFETCH(QByteArray, function_keys);
        served_keyboard keyboard(name);
        QVERIFY(keyboard.is_served());
        const table_keyboard &hardware = *keyboard.hardware;
        QCOMPARE(hardware.table(13).left(8).toHex(' '), QByteArray("0d 01 bb 00 09 06 05 45"));
        QCOMPARE(hardware.table(7).left(4), function_keys);
        QCOMPARE(hardware.table(10).left(6).toHex(' '), QByteArray("0a 08 00 ff f1 00"));
        QCOMPARE(hardware.table(9).left(4).toHex(' '), QByteArray("09 2b 00 d2")); // the mute key
        QCOMPARE(hardware.written(21).last(), QByteArray("\x15\0\1", 3));
        QCOMPARE(hardware.written(7).size(), 1);
        QCOMPARE(keyboard.state.table(keyboard_item::backlight)[0], hardware.table(13));
    }

    // What belongs to another profile waits on the computer until the user selects it.
    void changes_reach_the_keyboard_with_their_profile()
    {
        served_keyboard keyboard("kaldor_tkl");
        QVERIFY(keyboard.is_served());
        keyboard.hardware->clear_log();
        using enum keyboard_item;
        keyboard.state.table(more_function_keys)[0].replace(3 + 3 * 45, 3, "abc");
        keyboard.state.table(flip_shift)[0].replace(4 + 3 * 19, 3, "def");
        keyboard.state.table(extension)[2].replace(3 * 11, 3, "ghi");
        keyboard.state.table(backlight)[2][4] = 1;
        keyboard.state.m_key_colors[2][0][122].red = 7;
        QVERIFY(keyboard.apply());
        QCOMPARE(keyboard.hardware->table(7).mid(3 + 3 * 45, 3), QByteArray("abc"));
        QCOMPARE(keyboard.hardware->table(11).mid(3 + 3 * 19, 3), QByteArray("def"));
        for (const quint8 report : {6, 9, 10, 13})
            QCOMPARE(keyboard.hardware->written(report).size(), 0);

        keyboard.hardware->press("Profile 3", true);
        QTRY_COMPARE(int(keyboard.hardware->table(13)[4]), 1);
        QTRY_COMPARE(keyboard.hardware->table(7)[2], char(2));
        QCOMPARE(keyboard.hardware->table(9).mid(3 + 3 * 11, 3), QByteArray("ghi"));
        for (const quint8 report : {6, 10, 11})
            QCOMPARE(keyboard.hardware->written(report).last()[2], char(2));

        keyboard.hardware->press("Profile 5", true); // though the delivered record counts four
        QTRY_COMPARE(keyboard.hardware->table(7)[2], char(4));
        keyboard.hardware->press("Profile 3", true);
        QTRY_COMPARE(keyboard.hardware->table(7)[2], char(2));

        // Everything is there again after a restart, the profile too.
        QVERIFY(keyboard.monitor.end());
        keyboard.hardware->press("Profile 1", true); // while nobody looks
        running_monitor next;
        gui_client next_gui;
        QVERIFY(next_gui.wait_for_product(kaldor_tkl));
        QVERIFY(keyboard.state.read(next_gui.states[kaldor_tkl]));
        QCOMPARE(int(keyboard.state.m_profile.current), 2);
        QCOMPARE(int(keyboard.state.m_key_colors[2][0][122].red), 7);
        QTRY_COMPARE(keyboard.hardware->profile(), 2);
    }

    void a_damaged_value_costs_only_itself()
    {
        const QVector<QByteArray> caps_lock(5, QByteArray("\x0A\x08\0\x39\x05\0\0\0", 8));
        {
            settings_file settings(settings_of(kaldor_orva));
            settings.write("cap_lock_fn_key_data", caps_lock); // the FN key does something else
            settings.set_plain_value("key_mapping_data", QByteArray("\0\0\0\5\xFF\xFF", 6));
            settings.write("profile_setting", QByteArray("\5\4\x77\5", 4));
        }
        served_keyboard keyboard("kaldor_orva");
        QVERIFY(keyboard.is_served());
        QCOMPARE(keyboard.hardware->table(10).mid(3, 3), QByteArray("\x39\5\0", 3));
        QCOMPARE(keyboard.hardware->table(6).left(5).toHex(' '), QByteArray("06 85 00 3a 29")); // F1, Esc
        QCOMPARE(int(keyboard.state.m_profile.current), 0);
    }

    void light_changed_on_the_keyboard_is_kept()
    {
        served_keyboard keyboard("kaldor_100_orva");
        QVERIFY(keyboard.is_served());
        keyboard.state.table(keyboard_item::backlight)[0][4] = 1; // an effect with a brightness of its own
        QVERIFY(keyboard.apply());
        const auto saved = [](int at) {
            QVector<QByteArray> lights;
            read_setting(settings_of(kaldor_100_orva), "backlight_setting", lights);
            return lights.isEmpty() ? -1 : int(lights[0][at]);
        };
        keyboard.hardware->press("Light -", true);
        QTRY_COMPARE(saved(7), 68);
        keyboard.gui.news.clear();
        keyboard.hardware->press("Light -", true);
        QTRY_VERIFY(!keyboard.gui.news.isEmpty()); // the monitor has heard of it, but not saved it
        keyboard.hardware->unplug();
        QTRY_COMPARE(saved(7), 67);
    }

    void a_reset_brings_the_first_settings_back()
    {
        served_keyboard keyboard("kaldor_tkl");
        QVERIFY(keyboard.is_served());
        const QByteArray first = keyboard.state.table(keyboard_item::key_map)[0];
        const auto by_the_window = [&] { keyboard.gui.send(kaldor_tkl, CSC_DRIVERRESET, {}); };
        const auto by_its_own_keys = [&] { keyboard.hardware->press("Reset", true); };
        for (const std::function<void()> &reset :
            std::initializer_list<std::function<void()>>{by_the_window, by_its_own_keys}) {
            keyboard.state.table(keyboard_item::key_map)[0][9] = 99;
            QVERIFY(keyboard.apply());
            QCOMPARE(int(keyboard.hardware->table(6)[9]), 99);
            const int unlocks = keyboard.gui.unlocks;
            reset();
            QTRY_VERIFY_WITH_TIMEOUT(keyboard.gui.unlocks > unlocks, 20000); // it takes changes again
            QTRY_COMPARE(keyboard.hardware->table(6), first);
        }
    }

    void a_keyboard_without_a_layout_asks_for_it()
    {
        constexpr quint8 space_key = 44, right_key = 79, enter_key = 40;
        served_keyboard keyboard("kaldor_tkl_without_layout");
        QTRY_VERIFY_WITH_TIMEOUT(is_asking(), 20000);
        QVERIFY(keyboard.gui.connected.isEmpty());
        for (const quint8 key : {space_key, right_key, right_key, enter_key})
            QVERIFY(tap_key(key));
        QTRY_COMPARE(keyboard.hardware->written(18).value(0).toHex(' '),
            QByteArray("12 0e 06 01 01 01 00 01 64 6d 01 00 fc 00"));
        QVERIFY(keyboard.is_served());
        QVERIFY(!is_asking());
        QCOMPARE(keyboard.hardware->written(18).size(), 1);
    }

    void without_an_answer_the_keyboard_works_all_the_same()
    {
        constexpr quint8 escape_key = 41;
        served_keyboard keyboard("kaldor_tkl_without_layout");
        QTRY_VERIFY_WITH_TIMEOUT(is_asking(), 20000);
        QVERIFY(tap_key(escape_key));
        QVERIFY(keyboard.is_served());
        QVERIFY(keyboard.hardware->written(18).isEmpty());
    }
};

QTEST_MAIN(kaldor_test)
#include "kaldor_test.moc"
