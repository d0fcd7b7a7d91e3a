#include "audio_driver/waves_driver.h"
#include "foundation/product_registry.h"
#include "monitor/services/audio_driver_notices.h"
#include "monitor/services/driver_reboot.h"
#include "monitor/services/mic_monitor_listener.h"
#include "platform/processes.h"
#include "platform/sound_tap.h"
#include "simulated/audio/audio_notes.h"
#include "simulated/system.h"
#include "switched_off.h"

#include <QtTest>

#define EVENTUALLY(condition) QTRY_VERIFY_WITH_TIMEOUT(condition, 20000)

namespace
{
struct heard final : listener_i, waves_driver_listener_i, mic_monitor_change_client_i {
    void *query_interface(const guid &id) override
    {
        return find_interface<waves_driver_listener_i>(this, id);
    }
    void release() override { }
    void on_mgr_released(listener_mgr_i *) override { }
    void on_driver_status_updated() override { }
    void on_entry_lists_reported(QString target, QVector<waves_entry_list_t> entries) override
    {
        news += target + " entry " + entries.last().bytes;
    }
    void on_parameters_reported(QString target, QVector<audio_parameter> told) override
    {
        news += QString("%1 holds %2").arg(target).arg(double(told.last().value));
    }
    void on_set_parameter_finished(QString target, QVector<audio_parameter> told) override
    {
        news += QString("%1 took %2").arg(target).arg(told.size());
    }
    void on_mic_monitor_vol_change(int percent) override { news += QString::number(percent); }
    void on_mic_monitor_vol_mute(bool is_muted) override { news += is_muted ? "muted" : "on"; }

    QStringList news;
};

QByteArray pactl(const QStringList &arguments)
{
    return run_program("pactl", arguments, 20000).output;
}

template <class Widget> Widget *find_shown(const char *name)
{
    for (QWidget *window : QApplication::topLevelWidgets())
        if (auto *widget = window->findChild<Widget *>(name); widget && widget->isVisible())
            return widget;
    return nullptr;
}
} // namespace

class audio_services_test : public QObject
{
    Q_OBJECT

    std::unique_ptr<waves_driver_c> driver;

private slots:
    void initTestCase()
    {
        global_func_c::init();
        simulated_system::instance();
        driver = std::make_unique<waves_driver_c>(waves_link::monitor);
        QVERIFY(!driver->set_parameters("A", {{}}));
        QVERIFY(driver->start_driver_app());
        EVENTUALLY(driver->is_connected());
    }

    void cleanupTestCase() { driver.reset(); }

    void each_headset_gets_its_own_parameters_again_after_a_restart()
    {
        heard listener;
        driver->attach_listener(&listener);
        const auto detach = qScopeGuard([&] { driver->detach_listener(&listener); });
        driver->set_parameter_delayed("A", {.id = 4, .value = 1}, 50);
        driver->set_parameter_delayed("B", {.id = 4, .value = 2}, 50);
        driver->set_parameter_delayed("A", {.id = 4, .value = 3}, 50);
        EVENTUALLY(listener.news == QStringList({"A took 1", "B took 1"}));
        QCOMPARE(audio_notes("A").plain_value("1_4_0").toInt(), 3);
        QCOMPARE(audio_notes("B").plain_value("1_4_0").toInt(), 2);

        audio_notes("A").set_plain_value("1_4_0", {});
        end_process(audio_notes("driver").plain_value("process").toLongLong(), true);
        EVENTUALLY(!driver->is_connected());
        QVERIFY(driver->start_driver_app());
        EVENTUALLY(audio_notes("A").plain_value("1_4_0").toInt() == 3);
    }

    void the_window_sends_long_lists_and_hears_the_answers()
    {
        heard listener;
        waves_driver_c window(waves_link::window);
        window.attach_listener(&listener);
        EVENTUALLY(window.is_connected());
        QVector<audio_parameter> many;
        for (quint32 id = 0; id < 130; ++id)
            many += {.id = id, .value = id / 2.0};
        QVERIFY(window.set_parameters("C", many));
        EVENTUALLY(listener.news.size() == 2);
        QVERIFY(window.set_parameters("C", {{.kind = audio_parameter::number_report, .id = 129}}));
        QVERIFY(window.send_entry_lists("C", {{"one"}, {"two"}}));
        EVENTUALLY(listener.news.size() == 4);
        QCOMPARE(listener.news, QStringList({"C took 100", "C took 30", "C holds 64.5", "C entry two"}));
        QCOMPARE(window.audio_target(), QString("C"));
    }

    void a_refused_installation_can_be_tried_again()
    {
        switched_off endpoints;
        const audio_control audio;
        audio_driver_notices notices(*driver, endpoints, audio);
        audio_notes("driver").set_plain_value("report", 6);
        notices.show_update();
        auto *button = find_shown<QPushButton>("btn_install");
        QVERIFY(button);
        button->click();
        QCOMPARE(button->text(), QString("UNINSTALLING"));
        EVENTUALLY(button->isEnabled());
        QCOMPARE(audio_notes("driver").plain_value("request").toInt(), 4);
        QVERIFY(is_driver_reboot_done());

        audio_notes("driver").set_plain_value("report", 7);
        button->click();
        EVENTUALLY(button->text() == "Reboot PC");
        QVERIFY(find_shown<QLabel>("lb_comment")->text().contains("driver uninstall process"));
        QVERIFY(!is_driver_reboot_done());
    }

    void the_notice_of_disabled_devices_ends_when_both_are_on()
    {
        switched_off endpoints;
        audio_control audio;
        audio_driver_notices notices(*driver, endpoints, audio);
        notices.check_sound_devices("QIR");
        QVERIFY(!find_shown<QLabel>("lb_comment"));
        endpoints.speaker = endpoints.microphone = true;
        notices.check_sound_devices("QIR");
        QVERIFY(
            find_shown<QLabel>("lb_comment")->text().contains("QIR's speaker and microphone are disabled"));
        for (bool *end : {&endpoints.speaker, &endpoints.microphone}) {
            QVERIFY(find_shown<QPushButton>("btn_open") && !find_shown<QPushButton>("btn_finish"));
            *end = false;
            emit audio.device_changed("any", true);
        }
        find_shown<QPushButton>("btn_finish")->click();
        QVERIFY(!find_shown<QLabel>("lb_comment"));
    }

    void the_microphone_is_heard_in_its_headset()
    {
        EVENTUALLY(!pactl({"info"}).isEmpty());
        const audio_control audio;
        mic_monitor_listener_c monitor(audio);
        heard client;
        monitor.add_device("QIR");
        monitor.set_monitor_volume("QIR", 50); // before the sound devices are there
        monitor.set_monitor_muted("QIR", false);
        monitor.set_change_client("QIR", &client);
        EVENTUALLY(audio.has_device(audio_end::speaker));
        pactl({"load-module", "module-null-sink", "sink_name=ears", "norewinds=1",
            "sink_properties=device.description=My_Qir"});
        pactl({"load-module", "module-sine-source", "source_name=tone"}); // at half of the full level
        const QByteArray microphone = pactl({"load-module", "module-remap-source", "master=tone",
            "source_properties=device.description=My_Qir"});
        const sound_tap ears(2000, "ears");
        const auto is_heard_at = [&ears](int percent) {
            const auto samples = ears.latest();
            return qAbs(std::ranges::max(samples, {}, &sound_tap::sample::left).left / 163.84 - percent) < 3;
        };
        EVENTUALLY(is_heard_at(50));
        monitor.set_monitor_volume("QIR", 20);
        EVENTUALLY(is_heard_at(20));

        const QString stream =
            pactl({"list", "short", "sink-inputs"}).split('\t').first(); // the user, in the mixer
        pactl({"set-sink-input-volume", stream, "100%"});
        EVENTUALLY(monitor.monitor_volume("QIR") == 100);
        pactl({"set-sink-input-mute", stream, "1"});
        EVENTUALLY(client.news == QStringList({"20", "100", "muted"}));
        pactl({"unload-module", microphone.trimmed()});
        EVENTUALLY(pactl({"list", "short", "sink-inputs"}).isEmpty());
    }
};

QTEST_MAIN(audio_services_test)
#include "audio_services_test.moc"
