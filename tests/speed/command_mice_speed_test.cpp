#include "process_status.h"
#include "ratio.h"

#include "tests/monitor/served_command_mouse.h"

// The command mice with the real monitor, in real time.
class command_mice_speed_test : public QObject
{
    Q_OBJECT

    static double time_of_new_dpi(served_command_mouse &served)
    {
        int dpi = 1000;
        return fastest(3, [&] {
            dpi += 100;
            for (int stage = 0; stage < 5 * served.state->max_profiles(); ++stage)
                served.stages().set_x(stage / 5, stage % 5, dpi);
            QEventLoop answered;
            connect(
                &served.gui.monitor, &record_channel::received, &answered, [&](const ipc_message &message) {
                    if (message.record().command == MSC_PLEXA_UNLOCK)
                        answered.quit();
                });
            served.gui.send(served.type, CSC_APPLY_SETTINGS, served.state->write_answer());
            answered.exec();
        });
    }

private slots:
    void initTestCase()
    {
        global_func_c::init();
        simulated_system::instance();
    }

    // The monitor asks each receiver for its mouse once or twice in two seconds.
    void idle_receivers_share_their_wake_ups()
    {
        served_command_mouse served("melo_200_dongle", 1);
        QVERIFY(served.is_present());
        std::vector<std::unique_ptr<simulated_device>> others;
        for (const char *name : {"vask_pro_dongle", "nuvo_air_receiver", "zinth_receiver"}) {
            others.push_back(make_simulated<simulated_device>(name));
            others.back()->plug();
            QVERIFY(served.gui.wait_for_product(others.back()->model().type));
        }
        constexpr int seconds = 6;
        const qint64 before = count_switches(served.monitor.process.processId());
        QTest::qWait(seconds * 1000);
        qInfo("monitor with four idle receivers: %.1f context switches a second",
            double(count_switches(served.monitor.process.processId()) - before) / seconds);
    }

    // Five stages and the colours of each profile, and the suite's own block.
    void an_apply_to_a_melo_takes_the_waits_of_its_commands()
    {
        served_command_mouse served("melo_200", 1);
        QVERIFY(served.is_present());
        compare_with_limit("the DPI of a Melo 200", time_of_new_dpi(served), (25 + 5 + 1) * 20 + 2, 1.05);
    }

    // Two commands for its power, and six for each profile.
    void an_apply_to_a_ror_avo_takes_the_waits_of_its_commands()
    {
        served_command_mouse served("vask_pro_air", 1);
        QVERIFY(served.is_present());
        compare_with_limit(
            "a Vask Ror Avo", time_of_new_dpi(served), 2 * 53 + 20 + 5 * (6 * 53 + 5 + 20), 1.05);
    }

    void an_apply_to_the_other_newer_mice_takes_their_waits_data()
    {
        constexpr int transfer = 20 + 20, packet = 10, access = 20 + 20; // of the Nuvo Air
        constexpr int transfers = 1 + 5 * 3 + 3, packets = transfers + 5;
        QTest::addColumn<int>("waits");
        QTest::newRow("nuvo_sel_rgb") << 3 * 3 * 50 + 50; // select, write and save; the macros
        QTest::newRow("nuvo_air") << transfers * transfer + packets * packet;
        QTest::newRow("nuvo_air_receiver") << transfers * (transfer + access) + packets * packet;
        QTest::newRow("vask_air") << 5 * 150;
    }
    void an_apply_to_the_other_newer_mice_takes_their_waits()
    {
        QFETCH(int, waits);
        served_command_mouse served(QTest::currentDataTag(), 1);
        QVERIFY(served.is_present());
        compare_with_limit(QTest::currentDataTag(), time_of_new_dpi(served), waits, 1.05);
    }
};

QTEST_MAIN(command_mice_speed_test)
#include "command_mice_speed_test.moc"
