#include "persistence/macro_files.h"
#include "persistence/macro_sync.h"
#include "persistence/settings.h"
#include "simulated/system.h"
#include "tests/monitor/heard_sounds.h"
#include "tests/monitor/served_keyboard.h"

using namespace product;

// The real monitor with a keyboard on the desk.
class keyboards_test : public QObject
{
    Q_OBJECT

    // Keys as the keyboard has them: report, profile, key, function.
    static void assign(table_keyboard &keyboard, quint8 report, int profile, int key, char function)
    {
        QByteArray table = keyboard.table(report, profile);
        table[3 + 3 * key] = function;
        keyboard.set_table(table);
    }

private slots:
    void initTestCase()
    {
        global_func_c::init();
        simulated_system::instance(); // before the first monitor, which then shares it
    }
    void init()
    {
        QFile::remove(global_func_c::get_product_setting_name(vambo));
        QFile::remove(global_func_c::get_macro_path() + "macro_list.dat");
    }

    void the_first_read_brings_every_profile()
    {
        served_keyboard keyboard("vambo");
        for (int profile = 0; profile < profile_count; ++profile) {
            assign(*keyboard.hardware, 7, profile, 29, char(10 + profile));
            assign(*keyboard.hardware, 11, profile, 19, char(20 + profile));
            assign(*keyboard.hardware, 9, profile, 1, char(30 + profile));
        }
        QVERIFY(keyboard.is_served());
        for (int profile = 0; profile < profile_count; ++profile) {
            using enum keyboard_item;
            QCOMPARE(keyboard.state.table(function_keys)[profile], keyboard.hardware->table(7, profile));
            QCOMPARE(keyboard.state.table(caps_lock)[profile], keyboard.hardware->table(10, profile));
            QCOMPARE(keyboard.state.table(backlight)[profile], keyboard.hardware->table(13, profile));
            QCOMPARE(keyboard.state.table(flip_shift)[profile][4 + 3 * 19], char(20 + profile));
            QCOMPARE(keyboard.state.table(extension)[profile][3], char(30 + profile));
        }
        QCOMPARE(keyboard.hardware->written(21).last(), QByteArray("\x15\0\1", 3));
    }

    void changes_reach_the_keyboard_byte_by_byte()
    {
        served_keyboard keyboard("vambo");
        QVERIFY(keyboard.is_served());
        keyboard.hardware->clear_log();
        using enum keyboard_item;
        keyboard.state.table(caps_lock)[1].replace(3, 3, "\x39\xF1\x02");
        keyboard.state.table(flip_shift)[2].replace(4 + 3 * 19, 3, "\x04\x05\x06");
        keyboard.state.table(flip_shift)[2].replace(4 + 3 * 20, 3, "xxx"); // it has no such key
        keyboard.state.table(extension)[4].replace(0, 6, "abcdef");
        keyboard.state.table(key_map)[3][77] = 7;
        keyboard.state.m_sound_feedback[0].theme = 2;
        QVERIFY(keyboard.apply());

        QCOMPARE(keyboard.hardware->table(10, 1), QByteArray("\x0A\x08\x01\x39\xF1\x02\x3F\x01", 8));
        const QByteArray flip_keys = keyboard.hardware->table(11, 2);
        QCOMPARE(
            flip_keys, QByteArray("\x0B\x41\x02").leftJustified(60, 0) + QByteArray("\x04\x05\x06\x5D\0", 5));
        QCOMPARE(keyboard.hardware->table(9, 4),
            QByteArray("\x09\x0B\x04"
                       "abcdef"
                       "\x6D\x02",
                11));
        QCOMPARE(keyboard.hardware->table(6, 3).mid(76, 3), QByteArray("\x39\7\x28"));
        for (const quint8 report : {6, 9, 10, 11})
            QCOMPARE(keyboard.hardware->written(report).size(), 1);
        for (const quint8 report : {7, 8, 13, 14})
            QCOMPARE(keyboard.hardware->written(report).size(), 0);

        QVector<kb_sound_fb_data_t> sounds;
        QTRY_VERIFY(read_setting(global_func_c::get_product_setting_name(vambo), "KBSoundFBData", sounds));
        QCOMPARE(sounds[0].theme, quint8(2));
    }

    void a_refused_record_is_written_with_the_next_apply()
    {
        served_keyboard keyboard("vambo");
        QVERIFY(keyboard.is_served());
        QVERIFY(keyboard.apply()); // all that the start had to say is said
        keyboard.state.table(keyboard_item::caps_lock)[0][3] = 5;
        keyboard.hardware->set_mood(device_mood::failed, 1);
        QVERIFY(keyboard.apply());
        keyboard.hardware->set_mood(device_mood::busy, 3);
        keyboard.hardware->clear_log();
        QVERIFY(keyboard.apply());
        QCOMPARE(keyboard.hardware->written(10).size(), 1);
    }

    void after_a_reset_it_is_as_new()
    {
        served_keyboard keyboard("vambo");
        const QByteArray new_keys = keyboard.hardware->table(7, 3);
        assign(*keyboard.hardware, 7, 3, 8, 44);
        keyboard.hardware->record_macro(0, "\x04");
        QVERIFY(keyboard.is_served());
        QVERIFY(keyboard.state.table(keyboard_item::function_keys)[3] != new_keys);
        const QByteArray before = keyboard.state.write_answer();

        const int unlocks = keyboard.gui.unlocks;
        keyboard.gui.send(vambo, CSC_DRIVERRESET, {});
        QTRY_VERIFY_WITH_TIMEOUT(keyboard.gui.unlocks > unlocks, 20000); // the new settings are there
        QVERIFY(keyboard.is_served());
        QCOMPARE(keyboard.state.table(keyboard_item::function_keys)[3], new_keys);
        keyboard.hardware->clear_log();
        QVERIFY(keyboard.apply());
        for (const quint8 report : {6, 7, 8, 9, 10, 11, 13, 14})
            QCOMPARE(keyboard.hardware->written(report).size(), 0);

        QVERIFY(keyboard.gui.apply(vambo, before)); // the user wants all of it back
        QCOMPARE(keyboard.hardware->table(7, 3)[3 + 3 * 8], char(44));
        QVERIFY(keyboard.hardware->macro(0, 0).contains("My Macro"));
    }

    void what_the_user_does_on_the_keyboard_is_heard()
    {
        served_keyboard keyboard("vambo");
        const auto mouse = make_mouse("vizor");
        mouse->plug();
        QVERIFY(keyboard.is_served());
        QVERIFY(keyboard.gui.wait_for_product(vask_nuvo_vizor));

        const auto monitor = pid_t(keyboard.monitor.process.processId());
        constexpr int presses = 20;
        kill(monitor, SIGSTOP); // it finds all of them at once, however slow the test is
        for (int press = 0; press < presses; ++press)
            keyboard.hardware->press("Light -", true);
        keyboard.hardware->press("Effect", true);
        kill(monitor, SIGCONT);
        QTRY_COMPARE(keyboard.told(MSC_GET_BACK_EFFECT).size(), 1);
        QCOMPARE(keyboard.told(MSC_GET_BACK_EFFECT).last().mid(4), keyboard.hardware->table(13));
        const int told = keyboard.told(MSC_GET_BACK_LIGHT).size();
        QVERIFY(told > 0 && told < presses); // a busy machine may tear them into a few groups

        keyboard.hardware->press("Profile 3", true);
        QTRY_COMPARE(keyboard.told(MSC_GET_PROFILE_SETTING).size(), 1);
        QCOMPARE(keyboard.told(MSC_GET_PROFILE_SETTING).last(), QByteArray("\0\0\0\4\5\4\2\5", 8));

        const int stage = mouse->settings(0)[17];
        keyboard.hardware->press("DPI +", true);
        QTRY_COMPARE(int(mouse->settings(0)[17]), stage + 1);

        // The keyboard knows its own light: there is nothing to write, and the others are still right.
        keyboard.hardware->clear_log();
        QVERIFY(keyboard.state.read(keyboard.gui.states[vambo]));
        keyboard.state.table(keyboard_item::backlight)[0] = keyboard.hardware->table(13);
        QVERIFY(keyboard.apply());
        QCOMPARE(keyboard.hardware->written(13).size(), 0);
    }

    void it_shows_and_changes_the_volume()
    {
        QProcess::execute("pactl",
            {"load-module", "module-remap-source", "source_name=headset", "master=speakers.monitor"});
        QProcess::execute("pactl", {"set-default-source", "headset"});
        QProcess::execute("pactl", {"set-source-volume", "headset", "50%"});
        served_keyboard keyboard("vambo");
        QVERIFY(keyboard.is_served());
        QProcess::execute("pactl", {"set-sink-mute", "speakers", "1"});
        QTRY_COMPARE(keyboard.hardware->written(21).last(), QByteArray("\x15\1\1", 3));
        QProcess::execute("pactl", {"set-sink-mute", "speakers", "0"});
        QTRY_COMPARE(keyboard.hardware->written(21).last(), QByteArray("\x15\0\1", 3));

        for (int step = 0; step < 5; ++step)
            keyboard.hardware->press("Mic +", true);
        const auto volume = [] {
            QProcess tool;
            tool.start("pactl", {"get-source-volume", "headset"});
            return tool.waitForFinished() ? tool.readAll() : QByteArray();
        };
        QTRY_VERIFY_WITH_TIMEOUT(volume().contains(" 60%"), 20000);
        QProcess::execute("pactl", {"unload-module", "module-remap-source"});
    }

    void typing_is_heard()
    {
        served_keyboard keyboard("vambo");
        QVERIFY(keyboard.is_served());
        const auto type = [&keyboard] {
            keyboard.hardware->press("Type", true);
            keyboard.hardware->press("Type", false);
        };
        QVERIFY(!is_heard(type));
        keyboard.state.m_sound_feedback[0].theme = 2;
        QVERIFY(keyboard.apply());
        QTRY_VERIFY_WITH_TIMEOUT(is_heard(type), 20000);
    }

    void a_macro_recorded_on_the_keyboard_joins_the_list()
    {
        constexpr int flip_shift_key = 12; // behind ten M keys
        served_keyboard keyboard("vambo");
        QVERIFY(keyboard.is_served());
        keyboard.hardware->record_macro(flip_shift_key, "\x04\x05");
        QTRY_COMPARE(keyboard.told(MSC_MACRO_LIVE_RECORD).size(), 1);

        QVector<QByteArray> m_keys, thumb_keys, flip_keys;
        QVector<QVector<macro_data_t>> macros;
        QVERIFY(read_all(keyboard.told(MSC_MACRO_LIVE_RECORD).last(), m_keys, thumb_keys, flip_keys, macros));
        QCOMPARE(flip_keys[0].mid(4 + 3 * 2, 3), QByteArray("\xBE\0\0", 3));
        QCOMPARE(macros[0][flip_shift_key].member_name, "My Macro 001");
        QTRY_VERIFY(keyboard.hardware->macro(0, flip_shift_key).contains("My Macro 001"));
        const auto is_in_list = [] {
            QVector<macro_group_t> list;
            return load_macro_dat(global_func_c::get_macro_path() + "macro_list.dat", list)
                && macro_member_exists(list, "My Macros", "My Macro 001");
        };
        QTRY_VERIFY(is_in_list());

        // The next monitor finds the macro on the keyboard.
        QVERIFY(keyboard.monitor.end());
        running_monitor next;
        gui_client next_gui;
        QVERIFY(next_gui.wait_for_product(vambo));
        QVERIFY(keyboard.state.read(next_gui.states[vambo]));
        QCOMPARE(keyboard.state.m_macros[0][flip_shift_key].member_name, "My Macro 001");
    }

    void a_macro_recorded_on_an_extension_key_is_known_to_the_window()
    {
        constexpr int second_extension_key = 31; // behind ten M keys and twenty of Flip-Shift
        served_keyboard keyboard("vambo");
        QVERIFY(keyboard.is_served());
        keyboard.gui.states.clear();
        keyboard.hardware->record_macro(second_extension_key, "\x04");
        QVERIFY(keyboard.is_served());
        QCOMPARE(keyboard.state.table(keyboard_item::extension)[0].mid(3, 3), QByteArray("\xBE\0\0", 3));
        QVERIFY(keyboard.state.m_macros[0][second_extension_key].member_name[0]);
    }

    void it_may_leave_at_any_time_data()
    {
        QTest::addColumn<int>("stay"); // ms; in the monitor it is ten times as long
        QTest::newRow("while it tells its version") << 330;
        QTest::newRow("while it is read") << 600;
        QTest::newRow("while settings are applied") << -1;
    }

    void it_may_leave_at_any_time()
    {
        QFETCH(int, stay);
        served_keyboard keyboard("vambo");
        if (stay < 0) {
            QVERIFY(keyboard.is_served());
            for (QByteArray &keys : keyboard.state.table(keyboard_item::function_keys))
                keys[5] = 9;
            keyboard.gui.send(vambo, CSC_APPLY_SETTINGS, keyboard.state.write_answer());
            QTRY_VERIFY(!keyboard.hardware->written(7).isEmpty());
        } else {
            QTest::qWait(stay);
        }
        keyboard.hardware->unplug();
        QTRY_VERIFY(keyboard.gui.connected.isEmpty());
        keyboard.gui.states.clear();
        keyboard.hardware->plug();
        QVERIFY(keyboard.is_served()); // which applies at once what the monitor tells
        for (int profile = 0; profile < profile_count; ++profile) {
            const char wanted = stay < 0 ? 9 : 0;
            QCOMPARE(keyboard.state.table(keyboard_item::function_keys)[profile][5], wanted);
            QCOMPARE(keyboard.hardware->table(7, profile)[5], wanted);
        }
        QVERIFY(keyboard.monitor.end());
    }
};

QTEST_MAIN(keyboards_test)
#include "keyboards_test.moc"
