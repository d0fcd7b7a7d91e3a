#include "foundation/debug_output.h"
#include "foundation/log.h"

#include <QtTest>

#include <thread>

class log_test : public QObject
{
    Q_OBJECT
private slots:
    void init()
    {
        m_place.reset(new QTemporaryDir);
        m_folder.setPath(m_place->path() + "/log/monitor");
        m_folder.mkpath(".");
    }

    void an_entry_is_stamp_text_and_empty_line()
    {
        CLog log;
        log.write_log("too early", false);
        log.init_log(m_place->path() + "/", "monitor");
        log.write_log("Größe\nzwei", false);
        QCOMPARE(files().size(), 1);
        const QList<QByteArray> lines = contents(files().first()).split('\n');
        QCOMPARE(lines.size(), 5);
        QVERIFY(QRegularExpression("^\\d{8}_\\d\\d:\\d\\d:\\d\\d:\\d{1,3}$").match(lines[0]).hasMatch());
        QCOMPARE(lines.mid(1), QList<QByteArray>({"Größe", "zwei", "", ""}));
    }

    void a_stamp_ends_with_the_milliseconds()
    {
        const QDate day(2024, 3, 5);
        QCOMPARE(make_time_stamp({day, {14, 7, 9, 5}}), "20240305_14:07:09:5");
        QCOMPARE(make_time_stamp({day, {14, 7, 9, 610}}), "20240305_14:07:09:610");
    }

    void goes_on_with_the_first_file_that_has_room()
    {
        create("2024_01_01_00_00_00.txt", 100);
        create("2024_01_02_00_00_00.txt", 99);
        create("2024_01_03_00_00_00.txt", 10);
        CLog log;
        log.set_max_file_size(100);
        log.init_log(m_place->path() + "/", "monitor");
        log.write_log("grown", false);
        QVERIFY(contents("2024_01_02_00_00_00.txt").contains("grown"));
        log.write_log("next", false);
        QCOMPARE(files().size(), 4);
        QVERIFY(contents(files().last()).contains("next"));
    }

    void old_files_go_but_never_the_open_one()
    {
        create("0.txt", 10); // room left: the log goes on here, and it is the oldest
        for (int i = 1; i <= 6; ++i)
            create(QString("%1.txt").arg(i), 1000);
        CLog log;
        log.set_max_file_size(1000);
        log.init_log(m_place->path() + "/", "monitor");
        log.write_log("still here", false);
        QCOMPARE(files(), QStringList({"0.txt", "2.txt", "3.txt", "4.txt", "5.txt", "6.txt"}));
        QVERIFY(contents("0.txt").contains("still here"));
    }

    void no_more_files_are_kept_than_wanted()
    {
        for (const char *name :
            {"2024_01_01_00_00_00.txt", "2024_01_02_00_00_00.txt", "2024_01_03_00_00_00.txt"})
            create(name, 1000);
        CLog log;
        log.set_max_file_size(1000);
        log.set_max_file_count(2);
        log.init_log(m_place->path() + "/", "monitor");
        log.write_log("new", false);
        QCOMPARE(files().size(), 2);
        QCOMPARE(files().first(), QString("2024_01_03_00_00_00.txt"));
    }

    void threads_do_not_tear_each_others_entries()
    {
        CLog log;
        log.init_log(m_place->path() + "/", "monitor");
        std::vector<std::thread> threads;
        for (char letter : {'a', 'b', 'c', 'd'})
            threads.emplace_back([&log, letter] {
                for (int i = 0; i < 200; ++i)
                    log.write_log(QString(50, letter), false);
            });
        for (std::thread &thread : threads)
            thread.join();
        int whole = 0;
        for (const QByteArray &line : contents(files().first()).split('\n'))
            whole += line.size() == 50 && line.count(line[0]) == 50;
        QCOMPARE(whole, 800);
    }

    void the_log_takes_complaints_when_extended_all_output_and_nothing_twice()
    {
        process_log().init_log(m_place->path() + "/", "monitor");
        log_output(false);
        qDebug("before");
        qWarning("display lost");
        QVERIFY(contents(files().first()).contains("display lost"));
        log_output(true);
        qDebug("refused: %s", "Broken pipe");
        write_log("own");
        const QByteArray log = contents(files().first());
        QVERIFY(!log.contains("before"));
        QCOMPARE(log.count("refused: Broken pipe"), 1);
        QCOMPARE(log.count("own"), 1);
    }

private:
    QStringList files() const { return QDir(m_folder.path()).entryList(QDir::Files, QDir::Name); }

    void create(const QString &name, int size)
    {
        QFile file(m_folder.filePath(name));
        QVERIFY(file.open(QFile::WriteOnly));
        file.write(QByteArray(size, '.'));
    }

    QByteArray contents(const QString &name) const
    {
        QFile file(m_folder.filePath(name));
        return file.open(QFile::ReadOnly) ? file.readAll() : QByteArray();
    }

    QScopedPointer<QTemporaryDir> m_place;
    QDir m_folder;
};

QTEST_GUILESS_MAIN(log_test)
#include "log_test.moc"
