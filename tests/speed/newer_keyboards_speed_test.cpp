#include "keyboard_timing.h"
#include "ratio.h"

#include "simulated/devices/pro_keyboard.h"
#include "simulated/system.h"

// The newer keyboards with the real monitor, in real time.
class newer_keyboards_speed_test : public QObject
{
    Q_OBJECT

    using keyboard = set_keyboard<pro_keyboard>;

    static bool is_streaming(const simulated_device &twin)
    {
        return keyboard::soon([&] {
            return std::ranges::count(twin.log(), exchanged_report::output, &exchanged_report::direction) > 0;
        });
    }

    static void change_four_records(keyboard &one)
    {
        key_access &keys = one.keys();
        keys.set_function(0, *keys.table().find(100)->primary, {}); // Up
        keys.set_function(0, *keys.table().find(key::q)->second, {function_code::hotkey, 2, 5});
        keys.set_usage(0, *keys.table().find(key::w), 27);
        one.change_light([](light_setting &light) { light.speed = 1; });
    }

private slots:
    void initTestCase()
    {
        global_func_c::init();
        simulated_system::instance();
    }

    void an_apply_takes_the_waits_of_its_records()
    {
        for (const QByteArray name : {"kaldor_tkl_pro", "solen", "solen_mini"}) {
            keyboard one(name, 1);
            const auto teskor = make_simulated<simulated_device>("teskor");
            teskor->plug();
            QVERIFY(one.is_served() && is_streaming(*one.twin) && is_streaming(*teskor));
            change_four_records(one);
            teskor->clear_log();
            compare_with_limit(QByteArray("four records of the " + name), time_of_apply(one), 4 * 150, 1.05);
            compare_with_limit(
                "the gap of a Teskor's frames meanwhile, 9 of 10", usual_gap(*teskor, "\xA1\1"), 30, 1.1);
        }
    }

    void a_kaldor2_max_is_written_and_streams_beside_an_mk()
    {
        keyboard max("kaldor2_max", 1);
        const auto mk = make_simulated<simulated_device>("kaldor2_mk");
        mk->plug();
        QVERIFY(max.is_served() && is_streaming(*max.twin) && is_streaming(*mk));
        change_four_records(max);
        mk->clear_log();
        compare_with_limit(
            "four records of a Kaldor2 Max, and its five of colours", time_of_apply(max), 9 * 150, 1.05);
        compare_with_limit("the gap of an MK's frames meanwhile, 9 of 10", usual_gap(*mk, "\xA1\1"), 30, 1.1);
    }

    void a_typing_sound_starts_at_once()
    {
        keyboard one("teskor", 1);
        QVERIFY(one.is_served());
        one.set(value::typing_sound, 1);
        QVERIFY(one.apply());
        QProcess ear;
        ear.start("parec", {"--device=speakers.monitor", "--latency-msec=2", "--rate=8000", "--channels=1"});
        const auto hears = [&ear](bool sound) {
            QByteArray heard;
            do
                heard = ear.waitForReadyRead(20000) ? ear.readAll() : QByteArray();
            while (!heard.isEmpty() && (heard.count('\0') < heard.size()) != sound);
            return !heard.isEmpty();
        };
        QVector<double> delays;
        for (int stroke = 0; stroke < 5; ++stroke) {
            QTest::qWait(500); // between two strokes
            ear.readAll();
            QVERIFY(hears(false));
            delays += fastest(1, [&] {
                one.tap(key::w);
                QVERIFY(hears(true));
            });
        }
        ear.kill();
        (void)ear.waitForFinished();
        std::ranges::sort(delays);
        compare_with_limit("from a key to its sound", delays[2], 20, 1);
    }
};

QTEST_MAIN(newer_keyboards_speed_test)
#include "newer_keyboards_speed_test.moc"
