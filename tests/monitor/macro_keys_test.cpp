#include "platform/input.h"
#include "products/mice/mouse_state.h"

#include "tests/monitor/input/played_macros.h"
#include "tests/monitor/served_keyboard.h"

#include <QLineEdit>

#include <linux/input.h>

// The real monitor, from a key of a device to the window or the game that gets it.
class macro_keys_test : public QObject
{
    Q_OBJECT
    static constexpr int button = 7; // from 1

    static void put(macro_data_t &record, const QByteArray &macro)
    {
        constexpr int from_loops = 5;
        memcpy(&record.loop_count, macro.constData() + from_loops, macro.size() - from_loops);
        qstrcpy(record.group_name, "Mine");
        qstrcpy(record.member_name, "Typing");
    }

    static bool is_player_ready()
    {
        QDir logs(global_func_c::get_user_data_path() + "log/monitor");
        QFile log(logs.filePath(logs.entryList(QDir::Files, QDir::Time).value(0)));
        const QByteArray text = log.open(QFile::ReadOnly) ? log.readAll() : QByteArray();
        return text.lastIndexOf("driver connect success") > text.lastIndexOf("driver disconnected");
    }

    simulated_uhid m_uhid;
    simulated_uinput m_uinput;
    QLineEdit m_field;

private slots:
    void initTestCase()
    {
        global_func_c::init();
        m_field.show();
        QVERIFY(QTest::qWaitForWindowActive(&m_field));
    }

    void the_ostra_types_a_macro_and_works_a_gamepad()
    {
        running_monitor monitor;
        gui_client gui;
        const auto mouse = make_mouse("ostra");
        mouse->plug();
        mouse_state page(*find_mouse_model(product::ostra));
        QVERIFY(gui.wait_for_product(product::ostra) && page.read(gui.states[product::ostra]));
        const auto assign = [&](int id, quint8 function) {
            page.m_buttons[0][3 * id] = char(function);
            return gui.apply(product::ostra, page.write_answer());
        };

        put(page.m_macros[0][button - 1],
            device_macro(MT_EXECUTE_WHILE_PRESSING, 1, "+e1 +12 -12 -e1 +0e -0e"));
        QVERIFY(assign(button, 48));
        QTRY_VERIFY(is_player_ready());
        mouse->press_key(button, true);
        QTRY_VERIFY(m_field.text().startsWith("OkOkOk"));
        mouse->press_key(button, false);
        QTRY_COMPARE(m_uhid.reports().last().toHex(), "0400000000");
        QTRY_COMPARE(QGuiApplication::queryKeyboardModifiers(), Qt::NoModifier);

        using event = simulated_uinput::event;
        QCOMPARE(m_uinput.device_count(), 0);
        QVERIFY(assign(button, 237) && assign(button + 1, 247)); // B, and the left stick to the right
        QTRY_COMPARE(m_uinput.device_count(), 1);
        mouse->press_key(button, true);
        mouse->press_key(button + 1, true);
        QTRY_VERIFY(m_uinput.events().contains(event{EV_KEY, BTN_B, 1}));
        QTRY_VERIFY(m_uinput.events().contains(event{EV_ABS, ABS_X, 32512}));
        QVERIFY(tap_key(quint8(0x28)));
        QTRY_VERIFY(m_uinput.events().contains(event{EV_KEY, BTN_START, 1}));
        QVERIFY(assign(button, 1) && assign(button + 1, 2));
        QTRY_COMPARE(m_uinput.device_count(), 0);
    }

    void a_kaldor_leaves_no_key_down_when_its_profile_or_itself_goes()
    {
        served_keyboard keyboard("kaldor_tkl");
        QVERIFY(keyboard.is_served());
        put(keyboard.state.m_macros[0][0], device_macro(MT_EXECUTE_INFINITE, 1, "+e1", 60000));
        QVERIFY(keyboard.apply());
        QTRY_VERIFY(is_player_ready());
        const auto tell = [&](char function, char value) {
            const char report[] = {3, 0, function, value, 0};
            keyboard.hardware->send(QByteArray(report, sizeof report));
        };
        constexpr char profile = 1, macro_key = 3;
        const std::function<void()> ends[] = {
            [&] { tell(profile, 1); }, [&] { keyboard.hardware->unplug(); }};
        for (const auto &end : ends) {
            tell(profile, 0);
            tell(macro_key, 1);
            QTRY_COMPARE(QGuiApplication::queryKeyboardModifiers(), Qt::ShiftModifier);
            end();
            QTRY_COMPARE(QGuiApplication::queryKeyboardModifiers(), Qt::NoModifier);
        }
    }
};

QTEST_MAIN(macro_keys_test)
#include "macro_keys_test.moc"
