#include "dormant/devices/hid_control.h"
#include "tests/monitor/running_monitor.h"

class hid_control_test : public QObject
{
    Q_OBJECT
private slots:
    void a_product_is_open_while_it_is_plugged_in()
    {
        global_func_c::init();
        const auto mouse = make_mouse("vizor"), other = make_mouse("vask_orva");
        other->plug();
        CHid_Control control;
        QSignalSpy states(&control, &CHid_Control::state_changed),
            input(&control, &CHid_Control::input_arrived);
        QVERIFY(!control.start(mouse->ids().product));

        mouse->plug();
        QTRY_VERIFY(control.is_connected());
        const QByteArray report = QByteArray::fromHex("0300200100"),
                         selection = QByteArray::fromHex("040180");
        mouse->send(report);
        QTRY_COMPARE(input.size(), 1);
        QCOMPARE(input[0][0].toByteArray(), report);
        QCOMPARE(control.send_and_poll(selection), 1);
        QCOMPARE(mouse->written(4), {selection});

        set_clock_speed(1000);
        mouse->clear_log();
        mouse->set_mood(device_mood::busy);
        QCOMPARE(control.send_and_poll_extended(selection), 3);
        QCOMPARE(mouse->log().size(), 1 + 100);
        QCOMPARE(mouse->log().last().report.size(), 4);
        set_clock_speed(1);

        mouse->unplug();
        QTRY_VERIFY(!control.is_connected());
        QVERIFY(!control.control());
        QCOMPARE(states, (QList<QVariantList>{{false}, {true}, {false}}));
    }
};

QTEST_GUILESS_MAIN(hid_control_test)
#include "hid_control_test.moc"
