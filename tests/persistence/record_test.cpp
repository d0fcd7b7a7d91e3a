#include "persistence/record.h"
#include "persistence/record_defaults.h"
#include "persistence/stream.h"

#include <QtTest>

class record_test : public QObject
{
    Q_OBJECT
private slots:
    void blocks_close_with_their_sum()
    {
        QByteArray block = QByteArray::fromHex("0745 ffff 00 0000");
        store_block_sum(block.data(), 5);
        QCOMPARE(block, QByteArray::fromHex("0745 ffff 00 4a02"));
    }

    void texts_are_cut_between_characters()
    {
        char field[8] = "before!";
        write_text(field, sizeof field, cut_text(QString::fromUtf8("Größe"), 4));
        QCOMPARE(QByteArray(field, 8), QByteArray("Gr\xC3\xB6\0\0\0", 8).left(8));
        QCOMPARE(cut_text(QString::fromUtf8("Größe"), 3), QByteArray("Gr"));
        QCOMPARE(read_text("Gr\xC3", 3), QString("Gr")); // an older program cut it there
        QCOMPARE(read_text("full", 4), QString("full"));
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

    void records_begin_with_their_defaults()
    {
        QCOMPARE(
            default_record("kaldor2_max_fs_zone_data_t"), QByteArray::fromHex("0C0602") + QByteArray(515, 0));
        QCOMPARE(default_record("caps_lock_key_t"), QByteArray::fromHex("070B000000 0B0A 00000000"));
        QCOMPARE(default_record("kaldor2_mini_air_default_setting_t").size(), 34);
        QCOMPARE(default_record("caps_lock"), QByteArray());
    }
};

QTEST_APPLESS_MAIN(record_test)
#include "record_test.moc"
