#include "dormant/fwflash/plain_images.h"
#include "firmware_desk.h"
#include "fwflash/updaters/vendor_program.h"

// The updates themselves read what openssl and objcopy have made. Here stands what those never make.
class image_files_test : public QObject
{
    Q_OBJECT

    const image_key m_key = {
        QByteArray::fromHex("0123456789abcdef23456789abcdef01456789abcdef0123"), "12345678"};

    QByteArray openssl(const QByteArray &text, const QStringList &options = {}) const
    {
        QProcess tool;
        tool.start("openssl",
            QStringList{"enc", "-des-ede3-cbc", "-K", m_key.key.toHex(), "-iv", m_key.initial_value.toHex()}
                + options);
        tool.write(text);
        tool.closeWriteChannel();
        tool.waitForFinished(-1);
        return tool.readAllStandardOutput();
    }

private slots:
    void the_cipher_is_that_of_openssl()
    {
        for (const QByteArray text : {"a", "sixteen letters.", "not a whole number of blocks"}) {
            QCOMPARE(tdes_cbc_encrypt(text, m_key), std::optional(openssl(text)));
            QCOMPARE(tdes_cbc_decrypt(openssl(text), m_key), std::optional(text));
        }
    }

    void only_the_last_byte_tells_of_padding()
    {
        const auto round_trip = [this](const QByteArray &text) {
            return tdes_cbc_decrypt(openssl(text, {"-nopad"}), m_key).value_or("failed");
        };
        QCOMPARE(round_trip("1234567\x09"), QByteArray("1234567\x09"));
        QCOMPARE(round_trip(QByteArray("1234567\0", 8)), QByteArray("1234567\0", 8));
        QCOMPARE(round_trip("1234567\x03"), QByteArray("12345"));
        QCOMPARE(round_trip("1234567\x08"), QByteArray());
        QVERIFY(!tdes_cbc_decrypt(QByteArray(15, 1), m_key));
        QVERIFY(!tdes_cbc_decrypt({}, m_key));
        QVERIFY(!tdes_cbc_decrypt(QByteArray(8, 1), {}));
    }

    void hex_texts_data()
    {
        QTest::addColumn<QByteArray>("text");
        QTest::addColumn<int>("records");
        const QByteArray data = ":02123400ABCD40\n", end = ":00000001FF\n";
        QTest::newRow("what follows the end") << data + end + "anything" << 2;
        QTest::newRow("other line ends") << QByteArray(data + end).replace("\n", "\r\n").trimmed() << 2;
        QTest::newRow("no end") << data << 0;
        QTest::newRow("no data") << end << 0;
        QTest::newRow("wrong sum") << ":02123400ABCD41\n" + end << 0;
        QTest::newRow("short") << ":02123400ABCD\n" + end << 0;
        QTest::newRow("no digit") << ":02123400ABzz0D\n" + end << 0;
        QTest::newRow("blank line") << data + "\n" + end << 0;
        QTest::newRow("no colon") << " " + data + end << 0;
        QTest::newRow("type 5") << data + ":00000005FB\n" + end << 0;
        QTest::newRow("longest") << ":39000000" + QByteArray(114, '0') + "C7\n" + end << 2;
        QTest::newRow("too long for a report") << ":3A000000" + QByteArray(116, '0') + "C6\n" + end << 0;
    }
    void hex_texts()
    {
        QFETCH(QByteArray, text);
        QTemporaryFile file;
        QVERIFY(file.open() && file.write(text) == text.size() && file.flush());
        int records = 0;
        try {
            records = load_plain_hex(file.fileName(), 57).size();
        } catch (const firmware_failure &) {
        }
        QTEST(records, "records");
    }

    void flash_texts()
    {
        const hex_records records =
            parse_flash_text(":0212345678zzABCDrest\n:000000000000").value_or(hex_records());
        QCOMPARE(records.size(), 2);
        QCOMPARE(records[0].address, 0x12345678U);
        QCOMPARE(records[0].data, QByteArray("\xAB\xCD"));
        for (const QByteArray &bad :
            QByteArrayList{"", ":021234567800AB", ":000000000000\n\n", ":1A0000000000" + QByteArray(52, '0')})
            QVERIFY(!parse_flash_text(bad));
    }

    void messages_of_a_program_come_whole_and_a_silent_one_is_ended()
    {
        QStringList heard;
        const vendor_program shell("/bin/sh", {});
        const vendor_program::listener hears = {[&](const QString &line) { heard += line; }};
        QCOMPARE(
            shell.run({"-c", "printf 'one\\ntw'; sleep 0.1; printf 'o\\rthree' >&2; exit 3"}, hears, {}), 3);
        QCOMPARE(heard, QStringList({"one", "two", "three"}));
        set_clock_speed(10000);
        QCOMPARE(shell.run({"-c", "exec sleep 1000"}, hears, {}), -1);
    }
};

QTEST_GUILESS_MAIN(image_files_test)
#include "image_files_test.moc"
