#include "platform/desktop.h"
#include "platform/network.h"
#include "platform/program_link.h"
#include "platform/session.h"
#include "tests/platform/login_service.h"

#include <QtDBus>
#include <QtTest>
#include <QtWidgets>

#include <csignal>

class session_test : public QObject
{
    Q_OBJECT
private slots:

    void lock_sleep_and_end_of_the_session()
    {
        login_service login;
        session_watcher watcher;
        QStringList log;
        connect(&watcher, &session_watcher::locked, this, [&] { log += "locked"; });
        connect(&watcher, &session_watcher::unlocked, this, [&] { log += "unlocked"; });
        connect(&watcher, &session_watcher::sleeping, this,
            [&] { log += login.is_released() ? "late" : "sleeping"; });
        connect(&watcher, &session_watcher::woke_up, this, [&] { log += "woke up"; });
        connect(&watcher, &session_watcher::ending, this,
            [&] { log += login.is_released() ? "late" : "ending"; });
        QTRY_COMPARE(login.calls, QStringList("Inhibit"));

        login.set("LockedHint", true);
        QTRY_COMPARE(log, QStringList("locked"));
        QVERIFY(watcher.is_locked());
        login.set("Active", false); // another user as well
        login.set("LockedHint", false);
        QTest::qWait(100);
        QCOMPARE(log, QStringList("locked"));
        login.set("Active", true);
        QTRY_COMPARE(log.join(' '), QString("locked unlocked"));

        log.clear();
        login.announce("PrepareForSleep", true);
        QTRY_COMPARE(log, QStringList("sleeping"));
        QTRY_VERIFY(login.is_released());
        login.announce("PrepareForSleep", false);
        QTRY_COMPARE(log.join(' '), QString("sleeping woke up"));
        QTRY_COMPARE(login.calls.join(' '), QString("Inhibit Inhibit"));
        QTest::qWait(50);
        login.announce("PrepareForShutdown", true);
        QTRY_COMPARE(log.last(), QString("ending"));
        QTRY_VERIFY(login.is_released());
    }

    void requests_to_the_system()
    {
        login_service login;
        for (const int code : {28, 29, 30, 31})
            QVERIFY(run_desktop_function(code));
        suspend();
        power_off();
        QTRY_COMPARE(login.calls.join(' '), QString("Hibernate Reboot Lock Terminate Suspend PowerOff"));
    }

    void folders_pages_and_addresses()
    {
        // Programs that only write down how they were started.
        QTemporaryDir tools;
        const QString log = tools.filePath("log");
        for (const char *name : {"xdg-open", "gnome-control-center", "pavucontrol"}) {
            QFile file(tools.filePath(name));
            QVERIFY(file.open(QFile::WriteOnly));
            file.write("#!/bin/sh\necho ${0##*/} \"$@\" >> " + log.toUtf8() + "\n");
            file.setPermissions(QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
        }
        const QByteArray path = qgetenv("PATH");
        qputenv("PATH", tools.path().toUtf8());
        auto last_start = [&] {
            QFile file(log);
            const QByteArray text = file.open(QFile::ReadOnly) ? file.readAll() : QByteArray();
            return QString(text.trimmed().split('\n').last());
        };

        const QString documents = QStandardPaths::writableLocation(QStandardPaths::DocumentsLocation);
        QVERIFY(QDir().mkpath(documents + "/a b"));
        QVERIFY(run_desktop_function(5));
        QTRY_COMPARE(last_start(), "xdg-open file://" + documents);
        QVERIFY(open_file(documents + "/a b"));
        QTRY_COMPARE(last_start(), "xdg-open file://" + documents + "/a%20b");
        QVERIFY(open_address("www.vexlor.example/a?b=1&c=$(id)"));
        QTRY_COMPARE(last_start(), QString("xdg-open http://www.vexlor.example/a?b=1&c=$(id)"));
        QVERIFY(open_file(tools.filePath("pavucontrol"))); // a program is started, not shown
        QTRY_COMPARE(last_start(), QString("pavucontrol"));

        qputenv("XDG_CURRENT_DESKTOP", "ubuntu:GNOME");
        QVERIFY(open_sound_settings());
        QTRY_COMPARE(last_start(), QString("gnome-control-center sound"));
        qputenv("XDG_CURRENT_DESKTOP", "KDE");
        QVERIFY(open_sound_settings());
        QTRY_COMPARE(last_start(), QString("pavucontrol"));
        QVERIFY(open_sound_devices());
        QTRY_COMPARE(last_start(), QString("pavucontrol --tab=5"));

        for (const int code : {0, 1, 12, 27, 49, -1, 41})
            QVERIFY(!run_desktop_function(code));
        QVERIFY(!open_file("/no/such/file"));
        QVERIFY(!open_file(""));
        qputenv("PATH", path);
    }

    void two_programs_send_each_other_messages()
    {
        program_link monitor("Monitor", "Peer");
        QVERIFY(!monitor.is_peer_present());
        QVERIFY(!monitor.send({2024, 1, 2, "lost"}));

        QVector<link_message> got;
        QSignalSpy arrived(&monitor, &program_link::peer_arrived), left(&monitor, &program_link::peer_left);
        {
            program_link peer("Peer", "Monitor");
            connect(
                &peer, &program_link::received, this, [&](const link_message &message) { got += message; });
            QVERIFY(peer.is_peer_present());
            QTRY_COMPARE(arrived.count(), 1);
            QVERIFY(monitor.send({74, 2024, 0x07970003, QByteArray("\0\1\xFF", 3)}));
            QTRY_COMPARE(got.size(), 1);
            QCOMPARE(got[0].number, 74u);
            QCOMPARE(got[0].code, 2024u);
            QCOMPARE(got[0].value, 0x07970003u);
            QCOMPARE(got[0].data, QByteArray("\0\1\xFF", 3));

            // A third program cannot speak for the monitor.
            QDBusConnection stranger =
                QDBusConnection::connectToBus(qEnvironmentVariable("DBUS_SESSION_BUS_ADDRESS"), "stranger");
            QDBusMessage call =
                QDBusMessage::createMethodCall("com.vexlor.Peer", "/Peer", "com.vexlor.Link", "post");
            call << 74u << qulonglong(1) << qulonglong(2) << QByteArray("x");
            stranger.send(call);
            QTest::qWait(200);
            QCOMPARE(got.size(), 1);
        }
        QTRY_COMPARE(left.count(), 1);
        QVERIFY(!monitor.send({}));
    }

    void the_network_is_judged_by_its_ways_out()
    {
        const bool has_route =
            QProcess::execute("grep", {"-q", "-P", "^(?!lo)\\S+\\t00000000\\t", "/proc/net/route"}) == 0;
        if (has_route)
            QVERIFY(is_internet_connected());
        const network_watcher watcher;
    }

    void screens()
    {
        const QRect screen = QGuiApplication::primaryScreen()->geometry();
        QCOMPARE(get_screen_area(QPoint(10, 10)), screen);
        QCOMPARE(get_screen_area(QPoint(-5000, 9000)), screen);
        QVERIFY(screen.contains(get_free_screen_area(QPoint(10, 10))));
    }

    void a_program_ends_in_order_when_told_to()
    {
        int times = 0;
        quit_on_termination([&times] { ++times < 2 ? void(raise(SIGTERM)) : QCoreApplication::quit(); });
        QTimer::singleShot(0, [] { raise(SIGTERM); });
        QTimer::singleShot(5000, [] { QCoreApplication::exit(9); });
        QCOMPARE(QCoreApplication::exec(), 0);
        QCOMPARE(times, 2);
    }
};

QTEST_MAIN(session_test)
#include "session_test.moc"
