#include "process_status.h"
#include "ratio.h"

#include "lighting/controller/effect_controller.h"
#include "lighting/spatial/scene.h"
#include "simulated/system.h"
#include "tests/lighting/lit_device.h"
#include "tests/monitor/lit_mouse.h"

#include <list>

#include <unistd.h>

namespace
{
double percentile_99(QVector<double> values)
{
    std::ranges::sort(values);
    return values.value(values.size() * 99 / 100);
}

double processor_ms(qint64 process)
{
    QFile status(QString("/proc/%1/stat").arg(process));
    const QList<QByteArray> fields =
        status.open(QFile::ReadOnly) ? status.readAll().split(')').last().split(' ') : QList<QByteArray>();
    return (fields.value(12).toDouble() + fields.value(13).toDouble()) * 1000 / sysconf(_SC_CLK_TCK);
}

struct frame_time {
    double begin, end; // ms; a frame has ended when the mouse says so
};

QVector<frame_time> frames_of(const lit_mouse &mouse)
{
    QVector<frame_time> frames;
    for (const exchanged_report &seen : mouse.hardware->log()) {
        const double at = double(seen.microseconds) / 1000;
        if (seen.direction == exchanged_report::set_feature
            && seen.report[0] == char(mouse.model.light.frame_report))
            frames.append({at, at});
        else if (!frames.isEmpty())
            frames.last().end = at;
    }
    return frames;
}
} // namespace

class lighting_speed_test : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase()
    {
        global_func_c::init();
        simulated_system::instance();
    }

    void a_frame_for_a_full_desk_is_short()
    {
        desk full;
        full.load("://resource/VEKDevices.json");
        full.init_devices({0x307A, 0x3098, 0x311A, 0x2EE2, 0x2C50, 0x2E38, 0x2CF2, 0x39D0, 0x3A3F, 0x2F20});
        scene picture(full);
        for (int key = 1; key <= 10; ++key)
            for (const int kind : {OIK_CLICK, OIK_FLIP_SHIFT})
                picture.on_input(kind, 7 * key, true, 0x307A, {}, 0);
        const double ms = fastest(20, [&] {
            picture.on_input(OIK_DPI, 1, true, 0x2C50, {}, 0);
            picture.step(0, 1);
            picture.show(0.5f);
        });
        compare_with_limit("a spatial frame for ten devices, with every effect", ms, 33, 0.1);
    }

    void the_controller_answers_at_once()
    {
        lit_device keyboard(0, 24, 6);
        keyboard.type = product::kaldor_100_orva;
        orva_effect_ctrl_c effects;
        double slowest = 0;
        for (int index = 1; index <= 0x17; ++index) {
            keyboard.effects[-1] = index << 8 | 0x14;
            for (const auto call : {&orva_effect_ctrl_c::start_effect, &orva_effect_ctrl_c::refresh_effect,
                     &orva_effect_ctrl_c::stop_effect})
                slowest = std::max(slowest, fastest(1, [&] { (effects.*call)(&keyboard); }));
        }
        compare_with_limit("the slowest start, refresh or stop of an effect", slowest, 10, 1);
    }

    void a_key_lights_within_one_frame()
    {
        lit_device keyboard(0x1114, 24, 6);
        orva_effect_ctrl_c effects;
        effects.start_effect(&keyboard);
        qint64 slowest = 0;
        for (int column = 0; column < 24; ++column) {
            const qint64 pressed = now_ms();
            effects.send_effect_event(&keyboard, 0, nullptr, 1, column + 1);
            while (keyboard.shown(column).alpha() == 0)
                QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
            slowest = std::max(slowest, now_ms() - pressed);
        }
        compare_with_limit("from a key to the frame that shows it", double(slowest), 60, 1.1);
    }

    void a_desk_full_of_lit_mice_keeps_its_pace()
    {
        std::list<lit_mouse> mice;
        for (const char *name : {"vask_orva", "vask_orva_16k", "halm_orva_black", "halm_orva_gray",
                 "halm_orva_white", "melo_100", "melo_120", "rt100", "rt200", "nuvo_ultra"})
            mice.emplace_back(name);
        running_monitor monitor(1);
        gui_client gui;
        for (lit_mouse &mouse : mice)
            QVERIFY(mouse.set_mode(gui, lit_mouse::spatial_mode));
        QTRY_VERIFY_WITH_TIMEOUT(mice.back().frames() > 0, 20000);

        // The wave changes with every frame, so that none is left out as a repeat.
        constexpr int wave_mode = 10, wave_gap = 50, measured = 8000;
        lit_mouse &wave = mice.front();
        lit_mouse &slow = mice.back(); // its picture changes more often than it takes frames
        QVERIFY(wave.set_mode(gui, wave_mode));
        QTest::qWait(1000);
        wave.hardware->clear_log();
        slow.hardware->clear_log();
        const double before = processor_ms(monitor.process.processId());
        QTest::qWait(measured);
        compare_with_limit("the monitor's processor time with ten lit mice",
            processor_ms(monitor.process.processId()) - before, measured, 0.05);

        const QVector<frame_time> frames = frames_of(wave);
        QVERIFY(frames.size() > 1);
        QVector<double> gaps;
        for (int frame = 1; frame < frames.size(); ++frame)
            gaps.append(frames[frame].begin - frames[frame - 1].begin);
        compare_with_limit(
            "gap between frames at the mouse, 99th percentile", percentile_99(gaps), wave_gap, 1.1);

        const QVector<frame_time> rests = frames_of(slow);
        QVERIFY(rests.size() > 1);
        for (int frame = 1; frame < rests.size(); ++frame)
            QVERIFY(rests[frame].begin - rests[frame - 1].end >= slow.model.light.frame_gap - 1);

        constexpr int fully_lit_mode = 1, seconds = 4;
        for (lit_mouse &mouse : mice)
            QVERIFY(mouse.set_mode(gui, fully_lit_mode));
        QTest::qWait(3000);
        const qint64 switches = count_switches(monitor.process.processId());
        QTest::qWait(seconds * 1000);
        qInfo("with ten steady lights: %.1f context switches a second (aim 0)",
            double(count_switches(monitor.process.processId()) - switches) / seconds);
    }
};

QTEST_MAIN(lighting_speed_test)
#include "lighting_speed_test.moc"
