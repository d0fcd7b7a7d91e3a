#include "simulated/system.h"
#include "tests/monitor/running_monitor.h"
#include "tests/platform/login_service.h"

using namespace product;

// While the user's session is locked the monitor serves no device.
class locked_session_test : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase()
    {
        global_func_c::init();
        simulated_system::instance();
    }

    void devices_go_with_the_lock_and_come_back_after_it()
    {
        login_service login;
        const auto mouse = make_mouse("vizor");
        const auto second = make_mouse("halm_gray");
        mouse->plug();
        running_monitor monitor;
        gui_client gui;
        QVERIFY(gui.wait_for_product(vask_nuvo_vizor));

        login.set("LockedHint", true);
        QTRY_VERIFY(gui.connected.isEmpty());
        gui.states.clear();
        second->plug();
        QTest::qWait(500); // five seconds of the monitor
        QVERIFY(gui.connected.isEmpty());

        login.set("LockedHint", false);
        QTest::qWait(50);
        login.set("LockedHint", true); // before the devices are back
        QTest::qWait(600);
        QVERIFY(gui.connected.isEmpty());

        login.set("LockedHint", false);
        QVERIFY(gui.wait_for_product(vask_nuvo_vizor));
        QVERIFY(gui.wait_for_product(halm_gray));
        const QByteArray before = mouse->settings(0);
        QByteArray wanted = before;
        wanted[4] = char(wanted[4] ^ 1); // the sensitivity
        QVERIFY(gui.apply(vask_nuvo_vizor, before, wanted));
        QCOMPARE(mouse->settings(0)[4], wanted[4]);
        QVERIFY(monitor.end());
    }

    void a_monitor_that_starts_in_a_locked_session_waits()
    {
        login_service login;
        login.set("LockedHint", true);
        const auto mouse = make_mouse("vizor");
        mouse->plug();
        running_monitor monitor;
        gui_client gui;
        QTRY_VERIFY_WITH_TIMEOUT(gui.states.contains(IPC_GUI), 20000);
        QTest::qWait(500);
        QVERIFY(gui.connected.isEmpty());
        login.set("LockedHint", false);
        QVERIFY(gui.wait_for_product(vask_nuvo_vizor));
    }
};

QTEST_MAIN(locked_session_test)
#include "locked_session_test.moc"
