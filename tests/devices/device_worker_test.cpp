#include "devices/base/frame_writer.h"
#include "platform/clock.h"
#include "tests/devices/block_mouse.h"

#include <QtTest>

Q_DECLARE_METATYPE(device_mood)

// The thread of a device: whole transactions, frames, reports, and a quick end whatever the device does.
class device_worker_test : public QObject
{
    Q_OBJECT

    static void open(device_worker &worker, simulated_device &device)
    {
        device.plug();
        const quint16 product = device.model().ids.product;
        worker.run([product](device_link &link) { link.open(maker_vendor_id, product); });
    }

    static void finish(device_worker &worker) // what was asked for is done
    {
        bool is_done = false;
        worker.run([](device_link &) {}, [&] { is_done = true; });
        QTRY_VERIFY_WITH_TIMEOUT(is_done, 20000);
    }

private slots:
    void initTestCase()
    {
        global_func_c::init();
        set_clock_speed(10);
    }

    void cleanup() { QTRY_COMPARE(device_worker::count(), 0); }

    void nothing_comes_between_the_reports_of_a_job()
    {
        simulated_block_mouse mouse(product::vask_nuvo_vizor);
        device_worker worker;
        frame_writer frames(worker, {.gap = 1, .send = [](device_link &device, const QByteArray &frame) {
                                         return device.send_feature(frame);
                                     }});
        open(worker, mouse);
        finish(worker);
        mouse.clear_log();

        QByteArray read[5];
        std::atomic<bool> is_done = false;
        std::thread effect([&] {
            for (char step = 0; !is_done; ++step, QThread::msleep(1))
                frames.show(QByteArray("\x0E\x03").append(step));
        });
        for (int profile = 0; profile < 5; ++profile)
            worker.run(
                [profile](device_link &device) {
                    QByteArray record = mouse_settings.empty();
                    device.read_record(mouse_settings, profile, record);
                    return record;
                },
                [&, profile](const QByteArray &record) { read[profile] = record; });
        finish(worker);
        is_done = true;
        effect.join();

        for (int profile = 0; profile < 5; ++profile)
            QCOMPARE(read[profile], mouse.settings(profile));
        bool is_selected = false;
        int frames_shown = 0;
        for (const exchanged_report &report : mouse.log()) {
            const bool is_frame = report.report[0] == 0x0E;
            QVERIFY(!(is_frame && is_selected));
            frames_shown += is_frame;
            if (report.report[0] == 4 && report.direction == exchanged_report::set_feature)
                is_selected = true;
            if (report.report[0] == 6)
                is_selected = false;
        }
        QVERIFY(frames_shown > 0);
    }

    void a_frame_that_comes_while_another_is_sent_is_not_lost()
    {
        device_worker worker;
        std::mutex mutex;
        QByteArrayList sent;
        frame_writer frames(worker, {.gap = 1, .send = [&](device_link &device, const QByteArray &frame) {
                                         {
                                             std::lock_guard lock(mutex);
                                             sent.append(frame);
                                         }
                                         return device.pause(1000); // the device takes its time
                                     }});
        const auto last = [&] {
            std::lock_guard lock(mutex);
            return sent.value(sent.size() - 1);
        };
        for (const char *frame : {"red", "green", "red", "blue"}) {
            frames.show(frame);
            QTRY_COMPARE(last(), QByteArray(frame));
        }
        worker.leave();
    }

    void of_the_frames_the_newest_is_shown_and_none_twice()
    {
        simulated_block_mouse mouse(product::vask_nuvo_vizor);
        device_worker worker;
        frame_writer frames(worker, {.gap = 3000, .send = [](device_link &device, const QByteArray &frame) {
                                         return device.send_feature(frame);
                                     }});
        open(worker, mouse);
        finish(worker);
        const auto shown = [&] {
            QByteArray colors;
            for (const exchanged_report &report : mouse.log())
                if (report.report[0] == 0x0E)
                    colors += report.report[2];
            return colors;
        };
        const auto show = [&](char color) { frames.show(QByteArray("\x0E\x03").append(color)); };
        show('a');
        QTRY_COMPARE(shown(), QByteArray("a"));
        show('b');
        show('c');
        show('d');
        QTRY_COMPARE(shown(), QByteArray("ad"));
        show('d');
        frames.pause();
        show('e');
        show('f');
        QTest::qWait(60);
        QCOMPARE(shown(), QByteArray("ad"));
        frames.resume();
        QTRY_COMPARE(shown(), QByteArray("adf"));
        const auto log = mouse.log();
        QVERIFY(log.last().microseconds - log[log.size() - 2].microseconds
            >= 290000); // the gap, ten times as fast
    }

    void reports_arrive_while_a_setting_is_waited_for()
    {
        simulated_block_mouse mouse(product::vask_nuvo_vizor);
        device_worker worker;
        open(worker, mouse);
        QVector<QByteArray> heard;
        worker.run([&heard](device_link &device) {
            device.listen(
                device.input(), [&heard](const QByteArray &report) { heard.append(report); }, 3);
        });
        finish(worker);
        mouse.set_mood(device_mood::busy);
        worker.run([](device_link &device) { device.set_feature(mouse_settings.empty()); });
        QTRY_VERIFY(mouse.written(6));
        mouse.report(0xF0, 37);
        mouse.report(0xF0, 38);
        QTRY_COMPARE(heard.size(), 2);
        QCOMPARE(heard[1], QByteArray("\3\5\xF0\x26\0", 5));
        QCOMPARE(heard[0][3], char(37));
    }

    void a_record_that_was_not_written_is_written_the_next_time()
    {
        simulated_block_mouse mouse(product::vask_nuvo_vizor);
        device_worker worker;
        open(worker, mouse);
        QByteArray wanted = mouse_settings.empty(3);
        wanted[7] = 9;
        const auto write = [&] {
            bool is_written = false;
            worker.run(
                [wanted](device_link &device) { return device.write_record(mouse_settings, 3, wanted); },
                [&](bool written) { is_written = written; });
            finish(worker);
            return is_written;
        };
        mouse.set_mood(device_mood::failed, 1);
        QVERIFY(!write());
        QVERIFY(write());
        QCOMPARE(mouse.settings(3), mouse_settings.sealed(wanted, 3));
        QVERIFY(write());
        QCOMPARE(mouse.written(6), 2);
    }

    void a_device_that_leaves_takes_its_thread_along_data()
    {
        QTest::addColumn<device_mood>("mood");
        QTest::newRow("busy") << device_mood::busy;
        QTest::newRow("refuses") << device_mood::refusing;
        QTest::newRow("silent") << device_mood::silent;
    }

    void a_device_that_leaves_takes_its_thread_along()
    {
        QFETCH(device_mood, mood);
        simulated_block_mouse mouse(product::vask_nuvo_vizor);
        auto worker = std::make_unique<device_worker>();
        open(*worker, mouse);
        finish(*worker);
        mouse.set_transfer_limit(60000);
        mouse.set_mood(mood);
        bool has_result = false;
        for (int i = 0; i < 100; ++i)
            worker->run([](device_link &device) { return device.set_feature(mouse_settings.empty()); },
                [&](quint8) { has_result = true; });
        QTest::qWait(5);

        QElapsedTimer clock;
        clock.start();
        worker.reset();
        QVERIFY(clock.elapsed() < 10000); // a silent device would hold the main thread for a minute
        if (mood == device_mood::silent)
            mouse.unplug();
        QVERIFY(device_worker::wait_for_all(100000));
        has_result = false;
        QCoreApplication::processEvents();
        QVERIFY(!has_result);
    }

    void the_farewell_reaches_a_device_that_stays()
    {
        simulated_block_mouse mouse(product::vask_nuvo_vizor);
        device_worker worker;
        open(worker, mouse);
        finish(worker);
        mouse.set_mood(device_mood::busy, 1);
        worker.run([](device_link &device) { device.set_feature(mouse_settings.empty()); });
        QTRY_VERIFY(mouse.written(6));
        worker.leave([](device_link &device) { device.set_feature(QByteArray("\x0E\x03\0", 3)); });
        QVERIFY(device_worker::wait_for_all(100000));
        QCOMPARE(mouse.written(0x0E), 1);
    }
};

QTEST_MAIN(device_worker_test)
#include "device_worker_test.moc"
