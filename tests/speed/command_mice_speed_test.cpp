#include "ratio.h"

#include "tests/monitor/served_command_mouse.h"

// The command mice with the real monitor, in real time.
class command_mice_speed_test : public QObject
{
    Q_OBJECT

    static double time_of_apply(served_command_mouse &served)
    {
        return fastest(1, [&] { QVERIFY(served.apply()); });
    }

private slots:
    void initTestCase()
    {
        global_func_c::init();
        simulated_system::instance();
    }

    // Five stages and the colours of each profile, and the suite's own block.
    void an_apply_to_a_melo_takes_the_waits_of_its_commands()
    {
        served_command_mouse served("melo_200", 1);
        QVERIFY(served.is_present());
        for (int profile = 0; profile < 5; ++profile)
            for (int stage = 0; stage < 5; ++stage)
                served.stages().set_x(profile, stage, 1000);
        compare_with_limit("the DPI of a Melo 200", time_of_apply(served), (25 + 5 + 1) * 20 + 2, 1.05);
    }

    // Two commands for its power, and six for each profile.
    void an_apply_to_a_ror_avo_takes_the_waits_of_its_commands()
    {
        served_command_mouse served("vask_pro_air", 1);
        QVERIFY(served.is_present());
        served.stages().set_x(0, 0, 1000);
        compare_with_limit("a Vask Ror Avo", time_of_apply(served), 2 * 53 + 20 + 5 * (6 * 53 + 5 + 20), 1.05);
    }
};

QTEST_MAIN(command_mice_speed_test)
#include "command_mice_speed_test.moc"
