#include "devices/base/monitor_device.h"
#include "devices/base/product_table.h"
#include "devices/keyboards/keyboards.h"
#include "foundation/component_registry.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "persistence/macro_layouts.h"
#include "platform/clock.h"
#include "products/keyboards/keyboard_state.h"
#include "simulated/devices/table_keyboard.h"
#include "tests/devices/played_effects.h"
#include "tests/devices/test_kernel.h"

#include <QtTest>

namespace
{
class macro_player final : public macro_player_i
{
public:
    QStringList played; // key, state, profile of the macro

    void *query_interface(const guid &id) override { return find_interface<macro_player_i>(this, id); }
    void release() override { }
    void on_macro_key(monitor_device_i *, int key, int key_state, const QByteArray &record) override
    {
        played += QString("%1 %2 %3").arg(key).arg(key_state).arg(int(record[3]));
    }
    void expect_macros(monitor_device_i *) override { }
    void on_new_functions(monitor_device_i *) override { }
    void stop_macros(monitor_device_i *) override { }
};

struct served_keyboard {
    explicit served_keyboard(
        const simulated_model &model = *find_simulated_model("kaldor_orva"), interface_i *service = nullptr)
        : model(model)
    {
        kernel.service = service;
        QFile::remove(settings);
        hardware->plug();
        start();
    }
    ~served_keyboard() { device->stop_filter_thread(); }

    void start() // the first time, or as when the monitor starts again
    {
        if (device)
            device->stop_filter_thread();
        (void)QTest::qWaitFor([] { return !device_worker::count(); }, 20000); // for the farewell
        hardware->clear_log();
        device_factories factories;
        add_keyboards(factories);
        device.reset(factories.make(model.type));
        device->init(&kernel);
    }
    bool is_ready()
    {
        return QTest::qWaitFor([this] { return !hardware->written(19).isEmpty(); }, 20000);
    }
    QByteArray switch_display(int state)
    {
        const int before = hardware->written(19).size();
        query<os_power_status_listener_i>(device.get())->on_os_power_status(state);
        (void)QTest::qWaitFor([&] { return hardware->written(19).size() > before; }, 1000);
        bool is_done = false;
        static_cast<monitor_device_c *>(device.get())->worker().after_jobs([&] { is_done = true; });
        (void)QTest::qWaitFor([&] { return is_done; }, 20000);
        return hardware->written(19).size() > before ? hardware->written(19).last() : QByteArray();
    }

    void command(quint32 number)
    {
        ipc_data_s record;
        record.command = number;
        device->on_receiving_cmd(record);
    }

    const simulated_model model;
    const QString settings = global_func_c::get_product_setting_name(model.type);
    test_kernel kernel;
    std::unique_ptr<simulated_device> made = model.make(model);
    table_keyboard *hardware = static_cast<table_keyboard *>(made.get());
    component_ptr<monitor_device_i> device;
};
} // namespace

// What the Kaldor keyboards have to themselves. The rest is tested with the whole monitor.
class kaldor_keyboard_test : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase()
    {
        global_func_c::init();
        set_clock_speed(20);
    }
    void cleanup() { QTRY_COMPARE(device_worker::count(), 0); }

    void it_hears_of_the_suite_before_its_settings()
    {
        muted_speakers speakers;
        served_keyboard keyboard(*find_simulated_model("kaldor_orva"), &speakers);
        QVERIFY(keyboard.is_ready());
        QByteArray order;
        for (const exchanged_report &report : keyboard.hardware->log())
            if (report.direction == exchanged_report::set_feature
                && QByteArray("\x15\x07\x0A\x0B\x06\x09\x0D").contains(report.report[0]))
                order += report.report[0];
        QCOMPARE(order.toHex(' '), "15 07 0a 0b 06 09 0d");
        QCOMPARE(keyboard.hardware->written(0x15).first().toHex(' '), "15 01 01");
    }

    void the_window_switches_it_off_and_on_data()
    {
        QTest::addColumn<QByteArray>("model");
        for (const char *name : {"vambo", "vambo_orva", "kaldor", "kaldor_tkl"})
            QTest::newRow(name) << QByteArray(name);
    }

    void the_window_switches_it_off_and_on()
    {
        QFETCH(QByteArray, model);
        muted_speakers speakers;
        served_keyboard keyboard(*find_simulated_model(model), &speakers);
        const auto is_told = [&](const char *report) {
            return QTest::qWaitFor(
                [&] { return keyboard.hardware->feature(0x15).toHex(' ') == report; }, 20000);
        };
        QVERIFY(is_told("15 01 01"));
        keyboard.command(CSC_DEACTIVATE_DEVICE);
        QVERIFY(is_told("15 01 00"));
        keyboard.command(CSC_ACTIVATE_DEVICE);
        QVERIFY(is_told("15 01 01"));
    }

    // The interface of its LEDs is sought for a while.
    void it_is_heard_while_its_leds_are_sought()
    {
        static QString log;
        log.clear();
        const auto before = qInstallMessageHandler(
            [](QtMsgType, const QMessageLogContext &, const QString &text) { log += text + '\n'; });
        const auto restore = qScopeGuard([=] { qInstallMessageHandler(before); });
        simulated_model without_leds = *find_simulated_model("kaldor_orva");
        without_leds.interfaces.pop_back();
        served_keyboard keyboard(without_leds);
        QTRY_VERIFY_WITH_TIMEOUT(log.contains("open hid fail"), 20000);
        keyboard.hardware->tell(0x10, 0, 1);
        QTRY_COMPARE(keyboard.kernel.opened, 1);
        QVERIFY(!log.contains("LED direct control handle failed"));
        QTRY_VERIFY_WITH_TIMEOUT(log.contains("LED direct control handle failed"), 20000);
        QCOMPARE(log.count("open hid fail, vid"), 20);
    }

    void it_goes_dark_with_the_display()
    {
        enum { off, on, dimmed };
        played_effects effects;
        served_keyboard keyboard;
        QVERIFY(keyboard.is_ready());
        QCOMPARE(keyboard.switch_display(on), QByteArray()); // as it is
        QCOMPARE(keyboard.switch_display(off).toHex(' '), QByteArray("13 08 01 00 01 45 00 00"));
        QCOMPARE(keyboard.switch_display(dimmed), QByteArray());
        QCOMPARE(keyboard.switch_display(on).toHex(' '), QByteArray("13 08 00 00 00 45 00 00"));

        // With the suite's effects their brightness holds.
        keyboard.kernel.effects = &effects;
        const int steps[][2] = {{0, 0}, {1, 2}, {48, 2}, {49, 3}, {240, 66}, {241, 67}, {250, 68}, {255, 69}};
        int state = off;
        for (const auto &[brightness, step] : steps) {
            effects.level = brightness;
            QCOMPARE(int(keyboard.switch_display(state)[5]), step);
            state = !state;
        }
    }

    // As when a session was about to end, or the computer has slept.
    void the_suite_takes_the_light_back()
    {
        played_effects effects;
        served_keyboard keyboard;
        keyboard.kernel.effects = &effects;
        QVERIFY(keyboard.is_ready());
        for (const bool is_active : {false, true}) {
            keyboard.device->activate_driver_status(is_active);
            QTRY_COMPARE(keyboard.hardware->feature(19).at(2), char(is_active));
        }
    }

    void light_and_macro_keys()
    {
        played_effects effects;
        macro_player player;
        served_keyboard keyboard;
        keyboard.kernel.macros = &player;
        QVERIFY(keyboard.is_ready());
        keyboard.hardware->tell(0x0C, 20);
        QTRY_COMPARE(keyboard.kernel.sent(MSC_GET_BACK_LIGHT).size(), 1);
        keyboard.kernel.effects = &effects; // from now on its level belongs to all devices
        keyboard.hardware->tell(0x0C, 30);
        keyboard.hardware->tell(0x03, 0); // no key
        keyboard.hardware->tell(0x03, 32, 1);
        QTRY_COMPARE(player.played, QStringList("31 1 0"));
        QTest::qWait(50);
        QCOMPARE(keyboard.kernel.sent(MSC_GET_BACK_LIGHT).size(), 1);
    }

    void effects_hear_of_the_keys()
    {
        played_effects effects;
        served_keyboard keyboard;
        keyboard.kernel.effects = &effects;
        QVERIFY(keyboard.is_ready());
        for (const bool down : {true, false})
            keyboard.hardware->press_key(key_id::caps_lock, down);
        QTRY_COMPARE(effects.events.value(effects.events.size() - 1), "12 #ffffff 0 67");
        effects.events.removeDuplicates(); // it was held for a while
        QCOMPARE(effects.events.join(','), "0 #ffffff 1 67,12 #ffffff 1 67,0 #ffffff 0 67,12 #ffffff 0 67");
    }

    void each_key_of_a_vambo_orva_belongs_to_a_zone()
    {
        played_effects effects;
        served_keyboard keyboard(*find_simulated_model("vambo_orva"));
        keyboard.kernel.effects = &effects;
        QVERIFY(keyboard.is_ready());
        for (int zone = 0; zone < 6; ++zone) {
            effects.events.clear();
            const QByteArray keys = vambo_keys_in(zone);
            for (const char key : keys)
                keyboard.hardware->tell(0x19, quint8(key), 0);
            QTRY_COMPARE(effects.events.size(), keys.size());
            QCOMPARE(effects.events.count(QString("0 #ffffff 0 %1").arg(zone)), keys.size());
        }
    }

    // The user has given the name to another macro since.
    void a_renamed_macro_joins_the_list_once()
    {
        served_keyboard keyboard;
        QVERIFY(keyboard.is_ready());
        keyboard.device->stop_filter_thread();
        keyboard_state state(*find_keyboard_model(product::kaldor_orva));
        state.let_play_macro(2, 5);
        strcpy(state.m_macros[2][5].group_name, "Games");
        strcpy(state.m_macros[2][5].member_name, "Combo");
        state.m_macros[2][5].type_and_count = 1;
        field_list fields;
        state.add_fields(fields, state);
        fields.save(keyboard.settings);

        macro_record_t other;
        other.set_name("Combo");
        QVector<macro_group_t> list{{"Games", {other}}};
        keyboard.kernel.macros_of_user = &list;
        for (int start = 0; start < 2; ++start) {
            keyboard.start();
            QVERIFY(keyboard.is_ready());
            QCOMPARE(list[0].macros.size(), 2);
        }
    }
};

QTEST_MAIN(kaldor_keyboard_test)
#include "kaldor_keyboard_test.moc"
