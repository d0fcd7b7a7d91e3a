#include "process_status.h"
#include "ratio.h"

#include "products/mice/mouse_model.h"
#include "simulated/system.h"
#include "tests/monitor/running_monitor.h"

using namespace product;

// The monitor's program in real time, as its user has it.
class monitor_speed_test : public QObject
{
    Q_OBJECT

    static constexpr int status_wait = 150; // ms after each setting
    const QMap<int, const char *> names = {{vask_nuvo_vizor, "vizor"}, {vask_emp, "emp"},
        {halm_gray, "halm_gray"}, {halm_white, "halm_white"}, {halm_black, "halm_black"}, {pesk, "pesk"},
        {halm_orva_black, "halm_orva_black"}, {halm_orva_gray, "halm_orva_gray"},
        {halm_orva_white, "halm_orva_white"}, {melo_100, "melo_100"}};

    std::unique_ptr<running_monitor> monitor;
    std::unique_ptr<gui_client> gui;
    std::map<int, std::unique_ptr<block_mouse>> mice;

    // Plugs the mice in and gives the time until all are ready, and which was the last.
    double plug(const QList<int> &types, int &last)
    {
        for (const int type : types) {
            gui->states.remove(type);
            mice[type]->plug();
        }
        QElapsedTimer clock;
        clock.start();
        QSet<int> waiting(types.begin(), types.end());
        (void)QTest::qWaitFor(
            [&] {
                for (const int type : types)
                    if (gui->states.contains(type) && waiting.remove(type))
                        last = type;
                return waiting.isEmpty();
            },
            30000);
        return clock.nsecsElapsed() / 1e6;
    }

    QByteArray about_process(const QString &file) const
    {
        QFile status(QString("/proc/%1/%2").arg(monitor->process.processId()).arg(file));
        return status.open(QFile::ReadOnly) ? status.readAll() : QByteArray();
    }

    static qint64 value_of(const QByteArray &status, const QByteArray &name)
    {
        const int at = status.indexOf(name + ':');
        return at < 0
            ? 0
            : status.mid(at + name.size() + 1, 30).trimmed().split(' ')[0].split('\n')[0].toLongLong();
    }

private slots:
    void initTestCase()
    {
        global_func_c::init();
        simulated_system::instance();
        for (const int type : names.keys())
            mice[type] = make_mouse(names[type]);
        monitor = std::make_unique<running_monitor>(1);
        gui = std::make_unique<gui_client>();
        QTRY_VERIFY_WITH_TIMEOUT(gui->states.contains(IPC_GUI), 20000);
    }

    void cleanupTestCase() { QVERIFY(monitor->end()); }

    void ten_devices_are_ready_as_soon_as_the_slowest()
    {
        int slowest = 0;
        const double together = plug(names.keys(), slowest);
        QCOMPARE(gui->connected.size(), names.size());
        mice[slowest]->unplug();
        QTRY_COMPARE(gui->connected.size(), names.size() - 1);
        const double alone = plug({slowest}, slowest);
        compare_with_limit("ten devices plugged in at once, until all are ready", together, alone, 1.1);
    }

    void an_apply_takes_the_waits_of_the_protocol()
    {
        QTest::qWait(1000);
        const mouse_model &model = *find_mouse_model(vask_nuvo_vizor);
        QByteArray state = gui->states[vask_nuvo_vizor];
        for (int profile = 0; profile < 5; ++profile) {
            const QByteArray before = mice[vask_nuvo_vizor]->settings(profile);
            QByteArray wanted = before;
            model.dpi.set(wanted, 1, 4000);
            QVERIFY(state.contains(before));
            state.replace(before, model.settings.sealed(wanted, profile));
        }
        QElapsedTimer clock;
        clock.start();
        QVERIFY(gui->apply(vask_nuvo_vizor, state));
        compare_with_limit("from an apply in the configuration program to the last report at the mouse",
            clock.nsecsElapsed() / 1e6, 5 * status_wait, 1.05);
        QCOMPARE(model.dpi.get(mice[vask_nuvo_vizor]->settings(4), 1), 4000);
    }

    void ten_idle_devices_cost_next_to_nothing()
    {
        QTest::qWait(3000);
        const qint64 before = count_switches(monitor->process.processId());
        constexpr int seconds = 10;
        QTest::qWait(seconds * 1000);
        const double per_second = double(count_switches(monitor->process.processId()) - before) / seconds;
        qInfo("monitor with ten idle devices: %.1f context switches a second (aim 5)", per_second);
        QVERIFY(per_second < 20);

        const QByteArray memory = about_process("smaps_rollup");
        const double own =
            double(value_of(memory, "Private_Clean") + value_of(memory, "Private_Dirty")) / 1024;
        const double all = double(value_of(memory, "Rss")) / 1024;
        qInfo("its memory: %.0f MB (aim 50), %.0f MB with what it shares", own, all);
        QVERIFY(own < 100);
    }
};

QTEST_MAIN(monitor_speed_test)
#include "monitor_speed_test.moc"
