#include "products/base/panel_row.h"
#include "simulated/system.h"
#include "tests/program/running_suite.h"

#include <QApplication>
#include <QPushButton>

// The boxes of wireless products in the real window.
class wireless_pages_test : public QObject
{
    Q_OBJECT

    static QWidget *shown(const char *name)
    {
        for (QWidget *widget : QApplication::allWidgets())
            if (widget->objectName() == name && widget->isVisible())
                return widget;
        return nullptr;
    }

    static QString text_of(const char *name)
    {
        return shown(name) ? shown(name)->property("text").toString() : QString();
    }

    // Until the dialog that the button opens has closed by itself, after what the user does meanwhile.
    static bool closes(const char *button, const char *dialog, const std::function<void()> &meanwhile)
    {
        bool was_open = false;
        QTimer look;
        look.callOnTimeout([&] {
            if (shown(dialog) && !std::exchange(was_open, true))
                meanwhile();
        });
        look.start(10);
        qobject_cast<QPushButton *>(shown(button))->click();
        return QTest::qWaitFor([&] { return was_open && !shown(dialog); }, 60000);
    }

private slots:
    void initTestCase()
    {
        simulated_system::instance();
        prepare_suite();
    }

    void a_mouse_shows_its_battery_goes_away_and_is_paired()
    {
        running_suite<simulated_device> suite("vask_pro_dongle");
        QVERIFY(suite.is_page_open());
        suite.center.get_current_product_kernel()->show_page(page_id::settings);
        suite.device->set_control("Battery", 57);
        QTRY_COMPARE_WITH_TIMEOUT(text_of("battery"), "57 %", 20000);
        QCOMPARE(text_of("time_left"), "about 25 h");
        QTRY_COMPARE_WITH_TIMEOUT(text_of("signal"), "88 %", 20000);
        QVERIFY(!suite.center.get_current_product_kernel()->has_changes());

        suite.device->set_control("Paired", 0);
        QTRY_VERIFY_WITH_TIMEOUT(shown("lb_page_note") && !shown("battery"), 20000);
        QVERIFY(closes("bt_pair", "pair_fm_c", [] {}));
        QTRY_VERIFY(shown("battery"));

        QVERIFY(closes("bt_pair", "pair_fm_c", [&] { suite.device->unplug(); }));
    }

    void a_calibration_of_the_lift_off_distance_ends_by_itself()
    {
        running_suite<simulated_device> suite("zinth");
        QVERIFY(suite.is_page_open());
        suite.center.get_current_product_kernel()->show_page(page_id::settings);
        QVERIFY(text_of("lift_off") != "Calibrated");
        qobject_cast<QPushButton *>(shown("bt_calibrate_lift_off"))->click();
        QTRY_COMPARE_WITH_TIMEOUT(text_of("lift_off"), "Calibrated", 60000);
        QVERIFY(!shown("lb_calibration_hint"));
    }
};

QTEST_MAIN(wireless_pages_test)
#include "wireless_pages_test.moc"
