#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "monitor/services/automatic_dpi.h"
#include "monitor/services/desktop_volume.h"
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

    void a_wheel_turns_on_from_where_it_stands_or_the_mixer_has_put_it()
    {
        volume_ear ear;
        const listener_list listeners;
        desktop_volume volume(ear, listeners);
        QTRY_COMPARE(ear.heard, QStringList("0 there"));
        QProcess::execute("pactl", {"set-sink-volume", "speakers", "50%"});
        QTRY_COMPARE(volume.volume(VT_SYSTEM), 50);
        for (const int percent : {60, 70, 80}) {
            volume.set_volume(VT_SYSTEM, percent);
            QCOMPARE(volume.volume(VT_SYSTEM), percent);
        }
        QTRY_VERIFY(ear.heard.last().startsWith("0 80"));
        QProcess::execute("pactl", {"set-sink-volume", "speakers", "1%"});
        QTRY_COMPARE(ear.heard.last(), QString("0 1 after 80"));
        QCOMPARE(volume.volume(VT_SYSTEM), 1);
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
};

QTEST_MAIN(small_services_test)
#include "small_services_test.moc"
