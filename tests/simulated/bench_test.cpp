#include "platform/device_watcher.h"

#include <QProcess>
#include <QtTest>

#include <csignal>

static const QString bench = SUITE_FOLDER "/../simulated/bench";

// What the programs on the bench do: wait for the second mouse, then tell what is there.
static int watch_for_the_second_mouse(QCoreApplication &application)
{
    device_watcher watcher;
    QObject::connect(&watcher, &device_watcher::device_attached, &application, &QCoreApplication::quit);
    QTimer::singleShot(20000, &application, [] { QCoreApplication::exit(1); });
    puts("watching");
    fflush(stdout);
    if (application.exec() == 0)
        printf("%d devices\n", watcher.devices().size());
    return 0;
}

class bench_test : public QObject
{
    Q_OBJECT
private slots:
    void programs_see_the_devices_and_hear_of_new_ones()
    {
        const QString self = QCoreApplication::applicationFilePath();
        const QString orders =
            QString("%1 --ask 'plug emp' && %1 --ask 'press emp DPI +' && %1 --ask 'log emp'").arg(bench);
        QProcess run;
        run.setProcessChannelMode(QProcess::MergedChannels);
        run.start(bench,
            {"--plug", "vizor", "--", "sh", "-c",
                QString("%1 watch & %1 watch & read both; %2; wait; exit 7").arg(self, orders)});
        QByteArray said;
        QTRY_VERIFY2_WITH_TIMEOUT((said += run.readAll()).count("watching\n") == 2, said, 30000);
        run.write("\n");
        const bool has_ended = run.waitForFinished(30000);
        said += run.readAll();
        QVERIFY2(has_ended, said);
        QVERIFY2(said.count("2 devices\n") == 2, said);
        QVERIFY2(said.contains("03 08 b0 02 00 00 00 00"), said);
        QCOMPARE(run.exitCode(), 7);
    }

    // As the keys of a terminal do, and its end, each signal reaches the whole group of the bench.
    void two_signals_end_the_program_once_and_in_order()
    {
        struct process_with_group final : QProcess {
            void setupChildProcess() override { setpgid(0, 0); }
        };
        // The shell may miss a signal until the command that it starts has ended: it starts short ones.
        const char program[] = "trap 'echo ending; sleep 1; echo ended' EXIT; echo $UMOCKDEV_DIR; "
                               "while sleep 0.1; do :; done";
        for (const int signal : {SIGINT, SIGHUP}) {
            process_with_group run;
            run.start(bench, {"--plug", "vizor", "--", "bash", "-c", program});
            QVERIFY(run.waitForReadyRead(30000));
            const QString simulated = run.readLine().trimmed();
            QVERIFY(QFile::exists(simulated));
            kill(-run.processId(), signal);
            QVERIFY(run.waitForReadyRead(30000));
            kill(-run.processId(), signal);
            QVERIFY(run.waitForFinished(30000));
            QCOMPARE(run.readAll(), "ending\nended\n");
            QVERIFY(!QFile::exists(simulated));
        }
    }

    void unknown_devices_and_orders_are_refused()
    {
        QCOMPARE(QProcess::execute(bench, {"--plug", "nothing", "--", "true"}), 1);
        QCOMPARE(QProcess::execute(bench, {"--", bench, "--ask", "plug nothing"}), 1);
        QCOMPARE(QProcess::execute(bench, {"--", bench, "--ask", "paint vizor"}), 1);
        QCOMPARE(QProcess::execute(bench, {"--", "/no/such/program"}), 127);
    }
};

int main(int argc, char **argv)
{
    QCoreApplication application(argc, argv);
    if (argc > 1 && !qstrcmp(argv[1], "watch"))
        return watch_for_the_second_mouse(application);
    bench_test test;
    return QTest::qExec(&test, argc, argv);
}
#include "bench_test.moc"
