#include "contracts/gamepad.h"
#include "persistence/macro_sync.h"
#include "persistence/record.h"
#include "persistence/settings.h"
#include "platform/clock.h"
#include "tests/devices/mouse_at_work.h"

#include <QtTest>

namespace
{
struct played_keys final : macro_player_i {
    QStringList played;
    void *query_interface(const guid &id) override { return find_interface<macro_player_i>(this, id); }
    void release() override { }
    void on_macro_key(monitor_device_i *, int key, int state, const QByteArray &record) override
    {
        played.append(QString("%1 %2 %3").arg(key).arg(state).arg(record.size()));
    }
    void expect_macros(monitor_device_i *) override { }
    void on_new_functions(monitor_device_i *) override { }
    void stop_macros(monitor_device_i *) override { }
};

struct listed_gamepads final : dinput_controller_i {
    QVector<dinput_device_i *> devices;
    QVector<QByteArray> reports;
    int refreshed = 0;
    void *query_interface(const guid &id) override { return find_interface<dinput_controller_i>(this, id); }
    void release() override { }
    void add_device(dinput_device_i *device) override { devices.append(device); }
    void remove_device(dinput_device_i *device) override { devices.removeOne(device); }
    void on_device_report(dinput_device_i *, const void *report, int length) override
    {
        reports.append(QByteArray(static_cast<const char *>(report), length));
    }
    void refresh_device(dinput_device_i *) override { ++refreshed; }
};
} // namespace

class mice_test : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase()
    {
        global_func_c::init();
        set_clock_speed(20);
    }
    void cleanup() { QTRY_COMPARE(device_worker::count(), 0); }

    void settings_reach_the_mouse_and_come_back_data()
    {
        QTest::addColumn<QByteArray>("name");
        for (const char *name :
            {"vizor", "emp", "halm_gray", "halm_white", "halm_black", "pesk", "brel_black", "halm_orva_black",
                "halm_orva_gray", "halm_orva_white", "vask_orva", "vask_orva_16k", "melo_100", "melo_120",
                "rt100", "rt200", "vask_pro", "vask_xp", "nuvo_ultra", "nuvo_ultra_cafe"})
            QTest::newRow(name) << QByteArray(name);
    }
    void settings_reach_the_mouse_and_come_back()
    {
        QFETCH(QByteArray, name);
        mouse_at_work mouse(name);
        QVERIFY(mouse.is_ready());
        const mouse_model &model = mouse.model;
        QCOMPARE(model.dpi.get(mouse.hardware.settings(), 1), 800);

        QByteArray changed = mouse.hardware.settings();
        model.dpi.set(changed, 1, 900);
        QVERIFY(mouse.apply(mouse.with(mouse.hardware.settings(), changed)));
        QCOMPARE(mouse.written(6), 1);
        QCOMPARE(mouse.written(7) + mouse.written(8) + mouse.written(15) + mouse.written(17), 0);
        QCOMPARE(model.dpi.get(mouse.hardware.settings(), 1), 900);

        // The mouse's own DPI button, then the wheel of a keyboard.
        mouse.report(0xB0, 2);
        QTRY_COMPARE(mouse.kernel.sent(MSC_GET_MAIN_SETTING).size(), 1);
        QCOMPARE(mouse.kernel.sent(MSC_GET_MAIN_SETTING)[0][8 + model.dpi.current_at], char(1));
        query<mouse_device_i>(mouse.device.get())->on_wheel_change_dpi(true);
        QTRY_COMPARE(mouse.hardware.settings()[model.dpi.current_at], char(2));
        mouse.report(0xB0, 0); // no stage at all
        mouse.report(0xD0, 2);
        QTRY_COMPARE(mouse.kernel.sent(MSC_GET_MAIN_SETTING).size(), 3);
        QCOMPARE(mouse.kernel.sent(MSC_GET_MAIN_SETTING)[2][8 + model.polling_rate_at], char(2));
        QCOMPARE(mouse.kernel.sent(MSC_GET_MAIN_SETTING)[2][8 + model.dpi.current_at], char(2));
    }

    void a_mouse_that_fails_for_a_moment_is_read_all_the_same()
    {
        for (const int failures : {2, 3}) { // with the third the whole read has to be repeated
            mouse_at_work mouse("halm_gray");
            mouse.hardware.set_mood(device_mood::failed, failures);
            QVERIFY(mouse.is_ready());
            QVERIFY(mouse.kernel.sent(MSC_GET_ALL_DATA).last().contains(mouse.hardware.settings()));
        }
    }

    void a_macro_reaches_its_button_data()
    {
        QTest::addColumn<bool>("has_sum");
        QTest::newRow("emp") << false;
        QTest::newRow("vask_orva") << true;
    }
    void a_macro_reaches_its_button()
    {
        QFETCH(bool, has_sum);
        mouse_at_work mouse(QTest::currentDataTag());
        QVERIFY(mouse.is_ready());
        macro_data_t macro;
        macro.profile = 2;
        macro.key_index = 5;
        const QByteArray before(reinterpret_cast<const char *>(&macro), sizeof macro);
        strcpy(macro.group_name, "Games");
        strcpy(macro.member_name, "Combo");
        macro.type_and_count = 2;
        const QByteArray after(reinterpret_cast<const char *>(&macro), sizeof macro);
        if (has_sum)
            store_block_sum(&macro, offsetof(macro_data_t, reserved));
        const QByteArray sent(reinterpret_cast<const char *>(&macro), sizeof macro);
        QByteArray buttons = mouse.hardware.buttons_block(2);
        buttons[3 + 3 * 5] = buttons[3 + 3 * 6] = 0x30; // the second button has no macro yet
        QByteArray state = mouse.with(mouse.hardware.buttons_block(2), buttons);
        QVERIFY(state.contains(before));
        QVERIFY(mouse.apply(state.replace(before, after)));
        QCOMPARE(mouse.hardware.macro(2, 5), sent);
        QCOMPARE(mouse.written(8), 2);

        QVector<macro_group_t> list; // of another user
        mouse.kernel.macros_of_user = &list;
        mouse.start();
        QVERIFY(mouse.is_ready());
        QCOMPARE(list.size(), 1);
        QCOMPARE(list[0].name, QString("Games"));
        QCOMPARE(list[0].macros.size(), 1);
        QCOMPARE(mouse.written(8), 2);
    }

    void the_updater_does_not_wait_for_a_mouse_that_has_left()
    {
        const QString path = global_func_c::get_product_setting_name(product::ostra);
        bool is_writing = false;
        {
            mouse_at_work mouse("ostra");
            mouse.hardware.set_mood(device_mood::busy);
            QVERIFY(mouse.is_ready());
            QVERIFY(read_setting(path, "monitor_write_device_info", is_writing) && is_writing);
        }
        QVERIFY(read_setting(path, "monitor_write_device_info", is_writing) && !is_writing);
    }

    void flip_shift_is_told_once()
    {
        mouse_at_work mouse("emp");
        QVERIFY(mouse.is_ready());
        mouse.device->on_recviving_flipshift(1); // as it was
        mouse.device->on_recviving_flipshift(0);
        mouse.device->on_recviving_flipshift(0);
        QTRY_COMPARE(mouse.written(16), 1);
        mouse.device->on_recviving_flipshift(1);
        QTRY_COMPARE(mouse.written(16), 2);
    }

    void ostra_gets_the_profile_in_use()
    {
        played_keys macros;
        listed_gamepads gamepad;
        {
            mouse_at_work mouse("ostra");
            mouse.kernel.macros = &macros;
            mouse.kernel.gamepad = &gamepad;
            QVERIFY(mouse.is_ready());
            QTRY_COMPARE(mouse.written(6), 1);
            QCOMPARE(mouse.hardware.feature(5), QByteArray("\5\4\0\1", 4));
            QCOMPARE(mouse.model.dpi.get(mouse.hardware.settings(), 4), 3200);
            QCOMPARE(mouse.hardware.buttons_block()[3 + 3 * 5], char(0x15));

            // It has one profile until the user adds more.
            const QByteArray one_profile("\0\0\0\4\5\4\0\1", 8);
            const QByteArray five_profiles("\0\0\0\4\5\4\0\5", 8);
            QVERIFY(mouse.apply(mouse.with(one_profile, five_profiles)));
            QCOMPARE(mouse.written(6), 2); // whether it changed or not
            QCOMPARE(mouse.written(7), 2);

            // All five profiles have the same buttons at first; only the settings go to the mouse.
            mouse.report(0x20, 3);
            QTRY_COMPARE(mouse.written(6), 3);
            QCOMPARE(mouse.hardware.settings()[25], char(1));
            QCOMPARE(mouse.written(7), 2);
            QCOMPARE(gamepad.refreshed, 2);

            mouse.report(0x03, 0);
            mouse.report(0x03, 5, 1);
            QTRY_COMPARE(macros.played, QStringList("4 1 2002"));
            mouse.hardware.send(QByteArray("\0\1\2\3\4\5\6\7\x8", 9), 3);
            QTRY_COMPARE(gamepad.reports, QVector<QByteArray>{"\1\2\3\4\5\6\7\x8"});

            QVERIFY(!gamepad.devices.value(0)->has_gamepad_functions());
            QVERIFY(mouse.apply(mouse.with(mouse.hardware.buttons_block(), 3, 240)));
            QVERIFY(gamepad.devices.value(0)->has_gamepad_functions());
            QCOMPARE(mouse.hardware.buttons_block()[3], char(240));

            mouse.device->on_receiving_cmd({.command = CSC_DRIVERRESET});
            QTRY_COMPARE(mouse.kernel.sent(MSC_DEVICE_RESET_DONE).size(), 1);
            QTRY_COMPARE(mouse.hardware.buttons_block()[3], char(1));
            QVERIFY(!gamepad.devices.value(0)->has_gamepad_functions());
        }
        QVERIFY(gamepad.devices.isEmpty());
    }

    // Its settings stand in the file of the Ostra, the updater writes to its own.
    void a_stand_is_reset_after_an_update()
    {
        mouse_at_work mouse("ostra_stand");
        QVERIFY(mouse.is_ready());
        mouse.device->stop_filter_thread();
        const QString notes = global_func_c::get_product_setting_name(mouse.model.type);
        write_setting(notes, "auto_reset", true);

        device_factories factories;
        add_mice(factories);
        mouse.device.reset(factories.make(mouse.model.type));
        mouse.device->init(&mouse.kernel);
        QTRY_COMPARE_WITH_TIMEOUT(mouse.kernel.read, 2, 20000);
        QCOMPARE(mouse.written(9), 1);
        bool is_wanted = true;
        QVERIFY(read_setting(notes, "auto_reset", is_wanted));
        QVERIFY(!is_wanted);
    }

    void brel_keeps_a_library_of_its_plates()
    {
        mouse_at_work mouse("brel_black");
        const QString path = global_func_c::get_product_setting_name(mouse.model.type);
        QByteArray old_plate = mouse.model.side_buttons.empty();
        old_plate.replace(3, 4, "Mine");
        write_setting(path, "SideButton", QVector<QByteArray>{old_plate, old_plate});
        QVERIFY(mouse.is_ready());

        QVector<QByteArray> library;
        QVERIFY(read_setting(path, "SideButtonEx", library));
        QCOMPARE(library.size(), 2 + 4);
        QVERIFY(library[0].mid(25, 2) != library[1].mid(25, 2));
        QVERIFY(!read_setting(path, "SideButton", library));
        // The plate of the mouse has the number of a delivered one and no name: it gets its own.
        QTRY_COMPARE(mouse.written(10), 5);

        const auto calibrate = [&mouse](qint32 step) {
            ipc_data_s record;
            record.command = CSC_LMZ_HRX_PROCESS;
            record.set_text(mouse.pool.share("TEST", write_all(step)));
            mouse.device->on_receiving_cmd(record);
        };
        calibrate(2);
        QTRY_COMPARE(mouse.hardware.written(15).value(0), QByteArray("\x0F\x06\xFF\x01\x00\x03", 6));
        calibrate(6);
        calibrate(10);
        calibrate(9);
        QTRY_COMPARE(mouse.hardware.feature(15), QByteArray("\x0F\x06\x00\x00\x00\x00", 6));
        QCOMPARE(mouse.written(15), 3);
    }
};

QTEST_MAIN(mice_test)
#include "mice_test.moc"
