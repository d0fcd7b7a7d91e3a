#include "devices/headsets/audio_driver_request.h"
#include "devices/headsets/ixu_air_headset.h"
#include "devices/headsets/qir_headset.h"
#include "dormant/devices/chip_flash.h"
#include "dormant/devices/qir_pairing.h"
#include "foundation/product_types.h"
#include "hid/cmedia_flash_tool.h"
#include "persistence/product_notes.h"
#include "platform/clock.h"
#include "platform/hid_bus.h"
#include "platform/system_setup.h"
#include "simulated/simulated_device.h"
#include "simulated/system.h"
#include "tests/devices/heard_reports.h"
#include "tests/devices/shown_battery.h"
#include "tests/devices/test_kernel.h"

#include <QtTest>

#define EVENTUALLY(condition) QTRY_VERIFY_WITH_TIMEOUT(condition, 20000)

namespace
{
std::unique_ptr<simulated_device> plug(const char *name)
{
    const simulated_model &model = *find_simulated_model(name);
    auto twin = model.make(model);
    twin->plug();
    twin->wait_until_settled();
    return twin;
}

template <class Device> struct served {
    explicit served(
        const char *name, const char *switched_on = "", const QMap<QString, QByteArray> &settings = {})
        : twin(plug(name))
        , device(twin->model().type)
    {
        QFile::remove(device.settings_path());
        for (const auto &[key, value] : settings.toStdMap())
            settings_file(device.settings_path()).set_plain_value(key, value);
        twin->set_control(switched_on, 1);
        kernel.service = &battery;
        device.init(&kernel);
    }
    ~served() { device.stop_filter_thread(); }

    std::unique_ptr<simulated_device> twin;
    shown_battery battery;
    test_kernel kernel;
    Device device;
};

template <class Device>
bool lasts(const char *name, const QMap<QString, QByteArray> &settings, int battery, int minutes)
{
    served<Device> headset(name, "", settings);
    headset.twin->set_control("Battery", battery);
    return QTest::qWaitFor([&] { return headset.battery.popup.minutes_left == minutes; }, 20000);
}

constexpr char qir_polls[] = "^00(a1040658|a104064f|8a|82)";
} // namespace

class headsets_at_work_test : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase()
    {
        global_func_c::init();
        simulated_system::instance();
        set_clock_speed(3);
    }

    void cleanup() { QTRY_COMPARE(device_worker::count(), 0); }

    void a_qir_is_set_at_its_start_data()
    {
        QTest::addColumn<QByteArray>("name");
        QTest::addColumn<QByteArray>("control");
        QTest::addColumn<QByteArray>("reports");
        const auto row = [](const char *name, const char *control, const QByteArray &reports) {
            QTest::addRow("%s %s", name, control) << QByteArray(name) << QByteArray(control) << reports;
        };
        const QByteArray each = QByteArray("15").repeated(20);
        row("qir_max_air_dock", "",
            "00a1070620 00fe010000000a060203ff" + each
                + " 00a10406600708 00a10706600708 00a107060305 00b807060721 00dd07060d");
        row("qir_pro_air_dongle", "Own wave",
            "00a1070620 00a10406600708 00a107060305 00dd07060d 00fe010000000a060200ff" + each);
    }

    void a_qir_is_set_at_its_start()
    {
        QFETCH(QByteArray, name);
        QFETCH(QByteArray, control);
        QFETCH(QByteArray, reports);
        served<qir_headset_c> qir(name, control);
        EVENTUALLY(heard_by(*qir.twin, qir_polls).size() > reports.count(' '));
        QCOMPARE(heard_by(*qir.twin, qir_polls).mid(0, reports.count(' ') + 1), reports.split(' '));
        qir.device.stop_filter_thread();
        EVENTUALLY(heard_by(*qir.twin).last() == "00dd07060d01");
    }

    void a_headset_from_its_dock_is_told_what_the_dock_knows()
    {
        const QByteArray light = "00fe010000000a060203ff" + QByteArray("15").repeated(20);
        served<qir_headset_c> qir("qir_max_air_dock", "Docked");
        EVENTUALLY(heard_by(*qir.twin, qir_polls) == QByteArrayList({light}));
        qir.twin->set_control("Docked", 0);
        EVENTUALLY(qir.device.is_ready());
        QCOMPARE(heard_by(*qir.twin, qir_polls).mid(1, 2), QByteArrayList({"00a1070620", light}));
    }

    void a_qir_warns_each_time_it_runs_low()
    {
        served<qir_headset_c> qir("qir_max_air_dock");
        EVENTUALLY(qir.battery.icon.tool_tip == "75%");
        qir.twin->set_control("Battery", 40);
        EVENTUALLY(qir.battery.popups == 1);
        QCOMPARE(qir.battery.popup.percent, 25);
        QCOMPARE(qir.battery.popup.minutes_left, 34 + 56);
        qir.twin->set_control("Docked", 1);
        EVENTUALLY(qir.battery.icon.tool_tip == "Battery Charging");
        qir.twin->set_control("Battery", 100);
        qir.twin->set_control("Docked", 0);
        EVENTUALLY(qir.battery.icon.tool_tip == "100%");
        qir.twin->set_control("Battery", 20);
        EVENTUALLY(qir.battery.popups == 2);
    }

    void a_qir_charges_on_its_cable()
    {
        for (const char *name : {"qir_max_air_dock", "qir_pro_air_dongle"}) {
            served<qir_headset_c> qir(name);
            EVENTUALLY(qir.battery.icon.tool_tip == "75%");
            qir.twin->set_control("Cable", 1);
            EVENTUALLY(qir.battery.icon.tool_tip == "Battery Charging");
        }
    }

    void a_headset_lasts_as_long_as_its_light_allows()
    {
        const auto lit = [](int size, int place, int brightness) {
            QByteArray record(size, 0);
            record[place] = char(brightness);
            return write_all(QVector(5, record));
        };
        const QByteArray all_on = write_all(QByteArray(14, 1));
        for (const auto &[brightness, minutes] :
            {std::pair{25, 1632}, {26, 1411}, {90, 1182}, {154, 1141}, {217, 908}})
            QVERIFY2(lasts<ixu_air_headset_c>("ixu_air",
                         {{"MainSettings", lit(181, 158, brightness)}, {"WirelessSettings", all_on}}, 100,
                         minutes),
                qPrintable(QString::number(brightness)));
        for (const auto &[brightness, minutes] :
            {std::pair{31, 66}, {32, 56}, {96, 68}, {160, 70}, {224, 90}})
            QVERIFY2(lasts<qir_headset_c>(
                         "qir_pro_air_dongle", {{"LightSettings", lit(65, 10, brightness)}}, 40, minutes),
                qPrintable(QString::number(brightness)));
    }

    void an_old_headset_keeps_its_receiver_from_being_served()
    {
        served<qir_headset_c> qir("qir_pro_air_dongle", "Old firmware");
        served<ixu_air_headset_c> ixu("ixu_air", "Old firmware");
        EVENTUALLY(qir.kernel.checked && ixu.kernel.checked);
        QVERIFY(qir.kernel.accepted.isEmpty());
        QCOMPARE(product_notes(product::qir_pro_air_dongle).get(notes::mouse_version), 104);
        QCOMPARE(product_notes(product::ixu_air_headset).get(notes::headset_check), 0);
        QCOMPARE(product_notes(product::ixu_air_headset).get(notes::headset_version), 104);
        QCOMPARE(qir.kernel.update_notices + ixu.kernel.update_notices, 2);
        QVERIFY(!qir.device.is_ready() && !ixu.device.is_ready());
    }

    void a_qir_tells_of_its_pairing_and_stays_on()
    {
        const auto twin = plug("qir_pro_air_dongle");
        device_worker worker;
        QVector<bool> results;
        worker.run(
            [id = twin->ids().product](device_link &device) {
                device.open(maker_vendor_id, id, false);
                return QVector{
                    qir::get_pairing_state(device).value_or(false), qir::disable_auto_power_off(device)};
            },
            [&](const QVector<bool> &told) { results = told; });
        EVENTUALLY(results == QVector({true, true}));
        QCOMPARE(heard_by(*twin), QByteArrayList({"00a1040650", "00a1040661"}));
    }

    void no_click_of_the_dial_is_lost()
    {
        QVector<int> turns;
        qir_dial dial([&](int steps) { turns += steps; });
        for (const int direction : {1, 1, 1, -1, 1})
            dial.click(direction);
        QCOMPARE(turns, QVector{1});
        EVENTUALLY(turns == QVector({1, 2}));
        for (const auto &[from, steps, to] : {std::tuple{0, 1, 10}, {98, 1, 100}, {50, -1, 46}, {3, -1, 0}})
            QCOMPARE(qir_dial::turned_volume(from, steps), to);
    }

    void the_ixu_air_mirrors_the_microphone_and_keeps_its_sidetone_in_range()
    {
        served<ixu_air_headset_c> ixu("ixu_air");
        EVENTUALLY(heard_by(*ixu.twin).contains("008a0706")); // the last of the start
        ixu.twin->clear_log();
        ixu.device.on_vol_change(VT_MICROPHONE, 50, 0);
        ixu.device.on_vol_change(VT_MICROPHONE, 0, 50);
        ixu.device.on_vol_mute(VT_MICROPHONE, true);
        EVENTUALLY(heard_by(*ixu.twin)
            == QByteArrayList({"00a107064af9fb", "00a107064a80", "00e007060001", "00e004060001"}));
        for (int press = 0; press < 7; ++press)
            ixu.twin->press("Sidetone down", true);
        EVENTUALLY(ixu.kernel.sent(headset_command::sidetone_changed).size() == 7
            && heard_by(*ixu.twin).last() == "00bb070604");
    }

    void the_audio_chip_gives_its_flash_and_no_guess()
    {
        const auto twin = plug("ixu_usb_chip");
        cmedia_flash_tool_c chip;
        QVERIFY(chip.open_device(hid_collections(0x0D8C, 0x0018).value(0).path));
        const QByteArray flash = chip_flash(chip).read(0x0201F0, 262).value_or("");
        QCOMPARE(flash.size(), 262);
        QCOMPARE((flash.left(2) + flash.mid(254, 2) + flash.right(1)).toHex(), QByteArray("f3f4f2f3f9"));
        QCOMPARE(heard_by(*twin, "^0100fe").mid(0, 15).join(' '),
            QByteArray(
                "0100b5011c 0100b701 01003c0140 01003e0120 0100380106 01003f0101 01003d01a0 0100380201 "
                "01003f0102 01003d01a0 0100380104 01003f0101 01003d01a0 01003804030201f0 01003f01ff"));
        twin->set_mood(device_mood::refusing);
        QVERIFY(!chip.read_model_bit().has_value());
        QVERIFY(!chip_flash(chip).read(0, 4));
    }

    void the_driver_is_compared_with_the_shipped_one()
    {
        struct : system_setup {
            bool has_driver_packages() override { return true; }
            QVector<driver> find_drivers(const QString &id) override
            {
                return QVector<driver>(id == R"(USB\VID_F0A1&PID_3a37&MI_01)", installed);
            }
            driver installed;
        } system;
        const auto check = [&](const char *maker, const QVersionNumber &version) {
            system.installed = {.manufacturer = maker, .version = version};
            return is_driver_up_to_date(product::ixu_air_dongle, {}, system);
        };
        QCOMPARE(check("BRISVANE", {6, 12, 1, 9}), CR_CANNOT_TELL);

        const QTemporaryDir shipped;
        QSettings(shipped.filePath("data/3A37/Driver/IXU71AIR.inf"), QSettings::IniFormat)
            .setValue("Version/DriverVer", QStringList{"12/01/2020", "6.12.1.10"});
        qputenv("SIMULATED_FIRMWARE", shipped.path().toUtf8());
        const auto restore = qScopeGuard([] { qunsetenv("SIMULATED_FIRMWARE"); });
        QCOMPARE(check("BRISVANE", {6, 12, 1, 9}), CR_OUTDATED);
        QCOMPARE(check("Brisvane", {6, 12, 1, 10}), CR_UP_TO_DATE);
        QCOMPARE(check("Another", {7}), CR_MISSING);

        system_setup without_packages;
        QCOMPARE(is_driver_up_to_date(product::tobu_orva, {}, without_packages), CR_UP_TO_DATE);
        QCOMPARE(check_and_request_install_CMedia_driver(product::tobu_orva, CR_MISSING, without_packages),
            CR_MISSING);
        QCOMPARE(check_and_request_install_CMedia_driver(product::tobu_orva, CR_MISSING, system),
            CR_REQUEST_FAILED); // no agent is beside the tests
        QCOMPARE(settings_file(get_public_ini_path()).plain_value("privagent_kind").toInt(), -1);
    }
};

QTEST_MAIN(headsets_at_work_test)
#include "headsets_at_work_test.moc"
