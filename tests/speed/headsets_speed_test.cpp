#include "process_status.h"
#include "ratio.h"

#include "simulated/audio/audio_notes.h"
#include "tests/monitor/served_product.h"

// Headsets and the microphone with the real monitor, in real time.
class headsets_speed_test : public QObject
{
    Q_OBJECT

    static double time_until(const std::function<bool()> &has_happened)
    {
        QElapsedTimer time;
        time.start();
        while (!has_happened() && time.elapsed() < 20000) {
            QCoreApplication::processEvents();
            QThread::usleep(200);
        }
        return time.nsecsElapsed() / 1e6;
    }

    static double time_of_apply(served_product &product)
    {
        const int before = product.gui.unlocks;
        product.gui.send(product.type, CSC_APPLY_SETTINGS, product.state->write_answer());
        return time_until([&] { return product.gui.unlocks > before; });
    }

private slots:
    void initTestCase()
    {
        global_func_c::init();
        simulated_system::instance();
    }

    void an_apply_takes_the_waits_of_its_reports()
    {
        served_product ixu("ixu_air", 1);
        QVERIFY(ixu.is_known() && ixu.apply());
        ixu.light(page_effect::orva, Qt::red);
        compare_with_limit("the longest light programme of an Ixu Air", time_of_apply(ixu), 35 * 50, 1.05);
        for (const char *value :
            {"surround_on", "brilliance_on", "clarity_on", "voice_on", "noise_cancelling_on", "keen_ear"})
            ixu.set(value, 1);
        QElapsedTimer noting; // the stand-in of the SDK writes each call to the disk
        noting.start();
        for (int call = 0; call < 5; ++call)
            audio_notes("nobody").set_plain_value("call", call);
        const double in_the_sdk = noting.nsecsElapsed() / 1e6;
        compare_with_limit(
            "six of its switches, and the size of the room", time_of_apply(ixu), 7 * 50 + in_the_sdk, 1.05);
    }

    void a_slider_is_heard_at_once_and_only_the_polls_wake_the_monitor()
    {
        served_product qir("qir_max_air_dock", 1);
        QVERIFY(qir.is_known());
        QTRY_VERIFY_WITH_TIMEOUT(audio_notes("QIR MAX AIR").plain_value("1_4_0").isValid(), 20000);
        qir.set("game_band_1", 9);
        qir.gui.send(qir.type, 30, qir.state->write_answer());
        const double late =
            time_until([] { return audio_notes("QIR MAX AIR").plain_value("1_47_1").toInt() == 9; });
        compare_with_limit("a band of a Qir, against the driver's delay and one gap", late, 100 + 50, 1);

        // Each second two questions: a pause, the request and the answer each, and the main thread twice.
        constexpr int seconds = 5;
        const qint64 before = count_switches(qir.monitor.process.processId());
        QTest::qWait(seconds * 1000);
        qInfo("monitor with an idle Qir: %.1f context switches a second (its polls need 11)",
            double(count_switches(qir.monitor.process.processId()) - before) / seconds);
    }
};

QTEST_MAIN(headsets_speed_test)
#include "headsets_speed_test.moc"
