#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "monitor/services/automatic_dpi.h"
#include "monitor/services/desktop_volume.h"
#include "monitor/services/lookups.h"
#include "monitor/services/process_watch.h"
#include "monitor/services/settings_probes.h"
#include "persistence/settings.h"
#include "platform/clock.h"

#include <QtTest>

// Writes down what it hears.
struct volume_ear final : vol_change_client_i {
    void *query_interface(const guid &) override { return nullptr; }
    void release() override { }
    void on_vol_device_changed(vol_type_e type) override { heard += QString("%1 there").arg(type); }
    void on_vol_change(vol_type_e type, int volume, int previous) override
    {
        heard += QString("%1 %2 after %3").arg(type).arg(volume).arg(previous);
    }
    void on_vol_mute(vol_type_e type, bool mute) override
    {
        heard += QString("%1 %2").arg(type).arg(mute ? "muted" : "on");
    }

    QStringList heard;
};

class small_services_test : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase() { global_func_c::init(); }

    void clicks_tell_whether_the_pointer_is_too_slow()
    {
        const auto end = qScopeGuard([] { set_clock_speed(1); });
        set_clock_speed(10);
        std::optional<bool> add_dpi;
        automatic_dpi_tool_c tool([&](bool add) { add_dpi = add; });
        const auto click_pair = [&](int correction) { // from 0,0 to 50,0 and on
            QTest::qWait(60); // pairs are apart by more than half a second
            tool.on_pointer_move(0, 0);
            tool.on_button_down(50, 0);
            tool.on_button_down(50 + correction, 0);
        };
        for (const int correction : {-10, -10, -10, -10, 5})
            click_pair(correction);
        tool.calibrate();
        QVERIFY(!add_dpi); // too few
        for (const int correction : {-10, -10, -10, -10, 5, 15})
            click_pair(correction);
        tool.calibrate();
        QCOMPARE(add_dpi, std::optional(true));
        for (const int correction : {-5, -15, 10, 10, 10, 10})
            click_pair(correction);
        tool.calibrate();
        QCOMPARE(add_dpi, std::optional(false));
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

    void the_volume_is_told_as_it_is_heard()
    {
        volume_ear ear;
        const listener_list listeners;
        desktop_volume volume(ear, listeners);
        QTRY_COMPARE(ear.heard, QStringList("0 there"));
        const auto set = [&](const char *what, const char *value) {
            ear.heard.clear();
            QProcess::execute("pactl", {what, "speakers", value});
        };
        set("set-sink-volume", "0%");
        QTRY_VERIFY(!ear.heard.isEmpty());
        set("set-sink-mute", "1");
        QTRY_COMPARE(ear.heard, QStringList("0 muted"));

        // At level 0 nobody can hear that it is on again.
        set("set-sink-mute", "0");
        QTRY_VERIFY(!volume.is_muted(VT_SYSTEM));
        QCOMPARE(ear.heard, QStringList());
        set("set-sink-volume", "38%");
        QTRY_COMPARE(ear.heard, QStringList({"0 on", "0 38 after 0"}));
        set("set-sink-volume", "100%");
        QTRY_COMPARE(ear.heard, QStringList("0 100 after 38"));
    }

    void features_follow_their_switch()
    {
        const QString path = global_func_c::get_setting_path() + "VexlorParl.ini";
        QVERIFY(global_func_c::is_feature_used("VexlorParl.ini"));
        QVERIFY(!global_func_c::is_parl_used()); // nothing is installed unasked
        for (const int is_used : {1, 0}) {
            QSettings(path, QSettings::IniFormat).setValue("Setting/USED", is_used);
            QCOMPARE(global_func_c::is_feature_used("VexlorParl.ini"), bool(is_used));
            QCOMPARE(global_func_c::is_parl_used(), bool(is_used));
        }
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
};

QTEST_MAIN(small_services_test)
#include "small_services_test.moc"
