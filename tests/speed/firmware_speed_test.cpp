#include "../fwflash/firmware_desk.h"
#include "fwflash/dialog/fwflash.h"
#include "ratio.h"

#include <QPushButton>

class firmware_speed_test : public QObject
{
    Q_OBJECT
private slots:
    void an_update_takes_the_time_of_its_protocol()
    {
        global_func_c::init();
        firmware_desk desk(product::halm_gray);
        QWidget caller;
        CFwflash module(&caller);
        auto *button = module.findChild<QPushButton *>("bt_update");
        module.show();
        QVERIFY(QTest::qWaitForWindowExposed(&module));

        double longest_gap = 0;
        QElapsedTimer since_tick;
        QTimer tick;
        connect(&tick, &QTimer::timeout, [&] {
            if (since_tick.isValid() && !QApplication::activeModalWidget())
                longest_gap = qMax(longest_gap, since_tick.nsecsElapsed() / 1e6);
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
        constexpr int commands = 1 + 2 * 3; // the size, and three blocks with their headers
        compare_with_limit(
            "an update, against the waits of its protocol", taken, 2 * 2100 + commands * 350, 1.05);
        compare_with_limit("the longest pause of the window during an update", longest_gap, 10, 1);
    }
};

QTEST_MAIN(firmware_speed_test)
#include "firmware_speed_test.moc"
