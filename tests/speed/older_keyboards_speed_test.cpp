#include "keyboard_timing.h"
#include "ratio.h"

#include "simulated/system.h"
#include "tests/monitor/set_keyboard.h"

// The older keyboards with the real monitor, in real time.
class older_keyboards_speed_test : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase()
    {
        global_func_c::init();
        simulated_system::instance();
    }

    void frames_keep_their_gap_while_a_pelto_is_written()
    {
        set_keyboard<simulated_device> pelto("pelto", 1);
        const auto kaldor = make_keyboard("kaldor_orva");
        kaldor->plug();
        QVERIFY(pelto.is_served() && pelto.soon([&] { return !kaldor->frame().isEmpty(); }));

        pelto.keys().set_function(
            0, *pelto.keys().table().find(key::q)->primary, {function_code::hotkey, 2, 5});
        kaldor->clear_log();
        compare_with_limit("a Pelto's key map", time_of_apply(pelto), 1000 + 4 * 50, 1.05);

        compare_with_limit(
            "the gap of a Kaldor's frames, 9 of 10", usual_gap(*kaldor, "\xA1\1\1\xB4"), 30, 1.1);
    }

    void an_apply_takes_the_waits_of_its_records()
    {
        set_keyboard kaldor("kaldor_orva", 1);
        QVERIFY(kaldor.is_served() && kaldor.soon([&] { return !kaldor.twin->frame().isEmpty(); }));
        key_access &keys = kaldor.keys();
        keys.set_function(0, *keys.table().find(key::f1)->primary, {});
        keys.set_function(0, *keys.table().find(key::q)->second, {function_code::hotkey, 2, 5});
        keys.set_usage(0, *keys.table().find(key::l), 27);
        kaldor.change_light([](light_setting &light) { light.speed = 1; });
        compare_with_limit("four records of a Kaldor", time_of_apply(kaldor), 4 * 150, 1.05);
    }
};

QTEST_MAIN(older_keyboards_speed_test)
#include "older_keyboards_speed_test.moc"
