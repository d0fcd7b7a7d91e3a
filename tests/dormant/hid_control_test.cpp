#include "dormant/devices/hid_control.h"
#include "foundation/log.h"
#include "persistence/settings.h"
#include "tests/monitor/running_monitor.h"

class hid_control_test : public QObject
{
    Q_OBJECT
private slots:
    void a_product_is_open_while_it_is_plugged_in()
    {
        global_func_c::init();
        simulated_model model = *find_simulated_model("vizor");
        model.serial_number = "0815";
        const auto mouse = model.make(model);
        const auto other = make_mouse("vask_orva");
        other->plug();
        CHid_Control control;
        QSignalSpy states(&control, &CHid_Control::state_changed),
            input(&control, &CHid_Control::input_arrived);
        QVERIFY(!control.start(mouse->ids().product));

        mouse->plug();
        QTRY_VERIFY(control.is_connected());
        const QByteArray report = QByteArray::fromHex("0300200100"),
                         selection = QByteArray::fromHex("040180");
        QCOMPARE(control.serial_number(), QString("0815"));
        QVERIFY(control.open_custom_handle(2, 1, 1)); // its pointer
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
        QCOMPARE(control.serial_number(), QString());
        QCOMPARE(states, (QList<QVariantList>{{false}, {true}, {false}}));
    }

    void bytes_are_logged_as_numbers()
    {
        const QTemporaryDir folder;
        process_log().init_log(folder.path() + '/', "bytes");
        CHid_Control::log_buffer(QByteArray::fromHex("0a00ff"));
        QByteArray log;
        QVERIFY(load_file(QDirIterator(folder.filePath("log/bytes"), QDir::Files).next(), log));
        QVERIFY(log.contains("count 3") && log.contains("buf = 0xa 0x0 0xff"));
    }
};

QTEST_GUILESS_MAIN(hid_control_test)
#include "hid_control_test.moc"
