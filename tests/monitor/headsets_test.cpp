#include "simulated/audio/audio_notes.h"
#include "tests/monitor/served_product.h"
#include "tests/monitor/told.h"

#define EVENTUALLY(condition) QTRY_VERIFY_WITH_TIMEOUT(condition, 20000)

class headsets_test : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase()
    {
        global_func_c::init();
        simulated_system::instance();
    }

    void sound_and_light_are_set_and_reset_data()
    {
        QTest::addColumn<QByteArray>("value");
        QTest::addColumn<QString>("target"); // empty: its product id
        QTest::addColumn<QString>("parameter");
        QTest::addColumn<QByteArray>("light");
        const auto row = [](const char *name, const char *value, const char *target, const char *parameter,
                             const char *light) {
            QTest::newRow(name) << QByteArray(value) << QString(target) << QString(parameter)
                                << QByteArray(light);
        };
        row("tobu_orva", "band_2", "", "eq_2", "ff040000");
        row("ixu_usb", "band_2", "", "eq_2", "ff040000");
        row("ixu_air", "band_2", "", "eq_2", "00 ff04 0000 c86432 c36130");
        row("qir_max_air_dock", "game_band_2", "QIR MAX AIR", "1_57_1", "00 fe030000 c84e0f c84e0f 00");
        row("qir_pro_air_dongle", "game_band_2", "QIR PRO AIR", "1_57_1", "00 fe030000 c84e0f c84e0f 00");
    }

    void sound_and_light_are_set_and_reset()
    {
        QFETCH(QByteArray, value);
        QFETCH(QString, target);
        QFETCH(QString, parameter);
        QFETCH(QByteArray, light);
        served_product headset(QTest::currentDataTag());
        const auto gain = [&] {
            return audio_notes(target.isEmpty() ? QString::number(headset.twin->ids().product) : target)
                .plain_value(parameter)
                .toDouble();
        };
        QVERIFY(headset.is_known());
        headset.set(value, -7);
        headset.light(page_effect::breathing, {200, 100, 50});
        QVERIFY(headset.apply());
        EVENTUALLY(gain() == -7);
        EVENTUALLY(headset.has_heard(light));
        QVERIFY(headset.reset());
        QCOMPARE(headset.get(value), 2);
        EVENTUALLY(gain() == 2);
        QVERIFY(headset.monitor.end());
    }

    void the_dial_stops_at_its_limit_and_the_dock_takes_the_headset()
    {
        served_product qir("qir_max_air_dock");
        QVERIFY(qir.is_known());
        qir.set("dial_target", 1);
        qir.set("bass_on", 1);
        qir.set("bass", 38);
        QVERIFY(qir.apply());
        for (int step = 0; step < 3; ++step)
            qir.twin->press("Dial up", true);
        EVENTUALLY(audio_notes("QIR MAX AIR").plain_value("1_4_0").toDouble() == 40);
        EVENTUALLY(qir.last_news(MSC_WIRELESS_STATUS).toHex() == "040100");
        qir.twin->set_control("Docked", 1);
        EVENTUALLY(qir.last_news(MSC_WIRELESS_STATUS).toHex() == "040001");
    }

    void a_dock_is_lit_while_the_headset_stands_in_it()
    {
        served_product qir("qir_max_air_dock");
        qir.twin->set_control("Docked", 1);
        EVENTUALLY(qir.last_news(MSC_WIRELESS_STATUS).toHex().endsWith("0001"));
        qir.gui.send(qir.type, CSC_GET_ALL_DATA, {});
        QVERIFY(qir.is_known() && !qir.state->is_away());
        qir.twin->clear_log();
        qir.light(page_effect::fully_lit, {200, 100, 50});
        QVERIFY(qir.apply());
        QVERIFY(qir.has_heard("00 fe01 000000 01"));
        QVERIFY(qir.has_heard("00 fe030000 c84e0f c84e0f"));

        qir.set("game_band_2", 5); // a slider that does not wait for an apply
        qir.gui.send(qir.type, 30, qir.state->write_answer());
        EVENTUALLY(audio_notes("QIR MAX AIR").plain_value("1_57_1").toInt() == 5);

        qir.light(page_effect::orva);
        QVERIFY(qir.apply() && qir.apply()); // what follows the first comes before the second
        QVERIFY(qir.has_heard("00 fe01 000000 09"));
        QVERIFY(!qir.has_heard("00 fe02"));
        qir.twin->set_control("Docked", 0);
        EVENTUALLY(qir.has_heard("00 fe020000 01"));
    }

    void a_change_at_once_outlasts_the_way_out_of_the_dock()
    {
        served_product qir("qir_max_air_dock");
        qir.twin->set_control("Docked", 1);
        EVENTUALLY(qir.gui.connected.contains(qir.type));
        const auto is_shown = [&] {
            qir.gui.states.clear();
            qir.gui.send(qir.type, CSC_GET_ALL_DATA, {});
            return qir.is_known();
        };
        QVERIFY(is_shown() && qir.apply()); // the headset gets that later
        qir.set("game_band_2", 5); // a slider that does not wait for an apply
        qir.gui.send(qir.type, 30, qir.state->write_answer());
        EVENTUALLY(audio_notes("QIR MAX AIR").plain_value("1_57_1").toInt() == 5);
        qir.twin->set_control("Docked", 0);
        EVENTUALLY(qir.has_heard("00 a1070603")); // it is read
        QVERIFY(is_shown());
        QCOMPARE(qir.get("game_band_2"), 5);
    }

    void a_headset_on_its_cable_offers_what_it_takes_data()
    {
        QTest::addColumn<bool>("has_light");
        QTest::newRow("qir_max_air") << true;
        QTest::newRow("qir_pro_air") << true;
        QTest::newRow("ixu_air_headset") << false;
    }

    void a_headset_on_its_cable_offers_what_it_takes()
    {
        QFETCH(bool, has_light);
        served_product headset(QTest::currentDataTag());
        QVERIFY(headset.is_known());
        for (const panel_row &panel : headset.state->panels())
            for (const plain_row &row : panel.box.rows) {
                const product_value *value = headset.state->find_value(row.name);
                if (!value || !value->set || row.name == "icon_on") // that one is the desktop's
                    continue;
                const QSet<QByteArray> before = told(*headset.twin);
                const int now = headset.get(row.name);
                headset.set(row.name,
                    row.kind == plain_row::toggle       ? !now
                        : row.kind == plain_row::choice ? row.options[now == row.options[0].value].value
                                                        : now + (now < row.highest ? 1 : -1));
                QVERIFY2(headset.apply(), row.name);
                QVERIFY2(headset.soon([&] { return !before.contains(told(*headset.twin)); }), row.name);
            }
        QCOMPARE(headset.state->ability<product_light>() != nullptr, has_light);
        if (!has_light)
            return;
        headset.light(page_effect::breathing, {200, 100, 50});
        QVERIFY(headset.apply());
        QVERIFY(headset.has_heard("00 fe030000 c86432 c86432 00")); // as they are
        headset.light(page_effect::orva); // as it is stored by its receiver
        QVERIFY(headset.apply() && headset.apply());
        QVERIFY(headset.has_heard("00 fe01 000000 01"));
        QVERIFY(!headset.has_heard("00 fe02"));
    }

    void the_dial_turns_the_sidetone_which_outlasts_the_monitor()
    {
        const auto kept = [](const char *key) {
            return QSettings(
                global_func_c::get_product_setting_name(product::qir_pro_air_dongle), QSettings::IniFormat)
                .value(key)
                .toByteArray()
                .toHex();
        };
        {
            served_product qir("qir_pro_air_dongle");
            QVERIFY(qir.is_known());
            qir.twin->press("Dial down", true);
            EVENTUALLY(!qir.last_news(MSC_REFRESH_DATA_SETTINGS).isEmpty());
            QVERIFY(qir.monitor.end());
        }
        QCOMPARE(kept("MicMonitorVolume"), QByteArray("00000056")); // 86
        QCOMPARE(kept("MicMonitorMute"), QByteArray("00"));
        served_product on_cable("qir_pro_air");
        QVERIFY(on_cable.is_known());
        on_cable.set("tone_volume", 9);
        QVERIFY(on_cable.apply());
        QVERIFY(on_cable.has_heard("00 a1070603 09"));
        QVERIFY(on_cable.monitor.end());
        QCOMPARE(kept("MicMonitorVolume"), QByteArray("00000056"));
    }

    void an_apply_to_a_silent_headset_ends_and_is_reported()
    {
        served_product qir("qir_max_air_dock");
        QVERIFY(qir.is_known() && qir.apply());
        qir.twin->set_transfer_limit(100);
        qir.twin->set_mood(device_mood::silent);
        qir.set("tone_volume", 2);
        QVERIFY(qir.apply());
        QVERIFY(std::ranges::count(qir.gui.news, MSC_HARDWARE_NOTICE, &gui_client::message::command));
        qir.twin->set_mood(device_mood::well);
        qir.twin->clear_log();
        QVERIFY(qir.apply());
        QVERIFY(qir.has_heard("00 a1070603 02"));
    }

    void a_headset_that_was_off_hears_again_that_its_owner_is_muted()
    {
        served_product ixu("ixu_air");
        const QString id = QString::number(ixu.twin->ids().product);
        audio_notes(id).set_plain_value("mic_monitor_mute", 1);
        ixu.twin->set_control("Awake", 0);
        EVENTUALLY(ixu.gui.connected.contains(ixu.type));
        ixu.gui.send(ixu.type, CSC_GET_ALL_DATA, {});
        QVERIFY(ixu.is_known() && ixu.state->is_away());
        for (const int times : {2, 4}) { // off and on
            ixu.twin->set_control("Awake", 1);
            EVENTUALLY(audio_notes(id).plain_value("mic_monitor_mutes").toInt() == times);
            QCOMPARE(audio_notes(id).plain_value("mic_monitor_mute").toInt(), 1);
            ixu.twin->set_control("Awake", 0);
            EVENTUALLY(ixu.last_news(MSC_WIRELESS_STATUS).toHex() == "0400");
            ixu.gui.news.clear();
        }
    }

    void a_headset_that_comes_back_gets_what_it_missed()
    {
        served_product ixu("ixu_air");
        QVERIFY(ixu.is_known());
        EVENTUALLY(ixu.has_heard("00 dd07060d 01")); // its owner hears himself
        ixu.twin->set_control("Awake", 0);
        EVENTUALLY(ixu.last_news(MSC_WIRELESS_STATUS).toHex() == "0400");
        ixu.set("sidetone", 100);
        QVERIFY(ixu.apply());
        ixu.twin->set_control("Awake", 1);
        EVENTUALLY(ixu.has_heard("00 bb070604 17"));
    }

    void what_it_missed_reaches_it_on_its_cable_data()
    {
        QTest::addColumn<QByteArray>("cable");
        QTest::addColumn<QByteArray>("value");
        QTest::addColumn<QByteArray>("report");
        const auto row = [](const char *receiver, const char *cable, const char *value, const char *report) {
            QTest::newRow(receiver) << QByteArray(cable) << QByteArray(value) << QByteArray(report);
        };
        row("ixu_air", "ixu_air_headset", "shutdown_on", "00 a1040654");
        row("qir_max_air_dock", "qir_max_air", "tone_volume", "00 a1070603 01");
        row("qir_pro_air_dongle", "qir_pro_air", "tone_volume", "00 a1070603 01");
    }

    void what_it_missed_reaches_it_on_its_cable()
    {
        QFETCH(QByteArray, cable);
        QFETCH(QByteArray, value);
        QFETCH(QByteArray, report);
        served_product headset(QTest::currentDataTag());
        QVERIFY(headset.is_known());
        headset.twin->set_control("Awake", 0);
        EVENTUALLY(headset.last_news(MSC_WIRELESS_STATUS).mid(1, 1) == QByteArray(1, 0));
        headset.set(value, 1);
        QVERIFY(headset.apply());
        headset.twin->unplug();
        headset.twin = make_simulated<simulated_device>(cable);
        headset.twin->plug();
        EVENTUALLY(headset.has_heard(report));
        QVERIFY(!std::ranges::count(headset.gui.news, MSC_HARDWARE_NOTICE, &gui_client::message::command));
    }

    void a_change_at_once_is_newer_than_what_still_waits()
    {
        {
            served_product qir("qir_max_air_dock");
            QVERIFY(qir.is_known());
            qir.twin->unplug();
            EVENTUALLY(!qir.gui.connected.contains(qir.type));
            qir.light(page_effect::breathing, {200, 100, 50});
            qir.set("tone_volume", 1);
            QVERIFY(qir.apply());
            qir.twin->set_control("Docked", 1);
            qir.twin->plug();
            EVENTUALLY(qir.gui.connected.contains(qir.type));
            qir.gui.states.clear();
            qir.gui.send(qir.type, CSC_GET_ALL_DATA, {});
            QVERIFY(qir.is_known());
            QCOMPARE(qir.get("tone_volume"), 1);
            qir.set("game_band_2", 5); // a slider that does not wait for an apply
            qir.gui.send(qir.type, 30, qir.state->write_answer());
            EVENTUALLY(audio_notes("QIR MAX AIR").plain_value("1_57_1").toInt() == 5);
            QVERIFY(qir.monitor.end());
        }
        served_product on_cable("qir_max_air");
        EVENTUALLY(on_cable.has_heard("00 fe030000 c86432"));
        EVENTUALLY(on_cable.has_heard("00 a1070603 01"));
        QVERIFY(on_cable.is_known());
        QCOMPARE(on_cable.get("game_band_2"), 5);
    }
};

QTEST_MAIN(headsets_test)
#include "headsets_test.moc"
