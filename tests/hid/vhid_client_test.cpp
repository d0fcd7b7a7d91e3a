#include "dormant/devices/virtual_input.h"
#include "simulated/simulated_device.h"

#include <QtTest>

class vhid_client_test : public QObject
{
    Q_OBJECT
private slots:
    void input_travels_wrapped_in_control_reports()
    {
        constexpr auto input = report_kind::input;
        constexpr auto output = report_kind::output;
        const simulated_collection control = {0xFF00, 1, {{input, 0x40, 65}, {output, 0x40, 65}}};
        const simulated_collection message = {0xFF00, 2, {{input, 0x10, 33}, {output, 0x10, 65}}};
        QStringList told;
        virtual_input client([&](const QString &text) { told += text; });
        QVERIFY(!client.open());
        QCOMPARE(told.last(), QString("Failure: Could not find our Virtual HID device"));
        QVERIFY(!client.send_keyboard(0, {}));

        simulated_device device({.name = "virtual", .interfaces = {{control, message}}, .ids = {0xF0A1, 6}});
        device.plug();
        QVERIFY(client.open());
        const auto sent = [&] { return device.log().last().report; };
        QVERIFY(client.send_keyboard(2, {4}));
        QCOMPARE(sent().toHex(), QByteArray("400907020004").leftJustified(130, '0'));
        QVERIFY(client.send_absolute_mouse(1, 0x1234, 2, -1));
        QCOMPARE(sent().toHex(),
            QByteArray("400703013412"
                       "0200ff")
                .leftJustified(130, '0'));
        QVERIFY(client.send_report5(1, 0x1234, 0x5678));
        QCOMPARE(sent().toHex(), QByteArray("4006050134127856").leftJustified(130, '0'));
        QVERIFY(client.send_report6(0x1234, 1, 2, 3, 4, 5, 6));
        QCOMPARE(sent().toHex(), QByteArray("4009060602030104053412").leftJustified(130, '0'));
        QVERIFY(client.send_data_block({0, 7}));
        QCOMPARE(sent().toHex(), QByteArray("40211007").leftJustified(130, '0'));
        QVERIFY(client.send_item_list({{1}, {2}, {3}}));
        QCOMPARE(device.log().size(), 7);
        QCOMPARE(device.log().at(5).report.at(23), char(3));
        QCOMPARE(sent().mid(0, 4).toHex(), QByteArray("40160103"));
        QCOMPARE(sent().at(23), char(0));

        device.send(QByteArray("\x10hello").leftJustified(33, '\0'));
        std::array<quint8, 33> block = {};
        QVERIFY(client.read_data_block(block));
        QCOMPARE(block[1], quint8('h'));
    }
};

QTEST_GUILESS_MAIN(vhid_client_test)
#include "vhid_client_test.moc"
