#include "persistence/record.h"
#include "persistence/stream.h"

#include <QtTest>

class record_test : public QObject
{
    Q_OBJECT
private slots:
    void reports_name_their_id_and_length()
    {
        report_record<7, 69> buttons;
        report_record<12, 518> zone;
        QCOMPARE(write_all(buttons), QByteArray::fromHex("00000045 0745") + QByteArray(67, '\0'));
        QCOMPARE(write_all(zone), QByteArray::fromHex("00000206 0c0602") + QByteArray(515, '\0'));

        buttons[66] = 0xFF;
        store_block_sum(&buttons, 67);
        QCOMPARE(int(buttons[67]), 0x4B);
        QCOMPARE(int(buttons[68]), 0x01);
    }

    void colors_are_sixteen_bytes()
    {
        const QColor color(0x12, 0x34, 0x56, 0x78);
        QCOMPARE(write_all(to_image(color)),
            QByteArray::fromHex("00000010 01000000 7878 1212 3434 5656 00000000"));
        QCOMPARE(to_color(to_image(color)), color);
        QCOMPARE(to_color(to_image(color.toHsv())), color);
        QVERIFY(!to_color(to_image(QColor())).isValid());
    }
};

QTEST_APPLESS_MAIN(record_test)
#include "record_test.moc"
