#include "hid/vhid_client.h"
#include "monitor/input/macro_playback.h"
#include "persistence/macro_layouts.h"
#include "platform/processes.h"
#include "played_macros.h"
#include "simulated/simulated_device.h"
#include "virtual_hid/synthetic_device.h"

#include <QLineEdit>

// Playbacks on the test's own thread, with a device that writes down what they send.
class recorded_playback
{
public:
    recorded_playback()
    {
        m_device.plug();
        m_client.open();
    }

    void key(int key, int state, int type, int loops, const QByteArray &steps, int delay = 0, int device = 0)
    {
        macro_record_t macro =
            macro_data_layout.decode(device_macro(type, loops, steps, delay).constData(), 0);
        macro.type = qint16(type);
        macro.loop_count = qint16(loops);
        playbacks.try_emplace(device, m_keys).first->second.on_key(key, state, macro);
    }

    // The inner reports in hexadecimal, without the zeros at their ends.
    QString sent() const
    {
        QStringList reports;
        for (const exchanged_report &entry : m_device.log())
            reports += QString(entry.report.mid(2).toHex()).remove(QRegularExpression("(00)+$"));
        return reports.join(' ');
    }
    void forget() { m_device.clear_log(); }

private:
    simulated_device m_device{{.name = "virtual",
        .interfaces = {{{0xFF00, 1, {{report_kind::input, 0x40, 65}, {report_kind::output, 0x40, 65}}},
            {0xFF00, 2, {{report_kind::input, 0x10, 33}}}}},
        .ids = {0xF0A1, 6}}};
    vhid_client m_client{[](const QString &) {}};
    held_keys m_keys{m_client};

public:
    std::map<int, macro_playback> playbacks;
};

class macro_player_test : public QObject
{
    Q_OBJECT
    static constexpr int very_long = 60000;

private slots:
    void macros_become_reports_data()
    {
        QTest::addColumn<QByteArray>("steps");
        QTest::addColumn<int>("loops");
        QTest::addColumn<QString>("reports");
        const auto row = [](const char *name, QByteArray steps, int loops, QString reports) {
            QTest::newRow(name) << steps << loops << reports;
        };
        row("three times", "+04 -04", 3, "07000004 07 07000004 07 07000004 07");
        row("modifiers", "+e7 -e0 +e1 +04 -e7 -e1 -04", 1, "0780 0780 0782 07820004 07020004 07000004 07");
        row("buttons", "+f0 +f2 -f0 -f2", 1, "0401 0405 0404 04");
        row("the seventh key moves up", "+04 +05 +06 +07 +08 +09 +0a -04", 1,
            "07000004 0700000405 070000040506 07000004050607 0700000405060708 070000040506070809 "
            "070000040506070809 07000005060708090a");
    }

    void macros_become_reports()
    {
        QFETCH(QByteArray, steps);
        QFETCH(int, loops);
        QFETCH(QString, reports);
        recorded_playback played;
        played.key(1, 0, MT_EXECUTE_ON_PRESS, loops, steps);
        played.key(1, 1, MT_EXECUTE_ON_PRESS, loops, steps);
        played.key(2, 2, MT_EXECUTE_ON_PRESS, 1, "+f1"); // waits for its turn, and so shows the end
        QTRY_COMPARE(played.sent(), reports + " 0402");
    }

    void each_mode_has_its_way_to_stop_data()
    {
        QTest::addColumn<int>("type");
        QTest::addColumn<bool>("stops_on_release");
        QTest::newRow("on press") << int(MT_EXECUTE_ON_PRESS) << false;
        QTest::newRow("while pressing") << int(MT_EXECUTE_WHILE_PRESSING) << true;
        QTest::newRow("infinite") << int(MT_EXECUTE_INFINITE) << false;
    }

    void each_mode_has_its_way_to_stop()
    {
        QFETCH(int, type);
        QFETCH(bool, stops_on_release);
        recorded_playback played;
        const auto key = [&](int state) { played.key(1, state, type, 1, "+e1 +f0", very_long); };
        key(0);
        key(1);
        QCOMPARE(played.sent(), stops_on_release ? "0702 07 04" : "0702");
        key(0);
        QCOMPARE(played.sent(), stops_on_release ? "0702 07 04 0702" : "0702 07 04");
    }

    void endless_macros_ignore_their_count()
    {
        for (const auto &[type, loops] :
            {std::pair(MT_EXECUTE_WHILE_PRESSING, 1), {MT_EXECUTE_INFINITE, 1}, {MT_EXECUTE_ON_PRESS, 0}}) {
            recorded_playback played;
            played.key(1, 0, type, loops, "+04 -04");
            QTRY_VERIFY(played.sent().count("07000004") > 3);
        }
    }

    void another_key_interrupts_but_another_device_does_not()
    {
        recorded_playback played;
        played.key(1, 0, MT_EXECUTE_INFINITE, 1, "+04", very_long);
        played.key(1, 0, MT_EXECUTE_INFINITE, 1, "+05", very_long, 1);
        played.key(2, 0, MT_EXECUTE_INFINITE, 1, "+06", very_long);
        played.key(2, 1, MT_EXECUTE_INFINITE, 1, "+06", very_long);
        QCOMPARE(played.sent(), "07000004 0700000405 07000005 04 0700000506");
        played.forget();
        played.playbacks.erase(1);
        QCOMPARE(played.sent(), "07000006 04");
    }

    void a_release_stops_the_macro_of_the_last_profile()
    {
        recorded_playback played;
        played.key(1, 0, MT_EXECUTE_WHILE_PRESSING, 1, "+04", very_long);
        played.key(1, 1, MT_EXECUTE_ON_PRESS, 1, "+05");
        QCOMPARE(played.sent(), "07000004 07 04");
    }

    void new_functions_end_what_waits_for_its_key()
    {
        recorded_playback played;
        played.key(1, 0, MT_EXECUTE_INFINITE, 1, "+e1", very_long);
        played.key(1, 0, MT_EXECUTE_ON_PRESS, 1, "+04", very_long, 1);
        for (auto &[device, playback] : played.playbacks)
            playback.on_new_functions();
        QCOMPARE(played.sent(), "0702 07020004 07000004 04");
    }

    void a_macro_is_typed_into_a_window_and_synthhid_leaves_with_the_device()
    {
        QLineEdit field;
        field.show();
        QVERIFY(QTest::qWaitForWindowActive(&field));
        played_macros played;
        QVERIFY(played.wait_until_ready());
        played.key(1, 0, device_macro(MT_EXECUTE_ON_PRESS, 2, "+e1 +0b -0b -e1 +0c -0c"));
        QTRY_COMPARE(field.text(), "HiHi");

        played.key(2, 0, device_macro(MT_EXECUTE_INFINITE, 1, "+e1", very_long));
        QTRY_COMPARE(QGuiApplication::queryKeyboardModifiers(), Qt::ShiftModifier);
        played.player.stop_macros(played.device());
        QTRY_COMPARE(QGuiApplication::queryKeyboardModifiers(), Qt::NoModifier);
        QTRY_VERIFY(!is_process_running("synthhid"));
    }

    void without_the_right_to_the_node_the_user_is_told_once()
    {
        macro_player player;
        const auto press = [&] {
            player.on_macro_key(played_macros::device(), 1, 0, device_macro(0, 1, "+04 -04"));
            return QApplication::topLevelWidgets().size();
        };
        QVERIFY(QTest::qWaitFor([&] { return press() > 0; }, 20000));
        QCOMPARE(press(), 1);
        delete QApplication::topLevelWidgets().first();
    }

    void the_virtual_device_takes_control_reports_only()
    {
        QCOMPARE(synthetic_device::report_descriptor().size(), 286);
        const auto unwrap = [](const char *hex) {
            const auto inner = synthetic_device::unwrap(QByteArray::fromHex(hex).leftJustified(65, '\0'));
            return inner ? inner->size() : -1;
        };
        QCOMPARE(unwrap("4000"), 0);
        QCOMPARE(unwrap("403f"), 63);
        QCOMPARE(unwrap("4040"), -1);
        QCOMPARE(unwrap("40ff"), -1);
        QCOMPARE(unwrap("1005"), -1);
        QVERIFY(!synthetic_device::unwrap("\x40"));

        synthetic_device device;
        QCOMPARE(device.get_feature(2).toHex(), "020000");
        QVERIFY(device.set_feature("\x02\x05\x07") && !device.set_feature("\x02\x06"));
        QCOMPARE(device.get_feature(2).toHex(), "020500");
        QCOMPARE(device.get_feature(1).toHex(), "0114");
        QVERIFY(device.get_feature(3).isEmpty());
    }
};

QTEST_MAIN(macro_player_test)
#include "macro_player_test.moc"
