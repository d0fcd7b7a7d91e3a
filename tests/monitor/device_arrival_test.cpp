#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "monitor/device_arrival.h"
#include "persistence/settings.h"
#include "platform/clock.h"
#include "simulated/simulated_device.h"
#include "simulated/system.h"
#include "tests/devices/test_kernel.h"

#include <QtTest>

using namespace product;

// Which devices get an object. Devices in update mode have theirs at once, so they stand for all others.
class device_arrival_test : public QObject
{
    Q_OBJECT

    using types = QVector<int>;

    struct monitor {
        test_kernel kernel;
        device_list devices;
        device_arrival arrival{devices, kernel};

        monitor() { arrival.start(); }
        types served() const
        {
            types found;
            for (monitor_device_i *device : devices.all())
                found.append(device->product_type());
            return found;
        }
    };

    struct updating_device : simulated_device {
        explicit updating_device(int type)
            : simulated_device({.name = "device", .type = type})
        {
            plug(true);
        }
        ~updating_device() override { unplug(); }
    };

private slots:
    void initTestCase()
    {
        global_func_c::init();
        set_clock_speed(10);
        simulated_system::instance(); // before the first monitor looks for devices
    }

    void a_mouse_on_its_cable_takes_the_place_of_its_receiver()
    {
        monitor monitor;
        const updating_device receiver(vask_xp_air_dongle);
        QTRY_COMPARE(monitor.served(), types({vask_xp_air_dongle}));
        {
            const updating_device mouse(vask_xp_air);
            QTRY_COMPARE(monitor.served(), types({vask_xp_air}));
        }
        QTRY_COMPARE(monitor.served(), types({vask_xp_air_dongle}));
    }

    void of_two_that_are_there_from_the_start_one_is_served()
    {
        const updating_device receiver(vask_xp_air_dongle);
        const updating_device mouse(vask_xp_air);
        monitor monitor;
        QTRY_COMPARE(monitor.served(), types({vask_xp_air}));
        QTest::qWait(300);
        QCOMPARE(monitor.served(), types({vask_xp_air}));
    }

    void some_are_left_alone_data()
    {
        QTest::addColumn<int>("type");
        QTest::addColumn<bool>("is_updating");
        QTest::addColumn<bool>("is_taken");
        QTest::newRow("a product without an update mode") << int(marqen) << false << false;
        QTest::newRow("the updater is at work") << int(pelto) << true << false;
        QTest::newRow("the successor has it") << int(pelto) << false << true;
    }

    void some_are_left_alone()
    {
        QFETCH(int, type);
        QFETCH(bool, is_updating);
        QFETCH(bool, is_taken);
        write_setting(global_func_c::get_product_setting_name(type), "firmware_updating", is_updating);
        monitor monitor;
        if (is_taken)
            monitor.arrival.set_others_products({global_func_c::get_pid(type)});
        const updating_device left_alone(type);
        const updating_device other(orva_pad);
        QTRY_COMPARE(monitor.served(), types({orva_pad}));
        QTest::qWait(300);
        QCOMPARE(monitor.served(), types({orva_pad}));
        QFile::remove(global_func_c::get_product_setting_name(type));
    }

    void while_the_session_is_locked_nothing_is_served()
    {
        const updating_device pad(orva_pad);
        monitor monitor;
        QTRY_COMPARE(monitor.served(), types({orva_pad}));
        monitor.arrival.pause();
        QVERIFY(monitor.served().isEmpty());
        const updating_device keyboard(pelto);
        QTest::qWait(300);
        QVERIFY(monitor.served().isEmpty());
        monitor.arrival.resume();
        QTRY_COMPARE(monitor.served().size(), 2);
    }

    void a_mouse_is_handed_to_the_updater()
    {
        const updating_device mouse(vask_xp_air);
        monitor monitor;
        QTRY_COMPARE(monitor.served(), types({vask_xp_air}));
        monitor.arrival.replug(monitor.devices.at(0));
        QVERIFY(monitor.served().isEmpty());
        QTRY_COMPARE(monitor.served(), types({vask_xp_air}));
        monitor.arrival.on_firmware_update_start(vask_xp_air);
        QVERIFY(monitor.served().isEmpty());
    }
};

QTEST_MAIN(device_arrival_test)
#include "device_arrival_test.moc"
