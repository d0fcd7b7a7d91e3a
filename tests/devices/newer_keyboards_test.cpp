#include "contracts/volume.h"
#include "devices/base/monitor_device.h"
#include "devices/base/product_table.h"
#include "devices/keyboards/kaldor2_keyboard.h"
#include "devices/keyboards/keyboards.h"
#include "devices/keyboards/pro_transfer.h"
#include "dormant/devices/keyboard_answers.h"
#include "dormant/foundation/product_facts.h"
#include "foundation/component_registry.h"
#include "foundation/product_registry.h"
#include "persistence/record_defaults.h"
#include "platform/clock.h"
#include "products/keyboards/mini_air_records.h"
#include "simulated/devices/mini_air_keyboard.h"
#include "simulated/devices/pro_keyboard.h"
#include "tests/devices/played_effects.h"
#include "tests/devices/shown_battery.h"
#include "tests/devices/test_kernel.h"

#include <QtTest>

namespace
{
template <class Twin = pro_keyboard> struct served_keyboard {
    explicit served_keyboard(const char *name, const std::function<void(const QString &path)> &store = {},
        interface_i *service = nullptr)
        : twin(static_cast<Twin *>(find_simulated_model(name)->make(*find_simulated_model(name)).release()))
    {
        const int type = find_simulated_model(name)->type;
        const QString settings = global_func_c::get_product_setting_name(type);
        QFile::remove(settings);
        if (store)
            store(settings);
        kernel.effects = &effects;
        kernel.service = service;
        twin->plug();
        device_factories factories;
        add_keyboards(factories);
        device.reset(factories.make(type));
        device->init(&kernel);
    }
    ~served_keyboard() { device->stop_filter_thread(); }

    bool is_lit()
    {
        return QTest::qWaitFor([this] { return !effects.running.isEmpty(); }, 20000);
    }

    bool run(const device_worker::job &job) // behind all others
    {
        const auto is_done = std::make_shared<bool>(false);
        static_cast<monitor_device_c *>(device.get())->worker().run(job, [=] { *is_done = true; });
        return QTest::qWaitFor([&] { return *is_done; }, 20000);
    }

    QByteArray held(quint8 report, int size)
    {
        return run([](device_link &) {}) ? twin->feature(report).left(size).toHex(' ') : QByteArray();
    }

    played_effects effects;
    test_kernel kernel;
    const std::unique_ptr<Twin> twin;
    component_ptr<monitor_device_i> device;
};
} // namespace

// What the rest of the monitor tells the newer keyboards, and what they tell the effects.
class newer_keyboards_test : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase()
    {
        global_func_c::init();
        set_clock_speed(50);
    }
    void cleanup() { QTRY_COMPARE(device_worker::count(), 0); }

    void they_follow_the_computer_data()
    {
        QTest::addColumn<int>("notch");
        QTest::addColumn<QByteArray>("level"); // that it is told after a notch down
        QTest::addColumn<bool>("hears_of_volume");
        QTest::newRow("kaldor_pro") << 5 << QByteArray("45") << true;
        QTest::newRow("kaldor_tkl_pro") << 65 << QByteArray("32") << true;
        QTest::newRow("kaldor2_mk") << 27 << QByteArray("45") << true;
        QTest::newRow("teskor") << 65 << QByteArray("32") << false;
        QTest::newRow("solen") << 65 << QByteArray("45") << false;
        QTest::newRow("solen_mini") << 25 << QByteArray("45") << false;
    }

    void they_follow_the_computer()
    {
        QFETCH(int, notch);
        QFETCH(QByteArray, level);
        QFETCH(bool, hears_of_volume);
        enum { off, on, dimmed };
        served_keyboard<> one(QTest::currentDataTag());
        QVERIFY(one.is_lit());
        QCOMPARE(query<system_volume_listener_i>(one.device.get()) != nullptr, hears_of_volume);

        auto *power = query<os_power_status_listener_i>(one.device.get());
        power->on_os_power_status(off);
        power->on_os_power_status(dimmed);
        QCOMPARE(one.held(13, 7), "0d 10 00 01 00 00 45");
        QVERIFY(one.effects.running.isEmpty());
        power->on_os_power_status(on);
        QCOMPARE(one.held(13, 7), "0d 10 00 00 00 00 45");
        QVERIFY(one.is_lit());

        one.twin->press("Light -", true);
        QTRY_COMPARE(one.effects.level, 255 - notch);
        QCOMPARE(one.held(13, 7).right(2), level);
        one.effects.level = 49; // by another device
        query<orva_device_listener_i>(one.device.get())->set_brightness(49);
        QCOMPARE(one.held(13, 7).right(2), level == "45" ? "45" : "03");

        one.device->on_recviving_flipshift(0);
        QTRY_COMPARE(one.held(16, 4), "10 10 01 00");
        one.device->on_recviving_flipshift_lock_unlock(1);
        QCOMPARE(one.held(16, 4), "10 10 01 01");

        one.twin->tell({0xF1, 2, 0, 1, 1}); // let go
        one.twin->tell({0xF1, 2, 0, 1, 0});
        one.twin->tell({0xFD, 1});
        const bool is_solen = QByteArray(QTest::currentDataTag()).startsWith("solen");
        QTRY_COMPARE(one.effects.events, QStringList(is_solen ? "12 #ffffff 1 0" : "12 #ffffff 1 67"));
        QCOMPARE(one.kernel.opened, 1);
    }

    void light_across_devices_is_not_dimmed_once_more()
    {
        served_keyboard<> one("kaldor_pro");
        QVERIFY(one.is_lit());
        orva_device_i &light = *query<orva_device_i>(one.device.get());
        zone_grid grid = light.zone_keys(-1);
        for (auto &column : grid)
            for (lighting_effect_t &cell : column)
                cell.color = to_image(Qt::white);
        show_frame(light, {{-1, grid}});
        QTRY_COMPARE(one.twin->lit_keys().value(1), QColor(Qt::white));
    }

    void the_color_that_was_chosen_on_the_keyboard_is_read()
    {
        served_keyboard<> one("kaldor2_mini");
        QVERIFY(one.is_lit());
        one.twin->press("Colour", true);
        int color = 0;
        QVERIFY(one.run([&](device_link &device) { color = pro_transfer::read_color_state(device); }));
        QCOMPARE(color, 2);
    }

    void speakers_were_muted_before_they_came()
    {
        muted_speakers speakers;
        for (const char *name : {"kaldor_pro", "kaldor2_mk"}) {
            served_keyboard<> one(name, {}, &speakers);
            QVERIFY(one.is_lit());
            QCOMPARE(one.held(13, 4), "0d 10 01 00");
        }
    }

    void a_keyboard_like_the_largest_kaldor2_does_what_only_that_one_does()
    {
        pro_keyboard_model newer = *find_pro_keyboard_model(product::kaldor2_max);
        newer.type = product::kaldor2_tkl;
        const component_ptr<monitor_device_i> keyboard(new kaldor2_keyboard_c(newer));
        QVERIFY(query<msg_observer_i>(keyboard.get()));
    }

    void the_wireless_one_shows_its_battery()
    {
        using namespace mini_air;
        const auto wish_for_icon = [](const QString &) {
            QByteArray wishes = default_record("kaldor2_mini_air_default_setting_t");
            wishes[icon_on_at] = wishes[warning_on_at] = 1;
            settings_file file(global_func_c::get_product_setting_name(product::kaldor2_mini_air));
            file.write("m_check_file", quint16(1));
            file.write("m_wireless_settings", wishes);
        };
        const auto shows = [](const shown_battery &shown, const QString &picture, const QString &level) {
            const QString path = "://image/battery/Keyboard_Icon_" + picture + ".ico";
            return QTest::qWaitFor(
                [&] { return shown.icon.picture == path && shown.icon.tool_tip == level; }, 20000);
        };
        shown_battery shown, on_cable;
        {
            served_keyboard<mini_air_keyboard> one("kaldor2_mini_air_dongle", wish_for_icon);
            one.kernel.service = &shown;
            QVERIFY(one.is_lit() && shows(shown, "Standard", "80%"));
            one.twin->set_control("Battery", 40);
            QVERIFY(shows(shown, "Standard", "40%"));
            one.twin->set_control("Battery", 20);
            QVERIFY(shows(shown, "Low_Battery", "20%") && shown.popups == 0);
            one.twin->set_control("Battery", 19);
            QVERIFY(shows(shown, "Low_Battery", "19%") && shown.popups == 1);
            QCOMPARE(shown.popup.minutes_left, 6 * 60);
            one.twin->set_control("Battery", 18);
            QVERIFY(shows(shown, "Low_Battery", "18%") && shown.popups == 1);
        }
        QVERIFY(shown.icon.picture.isEmpty());

        served_keyboard<mini_air_keyboard> one("kaldor2_mini_air", wish_for_icon);
        one.kernel.service = &on_cable;
        one.twin->set_control("Battery", 10);
        QVERIFY(shows(on_cable, "Charging", "10%") && on_cable.popups == 0);
    }

    void default_data_are_captured_data()
    {
        QTest::addColumn<QByteArray>("selectors");
        QTest::addColumn<QString>("keys");
        const QString core =
            "BacklightSettings CapsLockKey FlipZoneKeys FunctionKeys GameFileName GameModeKeys Icons "
            "KBCommonData KBSoundFBData %1LedSettings OpenDatasEx ParlInformationsEx ProfileDatas "
            "ProfileSettings TimerDatasEx";
        QTest::newRow("kaldor_tkl_pro") << QByteArray("a1a2a3a5b0b0b0b0b0")
                                        << "DefaultLedSettings KeyGradients caps_default_data "
                                           "fs_zone_default_data game_mode_default_data "
                                           "tkl_backlit_default_data tkl_fn_default_data";
        QTest::newRow("teskor") << QByteArray("a1a2a3a5b0") << core.arg("KeyGradients ");
        QTest::newRow("solen_mini") << QByteArray("a1a2a3a5b0") << core.arg("");
    }

    void default_data_are_captured()
    {
        QFETCH(QByteArray, selectors);
        QFETCH(QString, keys);
        const QString path = get_default_dat_path();
        QFile::remove(path);
        served_keyboard<> one(QTest::currentDataTag());
        QVERIFY(one.is_lit());
        one.twin->clear_log();
        const pro_keyboard_model &model = *find_pro_keyboard_model(one.twin->model().type);
        QVERIFY(one.run([&model](device_link &device) { capture_default_data(device, model); }));

        QByteArray asked;
        for (const QByteArray &request : one.twin->written(4))
            asked += request[2];
        QCOMPARE(asked.toHex(), selectors);
        QCOMPARE(QSettings(path, QSettings::IniFormat).allKeys().join(' '), keys);
        QVector<QByteArray> lights;
        QVERIFY(read_setting(path, model.tables[model.backlight].setting, lights) && lights.size() == 5);
        QCOMPARE(lights[0], one.twin->record(17));
        QCOMPARE(int(lights[4].at(model.effect_at - 1)), 4);
    }

    void a_keyboard_tells_its_times_and_switches()
    {
        served_keyboard<mini_air_keyboard> one("kaldor2_mini_air");
        QVERIFY(one.is_lit());
        const QByteArray factory = default_record("kaldor2_mini_air_default_setting_t");
        QByteArray told(factory.size(), char(0xEE));
        QVERIFY(one.run([&](device_link &device) { read_wireless_settings(device, told); }));
        const auto times_and_switches = [](const QByteArray &record) {
            return (record.mid(mini_air::proximity_on_at, 3) + record.mid(mini_air::sleep_time_at, 8))
                .toHex();
        };
        QCOMPARE(times_and_switches(told), times_and_switches(factory));
        QCOMPARE(told[0], char(0xEE));
    }
};

QTEST_MAIN(newer_keyboards_test)
#include "newer_keyboards_test.moc"
