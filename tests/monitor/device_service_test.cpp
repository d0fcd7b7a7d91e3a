#include "platform/input.h"
#include "products/mice/mouse_model.h"
#include "tests/monitor/running_monitor.h"
#include "tests/program/played_session_manager.h"

#include <QCursor>
#include <QGuiApplication>

using namespace product;

// The program that tells the monitor what happens to the mouse on the desktop.
class device_service_test : public QObject
{
    Q_OBJECT
    static void click()
    {
        send_button(mouse_button::left, true);
        send_button(mouse_button::left, false);
    }

private slots:
    void initTestCase() { global_func_c::init(); }

    void it_tells_of_the_mouse_and_moves_the_pointer()
    {
        record_server server(
            "vexlor_monitor", [](const ipc_data_s &record) { return record.command ? -1 : 0; });
        record_channel *client = nullptr;
        QVector<device_service_event_t> events;
        connect(&server, &record_server::joined, this, [&](record_channel *joined) {
            client = joined;
            connect(client, &record_channel::received, this, [&](const ipc_message &message) {
                QCOMPARE(message.record().product_type, quint16(IPC_DEVICE_SERVICE));
                device_service_event_t event;
                if (message.record().command && read_all(message.extra, event))
                    events.append(event);
            });
        });
        QProcess program;
        program.start(SUITE_FOLDER "/Vexlor_dev_service", QStringList());
        QTRY_VERIFY_WITH_TIMEOUT(client, 60000);

        QCursor::setPos(100, 200);
        constexpr auto wheel_up = mouse_button(4); // turned until it watches
        QTRY_VERIFY(send_button(wheel_up, true) && send_button(wheel_up, false) && !events.isEmpty());
        const auto last = [&] { return events.last(); };
        QCOMPARE(last().kind, qint32(DSE_WHEEL));
        QCOMPARE(last().value, 120 << 16);
        send_button(mouse_button::right, true);
        QTRY_COMPARE(last().value, 0x204);
        QCOMPARE(QPoint(last().x, last().y), QPoint(100, 200));
        QVERIFY(last().pressed);
        send_button(mouse_button::right, false);
        QTRY_COMPARE(last().value, 0x205);

        client->send(write_all(qint32(MSC_MAGIC_STICK), QRect(QPoint(300, 400), QPoint(499, 599)), true));
        QTRY_COMPARE(QCursor::pos(), QPoint(400, 500));
        client->send(write_all(qint32(MSC_MAGIC_STICK), QRect(), false));
        QTRY_COMPARE(QCursor::pos(), QPoint(100, 200));
        client->send(write_all(qint32(MSC_CLOSE_VEXLOR_DEVICE_SERVICE)));
        QVERIFY(program.waitForFinished());
        QCOMPARE(program.exitCode(), 0);
    }

    void no_desktop_starts_it_or_the_monitor_at_the_next_login()
    {
        played_session_manager manager;
        const auto mouse = make_mouse("melo_100");
        mouse->plug();
        running_monitor monitor;
        QTRY_COMPARE_WITH_TIMEOUT(manager.clients_not_to_restart(), 2, 60000);
    }

    // Whoever always has to go a bit further after a click has a pointer that is too slow.
    void a_mouse_learns_from_clicks()
    {
        const auto mouse = make_mouse("melo_100");
        const mouse_model &model = *find_mouse_model(melo_100);
        mouse->plug();
        running_monitor monitor(3);
        gui_client gui;
        QVERIFY(gui.wait_for_product(melo_100));
        const QByteArray settings = mouse->settings();
        const int level = settings[model.dpi.current_at];
        QByteArray automatic = settings;
        automatic[model.dpi.automatic_at] = char(1 << level);
        QVERIFY(gui.apply(melo_100, settings, automatic));
        gui.news.clear();

        const auto new_dpi = [&] {
            for (const gui_client::message &news : gui.news)
                if (QVector<QByteArray> now; news.command == MSC_GET_MAIN_SETTING && read_all(news.data, now))
                    return model.dpi.get(now[0], level);
            return 0;
        };
        // The service asks where the pointer is when it gets round to it: it stays a while at each place.
        const auto click_at = [](int x) {
            QCursor::setPos(x, 500); // no move of the mouse
            QTRY_COMPARE(QCursor::pos().x(), x);
            click();
            QTest::qWait(50);
        };
        QElapsedTimer limit;
        limit.start();
        for (int pair = 0; !new_dpi() && limit.elapsed() < 120000; ++pair) {
            static const int corrections[] = {10, 10, 10, 5, 15};
            QCursor::setPos(400, 500);
            QTest::qWait(100);
            QProcess::execute("xdotool", {"mousemove_relative", "20", "0"});
            QTest::qWait(200);
            click_at(440);
            click_at(440 + corrections[pair % std::size(corrections)]);
        }
        QCOMPARE(new_dpi(), model.dpi.get(settings, level) + 100);

        mouse->unplug(); // the last one with lights
        const auto started_programs = [pid = monitor.process.processId()] {
            QFile children(QString("/proc/%1/task/%1/children").arg(pid));
            return children.open(QFile::ReadOnly) ? children.readAll() : "?";
        };
        QTRY_COMPARE_WITH_TIMEOUT(started_programs(), QByteArray(), 20000);
    }
};

QTEST_MAIN(device_service_test)
#include "device_service_test.moc"
