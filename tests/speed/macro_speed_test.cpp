#include "../monitor/input/played_macros.h"
#include "../utility/control_center.h"
#include "foundation/product_types.h"
#include "ratio.h"
#include "utility/macro/macro_recorder.h"

class macro_speed_test : public QObject, public macro_recording_fm_client_i
{
    Q_OBJECT
    void *query_interface(const guid &) override { return nullptr; }
    void release() override { }
    void on_recording_state_changed(bool) override { }
    void on_macro_member_saved(const macro_record_t &) override { }

    // From a key of the device until so many reports have reached the kernel.
    static double time_of(played_macros &played, int state, const QByteArray &macro, int reports)
    {
        const int wanted = played.kernel.reports().size() + reports;
        return fastest(1, [&] {
            played.key(1, state, macro);
            for (QDeadlineTimer limit(20000); played.kernel.reports().size() < wanted && !limit.hasExpired();)
                QThread::usleep(100);
        });
    }

    static int count_wake_ups()
    {
        const QDir tasks("/proc/self/task");
        for (const QString &task : tasks.entryList(QDir::Dirs | QDir::NoDotAndDotDot)) {
            QFile file(tasks.filePath(task + "/status"));
            const QString status = file.open(QFile::ReadOnly) ? file.readAll() : QByteArray();
            if (status.startsWith("Name:\tmacros"))
                return status.section("voluntary_ctxt_switches:", 1, 1).section('\n', 0, 0).toInt();
        }
        return -1;
    }

private slots:
    void playing()
    {
        played_macros played;
        QVERIFY(played.wait_until_ready());
        QTest::qWait(100);
        const int before = count_wake_ups();
        QTest::qWait(1000);
        qInfo("wake-ups of the player in a quiet second: %d (aim 0)", count_wake_ups() - before);

        const QByteArray held = device_macro(MT_EXECUTE_WHILE_PRESSING, 1, "+04", 60000);
        double first = 1e9, stop = 1e9;
        for (int round = 0; round < 10; ++round) {
            first = qMin(first, time_of(played, 0, held, 1));
            stop = qMin(stop, time_of(played, 1, held, 2));
        }
        qInfo("first key: %.2f times 5 ms; stop: %.2f times 10 ms (aim 1)", first / 5, stop / 10);
        const double whole = time_of(played, 0, device_macro(MT_EXECUTE_ON_PRESS, 50, "+04 -04", 20), 100);
        qInfo("100 keys: %.3f times the sum of their delays (aim 1.05)", whole / (99 * 20));
    }

    void opening()
    {
        control_center center;
        const auto time_to_show = [this](const macro_record_t &macro) {
            return fastest(5, [&] {
                macro_recording_fm_c recorder(*this);
                recorder.set_macro(macro, product::suite);
                recorder.grab();
            });
        };
        macro_record_t full;
        for (int key = 0; key < 480; ++key)
            full.keys.append({quint8(4 + key / 2 % 90), quint8(1 + key % 2), 0, quint32(key + 1)});
        qInfo("a macro of 480 keys opens in %.2f times an empty one (aim 3)",
            time_to_show(full) / time_to_show({}));
    }
};

QTEST_MAIN(macro_speed_test)
#include "macro_speed_test.moc"
