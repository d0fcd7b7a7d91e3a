#include "ratio.h"

#include "tests/monitor/served_radio_mouse.h"

// A radio mouse with the real monitor, in real time.
class radio_speed_test : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase()
    {
        global_func_c::init();
        simulated_system::instance();
    }

    void an_apply_takes_the_waits_of_its_macros_and_frames_keep_their_gap()
    {
        constexpr int macros = 8;
        served_radio_mouse mouse("xp_air_receiver");
        mouse.start(1);
        QVERIFY(mouse.is_there());
        macro_record_t macro;
        macro.set_name("Jump");
        macro.keys = {{4, macro_key_info_t::press, 0, 30}, {4, macro_key_info_t::release, 0, 20}};
        for (int id = 1; id <= macros; ++id)
            mouse.keys().set_macro(0, *mouse.keys().table().find(id)->second, "Games", macro);
        mouse.light(page_effect::orva);

        QEventLoop answered;
        connect(&mouse.gui->monitor, &record_channel::received, &answered, [&](const ipc_message &message) {
            if (message.record().command == MSC_PLEXA_UNLOCK)
                answered.quit();
        });
        mouse.gui->send(mouse.type, CSC_APPLY_SETTINGS, mouse.state->write_answer());
        compare_with_limit(
            "eight macros of a Vask XP Air", fastest(1, [&] { answered.exec(); }), macros * 130, 1.05);

        QVector<double> gaps;
        constexpr int at_first = 3; // while the effect starts
        QVERIFY(mouse.soon([&] {
            gaps.clear();
            for (qint64 last = 0; const exchanged_report &seen : mouse.twin->log())
                if (seen.report.mid(1).startsWith("UpdateLed"))
                    gaps.append((seen.microseconds - std::exchange(last, seen.microseconds)) / 1e3);
            return gaps.size() > at_first + 40;
        }));
        std::sort(gaps.begin() + at_first, gaps.end());
        // The middle one: a frame that repeats the last is left out.
        compare_with_limit("the usual gap of its frames", gaps[at_first + 20], 40, 1.1);
    }
};

QTEST_MAIN(radio_speed_test)
#include "radio_speed_test.moc"
