#include "contracts/docking.h"
#include "tests/monitor/served_radio_mouse.h"

class dock_test : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase()
    {
        global_func_c::init();
        simulated_system::instance();
    }

    void init() { forget_settings(); }

    void the_dock_shows_the_light_and_the_charge_of_the_mouse()
    {
        served_radio_mouse mouse("xp_air_receiver");
        const auto dock = make_simulated<simulated_device>("xp_air_dock");
        const auto shows = [&](const char *led) {
            return mouse.soon(
                [&] { return dock->feature(3) == '\3' + QByteArray::fromHex(led).repeated(4); });
        };
        dock->plug();
        mouse.start();
        QVERIFY(mouse.is_there());
        QVERIFY(mouse.soon([&] { return mouse.news(MSC_DOCKING_STATE).contains("\1"); }));
        QVERIFY(mouse.soon([&] { return !dock->written(2).isEmpty(); }));
        QCOMPARE(
            dock->written(2).first().left(18), QByteArray::fromHex("0200 0912fa00ff0000ff 0912fa00ff7d00ff"));

        mouse.light(page_effect::fully_lit, {200, 100, 0});
        mouse.set("dock_sync", true);
        QVERIFY(mouse.apply() && mouse.writes().contains("SetLightEffect 0 9"));
        QVERIFY(shows("c86400ff"));
        QVERIFY(mouse.hears("UpdateLed 0 0 0" + QByteArray(" 200 100 0").repeated(5) + " 0 0 0"));
        QVERIFY(mouse.soon([&] { return dock->lights() == QVector<QColor>(4, QColor(200, 100, 0)); }));
        QCOMPARE(dock->feature(2).at(34), char(9)); // its firmware is an old one

        mouse.twin->set_control("Battery", 5); // which is read when the mouse comes back
        mouse.twin->set_control("Awake", false);
        QVERIFY(mouse.soon([&] { return dock->feature(2).at(34) == '\0'; }));
        mouse.twin->set_control("Awake", true);
        QVERIFY(mouse.hears("UpdateLed 0 0 0" + QByteArray(" 255 0 0").repeated(5) + " 0 0 0"));

        mouse.twin->set_control("Battery", 95);
        dock->set_control("Mouse on it", true);
        QVERIFY(shows("00ff00ff"));

        dock->unplug();
        QVERIFY(mouse.hears("SetLightEffect 0 1"));
        dock->set_control("Mouse on it", false);
        dock->clear_log();
        dock->plug();
        QVERIFY(shows("c86400ff"));
        QCOMPARE(dock->written(1).size(), 1); // it has not begun with a light of its own
        dock->set_feature(QByteArray(1, 3).leftJustified(17, 0));
        mouse.start(); // now both are found at once
        QVERIFY(mouse.soon([&] { return dock->lights() == QVector<QColor>(4, QColor(200, 100, 0)); }));
        mouse.gui->send(mouse.type, CSC_DOCKING_SEND_SYNC_STATUS, write_all(false));
        QVERIFY(mouse.soon([&] { return dock->feature(2).at(34) == '\0'; }));
        QVERIFY(mouse.monitor->end());
        QCOMPARE(dock->written(1).last(), QByteArray::fromHex("01 00000000000000"));
    }

    void every_synced_effect_lights_mouse_and_dock()
    {
        using namespace page_effect;
        served_radio_mouse mouse("xp_air");
        const auto dock = make_simulated<simulated_device>("xp_air_dock");
        dock->set_firmware_version(113);
        dock->plug();
        mouse.start();
        QVERIFY(mouse.is_there());
        mouse.set("dock_sync", true);
        const auto are_dark = [&](bool is_dark) {
            return mouse.soon([&] {
                const QVector<QColor> all = dock->lights() + mouse.twin->lights();
                return all.count(Qt::black) == (is_dark ? all.size() : 0);
            });
        };
        for (const int effect : {orva, breathing, zelvin, color_wave, battery}) {
            mouse.light(off);
            QVERIFY(mouse.apply() && are_dark(true));
            mouse.light(effect);
            QVERIFY2(mouse.apply() && are_dark(false), QByteArray::number(effect));
        }
        QCOMPARE(dock->written(8), {QByteArray::fromHex("08 01 ff 00")});
        QCOMPARE(dock->written(2).size(), 1); // newer firmware needs no other profile for it
    }

    void the_dock_has_a_light_of_its_own()
    {
        served_product dock("xp_air_dock");
        QVERIFY(dock.is_known());
        QTRY_VERIFY_WITH_TIMEOUT(dock.has_heard("01ffff00") && dock.has_heard("03"), 20000);
        const auto shows_two_halves = [&dock] {
            const QByteArray frame = dock.twin->feature(3), left = frame.mid(1, 4), right = frame.mid(9, 4);
            return left != right && frame == '\3' + left + left + right + right;
        };
        QTRY_VERIFY_WITH_TIMEOUT(shows_two_halves(), 20000);
        dock.light(page_effect::breathing, {200, 100, 50}, 128);
        QVERIFY(dock.apply());
        QVERIFY(dock.has_heard("0200" + QByteArray("03128000c86432ff").repeated(4)));
        QTRY_VERIFY_WITH_TIMEOUT(dock.has_heard("01ff0000"), 20000);
        QVERIFY(dock.reset());
        QCOMPARE(dock.state->ability<product_light>()->get(0).effect, page_effect::orva);
    }
};

QTEST_MAIN(dock_test)
#include "dock_test.moc"
