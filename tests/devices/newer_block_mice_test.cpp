#include "devices/base/monitor_device.h"
#include "platform/clock.h"
#include "products/base/key_access.h"
#include "products/mice/mouse_state.h"
#include "simulated/devices/vask_air_mouse.h"
#include "tests/devices/mouse_at_work.h"
#include "tests/devices/played_effects.h"
#include "tests/devices/shown_battery.h"

namespace
{
// The reports in their order, each kind once where it comes in a row, without the requests.
QByteArray order_of(const simulated_device &mouse)
{
    QByteArray order;
    for (const exchanged_report &one : mouse.log())
        if (one.report[0] != char(4) && !order.endsWith(one.report[0]))
            order += one.report[0];
    return order.toHex(' ');
}

template <class Mouse> bool show_page(Mouse &mouse, mouse_state &page)
{
    mouse.device->on_receiving_cmd({.command = CSC_GET_ALL_DATA});
    return page.read(mouse.kernel.sent(MSC_GET_ALL_DATA).last());
}
} // namespace

// What the Vask XP and the Vask Air do in their own way, and the macros of their relatives.
class newer_block_mice_test : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase()
    {
        global_func_c::init();
        set_clock_speed(50);
    }
    void cleanup() { QTRY_COMPARE(device_worker::count(), 0); }

    void macros_and_settings_arrive_and_come_back_data()
    {
        QTest::addColumn<QByteArray>("written");
        QTest::addColumn<QByteArray>("entry"); // of a macro that is played so many times
        const QByteArray plain("\0\0\0\7", 4), converted("\0\1\2\7", 4);
        QTest::newRow("nuvo_ultra") << QByteArray("07 06 11 08") << plain;
        QTest::newRow("nuvo_ultra_cafe") << QByteArray("07 06 11 08") << plain;
        QTest::newRow("vask_pro") << QByteArray("07 06 08 11") << converted;
        QTest::newRow("vask_xp") << QByteArray("07 06 08 11") << converted;
        QTest::newRow("vask_air") << QByteArray("07 06 08") << converted;
    }
    void macros_and_settings_arrive_and_come_back()
    {
        QFETCH(QByteArray, written);
        QFETCH(QByteArray, entry);
        mouse_at_work mouse(QTest::currentDataTag());
        QVERIFY(mouse.is_ready());
        mouse_state page(mouse.model);
        QVERIFY(show_page(mouse, page));
        const int last = mouse.model.button.count - 1, at = 3 + 4 * last;
        page.m_buttons[4].replace(at, 4, QByteArray("\0\0\0\7", 4));
        page.m_unit_macros[4][last].loop_count = 3;
        mouse.model.dpi.set(page.m_settings[4], 4, 16000);
        if (const product_value *debounce = page.find_value(value::debounce))
            debounce->set(0, 4);

        // What did not arrive the first time comes with the next apply, and nothing with the third.
        mouse.hardware.set_mood(device_mood::refusing);
        QVERIFY(mouse.apply(page.write_answer()));
        QCOMPARE(mouse.kernel.sent(MSC_HARDWARE_NOTICE).size(), 1);
        mouse.hardware.set_mood(device_mood::well);
        for (const QByteArray &expected : {written, QByteArray()}) {
            mouse.hardware.clear_log();
            QVERIFY(mouse.apply(page.write_answer()));
            QCOMPARE(order_of(mouse.hardware).replace("0e", "").simplified(), expected);
        }
        QCOMPARE(mouse.hardware.buttons_block(4).mid(at, 4), entry);
        QCOMPARE(mouse.hardware.macro(4, last).mid(79, 2), QByteArray("\3\0", 2));

        mouse.start();
        QVERIFY(mouse.is_ready() && show_page(mouse, page));
        QCOMPARE(page.m_buttons[4].mid(at + 2, 2), QByteArray("\0\7", 2));
        QCOMPARE(int(page.m_unit_macros[4][last].loop_count), 3);
        QCOMPARE(mouse.model.dpi.get(page.m_settings[4], 4), 16000);
    }

    void a_macro_reaches_its_button_however_the_mouse_counts_data()
    {
        QTest::addColumn<int>("first_button");
        for (const char *name : {"melo_100", "rt200", "nuvo_ultra", "vask_pro", "vask_xp", "vask_air"})
            for (const int first : {0, 1})
                QTest::addRow("%s, from %d", name, first) << first;
    }
    void a_macro_reaches_its_button_however_the_mouse_counts()
    {
        QFETCH(int, first_button);
        mouse_at_work mouse(QByteArray(QTest::currentDataTag()).split(',')[0]);
        mouse.hardware.count_macros_from(first_button);
        QVERIFY(mouse.is_ready());
        mouse_state page(mouse.model);
        QVERIFY(show_page(mouse, page));
        const int last = mouse.model.button.count - 1;
        const auto set = [&](int button, char key) {
            page.m_buttons[0].replace(3 + 4 * button, 4, QByteArray("\0\0\1\7", 4));
            page.m_unit_macros[0][button].units[1] = quint8(key);
        };
        const auto held = [&] {
            QByteArray keys;
            for (const int button : {0, 1, last})
                keys += mouse.hardware.macro(0, button).mid(82, 1);
            return keys;
        };
        set(last, 'c');
        QVERIFY(mouse.apply(page.write_answer()));
        set(0, 'a');
        set(1, 'b');
        QVERIFY(mouse.apply(page.write_answer()));
        QCOMPARE(held(), QByteArray("abc"));

        mouse.start(); // it has to find out anew, and the neighbour keeps its macro
        QVERIFY(mouse.is_ready() && show_page(mouse, page));
        set(0, 'd');
        QVERIFY(mouse.apply(page.write_answer()));
        QCOMPARE(held(), QByteArray("dbc"));
    }

    // What is lost on the way says nothing about how the mouse counts.
    void a_lost_report_moves_no_macro_data()
    {
        QTest::addColumn<int>("first_button");
        QTest::addColumn<int>("lost");
        for (const char *name : {"melo_100", "rt200", "nuvo_ultra", "vask_pro", "vask_xp", "vask_air"})
            for (const int first : {0, 1})
                for (const int lost : {1, 2})
                    QTest::addRow("%s, from %d, %d lost", name, first, lost) << first << lost;
    }
    void a_lost_report_moves_no_macro()
    {
        QFETCH(int, first_button);
        QFETCH(int, lost);
        mouse_at_work mouse(QByteArray(QTest::currentDataTag()).split(',')[0]);
        mouse.hardware.count_macros_from(first_button);
        QVERIFY(mouse.is_ready());
        mouse_state page(mouse.model);
        QVERIFY(show_page(mouse, page));
        const auto set = [&](int button, char key) { page.m_unit_macros[0][button].units[1] = quint8(key); };
        for (const int button : {0, 1, 2})
            page.m_buttons[0].replace(3 + 4 * button, 4, QByteArray("\0\0\1\7", 4));
        set(0, 'a');
        set(2, 'c');
        QVERIFY(mouse.apply(page.write_answer()));
        mouse.start(); // it has to find out anew
        QVERIFY(mouse.is_ready() && show_page(mouse, page));

        set(1, 'b');
        mouse.hardware.set_mood(device_mood::refusing, lost);
        QVERIFY(mouse.apply(page.write_answer()));
        if (!mouse.kernel.sent(MSC_HARDWARE_NOTICE).isEmpty()) // the user tries again
            QVERIFY(mouse.apply(page.write_answer()));
        for (const int button : {0, 1, 2})
            QCOMPARE(mouse.hardware.macro(0, button).at(82), char('a' + button));
    }

    void the_xp_lights_twenty_leds_while_the_display_is_on()
    {
        played_effects effects;
        mouse_at_work mouse("vask_xp");
        mouse.kernel.effects = &effects;
        QTRY_COMPARE_WITH_TIMEOUT(mouse.hardware.feature(14), QByteArray("\x0E\6\1\0\0\xFF", 6), 20000);
        QCOMPARE(order_of(mouse.hardware), QByteArray("09 05 06 07 11 0f 0e"));
        QVERIFY(mouse.apply(mouse.with(mouse.hardware.settings(), 30, 9)));
        orva_device_i &light = *query<orva_device_i>(mouse.device.get());
        QTRY_COMPARE(effects.running.size(), 1);

        zone_grid grid = light.zone_keys(-1);
        for (int column = 0; column < 11; ++column)
            for (int row = 0; row < 2; ++row)
                grid[column][row].color = to_image(QColor(column, row, 7));
        show_frame(light, {{-1, grid}});
        QByteArray frame = "\x0D\x7A";
        for (const int place :
            {0, 1, 10, 11, 20, 21, 30, 31, 40, 60, 70, 71, 80, 81, 90, 91, 100, 101, 50, 51})
            frame.append(char(place / 10)).append(char(place % 10)).append("\7\xFF\xFF\xFF");
        QTRY_COMPARE(mouse.hardware.written(13).value(0), frame);

        auto *display = query<os_power_status_listener_i>(mouse.device.get());
        display->on_os_power_status(0);
        display->on_os_power_status(2); // dimmed
        QVERIFY(effects.running.isEmpty());
        display->on_os_power_status(1);
        QTRY_COMPARE(effects.running.size(), 1);
    }

    void the_air_tells_of_its_battery()
    {
        shown_battery shown;
        mouse_at_work<vask_air_mouse> mouse("vask_air");
        mouse.kernel.service = &shown;
        QTRY_COMPARE_WITH_TIMEOUT(mouse.hardware.written(14).size(), 2, 20000);
        QCOMPARE(
            mouse.hardware.written(14), (QVector{QByteArray("\x0E\6\1\0\0\0", 6), QByteArray("\x0E\3\1")}));
        QVERIFY(order_of(mouse.hardware).startsWith("09 05 06 07 0e"));
        QVERIFY(shown.icon.picture.isEmpty() && !shown.popups);

        mouse_state page(mouse.model);
        QVERIFY(show_page(mouse, page));
        QCOMPARE(page.m_battery.level(), 80);
        page.m_battery.wishes = "\1\1";
        QVERIFY(mouse.apply(page.write_answer()));
        QCOMPARE(mouse.written(6) + mouse.written(7), 0);
        QCOMPARE(shown.icon.tool_tip, QString("80%"));
        QCOMPARE(shown.popups, 1);

        mouse.hardware.set_control("Battery", 60);
        QTRY_COMPARE(shown.popup.minutes_left, 7055);
        QCOMPARE(mouse.kernel.sent(MSC_WIRELESS_STATUS).last(), QByteArray(1, 60));
        mouse.hardware.drain_silently(37); // the poll finds it
        QTRY_COMPARE_WITH_TIMEOUT(shown.icon.picture, QString("://image/battery/battery_40.ico"), 20000);
        QCOMPARE(shown.popup.minutes_left, 3225);
        QCOMPARE(shown.popups, 3);

        for (const bool is_linked : {false, true, true})
            query<bluetooth_link_listener_i>(mouse.device.get())->set_bt_link_state(is_linked);
        QCOMPARE(mouse.kernel.sent(MSC_BLUETOOTH_LINK), QVector{QByteArray(1, 1)});

        mouse.start();
        QVERIFY(mouse.is_ready());
        QCOMPARE(shown.icon.tool_tip, QString("37%"));
    }

    void the_air_is_not_believed_while_it_resets()
    {
        mouse_at_work mouse("vask_air");
        QVERIFY(mouse.is_ready());
        mouse.report(8, 0);
        mouse.report(0xB0, 4);
        mouse.report(0xD0, 1);
        mouse.report(8, 2); // it has failed
        QTRY_COMPARE_WITH_TIMEOUT(mouse.kernel.read, 2, 20000);
        mouse.report(0xD0, 2);
        QTRY_COMPARE(mouse.kernel.sent(MSC_GET_MAIN_SETTING).size(), 1);
        const QByteArray settings = mouse.kernel.sent(MSC_GET_MAIN_SETTING)[0].mid(8);
        QCOMPARE(settings[4], char(0));
        QCOMPARE(settings[15], char(1));
    }
};

QTEST_MAIN(newer_block_mice_test)
#include "newer_block_mice_test.moc"
