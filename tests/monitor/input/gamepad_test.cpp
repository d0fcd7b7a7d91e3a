#include "foundation/product_registry.h"
#include "monitor/input/dinput_controller.h"
#include "simulated/kernel_input.h"

#include <QtTest>

#include <linux/input.h>

struct stick final : dinput_device_i {
    void *query_interface(const guid &) override { return nullptr; }
    void release() override { }
    bool has_gamepad_functions() override { return is_enabled; }

    bool is_enabled = true;
};

class gamepad_test : public QObject
{
    Q_OBJECT
    simulated_uinput m_kernel;

    int value(int type, int code) const
    {
        int last = 0;
        for (const simulated_uinput::event &event : m_kernel.events())
            if (event.type == type && event.code == code)
                last = event.value;
        return last;
    }

    static void report(dinput_controller_c &controller, stick &device, const char *hex)
    {
        const QByteArray bytes = QByteArray::fromHex(hex);
        controller.on_device_report(&device, bytes.constData(), bytes.size());
    }

private slots:
    void the_pad_is_there_while_a_device_has_a_use_for_it()
    {
        dinput_controller_c controller(nullptr);
        stick first, second;
        first.is_enabled = false;
        controller.add_device(&first);
        QCOMPARE(m_kernel.device_count(), 0);
        controller.add_device(&second);
        first.is_enabled = true;
        controller.refresh_device(&first);
        controller.remove_device(&second);
        QCOMPARE(m_kernel.device_count(), 1);
        first.is_enabled = false;
        controller.refresh_device(&first);
        QCOMPARE(m_kernel.device_count(), 0);

        controller.add_device(&second);
        QSignalSpy shaken(&controller, &dinput_controller_c::vibration_changed);
        m_kernel.vibrate(40000, 7);
        QTRY_COMPARE(shaken.size(), 1);
        QCOMPARE(shaken[0][0].toInt(), 40000);
    }

    void reports_move_the_pad_whatever_an_idle_device_says()
    {
        dinput_controller_c controller(nullptr);
        stick used, idle;
        controller.add_device(&used);
        controller.add_device(&idle);
        report(controller, used, "00 ff ff c0 90 09 00 00");
        QCOMPARE(value(EV_ABS, ABS_X), -32512);
        QCOMPARE(value(EV_ABS, ABS_Y), 32511); // the system counts downwards
        QCOMPARE(value(EV_ABS, ABS_Z), 254);
        QCOMPARE(value(EV_ABS, ABS_RX), 16384);
        for (const int button : {BTN_A, BTN_Y, BTN_TL, BTN_START})
            QCOMPARE(value(EV_KEY, button), 1);
        QCOMPARE(value(EV_KEY, BTN_B), 0);

        report(controller, used, "00 00 00");
        QCOMPARE(value(EV_KEY, BTN_A), 1);
        controller.remove_device(&used);
        QCOMPARE(value(EV_KEY, BTN_A), 0);
    }

    void keys_work_the_pad_as_the_table_says()
    {
        QSettings(global_func_c::get_setting_path() + "dinput.ini", QSettings::IniFormat).setValue("A", "2C");
        dinput_controller_c controller(nullptr);
        stick device;
        controller.add_device(&device);
        controller.on_key_down(0x5A);
        QCOMPARE(value(EV_KEY, BTN_A), 0);
        for (const int usage : {0x2C, 0x50, 0x52, 0x4A})
            controller.on_key_down(usage);
        controller.on_key_up(0x4D);
        report(controller, device, "80 80 80 80 00 00 00 00");
        QCOMPARE(value(EV_KEY, BTN_A), 1);
        QCOMPARE(value(EV_ABS, ABS_RX), -32766);
        QVERIFY(value(EV_ABS, ABS_RY) < -32000); // up
        QCOMPARE(value(EV_ABS, ABS_HAT0Y), -1);
        controller.on_key_down(0x4F);
        QCOMPARE(value(EV_ABS, ABS_RX), 0);
        controller.on_key_up(0x50);
        QCOMPARE(value(EV_ABS, ABS_RX), 32766);
    }
};

QTEST_GUILESS_MAIN(gamepad_test)
#include "gamepad_test.moc"
