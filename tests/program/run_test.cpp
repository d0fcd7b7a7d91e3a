#include "platform/processes.h"
#include "simulated/system.h"
#include "simulated/web_service/trial_installation.h"
#include "tests/monitor/running_monitor.h"
#include "tests/program/played_session_manager.h"

// "./run" as a developer has it: started and ended again and again, beside the suite that is installed.
class run_test : public QObject
{
    Q_OBJECT
    QTemporaryDir m_project; // with trial folders of its own
    QString m_program = m_project.path() + "/run";

    std::unique_ptr<QProcess> start_run(const QString &device) const
    {
        auto run = std::make_unique<QProcess>();
        QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
        for (const char *variable : {"LD_PRELOAD", "LD_LIBRARY_PATH", "UMOCKDEV_DIR"})
            environment.remove(variable); // of this test's own simulated system
        run->setProcessEnvironment(environment);
        run->setProcessChannelMode(QProcess::ForwardedChannels);
        run->start(m_program, {"--plug", device});
        return run;
    }

    // Whether a monitor has read the device, as the bench tells that plays it.
    bool serves(const QString &device) const
    {
        return QTest::qWaitFor(
            [&] {
                for (const qint64 window : find_other_processes("Vexlor_Plexa")) {
                    QFile variables(QString("/proc/%1/environ").arg(window));
                    variables.open(QFile::ReadOnly);
                    for (const QByteArray &variable : variables.readAll().split('\0'))
                        if (variable.startsWith("UMOCKDEV_DIR="))
                            return run_program("env",
                                {variable, SUITE_FOLDER "/../simulated/bench", "--ask", "log " + device},
                                60000)
                                .output.contains("\"report\"");
                }
                return false;
            },
            300000);
    }

    static bool end(QProcess &run, int signal)
    {
        ::kill(pid_t(run.processId()), signal);
        return run.waitForFinished(300000);
    }

    static QStringList programs_left()
    {
        QStringList left;
        for (const char *name : {"bench", "desk", "web_service", "Vexlor_Plexa", "Vexlor_Plexa_Monitor"})
            for (const qint64 process : find_other_processes(name))
                left += program_of_process(process);
        return left;
    }

private slots:
    void initTestCase()
    {
        const QDir project(m_project.path());
        QVERIFY(project.mkpath("build") && project.mkpath("tools"));
        QVERIFY(QFile::copy(SOURCE_FOLDER "/run", m_program));
        QVERIFY(QFile::link("/bin/true", project.filePath("tools/build"))); // all is built
        for (const char *folder : {"suite", "simulated"})
            QVERIFY(QFile::link(QString(SUITE_FOLDER "/../") + folder, project.filePath("build/") + folder));
    }

    void the_build_needs_its_packages_but_not_every_source_of_packages()
    {
        const QString place = m_project.filePath("without packages/");
        trial_installation::write_files(place,
            {{"sudo", "#!/bin/sh\nexec \"$@\""}, {"pulseaudio", "#!/bin/sh"},
                {"cmake", "#!/bin/sh\necho built"}, {"dpkg-query", "#!/bin/sh\ncat status"},
                {"project/tools/packages", "cmake"}});
        QVERIFY(QFile::copy(SOURCE_FOLDER "/tools/build", place + "project/tools/build"));
        const auto build = [&](const QByteArray &apt_get) {
            trial_installation::write_files(
                place, {{"apt-get", "#!/bin/sh\n" + apt_get}, {"project/status", "missing"}});
            const program_result result = run_program(
                "env", {"PATH=" + place + ':' + qgetenv("PATH"), place + "project/tools/build"}, 60000);
            return result.output + result.errors;
        };
        const QByteArray with_a_dead_source = "[ $1 = install ] && echo install ok installed >status";
        const QByteArray interrupted = "exit 0";
        QVERIFY(build(with_a_dead_source).contains("built"));
        QVERIFY(!build(interrupted).contains("built"));

        trial_installation::write_files(
            place, {{"project/build/CMakeCache.txt", "CMAKE_CACHEFILE_DIR:INTERNAL=/before/build"}});
        QVERIFY(build(with_a_dead_source).contains("Remove build/"));
    }

    void it_starts_again_however_it_has_ended()
    {
        const played_session_manager manager;
        auto run = start_run("vizor");
        QVERIFY(serves("vizor"));
        QCOMPARE(manager.clients(), 0); // or it would come back at each login, too
        QVERIFY(end(*run, SIGINT));
        QCOMPARE(programs_left(), QStringList());

        run = start_run("halm_gray");
        QVERIFY(serves("halm_gray"));
        QVERIFY(end(*run, SIGKILL));

        run = start_run("vizor");
        QVERIFY(serves("vizor"));
        QVERIFY(end(*run, SIGHUP));
        QCOMPARE(programs_left(), QStringList());
    }

    void nothing_starts_after_its_end()
    {
        for (const char *just_started : {"web_service", "Vexlor_Plexa", "Vexlor_Plexa_Monitor"}) {
            const auto run = start_run("vizor");
            QVERIFY(QTest::qWaitFor([&] { return !find_other_processes(just_started).isEmpty(); }, 300000));
            QVERIFY(end(*run, SIGINT));
            QCOMPARE(programs_left(), QStringList());
        }
    }

    void of_two_at_once_the_later_stays()
    {
        auto one = start_run("vizor"), other = start_run("vizor");
        const auto has_ended = [](const auto &run) { return run->state() == QProcess::NotRunning; };
        QVERIFY(QTest::qWaitFor([&] { return has_ended(one) || has_ended(other); }, 300000));
        if (!has_ended(one))
            swap(one, other);
        QCOMPARE(one->exitCode(), 0);
        QVERIFY(serves("vizor"));
        QVERIFY(end(*other, SIGINT));
        QCOMPARE(programs_left(), QStringList());
    }

    void nothing_starts_when_the_interrupted_program_tells_of_no_failure()
    {
        const QString place = m_project.filePath("interrupted/");
        trial_installation::write_files(place, {{"find", "#!/bin/sh\nkill -INT $PPID"}});
        const QByteArray path = qgetenv("PATH");
        const auto restore = qScopeGuard([&] { qputenv("PATH", path); });
        qputenv("PATH", place.toUtf8() + ':' + path);
        const auto run = start_run("vizor");
        QVERIFY(run->waitForFinished(60000));
        QCOMPARE(run->exitCode(), 130);
    }

    void the_users_own_monitor_makes_way_and_comes_back()
    {
        simulated_system::instance(); // no real device for the user's monitor
        running_monitor own(1);
        own.wait_until_it_holds_its_lock();
        const auto run = start_run("vizor");
        QVERIFY(own.has_ended());
        QVERIFY(serves("vizor"));
        QVERIFY(end(*run, SIGINT));
        QTRY_COMPARE_WITH_TIMEOUT(programs_left(),
            QStringList(QFileInfo(SUITE_FOLDER "/Vexlor_Plexa_Monitor").canonicalFilePath()), 60000);
        for (const qint64 monitor : find_other_processes("Vexlor_Plexa_Monitor"))
            end_process(monitor, true);
    }
};

QTEST_GUILESS_MAIN(run_test)
#include "run_test.moc"
