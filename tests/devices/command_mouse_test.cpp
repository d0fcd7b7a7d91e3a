#include "devices/mice/command_mouse.h"
#include "foundation/product_registry.h"
#include "platform/clock.h"
#include "simulated/devices/command_twin.h"
#include "simulated/system.h"
#include "tests/devices/test_kernel.h"

#include <QtTest>

namespace
{
// A command mouse on the desk and its device object.
struct working_mouse {
    working_mouse(const char *name, const command_protocol &protocol)
        : twin(find_simulated_model(name)->make(*find_simulated_model(name)))
        , device(std::make_unique<command_mouse_c>(twin->model().type, protocol))
    {
        QFile::remove(device->settings_path());
    }
    ~working_mouse() { leave(); }

    bool start()
    {
        twin->plug();
        device->init(&kernel);
        return QTest::qWaitFor([this] { return device->is_ready(); }, 20000);
    }

    void leave()
    {
        device->stop_filter_thread();
        (void)QTest::qWaitFor([] { return device_worker::count() == 0; }, 20000);
    }

    bool hears(const char *hex) // a request that begins so
    {
        const auto is_it = [head = QByteArray::fromHex(hex)](const exchanged_report &one) {
            return one.direction != exchanged_report::input && one.report.startsWith(head);
        };
        const bool is_heard = QTest::qWaitFor([&] { return std::ranges::any_of(twin->log(), is_it); }, 20000);
        twin->clear_log();
        return is_heard;
    }

    void hold(const char *name, const QByteArray &hex)
    {
        static_cast<command_twin &>(*twin).hold(QByteArray::fromHex(name), QByteArray::fromHex(hex));
    }

    void says(const char *hex, int size, int interface)
    {
        twin->send(QByteArray::fromHex(hex).leftJustified(size, 0), interface);
    }

    test_kernel kernel;
    std::unique_ptr<simulated_device> twin;
    std::unique_ptr<command_mouse_c> device;
};
} // namespace

// What other devices and the automatic DPI ask of a command mouse, and what it asks of the computer.
class command_mouse_test : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase()
    {
        global_func_c::init();
        simulated_system::instance();
    }
    void init() { set_clock_speed(20); }

    void a_melo()
    {
        working_mouse mouse("melo_200", melo_200_protocol());
        mouse.hold("34 00", QByteArray("80 FF FF0000FF E68C00FF 00 02 00 ").repeated(5));
        QVERIFY(mouse.start());
        mouse.device->on_recviving_flipshift(0);
        QVERIFY(mouse.hears("08 04 18 00 01 15"));
        mouse.device->on_recviving_flipshift_lock_unlock(1);
        QVERIFY(mouse.hears("08 04 18 00 00 14"));
        mouse.device->on_parl_lock_aim(char(0xFA), 0);
        QVERIFY(mouse.hears("08 07 13 02 20 00 20 00"));
        mouse.device->on_parl_lock_aim(char(0xFA), 1);
        QVERIFY(mouse.hears("08 03 13 03"));
        mouse.device->on_dpi_automatic_calibrate_finish(true);
        QVERIFY(mouse.hears("08 07 13 02 09 00 09 00"));

        mouse.says("07 06 15 02 81 02 0B", 22, 2);
        QTRY_COMPARE(mouse.kernel.opened, 1);
        set_clock_speed(1); // its farewell has one second
        mouse.leave();
        QVERIFY(mouse.hears("08 09 12 00 00 01 09 00 00 00"));
    }

    void one_that_does_not_tell_its_version_is_offered_an_update_data()
    {
        QTest::addColumn<QByteArray>("name");
        QTest::addColumn<bool>("is_there");
        QTest::addColumn<int>("notices");
        QTest::newRow("silent") << QByteArray("vask_pro_air") << true << 1;
        QTest::newRow("cannot be opened") << QByteArray("vask_pro_air") << false << 0;
        QTest::newRow("broken receiver") << QByteArray("vask_pro_dongle") << true << 0;
    }

    void one_that_does_not_tell_its_version_is_offered_an_update()
    {
        QFETCH(QByteArray, name);
        QFETCH(bool, is_there);
        working_mouse mouse(name, ror_avo_protocol());
        if (mouse.device->product_type() == product::vask_pro_dongle)
            mouse.twin->set_firmware_version(0);
        else
            mouse.twin->set_mood(device_mood::refusing);
        if (is_there)
            mouse.twin->plug();
        mouse.device->init(&mouse.kernel);
        QTRY_COMPARE_WITH_TIMEOUT(mouse.kernel.checked, 1, 20000);
        QCOMPARE(mouse.device->is_firmware_version_ok(), is_there);
        QTEST(mouse.kernel.update_notices, "notices");
    }

    void a_ror_avo()
    {
        working_mouse mouse("vask_pro_air", ror_avo_protocol());
        mouse.hold("50 01 00", "01 00 00 01 0800 7C01 0000 4000 8000 06 02 00 00 FF 00");
        QVERIFY(mouse.start());
        mouse.device->on_recviving_flipshift(0);
        QVERIFY(mouse.hears("00 10 61 02 00 01"));
        mouse.device->on_recviving_flipshift_lock_unlock(1);
        QVERIFY(mouse.hears("00 10 61 02 00 00"));
        mouse.device->on_parl_lock_aim(char(0xF9), 0);
        QVERIFY(mouse.hears("00 10 06 0C 00 02 00 0000"));
        mouse.device->on_parl_lock_aim(char(0xF9), 1);
        QVERIFY(mouse.hears("00 10 06 0C 00 01 00 0000"));
        mouse.device->on_dpi_automatic_calibrate_finish(true); // the highest already
        QVERIFY(mouse.hears("00 10 06 0C 00 01 01 0800 7C01"));
        mouse.device->on_wheel_change_dpi(true); // past the stage that is off
        QVERIFY(mouse.hears("00 10 06 0C 00 03 01 0800 7C01"));

        mouse.device->state().m_button_timers[0][9].timer_id = mouse.kernel.timer.id;
        mouse.kernel.timer.value = 60000;
        mouse.says("00 90 07 04 00 45 00 00 06", 65, 1); // Flip-Shift, and then the second button
        mouse.says("00 90 07 04 00 40 0B 03 02", 65, 1);
        QTRY_VERIFY(mouse.device->state().m_button_timers[0][9].is_running);
    }
};

QTEST_MAIN(command_mouse_test)
#include "command_mouse_test.moc"
