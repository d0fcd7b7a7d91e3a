#include "../fwflash/firmware_desk.h"
#include "fwflash/dialog/fwflash.h"
#include "ratio.h"

#include <QPushButton>

class firmware_speed_test : public QObject
{
    Q_OBJECT

    struct figures {
        double taken = 1e9, longest_pause = 1e9; // ms; the pause is that of the window
    };

    static void update(figures &best)
    {
        firmware_desk desk(product::halm_gray);
        QWidget caller;
        CFwflash module(&caller);
        auto *button = module.findChild<QPushButton *>("bt_update");
        module.show();
        QVERIFY(QTest::qWaitForWindowExposed(&module));

        double longest_pause = 0;
        QElapsedTimer since_tick;
        QTimer tick;
        connect(&tick, &QTimer::timeout, [&] {
            if (since_tick.isValid() && !QApplication::activeModalWidget())
                longest_pause = qMax(longest_pause, since_tick.nsecsElapsed() / 1e6);
            since_tick.start();
        });
        module.set_pid(maker_vendor_id, global_func_c::get_pid(product::halm_gray), product::halm_gray, true);
        QTRY_VERIFY(button->isEnabled());
        tick.start(1);

        const double taken = fastest(1, [&] {
            button->click();
            while (!QApplication::activeModalWidget())
                QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
        });
        QCOMPARE(desk.device().firmware_version(), 105);
        best = {std::min(best.taken, taken), std::min(best.longest_pause, longest_pause)};
    }

private slots:
    void an_update_takes_the_time_of_its_protocol()
    {
        global_func_c::init();
        figures best;
        for (int round = 0; round < 2 && !QTest::currentTestFailed(); ++round)
            update(best);
        constexpr int commands = 1 + 2 * 3; // the size, and three blocks with their headers
        compare_with_limit(
            "an update, against the waits of its protocol", best.taken, 2 * 2100 + commands * 350, 1.05);
        compare_with_limit("the longest pause of the window during an update", best.longest_pause, 10, 1);
    }
};

QTEST_MAIN(firmware_speed_test)
#include "firmware_speed_test.moc"
