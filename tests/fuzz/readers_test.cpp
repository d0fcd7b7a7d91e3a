#include "tests/fuzz/readers.h"

#include <QtTest>

// Fails by a crash, a hang, or a report of the sanitizers. tests/fuzz/run searches for further cases.
class readers_test : public QObject
{
    Q_OBJECT
private slots:
    void damage_does_no_harm_data()
    {
        QTest::addColumn<int>("index");
        for (int index = 0; index < int(readers().size()); ++index)
            QTest::newRow(readers()[index].name) << index;
    }

    void damage_does_no_harm()
    {
        QFETCH(int, index);
        const reader &one = readers()[index];
        for (const QFileInfo &file : QDir(QString(CASES_FOLDER "/") + one.name).entryInfoList(QDir::Files))
            one.read(content_of(file.filePath()));

        QRandomGenerator random(1);
        const QByteArrayList samples = one.samples();
        QVERIFY(!samples.isEmpty());
        for (const QByteArray &sample : samples)
            for (int round = 0; round < qMax(40 / samples.size(), 1); ++round) {
                QByteArray damaged =
                    sample.left(round % 4 == 3 ? random.bounded(sample.size() + 1) : sample.size());
                for (int flip = 0; flip < 3 && damaged.size() > 1; ++flip)
                    damaged[random.bounded(1, damaged.size())] = char(random.generate());
                one.read(damaged);
            }
    }
};

QTEST_MAIN(readers_test)
#include "readers_test.moc"
