#include "ratio.h"

#include "devices/base/frame_writer.h"
#include "tests/devices/served_mouse.h"

#include <sys/resource.h>

// Devices in real time: what the suite adds to the waits that the hardware demands.
class devices_speed_test : public QObject
{
    Q_OBJECT

    static constexpr int status_wait = 150; // ms after each setting
    static constexpr int wired_mice[] = {product::brel_black, product::halm_gray, product::halm_white,
        product::halm_black, product::vask_emp, product::vask_nuvo_vizor, product::halm_orva_black,
        product::halm_orva_gray, product::halm_orva_white, product::vask_orva};

    // Mice that are plugged in, and the time that their device objects take to become ready.
    struct desk {
        test_kernel kernel;
        std::vector<std::unique_ptr<simulated_block_mouse>> hardware;
        std::vector<std::unique_ptr<block_mouse_device>> devices;

        double start(int count)
        {
            for (int i = 0; i < count; ++i) {
                hardware.push_back(std::make_unique<simulated_block_mouse>(wired_mice[i]));
                hardware.back()->plug();
            }
            QElapsedTimer clock;
            clock.start();
            for (int i = 0; i < count; ++i) {
                devices.push_back(std::make_unique<block_mouse_device>(wired_mice[i]));
                devices.back()->init(&kernel);
            }
            (void)QTest::qWaitFor([&] { return kernel.read == count; }, 20000);
            return clock.nsecsElapsed() / 1e6;
        }
    };

private slots:
    void initTestCase() { global_func_c::init(); }
    void cleanup() { QVERIFY(device_worker::wait_for_all(10000)); }

    void an_apply_takes_the_waits_of_the_protocol()
    {
        served_mouse mouse(product::vask_nuvo_vizor);
        QVERIFY(mouse.is_ready());
        QTest::qWait(2 * status_wait); // it is told that the driver is there
        for (int profile = 1; profile < 5; ++profile)
            mouse.device->m_settings[profile][9] = 77;
        const QByteArray state = mouse.device->state_with(0, 9, 1);
        mouse.hardware.clear_log();
        QElapsedTimer clock;
        clock.start();
        QVERIFY(mouse.apply(state));
        const double all = clock.nsecsElapsed() / 1e6;
        QCOMPARE(mouse.hardware.written(6), 5);
        compare_with_limit("applying five changed records", all, 5 * status_wait, 1.05);
    }

    // The simulated system serves one look at its list of devices at a time, which a real one does at once:
    // the ratio here is worse than at the desk.
    void ten_devices_start_like_one()
    {
        const double alone = desk().start(1);
        desk ten;
        compare_with_limit("ten devices at once", ten.start(10), alone, 1.1);

        const auto switches = [] {
            rusage usage;
            getrusage(RUSAGE_SELF, &usage);
            return usage.ru_nvcsw;
        };
        QTest::qWait(300);
        const long before = switches();
        QEventLoop idle;
        QTimer::singleShot(3000, &idle, &QEventLoop::quit);
        idle.exec();
        const double per_second = (switches() - before) / 3.0;
        qInfo("ten idle devices: %.1f context switches a second (aim 5)", per_second);
        QVERIFY(per_second < 50);
    }

    void frames_keep_their_gap()
    {
        served_mouse mouse(product::vask_nuvo_vizor);
        QVERIFY(mouse.is_ready());
        mouse.hardware.clear_log();
        constexpr int gap = 30;
        frame_writer frames(
            mouse.device->m_worker, {.gap = gap, .send = [](device_link &device, const QByteArray &frame) {
                                         return device.send_feature(frame);
                                     }});
        for (int step = 0; step < 600; ++step) {
            frames.show(QByteArray("\x0E\x03").append(char(step)));
            QTest::qWait(5);
        }
        QVector<qint64> gaps;
        const auto log = mouse.hardware.log();
        for (int i = 1; i < log.size(); ++i)
            gaps.append(log[i].microseconds - log[i - 1].microseconds);
        std::sort(gaps.begin(), gaps.end());
        QVERIFY(gaps.size() > 50);
        compare_with_limit(
            "gap between frames, 99th percentile", gaps[gaps.size() * 99 / 100] / 1000.0, gap, 1.1);
    }
};

QTEST_MAIN(devices_speed_test)
#include "devices_speed_test.moc"
