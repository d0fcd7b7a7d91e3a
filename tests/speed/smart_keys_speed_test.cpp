#include "process_status.h"
#include "ratio.h"

#include "contracts/lighting.h"
#include "contracts/smart_keys.h"
#include "persistence/settings.h"
#include "platform/audio.h"
#include "simulated/devices/kaldor2_keyboard.h"
#include "simulated/system.h"
#include "tests/monitor/set_keyboard.h"

// The smart keys of a Kaldor2 Max with the real monitor, in real time.
class smart_keys_speed_test : public QObject
{
    Q_OBJECT

    struct keyboard : set_keyboard<kaldor2_keyboard> {
        using set_keyboard::set_keyboard;

        // On the keys from F1 on; the other smart keys get none.
        bool bind(const QVector<int> &functions)
        {
            for (int key = key::f1; key <= last_smart_key; ++key) {
                const int function = functions.value(key - key::f1);
                keys().set_function(0, *keys().table().find(key)->second,
                    {quint16(function ? function_code::smart_key | function : 0)});
            }
            return apply();
        }

        // The middle one of several. Muting the speakers would first cost a report and its wait.
        double time_to_follow()
        {
            const QColor red(244, 0, 0);
            audio_control desktop;
            QVector<double> times;
            (void)soon([&] { return desktop.has_device(audio_end::microphone); });
            for (int round = 0; round < 10; ++round) {
                QTest::qWait(100 + 3 * round); // at another moment between two frames
                const bool mutes = round % 2 == 0;
                times += fastest(1, [&] {
                    desktop.set_muted(audio_end::microphone, mutes);
                    for (const QDeadlineTimer end(5000);
                         (twin->smart_light(key::f1) == red) != mutes && !end.hasExpired();)
                        QThread::usleep(500), QCoreApplication::processEvents();
                });
            }
            std::ranges::sort(times);
            return times[times.size() / 2];
        }

        double wake_ups() // of the main thread, in a second
        {
            constexpr int seconds = 3;
            const QString thread = QString("%1/task/%1").arg(monitor.process.processId());
            QTest::qWait(1000); // for what the apply has started
            const qint64 before = read_status(thread, "voluntary_ctxt_switches");
            QTest::qWait(seconds * 1000);
            return double(read_status(thread, "voluntary_ctxt_switches") - before) / seconds;
        }
    };

    static constexpr int last_smart_key = 16;

private slots:
    void initTestCase()
    {
        global_func_c::init();
        QVERIFY(QDir().mkpath(global_func_c::get_setting_path()));
        simulated_system::instance();
        const auto add_microphone = [] {
            return QProcess::execute("pactl", {"load-module", "module-null-source"}) == 0;
        };
        QVERIFY(QTest::qWaitFor(add_microphone, 20000)); // the sound server may still be starting
    }

    void keys_follow_at_once_and_let_the_monitor_sleep()
    {
        QVERIFY(save_file(global_func_c::get_setting_path() + "KeydeckSettings.ini",
            "[MuteMic]\nEffect=1\nBrightness=255\nColor=#f40000\n"));
        keyboard max("kaldor2_max", 1);
        QVERIFY(max.is_served() && max.bind({SKF_MUTE_MIC}));
        compare_with_limit("from a mute to the LED, with frames", max.time_to_follow(), 30, 1.1);
        max.change_light([](light_setting &light) { light.effect = page_effect::fully_lit; });
        QVERIFY(max.apply());
        compare_with_limit("from a mute to the LED, without frames", max.time_to_follow(), 50, 1.1);

        QVERIFY(max.bind({}));
        const double without = max.wake_ups();
        QVERIFY(max.bind({SKF_PROFILE1, SKF_PLAY_PAUSE, SKF_MUTE_VOL, SKF_VOLUME_UP, SKF_MOUSE_BATTERY}));
        qInfo("wake-ups a second for steady keys: %.1f (aim 0)", max.wake_ups() - without);
        QVERIFY(max.bind({SKF_CPU_USAGE, SKF_GPU_USAGE, SKF_RAM_USAGE}));
        qInfo("wake-ups a second for three load keys: %.1f (aim 1)", max.wake_ups() - without);
    }
};

QTEST_MAIN(smart_keys_speed_test)
#include "smart_keys_speed_test.moc"
