#include "devices/base/monitor_device.h"
#include "persistence/macro_layouts.h"
#include "platform/clock.h"
#include "products/mice/mouse_records.h"
#include "simulated/devices/nuvo_se_mouse.h"
#include "tests/devices/mouse_at_work.h"
#include "tests/devices/played_effects.h"

namespace
{
// As an effect does it: the device's own grid with other colours.
void show_colors(orva_device_i &light, const QVector<QColor> &colors)
{
    zone_grid grid = light.zone_keys(-1);
    for (int led = 0; led < colors.size(); ++led)
        grid[led][0].color = to_image(colors[led]);
    show_frame(light, {{-1, grid}});
}
} // namespace

// What the mice with lights, those with room for one profile, and the office mice do in their own way.
class lit_mice_test : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase()
    {
        global_func_c::init();
        set_clock_speed(20);
    }
    void cleanup() { QTRY_COMPARE(device_worker::count(), 0); }

    void lights_follow_the_mode_data()
    {
        QTest::addColumn<QByteArray>("by_suite");
        QTest::addColumn<QByteArray>("by_itself");
        const QByteArray on("\x0E\6\1\1\0\xFF", 6);
        QTest::newRow("halm_orva_black") << on << QByteArray("\x0E\6\0\0\0\xFF", 6);
        QTest::newRow("melo_100") << on << QByteArray("\x0E\6\1\0\0\xFF", 6);
        QTest::newRow("vask_pro") << on << QByteArray("\x0E\6\1\0\0\xFF", 6);
        QTest::newRow("rt200") << on << QByteArray("\x0E\6\1\0\0\xFF", 6);
    }
    void lights_follow_the_mode()
    {
        QFETCH(QByteArray, by_suite);
        QFETCH(QByteArray, by_itself);
        const QVector<QColor> colors = {QColor(255, 0, 0), QColor(0, 100, 200)};
        played_effects effects;
        mouse_at_work mouse(QTest::currentDataTag());
        QVERIFY(mouse.is_ready());
        mouse.kernel.effects = &effects;
        orva_device_i &light = *query<orva_device_i>(mouse.device.get());
        const auto set_mode = [&mouse](int mode) {
            mouse.device->on_receiving_cmd({.command = CSC_GET_ALL_DATA});
            return mouse.apply(mouse.with(mouse.hardware.settings(), mouse.model.light.mode_at, mode));
        };

        QVERIFY(set_mode(1));
        QTRY_COMPARE(mouse.hardware.feature(14), by_itself);
        QVERIFY(effects.running.isEmpty());
        show_colors(light, colors);
        QVERIFY(set_mode(9));
        QTRY_COMPARE(mouse.hardware.feature(14), by_suite);
        QTRY_COMPARE(effects.running, QVector<orva_device_i *>{&light});
        QCOMPARE(light.effect_id(), 0x0114);
        QCOMPARE(mouse.written(mouse.model.light.frame_report), 0);
        show_colors(light, {colors[1], colors[0]});
        show_colors(light, colors);
        QTRY_COMPARE(mouse.hardware.lights(), colors);
        show_colors(light, {QColor(200, 100, 50, 0), colors[1]});
        QTRY_COMPARE(mouse.hardware.lights()[0], QColor(Qt::black));

        const auto lights_itself = [&mouse] {
            const auto log = mouse.hardware.log();
            return std::any_of(log.begin(), log.end(), [](const exchanged_report &sent) {
                return sent.report == QByteArray("\x0E\6\0\0\0\xFF", 6);
            });
        };
        mouse.hardware.clear_log();
        mouse.device->activate_driver_status(false); // the session ends
        QTRY_VERIFY(lights_itself());
        mouse.device->activate_driver_status(true); // or does not, or the computer has slept
        QTRY_COMPARE(mouse.hardware.feature(14), by_suite);
        show_colors(light, {QColor(200, 100, 50, 0), colors[1]});
        QTRY_VERIFY(mouse.written(mouse.model.light.frame_report) > 0);

        mouse.hardware.clear_log();
        mouse.device->stop_filter_thread();
        QVERIFY(effects.running.isEmpty());
        QTRY_VERIFY(lights_itself());
    }

    void the_melo_is_read_in_order_and_lit_a_second_later()
    {
        mouse_at_work mouse("melo_120");
        qint64 ready_at = 0;
        connect(static_cast<monitor_device_c *>(mouse.device.get()), &monitor_device_c::became_ready,
            [&] { ready_at = now_ms(); });
        QTRY_VERIFY_WITH_TIMEOUT(mouse.written(14) > 0, 20000);
        QVERIFY(now_ms() - ready_at >= 900);
        QByteArray order;
        for (const exchanged_report &report : mouse.hardware.log())
            if (report.report[0] != char(4) && !order.endsWith(report.report[0]))
                order += report.report[0];
        QCOMPARE(order.toHex(' '), QByteArray("09 05 06 07 11 0f 0e"));
    }

    void byte_2_of_a_record_is_carried_data()
    {
        QTest::addColumn<int>("sent");
        QTest::newRow("halm_orva_gray") << 3;
        QTest::newRow("vask_orva") << 3;
        QTest::newRow("vizor") << 3;
        QTest::newRow("rt200") << 0; // is stamped with the profile
    }
    void byte_2_of_a_record_is_carried()
    {
        mouse_at_work mouse(QTest::currentDataTag());
        QVERIFY(mouse.is_ready());
        QByteArray changed = mouse.hardware.settings();
        changed[2] = 3;
        changed[mouse.model.polling_rate_at] = char(changed.at(mouse.model.polling_rate_at) ^ 1);
        QVERIFY(mouse.apply(mouse.with(mouse.hardware.settings(), changed)));
        QCOMPARE(mouse.written(6), 1);
        QTEST(int(mouse.hardware.written(6)[0].at(2)), "sent");
    }

    void effects_hear_of_the_flip_shift_key_data()
    {
        QTest::addColumn<QByteArray>("press"); // as the mouse reports it
        QTest::addColumn<QByteArray>("release");
        QTest::addColumn<QString>("key");
        QTest::newRow("halm_orva_white")
            << QByteArray("\3\5\xEE\0\1\0", 6) << QByteArray("\3\5\xEE\0\0\0", 6) << "0";
        QTest::newRow("melo_120") << QByteArray("\3\5\xEE\0\xA7\0", 6) << QByteArray("\3\5\xEE\0\xE7\0", 6)
                                  << "1";
        QTest::newRow("vask_pro") << QByteArray("\3\5\xEE\0\xA7\0", 6) << QByteArray("\3\5\xEE\0\xE7\0", 6)
                                  << "1";
        QTest::newRow("nuvo_ultra") << QByteArray("\3\5\xEE\0\xA7\1", 6) << QByteArray("\3\5\xEE\0\xE7\1", 6)
                                    << "0";
    }
    void effects_hear_of_the_flip_shift_key()
    {
        QFETCH(QByteArray, press);
        QFETCH(QByteArray, release);
        QFETCH(QString, key);
        played_effects effects;
        mouse_at_work mouse(QTest::currentDataTag());
        mouse.kernel.effects = &effects;
        QVERIFY(mouse.is_ready());
        QByteArray buttons = mouse.hardware.buttons_block();
        if (mouse.model.button.size == 4) // the thumb button has the function
            buttons.replace(mouse.model.button.place_of(6), 4, QByteArray("\0\0\1\x0A", 4));
        QVERIFY(mouse.apply(mouse.with(mouse.hardware.buttons_block(), buttons)));
        mouse.hardware.send(press);
        mouse.hardware.send(release);
        QTRY_COMPARE(effects.events, (QStringList{"12 #ffffff 1 " + key, "12 #ffffff 0 " + key}));
    }

    void vask_orva_lights_eleven_places_data()
    {
        QTest::addColumn<int>("mode_at");
        QTest::newRow("vask_orva") << 18;
        QTest::newRow("vask_orva_16k") << 33;
    }
    void vask_orva_lights_eleven_places()
    {
        QFETCH(int, mode_at);
        played_effects effects;
        mouse_at_work mouse(QTest::currentDataTag());
        mouse.kernel.effects = &effects;
        QVERIFY(mouse.is_ready());
        const QByteArray end = write_all(QVector<QByteArray>(5, QByteArray(1, 0)), qint32(0));
        QVERIFY(
            mouse.kernel.sent(MSC_GET_ALL_DATA).last().endsWith(end)); // the page's own, no stored profiles
        orva_device_i &light = *query<orva_device_i>(mouse.device.get());
        QCOMPARE(light.product_type(), int(product::vask_orva));

        QByteArray settings = mouse.hardware.settings();
        settings[mode_at] = 6;
        settings[mode_at + 1] = 2;
        const int last_color = mode_at + 28 + 5 * 10;
        settings.replace(last_color, 4, QByteArray("\x80\1\2\3", 4));
        QVERIFY(mouse.apply(mouse.with(mouse.hardware.settings(), settings)));
        QTRY_COMPARE(effects.running, QVector<orva_device_i *>{&light});
        QCOMPARE(light.effect_id(), 0x0814);
        QCOMPARE(light.effect_speed(-1), 2);
        QCOMPARE(light.colors().size(), 11);
        QCOMPARE(light.colors()[10], QColor(1, 2, 3));

        // A snake on its way: each place of it has an LED, and the frame shows them where they are.
        zone_grid grid = light.zone_keys(-1);
        QCOMPARE(to_color(grid[4][2].color), QColor(1, 2, 3, 128));
        int leds = 0;
        for (auto &column : grid)
            for (lighting_effect_t &cell : column) {
                leds += cell.enabled;
                cell.color = to_image(Qt::black);
            }
        QCOMPARE(leds, 11);
        for (const auto &[column, row] : query<orva_snake_device_i>(&light)->snake_path(-1))
            QVERIFY(grid[column][row].enabled);
        grid[3][4].color = to_image(QColor(255, 128, 0, 128));
        show_frame(light, {{-1, grid}});
        QVector<QColor> shown(11, Qt::black);
        shown[8] = QColor(128, 64, 0);
        QTRY_COMPARE(mouse.hardware.lights(), shown);

        // Its Flip-Shift keys, and all of them together.
        QVERIFY(mouse.apply(mouse.with(mouse.hardware.buttons_block(), 3 + 3 * 8, 0x41)));
        effects.events.clear();
        mouse.report(0xEE, 0x01, 0x04); // with a button that does something else
        mouse.report(0xEE, 0x00, 0x04);
        mouse.report(0xEE, 0x81, 0x00);
        mouse.report(0xEE, 0x01, 0x00);
        const QString pressed = "12 #ffffff 1 3";
        const QString released = "12 #ffffff 0 3";
        QTRY_COMPARE(effects.events, (QStringList{pressed, released, pressed, released}));
    }

    // The mouse has room for one profile: the chosen one is brought to it, in its own words.
    void another_profile_is_brought_to_the_mouse()
    {
        mouse_at_work mouse("rt200");
        QVERIFY(mouse.is_ready());
        constexpr int button = 4;
        const int assignment = mouse.model.button.place_of(button);

        mouse.hardware.clear_log();
        mouse.hardware.press("Profile 3", true);
        QTRY_COMPARE(mouse.hardware.settings()[2], char(2));
        QTRY_COMPARE(mouse.hardware.buttons_block()[2], char(2));
        QCOMPARE(mouse.hardware.settings()[30], char(3)); // as it comes with the mouse
        QByteArray order; // of the records
        for (const exchanged_report &one : mouse.hardware.log())
            if (one.direction == exchanged_report::set_feature
                && QByteArray("\6\7\x0F").contains(one.report[0]))
                order += one.report[0];
        QCOMPARE(order, QByteArray("\6\7"));

        // "Until released" is 2 on the page; the mouse wants a mark and a count of 0 with it.
        const QByteArray before = mouse.hardware.buttons_block();
        QByteArray after = before;
        after.replace(assignment, 4, QByteArray("\0\0\2\7", 4));
        mouse_macro_info_t macro;
        macro.profile = 2;
        macro.button = button + 1;
        const QByteArray no_macro(reinterpret_cast<const char *>(&macro), sizeof macro);
        strcpy(macro.member_name, "Combo");
        macro.loop_count = 1;
        const QByteArray combo(reinterpret_cast<const char *>(&macro), sizeof macro);
        QByteArray state = mouse.kernel.sent(MSC_GET_ALL_DATA).last();
        QVERIFY(state.contains(before) && state.contains(no_macro));
        state[state.indexOf(QByteArray("\5\4\0\5", 4)) + 2] = 2;
        QVERIFY(mouse.apply(state.replace(before, after).replace(no_macro, combo)));

        const auto is_there = [&] {
            const QByteArray held = mouse.hardware.macro(2, button);
            return mouse.hardware.buttons_block().mid(assignment, 4) == QByteArray("\0\1\2\7", 4)
                && held.mid(45, 5) == "Combo" && held[79] == char(0);
        };
        QVERIFY(is_there());
        mouse.hardware.press("Profile 2", true);
        QTRY_COMPARE(mouse.hardware.buttons_block()[2], char(1));
        QCOMPARE(mouse.hardware.buttons_block()[assignment + 3], char(1));
        mouse.hardware.press("Profile 3", true);
        QTRY_VERIFY(is_there());
    }

    // The user has given the name to another macro since.
    void a_renamed_macro_joins_the_list_once()
    {
        constexpr int profile = 2; // which the mouse does not hold
        constexpr int button = 4;
        mouse_at_work mouse("rt200");
        QVERIFY(mouse.is_ready());
        mouse_records state(mouse.model);
        mouse_macro_info_t &macro = state.m_unit_macros[profile][button];
        strcpy(macro.group_name, "Games");
        strcpy(macro.member_name, "Combo");
        state.m_buttons[profile][mouse.model.button.place_of(button) + 3] = char(mouse.model.button.macro);
        mouse.device->stop_filter_thread();
        field_list fields;
        state.add_fields(mouse.model, fields);
        fields.save(global_func_c::get_product_setting_name(mouse.model.type));

        macro_record_t other;
        other.set_name("Combo");
        other.keys = {{4, 1, 0, 50}};
        QVector<macro_group_t> list{{"Games", {other}}};
        mouse.kernel.macros_of_user = &list;
        for (int start = 0; start < 2; ++start) {
            mouse.start();
            QVERIFY(mouse.is_ready());
            QCOMPARE(list[0].macros.size(), 2);
        }
    }

    void a_button_opens_the_configuration_program()
    {
        mouse_at_work mouse("rt100");
        QVERIFY(mouse.is_ready());
        mouse.hardware.send(QByteArray("\3\6\xF1\2\0\1", 6)); // released
        mouse.hardware.send(QByteArray("\3\6\xF1\xFF\0\0", 6)); // no such function
        mouse.hardware.send(QByteArray("\3\6\xF1\2\0\0", 6));
        mouse.report(0xD0, 1); // the last one: all others have been seen
        QTRY_COMPARE(mouse.kernel.sent(MSC_GET_MAIN_SETTING).size(), 1);
        QCOMPARE(mouse.kernel.opened, 1);
    }

    void dpi_adapts_to_the_user()
    {
        mouse_at_work mouse("melo_100");
        QVERIFY(mouse.is_ready());
        auto *automatic = query<automatic_dpi_listener_i>(mouse.device.get());
        automatic->on_dpi_automatic_calibrate_finish(true); // the stage does not take part
        QVERIFY(mouse.apply(mouse.with(mouse.hardware.settings(), mouse.model.dpi.automatic_at, 1)));
        QCOMPARE(mouse.written(18), 0);
        automatic->on_dpi_automatic_calibrate_finish(false); // 400 becomes 300
        QTRY_COMPARE(mouse.written(18), 1);
        QCOMPARE(mouse.hardware.feature(18).left(8), QByteArray("\x12\x40\0\x06\0\x06\0\0", 8));
    }

    void the_nuvo_ultra_has_one_light_and_eighteen_assignments()
    {
        played_effects effects;
        mouse_at_work mouse("nuvo_ultra");
        mouse.kernel.effects = &effects;
        QVERIFY(mouse.is_ready());
        QVERIFY(mouse.apply(mouse.with(mouse.hardware.buttons_block(), 74, 1)));
        QCOMPARE(mouse.hardware.buttons_block().size(), 77);
        QCOMPARE(mouse.hardware.buttons_block().at(74), char(1));

        orva_device_i &light = *query<orva_device_i>(mouse.device.get());
        QCOMPARE(light.product_type(), 39);
        QVERIFY(mouse.apply(mouse.with(mouse.hardware.settings(), 30, 9)));
        QTRY_COMPARE(effects.running, QVector<orva_device_i *>{&light});
        show_colors(light, {QColor(1, 2, 3)});
        QTRY_COMPARE(mouse.written(13), 1);
        QCOMPARE(mouse.hardware.written(13)[0].toHex(' '), QByteArray("0d 0b 01 02 03 00 00 00 00 00 00"));
    }

    void the_vask_pro_has_the_last_word_on_its_profiles()
    {
        mouse_at_work mouse("vask_pro");
        QVERIFY(mouse.is_ready());
        QByteArray order;
        for (const exchanged_report &report : mouse.hardware.log())
            if (report.report[0] != char(4) && !order.endsWith(report.report[0]))
                order += report.report[0];
        QCOMPARE(order.left(7).toHex(' '), QByteArray("09 05 06 07 11 09 0f"));
        QTRY_VERIFY(mouse.hardware.written(14).contains(QByteArray("\x0E\3\1")));

        QVERIFY(mouse.apply(mouse.with(mouse.hardware.settings(), 7, 20)));
        mouse.device->stop_filter_thread();
        QTRY_COMPARE(device_worker::count(), 0);
        QVector<QByteArray> noted;
        QTRY_VERIFY(read_setting(
            global_func_c::get_product_setting_name(product::vask_pro), "m_main_setting", noted));
        mouse.hardware.press("DPI +", true); // while the suite is away
        QVERIFY(noted[0] != mouse.hardware.settings());
        mouse.start();
        QVERIFY(mouse.is_ready());
        QVERIFY(mouse.kernel.sent(MSC_GET_ALL_DATA).last().contains(mouse.hardware.settings()));
    }

    void an_office_mouse_is_served_with_any_firmware()
    {
        mouse_at_work<nuvo_se_mouse> mouse("nuvo_se");
        QVERIFY(mouse.is_ready());
        mouse.hardware.set_firmware_version(101);
        mouse.device->stop_filter_thread();
        QTRY_COMPARE(device_worker::count(), 0);
        mouse.start();
        QVERIFY(mouse.is_ready());
        QCOMPARE(mouse.device->mcu_version(), 101);
        QCOMPARE(mouse.kernel.update_notices, 1);
        QVERIFY(mouse.kernel.accepted.isEmpty());
    }

    void an_office_mouse_answers_commands()
    {
        mouse_at_work<nuvo_se_mouse> mouse("nuvo_se", true);
        QVERIFY(mouse.is_ready());
        for (const exchanged_report &sent : mouse.hardware.log())
            QCOMPARE(sent.report.size(), 9); // not the reset that others want after an update
        const auto &model = mouse.model;
        QTRY_COMPARE(mouse.kernel.sent(MSC_GET_MAIN_SETTING).size(), 1); // the stage that it is in
        mouse.device->on_receiving_cmd({.command = CSC_GET_ALL_DATA});
        const QByteArray record = mouse.kernel.sent(MSC_GET_MAIN_SETTING).last().mid(8);
        QCOMPARE(record[model.dpi.current_at], char(1));
        for (const auto &[stage, dpi] : {std::pair(0, 400), {1, 800}, {2, 1600}, {3, 3200}, {4, 5000}})
            QCOMPARE(model.dpi.get(record, stage), dpi);

        QByteArray changed = record;
        model.dpi.set(changed, 2, 1000);
        changed[20] = 0x55;
        mouse.hardware.clear_log();
        QVERIFY(mouse.apply(mouse.kernel.sent(MSC_GET_ALL_DATA).last().replace(record, changed)));
        QCOMPARE(mouse.hardware.held(7), QByteArray("\1\5\x08\x12\x16\x49", 6));
        QCOMPARE(mouse.hardware.held(0x0C), QByteArray("\0\x55\xFF\0\0\0", 6));
        QVERIFY(mouse.apply(
            mouse.kernel.sent(MSC_GET_ALL_DATA).last().replace(record, changed))); // the same again
        QByteArray commands;
        for (const QByteArray &sent : mouse.hardware.written(0))
            if (quint8(sent[1]) < 0x80) // the others are questions
                commands += sent[1];
        QCOMPARE(commands.toHex(' '), QByteArray("08 07 01 0c"));

        mouse.hardware.press("DPI", true);
        QTRY_COMPARE(mouse.kernel.sent(MSC_GET_MAIN_SETTING).size(), 2);
        QCOMPARE(mouse.kernel.sent(MSC_GET_MAIN_SETTING).last()[8 + model.dpi.current_at], char(2));

        mouse.device->on_receiving_cmd({.command = CSC_DRIVERRESET});
        QTRY_COMPARE(mouse.kernel.sent(MSC_PLEXA_UNLOCK).size(), 1);
        QCOMPARE(mouse.hardware.held(7), QByteArray("\1\5\x08\x12\x24\x49", 6));
        QTRY_COMPARE(mouse.kernel.sent(MSC_GET_MAIN_SETTING).last()[8 + model.dpi.current_at], char(1));
    }
};

QTEST_MAIN(lit_mice_test)
#include "lit_mice_test.moc"
