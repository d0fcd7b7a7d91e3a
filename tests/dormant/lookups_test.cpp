#include "dormant/monitor/key_reporter.h"
#include "dormant/monitor/lookups.h"
#include "dormant/monitor/media_players.h"
#include "dormant/monitor/process_watch.h"
#include "dormant/monitor/settings_probes.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "persistence/settings.h"
#include "simulated/simulated_device.h"
#include "simulated/system.h"

#include <QtTest>

class lookups_test : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase()
    {
        global_func_c::init();
        simulated_system::instance();
    }

    void settings_are_probed_without_their_device()
    {
        const int type = product::halm_gray;
        const QString path = global_func_c::get_product_setting_name(type);
        profile_setting_t profile;
        QVector<favorite_t> favorites;
        QVector<mouse_common_data_ex_t> mouse;
        QVector<kb_common_data_t> keyboard;
        QVERIFY(!probe_current_profile(type, profile));
        QVERIFY(!probe_favorites(type, favorites));
        QCOMPARE(count_named_profiles(type), 0);
        QVERIFY(!QFile::exists(path));

        write_setting(path, "profile_setting", profile_setting_t{.current = 2});
        QVERIFY(probe_current_profile(type, profile) && profile.current == 2);
        write_setting(path, "ProfileSettings", profile_setting_t{.current = 4});
        QVERIFY(probe_current_profile(type, profile) && profile.current == 4);

        write_setting(path, "Favorite", QVector<favorite_t>(7));
        write_setting(path, "MouseCommonDataEx", QVector<mouse_common_data_ex_t>(5));
        QVERIFY(probe_favorites(type, favorites) && favorites.size() == 7);
        QVERIFY(probe_mouse_common_data(type, mouse) && mouse.size() == 5);
        QVERIFY(!probe_keyboard_common_data(type, keyboard));
        write_setting(path, "KBCommonData", QVector<kb_common_data_t>{{9}});
        QVERIFY(probe_keyboard_common_data(type, keyboard) && keyboard.value(0).byte == 9);

        QVector<profile_data_t> profiles(4);
        set_text(profiles[0].name, "Work");
        set_text(profiles[1].name, " \t");
        std::fill(std::begin(profiles[3].name), std::end(profiles[3].name), u'x'); // without an end
        write_setting(path, "ProfileDatas", profiles);
        QCOMPARE(count_named_profiles(type), 2);
    }

    void only_mice_count_as_mice()
    {
        int mice = 0;
        for (int type = -1; type < 100; ++type)
            if (is_mouse_product_type(type)) {
                QCOMPARE(global_func_c::get_device_type(global_func_c::get_pid(type)), 0);
                ++mice;
            }
        QCOMPARE(mice, 26);
    }

    void unknown_languages_are_english()
    {
        QStringList codes;
        for (const int language : {-1, 2, 6, 16, 17})
            codes += language_code(language);
        QCOMPARE(codes.join(' '), QString("en zh en vi en"));
    }

    void values_are_compared_cut_and_not_rounded()
    {
        const QVector<double> values = {1.9, 1.25, -0.5};
        QCOMPARE(index_of_value(values, 1.25009, precision::four_decimals), 1);
        QCOMPARE(index_of_value(values, 1.24999, precision::four_decimals), -1);
        QCOMPARE(index_of_value(values, 1.25, precision::whole), 0);
        QCOMPARE(index_of_value(values, 0.9, precision::whole), 2);
        QCOMPARE(index_of_value({}, 0, precision::whole), -1);
    }

    void a_point_is_kept_in_the_circle()
    {
        QPoint inside(50, 50), outside(150, 50);
        QVERIFY(!clamp_to_circle(inside, {0, 0, 100, 100}));
        QVERIFY(clamp_to_circle(outside, {0, 0, 100, 100}));
        QCOMPARE(outside, QPoint(100, 50));
    }

    void the_log_tells_of_started_programs()
    {
        const QTemporaryDir folder;
        process_log().init_log(folder.path() + '/', "watch");
        for (const char *output : {"nothing new", "about to start a process"}) {
            QProcess watch;
            watch.start("echo", {output});
            QVERIFY(watch.waitForFinished());
            read_detect_start_process_output(watch);
        }
        QByteArray log;
        QVERIFY(load_file(QDirIterator(folder.filePath("log/watch"), QDir::Files).next(), log));
        QVERIFY(log.contains("read_detect_start_process_output nothing new"));
        QCOMPARE(log.count("detect a process start"), 1);
    }

    void the_chosen_media_player_starts()
    {
        const QTemporaryDir folder;
        const QString player = folder.filePath("player"),
                      menu = QStandardPaths::writableLocation(QStandardPaths::ApplicationsLocation);
        QVERIFY(QDir().mkpath(menu) && save_file(player, "#!/bin/sh\ntouch \"$0.started\"\n")
            && QFile::setPermissions(player, QFile::ReadOwner | QFile::ExeOwner)
            && save_file(menu + "/player.desktop",
                "[Desktop Entry]\nName=VLC media player\nExec=" + player.toUtf8() + " %U\n"));
        start_media_player(MP_WINAMP); // is not installed
        start_media_player(MP_VLC);
        QTRY_VERIFY(QFile::exists(player + ".started"));
    }

    void keys_are_told_but_not_a_bouncing_one()
    {
        constexpr quint8 f8 = 0x41, f9 = 0x42, f10 = 0x43;
        key_reporter reporter;
        QMap<int, int> pressed, released; // by key
        connect(&reporter, &key_reporter::heard, this, [&](const device_service_event_t &event) {
            ++(event.pressed ? pressed : released)[event.value];
        });
        const auto strike = [](quint8 key) { return send_key(key, true) && send_key(key, false); };
        QTRY_VERIFY(strike(f8) && released[f8]); // from now on it hears
        for (int times = 0; times < 20; ++times)
            strike(f9);
        QTRY_COMPARE(released[f9], 20);
        QVERIFY(pressed[f9] < 20);
        QTest::qWait(50);
        strike(f10);
        QTRY_COMPARE(released[f10], 1);
        QCOMPARE(pressed[f10], 1);
    }

    void product_ids_are_listed_by_interface_or_once()
    {
        const auto plug = [](const char *name) {
            const simulated_model &model = *find_simulated_model(name);
            auto device = model.make(model);
            device->plug();
            return device;
        };
        const auto mouse = plug("vizor"), chip = plug("ixu_usb_chip");
        const quint16 id = mouse->ids().product;
        QTRY_VERIFY(enumerate_maker_pids().count(id) > 1);
        QTRY_COMPARE(enumerate_distinct_pids(maker_vendor_id), QVector{id});
    }
};

QTEST_MAIN(lookups_test)
#include "lookups_test.moc"
