#include "persistence/stream.h"

#include <QBuffer>
#include <QElapsedTimer>
#include <QPixmap>
#include <QRandomGenerator>
#include <QSet>
#include <QtTest>

#pragma pack(push, 1)
struct timer_record {
    uint8_t kind = 6;
    uint16_t size = 11;
    std::array<uint8_t, 8> rest{};

    bool operator==(const timer_record &) const = default;
};
struct big_record {
    uint8_t id = 9;
    std::array<uint8_t, 16000> rest{};
};
#pragma pack(pop)
static_assert(sizeof(timer_record) == 11);

enum product : int32_t { headset = 61 };

static QByteArray hex(const char *text)
{
    return QByteArray::fromHex(text);
}

static const timer_record first{1, 0x0203, {4}};
static const timer_record second{9, 0x0807, {6}};

class stream_test : public QObject
{
    Q_OBJECT
private slots:
    void values_have_their_exact_bytes()
    {
        const QByteArray one = hex("0000000b 01 0302 0400000000000000");
        const QByteArray two = hex("0000000b 09 0708 0600000000000000");

        QCOMPARE(write_all(first), one);
        QCOMPARE(write_all(headset), hex("00000004 3d000000"));
        QCOMPARE(write_all(std::array<uint8_t, 1>{7}), hex("00000001 07"));
        QCOMPARE(write_all(QVector<timer_record>{first, second}), hex("00000002") + one + two);
        QCOMPARE(write_all(QList<qint16>{1, 2}), hex("00000002 0001 0002"));
        QCOMPARE(write_all(QVector<bool>{true, false}), hex("00000002 01 00"));
        QCOMPARE(write_all(QSet<int>{5}), hex("00000001 00000005"));
        QCOMPARE(write_all(QMap<int, timer_record>{{1, first}, {3, second}}),
            hex("00000002 00000003") + two + hex("00000001") + one);
        QCOMPARE(write_all(QVector<QMap<int, QMap<int, QString>>>{{{5, {}}}}),
            hex("00000001 00000001 00000005 00000000"));
        QCOMPARE(
            write_all(qint32(-2), true, QString("A"), QString()), hex("fffffffe 01 00000002 0041 ffffffff"));
    }

    void everything_reads_back()
    {
        const QVector<QMap<int, QVector<timer_record>>> lights{{{1, {first, second}}, {7, {}}}, {}};
        const QMap<int, QMap<int, QString>> programs{{1, {{2, "/usr/bin/editor"}}}, {2, {}}};
        QPixmap icon(3, 2);
        icon.fill(Qt::red);
        const QVector<QPixmap> icons{icon, {}};
        const QStringList texts{"one", "two"};
        const QVector<QVector<QColor>> themes{{Qt::red, Qt::blue}};

        std::decay_t<decltype(lights)> lights_read;
        std::decay_t<decltype(programs)> programs_read;
        QVector<QPixmap> icons_read;
        QStringList texts_read;
        std::decay_t<decltype(themes)> themes_read;
        QVERIFY(read_all(write_all(lights, programs, icons, texts, themes), lights_read, programs_read,
            icons_read, texts_read, themes_read));
        QCOMPARE(lights_read, lights);
        QCOMPARE(programs_read, programs);
        QCOMPARE(icons_read[0].toImage().pixelColor(2, 1), QColor(Qt::red));
        QVERIFY(icons_read[1].isNull());
        QCOMPARE(texts_read, texts);
        QCOMPARE(themes_read, themes);
    }

    void a_picture_is_packed_once()
    {
        QByteArray came = hex("00000001");
        QBuffer stream(&came);
        QVERIFY(stream.open(QIODevice::Append));
        constexpr int uncompressed = 100;
        QVERIFY(QImage(50, 50, QImage::Format_RGB32).save(&stream, "PNG", uncompressed));
        QPixmap picture;
        qint16 next = 0;
        QVERIFY(read_all(came + hex("0007"), picture, next));
        QCOMPARE(next, qint16(7));
        QVERIFY(write_all(picture) == came);
        picture.fill(Qt::red); // another one now
        QVERIFY(write_all(picture).size() < came.size() / 2);
    }

    void records_of_another_length()
    {
        timer_record record = first;
        qint32 next = 0;
        QVERIFY(read_all(hex("00000000 ffffffff 00000005"), record, record, next));
        QCOMPARE(record, first);
        QCOMPARE(next, 5);

        QVERIFY(read_all(hex("00000001 aa 00000005"), record, next));
        QCOMPARE(record, (timer_record{0xAA, 0x0203, {4}}));

        QVERIFY(read_all(hex("0000000d 01 0302 0400000000000000 eeee 00000006"), record, next));
        QCOMPARE(record, first);
        QCOMPARE(next, 6);
    }

    void streams_that_end_early()
    {
        const QByteArray list = write_all(QVector<timer_record>(3, first));
        QVector<timer_record> records{second};
        record_reader in(list.left(4 + 15));
        get(in, records);
        QCOMPARE(records, (QVector<timer_record>{first, {}, {}}));
        QCOMPARE(in.status(), QDataStream::ReadPastEnd);

        QList<timer_record> queue;
        record_reader in_queue(list.left(4 + 15));
        get(in_queue, queue);
        QCOMPARE(queue, (QList<timer_record>{first}));

        const QByteArray map = write_all(QMap<int, timer_record>{{1, first}, {3, second}});
        QMap<int, timer_record> timers;
        record_reader in_map(map.left(30));
        get(in_map, timers);
        QVERIFY(timers.isEmpty());
        QVERIFY(!in_map.good());

        record_reader nothing{QByteArray()};
        get(nothing, records);
        QVERIFY(records.isEmpty());
    }

    void repeated_keys_stay()
    {
        QMap<int, qint16> map;
        QVERIFY(read_all(hex("00000002 00000002 0001 00000002 0009"), map));
        QCOMPARE(map.size(), 2);
        QCOMPARE(map.value(2), qint16(9));
        QCOMPARE(write_all(map), hex("00000002 00000002 0001 00000002 0009"));
    }

    void a_bad_stream_changes_nothing()
    {
        const QByteArray good = write_all(first, QVector<qint16>{1, 2});
        for (const QByteArray &bad : {good.chopped(1), good + '\0', QByteArray()}) {
            timer_record record = second;
            QVector<qint16> list{3};
            QVERIFY(!read_all(bad, record, list));
            QCOMPARE(record, second);
            QCOMPARE(list, QVector<qint16>{3});
        }
    }

    void invented_counts_take_no_memory()
    {
        QVector<big_record> list;
        QVERIFY(!read_all(hex("ffffffff"), list));

        // A million empty records in four megabytes would become sixteen gigabytes.
        QByteArray empty_records = hex("00100000") + QByteArray(4 << 20, '\0');
        record_reader in(empty_records);
        get(in, list);
        QVERIFY(list.size() < 1000);

        QMap<int, big_record> map;
        QVERIFY(!read_all(hex("00080000") + QByteArray(4 << 20, '\0'), map));
    }

    void damaged_streams_are_harmless()
    {
        const QVector<QMap<int, QVector<timer_record>>> lights(
            5, {{1, QVector<timer_record>(20, first)}, {7, {}}});
        const QMap<int, QMap<int, QString>> programs{{1, {{2, "/usr/bin/editor"}}}, {2, {}}};
        const QByteArray good =
            write_all(lights, programs, QVector<big_record>(2), QStringList{"one", "two"});

        QRandomGenerator random(1);
        QElapsedTimer time;
        time.start();
        for (int i = 0; i < 3000; ++i) {
            QByteArray bad = good.left(random.bounded(good.size() + 1));
            for (int changes = random.bounded(8); changes > 0 && !bad.isEmpty(); --changes)
                bad[random.bounded(qMin(bad.size(), 2000))] = char(random.bounded(256));
            record_reader in(bad);
            std::decay_t<decltype(lights)> lights_read;
            std::decay_t<decltype(programs)> programs_read;
            QVector<big_record> records;
            QStringList texts;
            get(in, lights_read);
            get(in, programs_read);
            get(in, records);
            get(in, texts);
            QVERIFY(records.size() * int(sizeof(big_record)) <= 2 * bad.size() + (1 << 20));
        }
        QVERIFY(time.elapsed() < 20000);
    }
};

QTEST_MAIN(stream_test)
#include "stream_test.moc"
