#include "products/base/panel_row.h"
#include "products/mice/button_plate.h"
#include "simulated/devices/block_mouse.h"
#include "tests/kit/menu_rows.h"
#include "tests/program/key_desk.h"

#include <QListWidget>

// What the pages of a mouse offer is what this mouse has, and does what it says.
class mouse_pages_test : public QObject
{
    Q_OBJECT

    static QString text_of(const QString &name)
    {
        return find_row(name) ? find_row(name)->property("text").toString() : QString();
    }

    static void choose(const QString &list, int id)
    {
        QTest::mouseClick(find_row(list), Qt::LeftButton);
        auto *rows = QApplication::activePopupWidget()->findChild<QListWidget *>();
        for (int row = 0; row < rows->count(); ++row)
            if (QListWidgetItem *item = rows->item(row); item->data(Qt::UserRole) == id) {
                rows->scrollToItem(item);
                QTest::mouseClick(rows->viewport(), Qt::LeftButton, {}, rows->visualItemRect(item).center());
                break;
            }
        QVERIFY(QTest::qWaitFor([] { return !QApplication::activePopupWidget(); }));
    }

private slots:
    void initTestCase() { prepare_suite(); }

    void boxes_that_would_do_nothing_are_not_there_data()
    {
        QTest::addColumn<bool>("has_dpi_switches");
        QTest::addColumn<QString>("sounds");
        QTest::newRow("vizor") << true << "cb_dpi cb_profile cb_sen cb_vol";
        QTest::newRow("vask_air") << false << "cb_dpi cb_profile cb_vol";
        QTest::newRow("nuvo_se") << false << "cb_dpi";
    }

    void boxes_that_would_do_nothing_are_not_there()
    {
        QFETCH(bool, has_dpi_switches);
        running_suite<simulated_device> suite(QTest::currentDataTag());
        QVERIFY(suite.is_page_open());
        suite.center.get_current_product_kernel()->show_page(page_id::settings);
        const QWidget *level = find_row("wg_slot_1");
        QVERIFY(level);
        QCOMPARE(level->findChild<QWidget *>("cb_dpi")->isVisible(), has_dpi_switches);
        QStringList sounds;
        for (const char *name : {"cb_dpi", "cb_profile", "cb_sen", "cb_vol"})
            for (const QWidget *box : suite.window.findChildren<QWidget *>(name))
                if (box->isVisible() && !box->parentWidget()->objectName().startsWith("wg_slot"))
                    sounds += name;
        QTEST(sounds.join(' '), "sounds");
    }

    void an_effect_of_the_led_time_out_brings_its_minutes()
    {
        running_suite<simulated_device> suite("nuvo_air");
        QVERIFY(suite.is_page_open());
        suite.center.get_current_product_kernel()->show_page(page_id::settings);
        constexpr int stay_on = 255, turn_off = 0;
        choose("btn_sleep", stay_on);
        QVERIFY(!find_row("btn_time"));
        choose("btn_sleep", turn_off);
        QVERIFY(QRegularExpression("^[1-9][0-9]* min$").match(text_of("btn_time")).hasMatch());
    }

    void functions_that_no_button_takes_are_not_listed()
    {
        key_desk<simulated_device> desk("vask_pro_air");
        QVERIFY(desk.open_keys());
        const auto is_listed = [&](quint16 code) { return desk.user.item(function_text(code)); };
        QVERIFY(is_listed(function_code::flip_shift) && is_listed(function_code::flip_shift_others));
        QVERIFY(!is_listed(function_code::flip_shift_all));
    }

    void a_brel_takes_another_plate_and_its_lift_off_distance()
    {
        key_desk<block_mouse> desk("brel_black");
        QVERIFY(desk.open_keys());
        const auto buttons = [&] { return desk.user.picture()->keys().size(); };
        const int before = buttons();
        constexpr int first_plate = 0;
        choose("btn_plate", first_plate);
        QCOMPARE(text_of("btn_plate"), "BATTLEFIELD 4");
        QVERIFY(buttons() < before);
        desk.device->clear_log();
        QVERIFY(desk.apply().play());
        QTRY_COMPARE_WITH_TIMEOUT(desk.device->written(10).size(), 1, 20000);
        QCOMPARE(desk.device->written(10)[0].mid(3, 13), "BATTLEFIELD 4");
        QCOMPARE(desk.device->written(10)[0].mid(27).toHex(), "0f0e23");
        QVERIFY(desk.is_page_open());

        product_kernel_i &kernel = *desk.center.get_current_product_kernel();
        kernel.show_page(page_id::settings);
        constexpr int high = 4;
        choose("lift_off", high);
        QTRY_COMPARE_WITH_TIMEOUT(desk.device->written(15).value(1).toHex(), "0f0603ff0000", 20000);
        QVERIFY(!kernel.has_changes());
        desk.device->clear_log();
        qobject_cast<QAbstractButton *>(find_row("bt_calibrate_lift_off"))->click();
        QTRY_COMPARE_WITH_TIMEOUT(text_of("lift_off"), "Calibrated", 60000);
        QTRY_COMPARE_WITH_TIMEOUT(desk.device->feature(15).toHex(), "0f0603010003", 20000);
        QVERIFY(!kernel.has_changes());
    }
};

QTEST_MAIN(mouse_pages_test)
#include "mouse_pages_test.moc"
