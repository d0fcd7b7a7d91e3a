#include "contracts/record_channel.h"
#include "foundation/product_registry.h"
#include "persistence/settings.h"
#include "platform/clock.h"

#include <QLocalSocket>
#include <QScopeGuard>
#include <QtTest>

#include <csignal>

#include <sys/resource.h>

static int rule(const ipc_data_s &record)
{
    return record.product_type == IPC_DEVICE_SERVICE && record.command ? -1
        : record.command == CSC_CHANGE_LANGUAGE                        ? 4
                                                                       : 0;
}

// A server and what its clients have sent.
struct listening_program {
    record_server server{"test_monitor", rule};
    QVector<ipc_message> heard;
    record_channel *client = nullptr;
    int left = 0;

    listening_program()
    {
        QObject::connect(&server, &record_server::joined, &server, [this](record_channel *joined) {
            client = joined;
            QObject::connect(joined, &record_channel::received, &server,
                [this](const ipc_message &message) { heard.append(message); });
            QObject::connect(joined, &record_channel::disconnected, &server, [this] { ++left; });
        });
    }
};

static QByteArray frame(quint16 channel, quint32 command, const QByteArray &extra = {})
{
    ipc_data_s record;
    record.product_type = channel;
    record.command = command;
    return write_all(record) + extra;
}

// A client that writes what it likes.
struct stranger : QLocalSocket {
    stranger()
    {
        const settings_file file(global_func_c::get_setting_path() + "monitor.ini");
        connectToServer(file.plain_value("local_server_name/test_monitor").toString());
        (void)waitForConnected();
    }
    void say(const QByteArray &bytes)
    {
        write(bytes);
        flush();
        QTest::qWait(5);
    }
};

class record_channel_test : public QObject
{
    Q_OBJECT
private slots:
    void a_client_finds_its_server_whoever_starts_first()
    {
        record_channel client("test_monitor");
        QSignalSpy connected(&client, &record_channel::connected);
        QSignalSpy gone(&client, &record_channel::disconnected);
        QVector<QByteArray> answers;
        connect(&client, &record_channel::received, this,
            [&](const ipc_message &message) { answers.append(message.bytes); });
        QTest::qWait(150);
        {
            listening_program monitor;
            QTRY_COMPARE(connected.size(), 1);
            client.send(IPC_GUI, CSC_CHANGE_LANGUAGE, {}, write_all(qint32(4)));
            QVERIFY(client.send(25, CSC_APPLY_SETTINGS, QString(256, 'k')));
            QVERIFY(!client.send(25, CSC_APPLY_SETTINGS, QString(257, 'k')));
            QTRY_COMPARE(monitor.heard.size(), 2);
            QCOMPARE(monitor.heard[0].extra, QByteArray("\0\0\0\4", 4));
            QCOMPARE(monitor.heard[1].record().product_type, quint16(25));
            QCOMPARE(monitor.heard[1].record().text(), QString(256, 'k'));

            monitor.client->send("no record");
            monitor.client->send(IPC_GUI, MSC_PLEXA_UNLOCK);
            QTRY_COMPARE(answers.size(), 2);
            QCOMPARE(answers[0], QByteArray("no record"));
            QCOMPARE(answers[1].size(), 262);
        }
        QTRY_COMPARE(gone.size(), 1);
        QVERIFY(!client.is_connected());
    }

    void a_name_that_changes_within_a_moment_is_found()
    {
        const QString path = global_func_c::get_setting_path() + "monitor.ini";
        const settings_file file(path);
        const QString stale = file.plain_value("local_server_name/test_monitor").toString();
        const QDateTime written = QFileInfo(path).lastModified();
        record_channel client("test_monitor");
        QTest::qWait(150);
        listening_program monitor;
        QFile names(path);
        QVERIFY(names.open(QFile::ReadWrite));
        names.setFileTime(written, QFile::FileModificationTime);
        QVERIFY(!stale.isEmpty());
        QTRY_VERIFY(client.is_connected());
    }

    void it_is_found_once_there_is_room_for_its_name()
    {
        const auto published = [](const char *server) {
            return settings_file(global_func_c::get_setting_path() + "monitor.ini")
                .plain_value(QString("local_server_name/") + server)
                .toString();
        };
        record_server other("test_other");
        const QString others_name = published("test_other");
        record_channel early("test_monitor");

        int refused = 0;
        observe_savings(
            [&refused](const QString &, const QString &failure) { refused += !failure.isEmpty(); });
        set_clock_speed(10);
        signal(SIGXFSZ, SIG_IGN);
        rlimit room = {};
        getrlimit(RLIMIT_FSIZE, &room);
        const rlimit none = {0, room.rlim_max};
        setrlimit(RLIMIT_FSIZE, &none);
        const auto make_room = qScopeGuard([&] {
            setrlimit(RLIMIT_FSIZE, &room);
            set_clock_speed(1);
            observe_savings({});
        });
        {
            record_server ended("test_ended");
        }
        listening_program monitor;
        QTRY_VERIFY(refused > 2); // once each, and once more
        QVERIFY(!early.is_connected());
        setrlimit(RLIMIT_FSIZE, &room);

        QTRY_VERIFY(early.is_connected());
        record_channel late("test_monitor");
        QTRY_VERIFY(late.is_connected());
        QCOMPARE(published("test_other"), others_name);
        QCOMPARE(published("test_ended"), QString());
    }

    void records_arrive_whole_however_they_are_cut()
    {
        listening_program monitor;
        stranger client;
        const QByteArray event = write_all(QByteArray(20, 'e'));
        const QByteArray all = frame(IPC_GUI, 9) + frame(IPC_GUI, CSC_CHANGE_LANGUAGE, QByteArray(4, 'l'))
            + frame(IPC_DEVICE_SERVICE, 1, event) + frame(25, CSC_GET_ALL_DATA);
        client.say(all);
        QTRY_COMPARE(monitor.heard.size(), 4);
        for (const int piece : {1, 3, 100, 265, 300}) {
            monitor.heard.clear();
            for (int at = 0; at < all.size(); at += piece) {
                client.write(all.mid(at, piece));
                client.flush();
                QCoreApplication::processEvents();
            }
            QTRY_COMPARE(monitor.heard.size(), 4);
            QCOMPARE(monitor.heard[1].extra, QByteArray(4, 'l'));
            QCOMPARE(monitor.heard[2].extra, event);
            QCOMPARE(monitor.heard[3].record().product_type, quint16(25));
        }
    }

    void a_record_of_another_length_is_cut_or_filled()
    {
        listening_program monitor;
        stranger client;
        client.say(write_all(QByteArray("\x19")) + write_all(QByteArray(400, '\1')) + write_all(QByteArray())
            + frame(8, 1));
        QTRY_COMPARE(monitor.heard.size(), 4);
        QCOMPARE(monitor.heard[0].record().product_type, quint16(25));
        QCOMPARE(monitor.heard[0].record().command, quint32(0));
        QCOMPARE(monitor.heard[1].record().text(), QString(256, '\1'));
        QCOMPARE(monitor.heard[3].record().product_type, quint16(8));
    }

    void a_program_that_sends_nonsense_is_disconnected()
    {
        listening_program monitor;
        stranger client;
        client.say(QByteArray(300, '\x7F'));
        QTRY_COMPARE(monitor.left, 1);
        stranger other;
        other.say(frame(IPC_DEVICE_SERVICE, 1, QByteArray(4, '\x7F')));
        QTRY_COMPARE(monitor.left, 2);
        QVERIFY(monitor.heard.isEmpty());
    }

    void the_last_words_arrive()
    {
        listening_program monitor;
        {
            stranger client;
            client.write(frame(IPC_QUIT, 0));
            client.flush();
        }
        QTRY_COMPARE(monitor.left, 1);
        QCOMPARE(monitor.heard.size(), 1);
    }

    void a_peer_that_does_not_read_holds_up_nobody()
    {
        listening_program monitor;
        stranger client;
        QTRY_VERIFY(monitor.client);
        QElapsedTimer clock;
        clock.start();
        for (int i = 0; i < 30000 && !monitor.left; ++i)
            monitor.client->send(IPC_GUI, MSC_GET_ALL_DATA);
        QVERIFY(clock.elapsed() < 20000); // a write that waits does so for half a minute
        QCOMPARE(monitor.left, 1);
    }

    void others_stay_out()
    {
        listening_program monitor;
        const settings_file file(global_func_c::get_setting_path() + "monitor.ini");
        const QString name = file.plain_value("local_server_name/test_monitor").toString();
        const QFileInfo socket(name);
        QVERIFY(socket.exists());
        QCOMPARE(QFile::permissions(socket.path())
                & (QFile::ReadGroup | QFile::WriteGroup | QFile::ExeGroup | QFile::ReadOther
                    | QFile::WriteOther | QFile::ExeOther),
            QFile::Permissions());
    }
};

QTEST_GUILESS_MAIN(record_channel_test)
#include "record_channel_test.moc"
