#include "ratio.h"

#include "simulated/system.h"
#include "tests/monitor/set_keyboard.h"

// The older keyboards with the real monitor, in real time.
class older_keyboards_speed_test : public QObject
{
    Q_OBJECT

    // From the moment at which the apply is sent.
    template <class Keyboard> static double time_of_apply(Keyboard &keyboard)
    {
        QElapsedTimer time;
        QEventLoop answered;
        connect(&keyboard.gui.monitor, &record_channel::received, &answered, [&](const ipc_message &message) {
            if (message.record().command == MSC_PLEXA_UNLOCK)
                answered.quit();
        });
        keyboard.gui.send(keyboard.type, CSC_APPLY_SETTINGS, keyboard.state->write_answer());
        time.start();
        answered.exec();
        return time.nsecsElapsed() / 1e6;
    }

private slots:
    void initTestCase()
    {
        global_func_c::init();
        simulated_system::instance();
    }

    void frames_keep_their_gap_while_a_pelto_is_written()
    {
        set_keyboard<simulated_device> pelto("pelto", 1);
        const auto kaldor = make_keyboard("kaldor_orva");
        kaldor->plug();
        QVERIFY(pelto.is_served() && pelto.soon([&] { return !kaldor->frame().isEmpty(); }));

        pelto.keys().set_function(
            0, *pelto.keys().table().find(key::q)->primary, {function_code::hotkey, 2, 5});
        kaldor->clear_log();
        compare_with_limit("a Pelto's key map", time_of_apply(pelto), 1000 + 4 * 50, 1.05);

        QVector<double> gaps;
        qint64 last = 0;
        for (const exchanged_report &seen : kaldor->log())
            if (seen.direction == exchanged_report::output && seen.report.mid(1, 4) == "\xA1\1\1\xB4")
                gaps.append((seen.microseconds - std::exchange(last, seen.microseconds)) / 1e3);
        QVERIFY(gaps.size() > 2);
        std::sort(gaps.begin() + 1, gaps.end());
        compare_with_limit("the gap of a Kaldor's frames, 9 of 10", gaps[gaps.size() * 9 / 10], 30, 1.1);
    }

    void an_apply_takes_the_waits_of_its_records()
    {
        set_keyboard kaldor("kaldor_orva", 1);
        QVERIFY(kaldor.is_served() && kaldor.soon([&] { return !kaldor.twin->frame().isEmpty(); }));
        key_access &keys = kaldor.keys();
        keys.set_function(0, *keys.table().find(key::f1)->primary, {});
        keys.set_function(0, *keys.table().find(key::q)->second, {function_code::hotkey, 2, 5});
        keys.set_usage(0, *keys.table().find(key::l), 27);
        kaldor.change_light([](light_setting &light) { light.speed = 1; });
        compare_with_limit("four records of a Kaldor", time_of_apply(kaldor), 4 * 150, 1.05);
    }
};

QTEST_MAIN(older_keyboards_speed_test)
#include "older_keyboards_speed_test.moc"
