#include "contracts/microphone.h"
#include "contracts/popups.h"
#include "control_page.h"
#include "simulated/simulated_device.h"

#include <QAbstractButton>
#include <QProcess>
#include <QSpinBox>
#include <QtTest>

// Runs while a modal call of the test shows its dialog.
static void within(std::function<void(QWidget *dialog)> steps)
{
    QTimer::singleShot(0, [steps] {
        QWidget *dialog = QApplication::activeModalWidget();
        steps(dialog);
        dialog->findChild<QAbstractButton *>("btn_ok")->click();
    });
}

class dialogs_test : public QObject, public wireless_pair_client_i, public mic_recorder_client_i
{
    Q_OBJECT

    void *query_interface(const guid &) override { return nullptr; }
    void release() override { }
    void on_dongle_connected() override { ++m_connections; }
    void on_recorder_state_changed(mic_recorder_i *) override { ++m_changes; }

    int m_connections = 0;
    int m_changes = 0;
    control_page m_page{component::sensitivity_control}; // brings the registry

private slots:
    void a_typed_dpi_value_is_rounded()
    {
        const auto popup = create_component<custom_dpi_fm_i>(component::custom_dpi);
        popup->setup(12000, 100, 50, 800, 10000, 100);
        for (const auto &[typed, taken] : {std::pair{"1250", 1200}, {"1251", 1300}, {"9999", 10000}}) {
            within([typed = typed](QWidget *dialog) {
                QTest::keyClicks(dialog->focusWidget(), typed);
                QTest::keyClick(dialog->focusWidget(), Qt::Key_Return);
                QVERIFY(dialog->isVisible());
            });
            QCOMPARE(popup->exec(), 1);
            QCOMPARE(popup->value(), taken);
        }
    }

    void pairing_sees_the_receiver_come_and_go()
    {
        simulated_device receiver({.name = "receiver",
            .interfaces = {{{0xFF00, 1, {{report_kind::input, 0, 9}}}}},
            .ids = {0xF0A1, 0x3001}});
        const auto pairing = create_component<wireless_pair_fm_i>(component::wireless_pairing);
        within([&](QWidget *dialog) {
            auto *step = dialog->findChild<QAbstractButton *>("cb_step_1");
            QVERIFY(!step->isChecked());
            receiver.plug();
            QTRY_VERIFY(step->isChecked());
            QCOMPARE(m_connections, 1);
            receiver.unplug();
            QTRY_VERIFY(!step->isChecked());
            receiver.plug();
            QTRY_COMPARE(m_connections, 2);
        });
        QCOMPARE(pairing->exec("Pair", "Plug it in", "Press it", 0xF0A1, 0x3001, this), 1);

        within(
            [](QWidget *dialog) { QVERIFY(dialog->findChild<QAbstractButton *>("cb_step_1")->isChecked()); });
        pairing->exec("Pair", {}, {}, 0xF0A1, 0x3001, this);
        QCOMPARE(m_connections, 3); // it was there already
        within([](QWidget *dialog) {
            QVERIFY(!dialog->findChild<QAbstractButton *>("cb_step_1")->isChecked());
        });
        pairing->exec("Pair", {}, {}, 0xF0A1, 0x3002, nullptr);
    }

    void a_microphone_is_recorded_and_played()
    {
        const auto sound_server = [](const QString &arguments) {
            return QProcess::execute("pactl", arguments.split(' ')) == 0;
        };
        QVERIFY(sound_server("load-module module-null-sink sink_name=Test_Headset"));
        QVERIFY(sound_server(
            "load-module module-remap-source master=Test_Headset.monitor source_name=Test_Headset_mic"));

        const auto recorder = create_component<mic_recorder_i>(component::microphone_recorder);
        recorder->set_client(this);
        QVERIFY(!recorder->record(300, 0, 0, false));
        QVERIFY(!recorder->select_devices("no such headset"));
        QVERIFY(recorder->select_devices("test headset"));
        QVERIFY(!recorder->record(0, 0, 0, false));
        QVERIFY(recorder->record(300, 0, 0, false));
        QTRY_VERIFY(m_changes > 1); // it waits for sound, and ends when it is full
        m_changes = 0;
        QVERIFY(recorder->play_recording());
        QTRY_VERIFY(m_changes > 0); // the end
    }
};

QTEST_MAIN(dialogs_test)
#include "dialogs_test.moc"
