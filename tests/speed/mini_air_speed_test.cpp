#include "ratio.h"

#include "simulated/devices/mini_air_keyboard.h"
#include "simulated/system.h"
#include "tests/monitor/set_keyboard.h"

// The wireless keyboard with the real monitor, in real time.
class mini_air_speed_test : public QObject
{
    Q_OBJECT

    static QVector<double> times_of(const simulated_device &twin, const QByteArray &head) // ms
    {
        QVector<double> times;
        for (const exchanged_report &seen : twin.log())
            if (seen.direction != exchanged_report::input && seen.report.left(head.size() + 1).contains(head))
                times.append(seen.microseconds / 1e3);
        return times;
    }

private slots:
    void frames_and_keys_take_the_waits_of_the_keyboard()
    {
        global_func_c::init();
        simulated_system::instance();
        set_keyboard<mini_air_keyboard> one("kaldor2_mini_air", 1);
        const QByteArray first_piece = QByteArray::fromHex("07 31 33 01 00");
        QVERIFY(one.is_served() && one.soon([&] { return times_of(*one.twin, first_piece).size() > 20; }));
        const QVector<double> frames = times_of(*one.twin, first_piece);
        compare_with_limit("the gap of a Mini Air's frames, keys and strip",
            (frames.last() - frames.first()) / (frames.size() - 1), 5 * 10 + 2 * 15, 1.1);

        for (int id = 46; id <= 56; ++id)
            one.keys().set_usage(0, *one.keys().table().find(id), 4);
        QVERIFY(one.apply());
        const QVector<double> keys = times_of(*one.twin, "\x07\x07\x15\x01");
        compare_with_limit("eleven keys of a Mini Air", keys.last() - keys.first(), 10 * 150, 1.05);
    }
};

QTEST_MAIN(mini_air_speed_test)
#include "mini_air_speed_test.moc"
