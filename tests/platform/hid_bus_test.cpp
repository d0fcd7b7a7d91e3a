#include "platform/device_watcher.h"
#include "platform/hid_bus.h"
#include "simulated/simulated_device.h"

#include <QtTest>

#include <poll.h>

namespace
{
constexpr auto input = report_kind::input;
constexpr auto output = report_kind::output;
constexpr auto feature = report_kind::feature;

// A keyboard of three interfaces: keys, a control and an input collection side by side, and no HID at all.
const simulated_model keyboard = {
    .name = "keyboard",
    .interfaces = {{{1, 6, {{input, 0, 9}}}},
        {{0xFF01, 1, {{feature, 6, 35}, {output, 6, 9}, {input, 9, 4}}}, {0xFF02, 1, {{input, 3, 8}}}}, {}},
    .ids = {0xF0A1, 0x2001},
    .updating_ids = {0x04D9, 0x2002},
};

// One interface, reports without ids.
const simulated_model receiver = {
    .name = "receiver",
    .interfaces = {{{0xFF00, 1, {{input, 0, 65}, {output, 0, 65}, {feature, 0, 9}}}}},
    .ids = {0xF0A1, 0x3001},
};

std::unique_ptr<hid_handle> open(quint16 product, quint16 usage_page)
{
    for (const hid_collection &collection : hid_collections(0xF0A1, product))
        if (collection.usage_page == usage_page)
            return hid_handle::open(collection.path);
    return nullptr;
}

QByteArray read(hid_handle &handle, int milliseconds = 1000)
{
    QByteArray report(64, '\0');
    const int size = handle.read(report.data(), report.size(), milliseconds);
    return size < 0 ? "gone" : report.left(size);
}
} // namespace

class hid_bus_test : public QObject
{
    Q_OBJECT
private slots:
    void every_top_level_collection_is_an_entry()
    {
        simulated_device device(keyboard);
        device.plug();
        const QVector<hid_collection> found = hid_collections(0xF0A1);
        QCOMPARE(found.size(), 3);
        QCOMPARE(found[0].usage, quint16(6));
        QCOMPARE(found[1].usage_page, quint16(0xFF01));
        QCOMPARE(found[2].usage_page, quint16(0xFF02));
        QCOMPARE(found[2].interface_number, 1);
        QCOMPARE(found[2].product, QString("keyboard"));
        QVERIFY(!found[2].serial_number);
        QVERIFY(found[2].path.endsWith("hid#vid_f0a1&pid_2001&mi_01&col02"));
        QVERIFY(hid_collections(0xF0A1, 0x2002).isEmpty());
    }

    void each_handle_gets_the_reports_of_its_collection()
    {
        simulated_device device(keyboard);
        device.plug();
        const auto control = open(0x2001, 0xFF01);
        const auto first = open(0x2001, 0xFF02);
        const auto second = open(0x2001, 0xFF02);
        QVERIFY(control && first && second);
        device.send("\x03one");
        device.send("\x09two");
        device.send("\x03three");
        QCOMPARE(read(*first), QByteArray("\x03one"));
        QCOMPARE(read(*first), QByteArray("\x03three"));
        QCOMPARE(read(*second), QByteArray("\x03one"));
        QCOMPARE(read(*second), QByteArray("\x03three"));
        QCOMPARE(read(*control), QByteArray("\x09two"));
        QCOMPARE(read(*control, 0), QByteArray());
        char cut[2];
        device.send("\x03long");
        QCOMPARE(first->read(cut, 2, 1000), 5);
        QCOMPARE(cut[1], 'l');
    }

    void unnumbered_reports_come_without_an_id()
    {
        simulated_device device(receiver);
        device.plug();
        const auto handle = open(0x3001, 0xFF00);
        QVERIFY(handle);
        QCOMPARE(hid_collections(0xF0A1, 0x3001).first().interface_number, -1);
        device.send(QByteArray("\0\0data", 6));
        QCOMPARE(read(*handle), QByteArray("\0data", 5));
        QCOMPARE(handle->write("\0out", 4), 4);
        QCOMPARE(device.log().last().report, QByteArray("\0out", 4));
    }

    void feature_reports_travel_both_ways_data()
    {
        QTest::addColumn<bool>("bluetooth");
        QTest::newRow("usb") << false;
        QTest::newRow("bluetooth")
            << true; // there the kernel gives unnumbered reports without the place of the id
    }
    void feature_reports_travel_both_ways()
    {
        QFETCH(bool, bluetooth);
        for (simulated_model model : {keyboard, receiver}) {
            model.bluetooth = bluetooth;
            simulated_device device(model);
            device.plug();
            const auto handle =
                hid_handle::open(hid_collections(model.ids.vendor, model.ids.product).last().path);
            const char id = model.ids.product == 0x2001 ? 6 : 0;
            const QByteArray sent = QByteArray(1, id) + "setting!";
            QCOMPARE(handle->send_feature(sent.constData(), 9), 9);
            QByteArray answer = QByteArray(1, id) + QByteArray(8, ' ');
            QVERIFY(handle->get_feature(answer.data(), 9));
            QCOMPARE(answer, sent);
        }
    }

    void a_failed_transfer_leaves_the_record_alone()
    {
        simulated_device device(keyboard);
        device.plug();
        device.set_transfer_limit(50);
        const auto handle = open(0x2001, 0xFF01);
        char record[] = "\x06kept";
        device.set_mood(device_mood::refusing, 1);
        QVERIFY(!handle->get_feature(record, 5));
        device.set_mood(device_mood::silent);
        QCOMPARE(handle->send_feature(record, 5), -1);
        QCOMPARE(errno, ETIMEDOUT);
        QCOMPARE(QByteArray(record), QByteArray("\x06kept"));
        device.set_mood(device_mood::well);
        QVERIFY(handle->get_feature(record, 5));
    }

    // A control handle is seldom read. The answer to a request must not be lost behind old reports.
    void the_newest_reports_are_kept()
    {
        simulated_device device(keyboard);
        device.plug();
        const auto handle = open(0x2001, 0xFF02);
        for (int i = 0; i < 100; ++i)
            device.send(QByteArray("\x03") + char(i));
        QCOMPARE(handle->write("\x06go", 3), 3);
        pollfd waiting = {handle->descriptor(), POLLIN, 0};
        QCOMPARE(poll(&waiting, 1, 0), 1); // though the node itself is empty now
        QCOMPARE(read(*handle), QByteArray("\x03") + char(36));
        while (!read(*handle, 0).isEmpty()) { }
        QCOMPARE(poll(&waiting, 1, 0), 0);
    }

    void unplugging_ends_a_read_with_an_error()
    {
        simulated_device device(keyboard);
        device.plug();
        const auto handle = open(0x2001, 0xFF02);
        QElapsedTimer timer;
        timer.start();
        std::thread pull([&] {
            QThread::msleep(100);
            device.unplug();
        });
        QCOMPARE(read(*handle, -1), QByteArray("gone"));
        QVERIFY(timer.elapsed() >= 90);
        pull.join();
        QCOMPARE(handle->send_feature("\x06", 1), -1);
        QVERIFY(!open(0x2001, 0xFF02));
    }

    void a_device_is_told_once_with_all_its_interfaces()
    {
        simulated_device before(receiver);
        before.plug();
        device_watcher watcher;
        QCOMPARE(watcher.devices().size(), 1);

        simulated_device device(keyboard);
        QStringList heard;
        connect(&watcher, &device_watcher::device_attached, [&](const attached_device &arrived) {
            heard += QString("+%1 %2").arg(arrived.product_id, 0, 16).arg(hid_collections(0, 0).size());
        });
        connect(&watcher, &device_watcher::device_detached,
            [&](const attached_device &gone) { heard += QString("-%1").arg(gone.product_id, 0, 16); });
        device.plug();
        QTRY_COMPARE(heard, QStringList({"+2001 4"}));
        device.plug(true); // so fast that both changes are seen at once
        QTRY_COMPARE(heard, QStringList({"+2001 4", "-2001", "+2002 2"}));
        before.unplug();
        QTRY_COMPARE(heard.last(), QString("-3001"));
        QTest::qWait(100);
        QCOMPARE(heard.size(), 4);
    }

    void a_device_without_hid_interface_is_a_boot_loader()
    {
        simulated_device device({.name = "loader", .interfaces = {{}, {}}, .ids = {0xF0A1, 0x4001}});
        device.plug();
        QCOMPARE(attached_devices(0xF0A1).size(), 1);
        QVERIFY(attached_devices(0xF0A1).first().mode == device_mode::boot_loader);
        simulated_device headset({.name = "headset",
            .interfaces = {{{0xFF00, 1, {{input, 0, 9}}}}},
            .bluetooth = true,
            .ids = {0xF0A1, 0x4002}});
        headset.plug();
        QVERIFY(attached_devices(0xF0A1, 0x4002).first().bus == device_bus::bluetooth);
    }
};

QTEST_GUILESS_MAIN(hid_bus_test)
#include "hid_bus_test.moc"
