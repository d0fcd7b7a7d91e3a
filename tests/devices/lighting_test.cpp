#include "contracts/monitor_device.h"
#include "devices/base/lighting_device.h"
#include "devices/base/lighting_listener.h"
#include "devices/base/updating_device.h"
#include "foundation/product_registry.h"
#include "platform/clock.h"
#include "tests/devices/played_effects.h"
#include "tests/devices/test_kernel.h"

#include <QtTest>

namespace
{
// A device that is nothing but lights.
struct lamp final : interface_i {
    explicit lamp(monitor_kernel_i *kernel)
        : device(product::orva_pad, maker_vendor_id)
    {
        device.init(kernel);
    }
    void *query_interface(const guid &id) override
    {
        if (id == orva_device_i::iid)
            return static_cast<orva_device_i *>(&light);
        return device.query_interface(id);
    }
    void release() override { }

    updating_device_c device;
    QVector<orva_device_base_c::zone_map> frames;
    orva_device_base_c light{*this, product::orva_pad, [this](const auto &frame) { frames.append(frame); }};
    orva_device_listener_c input{*this, [] { return 0; }, {.left = 1, .right = 2, .other = 0}};
};
} // namespace

class lighting_test : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase()
    {
        global_func_c::init();
        set_clock_speed(10);
    }

    void a_key_belongs_to_one_zone()
    {
        test_kernel kernel;
        lamp lamp(&kernel);
        lamp.light.build_key_layout(-1, 5, 5);
        lamp.light.build_key_layout(-1, 2, 1);
        QCOMPARE(lamp.light.zone_columns(-1) * lamp.light.zone_rows(-1), 2);
        lamp.light.move_key_to_zone(3, 1, 0);
        QVERIFY(lamp.light.cell(3, 1, 0)->enabled);
        QVERIFY(!lamp.light.cell(3, 0, 0)->enabled);
        lamp.light.move_key_to_zone(4, 1, 0);
        QVERIFY(!lamp.light.cell(3, 1, 0)->enabled);
        QVERIFY(lamp.light.cell(4, 1, 0)->enabled);
        QVERIFY(lamp.light.cell(-1, 1, 0)->enabled);
        QVERIFY(!lamp.light.cell(-1, 2, 0) && !lamp.light.cell(-1, 0, 1) && !lamp.light.cell(9, 0, 0));
    }

    void effects_find_the_device_and_return_frames()
    {
        test_kernel kernel;
        lamp lamp(&kernel);
        lamp.light.build_key_layout(-1, 2, 1);
        lamp.light.set_mode_effect_id(9, 0x0114);
        QCOMPARE(lamp.light.effect_id(), -1);
        lamp.light.set_effect({.mode = 9});
        QCOMPARE(lamp.light.effect_id(), 0x0114);

        orva_device_base_c::zone_map frame{{-1, lamp.light.zone_keys(-1)}};
        frame[-1][1][0].color = to_image(QColor(255, 128, 0, 128));
        show_frame(lamp.light, frame);
        QCoreApplication::postEvent(lamp.light.owner(), // damaged
            new custom_event_c(lamp.light.frame_event_type(), write_all(frame).chopped(1)));
        QTRY_COMPARE(lamp.frames.size(), 1);
        QCOMPARE(get_light(lamp.frames[0][-1][1][0]), QColor(128, 64, 0));
    }

    void what_is_held_is_told_again()
    {
        played_effects effects;
        test_kernel kernel;
        lamp lamp(&kernel);
        lamp.input.on_key_state(1, 12); // nobody is there yet
        kernel.effects = &effects;

        lamp.input.on_key_state(1, 12);
        QCOMPARE(effects.events, QStringList("0 #ffffff 1 12"));
        QTRY_VERIFY(effects.events.size() > 3);
        lamp.input.on_key_state(0, 12);
        QCOMPARE(effects.events.last(), "0 #ffffff 0 12");
        const int told = effects.events.size();
        QTest::qWait(50);
        QCOMPARE(effects.events.size(), told);

        effects.events.clear();
        lamp.input.on_button_event(1, 516);
        QTRY_COMPARE(effects.events.value(1), "0 #ffffff 1 2");
        QCOMPARE(effects.events[0], "0 #ffffff 5 2");
        lamp.input.on_button_event(0, 517);
        lamp.input.on_step_event(-2); // sideways
        QCOMPARE(effects.events.last(), "15 #ffffff 5 -2");
        lamp.input.on_flip_shift(1, 3);
        QCOMPARE(effects.events.last(), "12 #ffffff 1 3");
    }

    void brightness_stays_in_its_range()
    {
        played_effects effects;
        test_kernel kernel;
        kernel.effects = &effects;
        lamp lamp(&kernel);
        effects.level = 250;
        lamp.input.change_brightness(20);
        QCOMPARE(effects.level, 255);
        lamp.input.change_brightness(-300);
        QCOMPARE(effects.level, 0);
        QCOMPARE(kernel.sent(MSC_GET_BACK_LIGHT), (QVector<QByteArray>{write_all(255), write_all(0)}));
    }
};

QTEST_MAIN(lighting_test)
#include "lighting_test.moc"
