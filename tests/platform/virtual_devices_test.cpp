#include "platform/hid_bus.h"
#include "platform/virtual_gamepad.h"
#include "platform/virtual_hid.h"
#include "simulated/kernel_input.h"

#include <QtConcurrent>
#include <QtTest>

#include <linux/input.h>

class virtual_devices_test : public QObject
{
    Q_OBJECT
private slots:
    void other_programs_see_a_virtual_hid_device()
    {
        simulated_uhid kernel;
        const QByteArray descriptor = report_descriptor_of(
            {{0xFF00, 1, {{report_kind::feature, 2, 3}, {report_kind::output, 0x40, 65}}}});
        QByteArrayList heard;
        auto device = virtual_hid::create({"keys", "", 0xF0A1, 6, 1, "Maker\\keys"}, descriptor,
            {.output = [&](const QByteArray &report) { heard += report; },
                .set_feature = [&](const QByteArray &report) { return report == "\x02ok"; },
                .get_feature =
                    [](quint8 id) { return id == 2 ? QByteArray("\x02\x05\x00", 3) : QByteArray(); }});
        QVERIFY(device);
        QTRY_COMPARE(hid_collections(0xF0A1, 6).size(), 1);
        QCOMPARE(hid_collections(0xF0A1, 6).first().manufacturer, QString("Maker"));

        const auto client = hid_handle::open(hid_collections(0xF0A1, 6).first().path);
        QCOMPARE(client->write("\x40\x01\x07", 3), 3);
        QTRY_COMPARE(heard, QByteArrayList({"\x40\x01\x07"}));
        // Requests wait for this thread, which answers them.
        const auto asked = [&](auto request) {
            const QFuture<bool> answer = QtConcurrent::run(request);
            while (!answer.isFinished())
                QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents, 10);
            return answer.result();
        };
        char report[3] = {2};
        QVERIFY(asked([&] { return client->get_feature(report, 3); }));
        QCOMPARE(report[1], char(5));
        QVERIFY(asked([&] { return client->send_feature("\x02ok", 3) == 3; }));
        QVERIFY(!asked([&] { return client->send_feature("\x02no", 3) == 3; }));

        QVERIFY(device->send("\x07keys"));
        QTRY_COMPARE(kernel.reports(), QVector<QByteArray>({"\x07keys"}));
        device.reset();
        QTRY_VERIFY(hid_collections(0xF0A1, 6).isEmpty());
    }

    void a_game_sees_the_gamepad_and_makes_it_vibrate()
    {
        simulated_uinput kernel;
        QVERIFY(virtual_gamepad::is_possible());
        auto pad = virtual_gamepad::plug_in();
        QVERIFY(pad);
        QCOMPARE(kernel.device_count(), 1);
        pad->press(virtual_gamepad::a, true);
        pad->move(virtual_gamepad::left_y, 32767);
        pad->set_directions(virtual_gamepad::up | virtual_gamepad::right);
        using event = simulated_uinput::event;
        QCOMPARE(kernel.events(),
            QVector<event>({event{EV_KEY, BTN_A, 1}, {EV_ABS, ABS_Y, -32768}, {EV_ABS, ABS_HAT0X, 1},
                {EV_ABS, ABS_HAT0Y, -1}}));
        kernel.vibrate(40000, 7);
        QTRY_COMPARE(pad->vibration(), (std::pair<quint16, quint16>(40000, 7)));
        pad.reset();
        QCOMPARE(kernel.device_count(), 0);
    }
};

QTEST_GUILESS_MAIN(virtual_devices_test)
#include "virtual_devices_test.moc"
