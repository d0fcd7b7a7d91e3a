#include "contracts/ipc.h"
#include "foundation/ui_text.h"
#include "products/headsets/headset_texts.h"
#include "simulated/audio/audio_notes.h"
#include "simulated/system.h"
#include "tests/program/running_suite.h"

#include <QLabel>
#include <QListWidget>
#include <QPushButton>

class headset_pages_test : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase()
    {
        simulated_system::instance();
        prepare_suite();
    }

    void every_page_opens_data()
    {
        QTest::addColumn<int>("pages");
        QTest::newRow("orva_pad") << 3;
        QTest::newRow("wicka") << 3;
        QTest::newRow("ixu_air") << 5;
        QTest::newRow("qir_max_air_dock") << 5;
    }

    void every_page_opens()
    {
        QFETCH(int, pages);
        running_suite<simulated_device> suite(QTest::currentDataTag());
        QVERIFY(suite.is_page_open());
        product_kernel_i &product = *suite.center.get_current_product_kernel();
        QCOMPARE(product.get_page_count(), pages);
        for (int page = 0; page < pages; ++page) {
            product.show_page(product.get_page(page)->get_id());
            QVERIFY(!suite.window.findChild<QWidget *>("missing_software"));
        }
        QVERIFY(!product.has_changes()); // looking changes nothing
    }

    void a_look_at_a_preset_leaves_the_users_own_curve_alone()
    {
        constexpr int sound_page = 6;
        running_suite<simulated_device> suite("ixu_air");
        QVERIFY(suite.is_page_open());
        suite.center.get_current_product_kernel()->show_page(sound_page);
        const auto band = [&] { return suite.window.findChild<QWidget *>("band_3"); };
        const auto gain = [&] { return band()->findChild<QLabel *>("lb_gain")->text(); };
        const auto choose = [&](int preset) {
            QTest::mouseClick(suite.window.findChild<QWidget *>("eq_preset"), Qt::LeftButton);
            QTRY_VERIFY(QApplication::activePopupWidget());
            auto *list = QApplication::activePopupWidget()->findChild<QListWidget *>();
            const QListWidgetItem *item = list->findItems(get_ui_text(preset), Qt::MatchExactly).value(0);
            list->scrollToItem(item);
            QTest::mouseClick(list->viewport(), Qt::LeftButton, {}, list->visualItemRect(item).center());
            QTRY_COMPARE(suite.window.findChild<QAbstractButton *>("eq_preset")->text(), get_ui_text(preset));
        };
        const QString before = gain();
        QTest::keyClick(band()->findChild<QWidget *>("wg_slider"), Qt::Key_Up);
        const QString own = gain();
        QVERIFY(own != before);
        for (const int preset : {headset_text::fps, headset_text::racing}) {
            choose(preset);
            QVERIFY(gain() != own);
        }
        choose(headset_text::own);
        QCOMPARE(gain(), own);

        choose(headset_text::fps);
        suite.device->unplug();
        QTRY_VERIFY(!suite.center.devices().connected.contains(suite.device->model().type));
        suite.device->plug();
        QVERIFY(suite.is_page_open());
        suite.center.get_current_product_kernel()->show_page(sound_page);
        choose(headset_text::own);
        QCOMPARE(gain(), own);

        choose(headset_text::fps);
        suite.center.get_current_product_kernel()->send_command(CSC_DRIVERRESET, {});
        QVERIFY(suite.is_page_open());
        QTRY_COMPARE(gain(), before);
        choose(headset_text::own);
        QCOMPARE(gain(), before);
    }

    void a_band_of_a_qir_is_heard_while_other_changes_wait()
    {
        constexpr int settings_page = 4, sound_page = 6;
        running_suite<simulated_device> suite("qir_pro_air_dongle");
        QVERIFY(suite.is_page_open());
        product_kernel_i &product = *suite.center.get_current_product_kernel();
        const auto raise = [&](int page, const char *row) {
            product.show_page(page);
            QTest::keyClick(
                suite.window.findChild<QWidget *>(row)->findChild<QWidget *>("wg_slider"), Qt::Key_Up);
        };
        const auto gain = [] { return audio_notes("QIR PRO AIR").plain_value("1_57_1").toInt(); };
        raise(sound_page, "game_band_2");
        QTRY_COMPARE_WITH_TIMEOUT(gain(), 3, 20000);
        QVERIFY(!product.has_changes());

        raise(settings_page, "tone_volume");
        QVERIFY(product.has_changes());
        raise(sound_page, "game_band_2");
        QTRY_COMPARE_WITH_TIMEOUT(gain(), 4, 20000);
        QVERIFY(product.has_changes());
        for (const exchanged_report &one : suite.device->log())
            QVERIFY(!one.report.startsWith(QByteArray::fromHex("00 a1070603 06")));

        suite.window.findChild<QPushButton *>("bt_cancel")->click();
        QTRY_COMPARE(gain(), 2);
        QTRY_VERIFY(!suite.window.isVisible());
    }

    void the_speaker_test_goes_round()
    {
        constexpr int sound_page = 6, subwoofer = 8;
        running_suite<simulated_device> suite("tobu_orva");
        QVERIFY(suite.is_page_open());
        suite.center.get_current_product_kernel()->show_page(sound_page);
        suite.window.findChild<QPushButton *>("bt_speaker_test")->click();
        const QString headset = QString::number(suite.device->ids().product);
        QTRY_COMPARE_WITH_TIMEOUT(audio_notes(headset).plain_value("speaker").toInt(), subwoofer, 60000);
        suite.device->unplug();
        QTRY_COMPARE_WITH_TIMEOUT(suite.monitor.device_threads(), 0, 20000);
        QVERIFY(suite.monitor.end());
    }
};

QTEST_MAIN(headset_pages_test)
#include "headset_pages_test.moc"
