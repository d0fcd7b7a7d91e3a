#include "devices/keyboards/pelto_formats.h"
#include "persistence/settings.h"
#include "platform/input.h"
#include "simulated/devices/pelto_keyboard.h"
#include "simulated/system.h"
#include "tests/monitor/heard_sounds.h"
#include "tests/monitor/set_keyboard.h"

#include <QWindow>

class pelto_test : public QObject
{
    Q_OBJECT

    static QByteArray commands(const simulated_device &twin)
    {
        QByteArray seen;
        for (const QByteArray &report : twin.written(0))
            seen += report[1];
        return seen.toHex(' ');
    }

private slots:
    void initTestCase()
    {
        global_func_c::init();
        simulated_system::instance();
    }

    void keys_have_the_form_of_the_keyboard_data()
    {
        QTest::addColumn<int>("type");
        QTest::addColumn<QByteArray>("own"); // of functions 129 to 131
        QTest::addColumn<QByteArray>("fixed"); // what stands at its position whatever the user wants
        QTest::addColumn<QByteArray>("factory"); // where a new one has a function instead of a key
        QTest::addColumn<QByteArray>("held"); // one entry of each kind, the last of one that it alone knows
        QTest::newRow("plain") << int(product::pelto) << QByteArray("02000100 02000200 02000400")
                               << QByteArray("28 10010c00 36 10010d00 37 10010f00 41 10010000 42 10010400 "
                                             "49 10010100 50 10010500 58 10010600 62 10010a00 66 10010700 "
                                             "70 10010b00 74 10010800 78 10010900 79 10000000 106 0b000101 "
                                             "109 10010200 111 10010300 126 05000200 127 0300e200 "
                                             "133 0300ea00 134 0300e900")
                               << QByteArray(
                                      "0 199 8 202 71 194 122 205 123 198 124 205 125 200 127 210 129 192 "
                                      "130 196 131 210 132 207 133 209 134 208 135 197")
                               << QByteArray(
                                      "02000100 03008a01 0300ee00 0d000300 00000500 00e005e1 10010c00");
        QTest::newRow("FX") << int(product::pelto_fx) << QByteArray("01000100 01000200 01000400")
                            << QByteArray("6 0000e301 17 00003a00 23 00003b00 29 00003c00 35 00003d00 "
                                          "41 00003e00 47 00003f00 53 00004000 59 00004100 60 02000000 "
                                          "65 00004200 71 00004300 77 00004400 83 00004500 89 00004600 "
                                          "95 00004700 101 00004800 107 0300e200 113 0300ea00 119 0300e900 "
                                          "125 08000000")
                            << QByteArray("107 210 113 209 119 208")
                            << QByteArray("01000100 03008a01 0300ee00 04010300 00000500 00e005e1 02000000");
    }

    void keys_have_the_form_of_the_keyboard()
    {
        QFETCH(int, type);
        QFETCH(QByteArray, own);
        QFETCH(QByteArray, fixed);
        QFETCH(QByteArray, factory);
        QFETCH(QByteArray, held);
        const pelto_model &model = *find_pelto_model(type);
        const auto translated = [&model](int function) { // at the first position
            const QByteArray matrix = QByteArray(1, char(function)).leftJustified(3 * model.positions, 0);
            return translate_key_matrix(model, matrix, false);
        };
        const auto functions = [&](int first, int last) {
            QByteArrayList entries;
            for (int function = first; function <= last; ++function)
                entries += translated(function).left(4).toHex();
            return entries.join(' ');
        };
        QCOMPARE(functions(129, 131), own);
        QCOMPARE(functions(192, 194), "03008a01 03009201 03009401");
        QCOMPARE(functions(196, 202), "03002102 03002302 03002402 03002502 03002602 03002702 03002a02");
        QCOMPARE(
            functions(203, 210), "03008301 0300cd00 0300b500 0300b600 0300b700 0300e900 0300ea00 0300e200");

        QByteArrayList found;
        const QByteArray keys = translated(0);
        for (int position = 0; position < model.positions; ++position)
            if (const QByteArray entry = keys.mid(4 * position, 4); entry != QByteArray(4, 0))
                found << QByteArray::number(position) << entry.toHex();
        QCOMPARE(found.join(' '), fixed);

        found.clear();
        for (int position = 0; position < model.positions; ++position)
            if (const quint8 code = model.first_matrix[3 * position]; code >= 192 && code < 224)
                found << QByteArray::number(position) << QByteArray::number(code);
        QCOMPARE(found.join(' '), factory);

        QByteArray read = QByteArray("\x2C\4\x2C").repeated(model.positions);
        parse_device_key_map(model, QByteArray::fromHex(held).leftJustified(4 * model.positions, 0), read);
        QCOMPARE(read.left(3 * 7).toHex(), "810000c00000ff0000be0000050405b806052c042c");

        const auto state = make_product_state(type);
        const QVector<quint16> &offered = state->ability<key_access>()->table().functions;
        for (const quint16 function : {0x0501, 0x0502, 0x0503}) // power and sleep, which are clicks on an FX
            QCOMPARE(offered.contains(function), !model.is_fx);
    }

    void macros_have_the_form_of_the_keyboard_data()
    {
        QTest::addColumn<int>("type");
        QTest::addColumn<QVector<int>>("delays");
        QTest::addColumn<QByteArray>("held");
        QTest::newRow("plain") << int(product::pelto) << QVector{0, 1270, 1290, 26770}
                               << QByteArray("0002 0104 ff04 7f040101 ff04ff03");
        QTest::newRow("FX") << int(product::pelto_fx) << QVector{126, 127, 1000, 0}
                            << QByteArray("0002 0104 fe04 7f04007f ff0403e8");
    }

    void macros_have_the_form_of_the_keyboard()
    {
        QFETCH(int, type);
        QFETCH(QVector<int>, delays);
        QFETCH(QByteArray, held);
        const pelto_model &model = *find_pelto_model(type);
        macro_data_t macro = {.loop_count = 2, .type_and_count = 4}, back;
        for (int event = 0; event < 480; ++event) {
            const int delay = delays.value(event, 5000);
            const quint8 bytes[] = {4, quint8(1 + event % 2), quint8(delay), quint8(delay >> 8)};
            memcpy(macro.keys[event], bytes, 4);
        }
        held = QByteArray::fromHex(held).leftJustified(model.macro_size, 0);
        QCOMPARE(encode_device_macro(model, macro), held);
        decode_device_macro(model, held, back);
        QVERIFY(back.type_and_count == 4 && back.loop_count == 2 && memcmp(back.keys, macro.keys, 16) == 0);

        macro.type_and_count = 480;
        QCOMPARE(encode_device_macro(model, macro).size(), model.macro_size);
        decode_device_macro(model, QByteArray(model.macro_size, '\xFF'), back);
    }

    void each_holds_the_profile_in_use_data()
    {
        QTest::addColumn<QByteArray>("read");
        QTest::addColumn<QByteArray>("unchanged");
        QTest::addColumn<QByteArray>("changed");
        QTest::newRow("pelto") << QByteArray("85 80 88 8d 82 81") << QByteArray() << QByteArray("08 0d 11");
        QTest::newRow("pelto_fx") << QByteArray("97 80 88 84 83 8d 92 92 92 92 92 82") << QByteArray("08 08")
                                  << QByteArray("08 0d 11 08");
    }

    void each_holds_the_profile_in_use()
    {
        QFETCH(QByteArray, read);
        QFETCH(QByteArray, unchanged);
        QFETCH(QByteArray, changed);
        set_keyboard<pelto_keyboard> keyboard(QTest::currentDataTag(), 10);
        pelto_keyboard &twin = *keyboard.twin;
        QVERIFY(keyboard.is_served());
        QCOMPARE(commands(twin), read);
        twin.clear_log();
        QVERIFY(keyboard.apply());
        QCOMPARE(commands(twin), unchanged);

        key_access &keys = keyboard.keys();
        const key_entry on_q = *keys.table().find(key::q)->primary,
                        on_w = *keys.table().find(key::w)->primary;
        macro_record_t macro; // with finer times than a Pelto can hold
        macro.set_name("Long");
        for (int event = 0; event < 30; ++event)
            macro.keys.append({44, quint8(1 + event % 2), 0, 23});
        keys.set_macro(0, on_q, "Games", macro);
        keys.set_function(0, on_w, {function_code::hotkey, 2 | 4 | 8, 5});
        keyboard.presets().brightness.set(0, 1);
        twin.clear_log();
        QVERIFY(keyboard.apply());
        QCOMPARE(commands(twin), changed);
        keyboard.tap(key::w);
        QCOMPARE(twin.typed().sent().join(' '), "+E0 +E1 +05 -05 -E1 -E0");
        QCOMPARE(twin.lights().size(), keys.layout().keys.size());

        // What is read back costs neither the macro's times nor the third modifier.
        const QByteArray before = keyboard.state->write_answer();
        QVERIFY(keyboard.replug());
        QCOMPARE(keys.function(0, on_w).modifiers, 14);
        QCOMPARE(keys.macro_name(0, on_q), "Long");
        QVERIFY(keyboard.state->write_answer().contains(before.mid(before.indexOf("Long"), 500)));

        keyboard.state->m_profile.current = 3;
        QVERIFY(keyboard.apply());
        keyboard.tap(key::q);
        QCOMPARE(twin.typed().sent().mid(6).join(' '), "+14 -14");

        QVERIFY(keyboard.is_served_again([&] { keyboard.gui.send(keyboard.type, CSC_DRIVERRESET, {}); }));
        QCOMPARE(keys.function(0, on_w).code, function_code::key | 26);
    }

    void an_fx_chooses_its_profile_and_its_light()
    {
        set_keyboard<pelto_keyboard> keyboard("pelto_fx", 10);
        QVERIFY(keyboard.is_served());
        keyboard.presets().set_colors(2, {{key::esc, QColor(1, 2, 3)}});
        QVERIFY(keyboard.apply());
        keyboard.twin->clear_log();
        keyboard.twin->press("Profile 9", true);
        keyboard.twin->press("Profile 3", true);
        QTRY_COMPARE(commands(*keyboard.twin), "08 04 0d 12 08");
        QCOMPARE(keyboard.twin->written(0).first().toHex(), "0008010305000801e5");
        QCOMPARE(keyboard.twin->block(0x12).mid(15, 3).toHex(), "010203");

        QVERIFY(keyboard.is_served_again([&] { keyboard.twin->press("Effect", true); }));
        QCOMPARE(keyboard.presets().effect.get(2), 10);
    }

    void one_with_older_firmware_is_served_too()
    {
        set_keyboard<pelto_keyboard> keyboard("pelto_fx", 10);
        QVERIFY(keyboard.is_served());
        keyboard.twin->set_firmware_version(1);
        QVERIFY(keyboard.replug());
        QVERIFY(!keyboard.gui.ready.contains(keyboard.type));
        keyboard.twin->clear_log();
        QVERIFY(keyboard.apply());
        QCOMPARE(commands(*keyboard.twin), "08 08");
    }

    void the_program_in_front_chooses_the_profile_when_no_window_is_connected()
    {
        set_keyboard<pelto_keyboard> keyboard("pelto", 10);
        QVERIFY(keyboard.is_served());
        set_text(keyboard.state->m_game_file_names[2].path[4], QCoreApplication::applicationFilePath());
        keyboard.state->m_profile_datas[2].auto_switch = 1;
        keyboard.state->m_main_sub_data.desktop_profile = 3;
        QVERIFY(keyboard.apply());

        QWindow window;
        window.show();
        QVERIFY(QTest::qWaitForWindowActive(&window));
        keyboard.twin->clear_log();
        keyboard.gui.monitor.close();
        QTRY_COMPARE(commands(*keyboard.twin), "08 0d");
        window.close();
        QTRY_COMPARE(commands(*keyboard.twin), "08 0d 08 0d");

        gui_client next;
        QVERIFY(next.wait_for_product(keyboard.type) && keyboard.state->read(next.states[keyboard.type]));
        QCOMPARE(int(keyboard.state->m_profile.current), 3);
    }

    void typing_is_heard_wherever_it_happens()
    {
        set_keyboard<pelto_keyboard> keyboard("pelto", 10);
        QVERIFY(keyboard.is_served());
        const auto type = [] { tap_key(4); };
        QVERIFY(!is_heard(type));
        keyboard.set(value::typing_sound, 3);
        QVERIFY(keyboard.apply());
        QTRY_VERIFY_WITH_TIMEOUT(is_heard(type), 20000);
    }
};

QTEST_MAIN(pelto_test)
#include "pelto_test.moc"
