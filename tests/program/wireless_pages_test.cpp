#include "foundation/product_pairs.h"
#include "gui/shell/product_list.h"
#include "persistence/product_notes.h"
#include "products/base/panel_row.h"
#include "simulated/system.h"
#include "tests/program/running_suite.h"

#include <QApplication>
#include <QCheckBox>
#include <QPushButton>
#include <QSpinBox>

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

    void the_pairing_form_stays_while_its_receiver_starts_anew()
    {
        running_suite<simulated_device> suite("kaldor2_mini_air_dongle");
        suite.device->set_control("In range", false);
        QVERIFY(suite.is_page_open());
        QTRY_VERIFY_WITH_TIMEOUT(shown("lb_page_note") && shown("bt_pair"), 60000);
        QVERIFY(closes("bt_pair", "pair_fm_c", [&] {
            QTRY_VERIFY(!suite.center.get_current_product_kernel());
            QTRY_VERIFY_WITH_TIMEOUT(
                suite.center.get_current_product_kernel() && shown("lb_page_note"), 60000);
            QVERIFY(shown("pair_fm_c"));
            suite.device->set_control("In range", true);
        }));
    }

    void a_receiver_that_restarts_is_asked_to_pair_once_for_each_dialog()
    {
        running_suite<simulated_device> suite("kaldor2_mini_air");
        const auto receiver = suite.plug("kaldor2_mini_air_dongle");
        const auto count = [](const simulated_device &device, const char *request) {
            const QVector<QByteArray> heard = device.written(7);
            return std::ranges::count_if(
                heard, [=](const QByteArray &one) { return one.startsWith(request); });
        };
        const char *pair = "\x07\x04\x53\x02\x01", *reset = "\x07\x08\x50";
        QVERIFY(suite.is_page_open());
        suite.center.get_current_product_kernel()->show_page(page_id::settings);
        for (int dialogs = 1; dialogs <= 2; ++dialogs) {
            const auto has_receiver = [](bool is_there) {
                return QTest::qWaitFor(
                    [=] { return qobject_cast<QCheckBox *>(shown("cb_step_1"))->isChecked() == is_there; },
                    60000);
            };
            QVERIFY(closes("bt_pair", "pair_fm_c", [&] {
                QTRY_VERIFY(count(*receiver, pair) >= dialogs);
                receiver->wait_until_settled();
                receiver->unplug();
                QVERIFY(has_receiver(false));
                receiver->plug();
                QVERIFY(has_receiver(true));
                shown("pair_fm_c")->window()->close();
            }));
        }
        // Its turn comes after all that the dialogs have sent.
        suite.center.send_to_monitor(quint16(product::kaldor2_mini_air), CSC_DRIVERRESET, {});
        QTRY_VERIFY(count(*suite.device, reset));
        QCOMPARE(count(*receiver, pair), 2);
    }

    void a_headset_in_its_dock_charges()
    {
        running_suite<simulated_device> suite("qir_max_air_dock");
        QVERIFY(suite.is_page_open());
        suite.center.get_current_product_kernel()->show_page(page_id::settings);
        suite.device->set_control("Battery", 50);
        QTRY_COMPARE_WITH_TIMEOUT(text_of("battery"), "50 %", 20000);
        suite.device->set_control("Docked", 1); // from there it tells its level no longer
        QTRY_COMPARE_WITH_TIMEOUT(text_of("battery"), "charging", 20000);
    }

    void without_the_radio_library_nothing_is_paired()
    {
        const QTemporaryDir nothing;
        qputenv("SIMULATED_FIRMWARE", nothing.path().toUtf8());
        const auto restore = qScopeGuard([] { qunsetenv("SIMULATED_FIRMWARE"); });
        running_suite<simulated_device> suite("zinth_receiver");
        QTRY_VERIFY_WITH_TIMEOUT(text_of("lb_page_note").contains("libnordic_x86.so"), 20000);
        QVERIFY(!shown("bt_pair"));
    }

    void a_mouse_on_its_cable_that_cannot_be_read_blames_no_receiver()
    {
        running_suite<simulated_device> suite("zinth");
        QVERIFY(suite.is_page_open());
        suite.device->refuse_from("\x5BGetProfileCount", -1);
        suite.device->plug();
        QTRY_VERIFY_WITH_TIMEOUT(text_of("lb_page_note").contains("cannot be opened"), 20000);
    }

    void a_new_receiver_says_that_its_mouse_is_away_data()
    {
        QTest::addColumn<QByteArray>("mouse");
        QTest::newRow("melo_200_dongle") << QByteArray("melo_200");
        QTest::newRow("vask_pro_dongle") << QByteArray("vask_pro_air");
        QTest::newRow("nuvo_air_receiver") << QByteArray("nuvo_air");
        QTest::newRow("zinth_receiver") << QByteArray("zinth");
    }
    void a_new_receiver_says_that_its_mouse_is_away()
    {
        QFETCH(QByteArray, mouse);
        const auto sleeper = make_simulated<simulated_device>(mouse);
        sleeper->set_control("Awake", 0);
        QFile::remove(global_func_c::get_product_setting_name(get_partner(sleeper->model().type)));
        running_suite<simulated_device> suite(QTest::currentDataTag());
        QTRY_VERIFY_WITH_TIMEOUT(shown("lb_page_note"), 20000);
        QCOMPARE(suite.center.current_product(), suite.device->model().type);
        sleeper->set_control("Awake", 1);
        QTRY_VERIFY_WITH_TIMEOUT(!shown("lb_page_note") && suite.is_page_open(), 20000);
    }

    void a_mouse_updated_elsewhere_may_link_late_data() { a_new_receiver_says_that_its_mouse_is_away_data(); }
    void a_mouse_updated_elsewhere_may_link_late()
    {
        QFETCH(QByteArray, mouse);
        const auto cable = running_suite<simulated_device>::plug(mouse);
        product_notes receiver(get_partner(cable->model().type)); // that has last seen the old firmware
        receiver.set(notes::mouse_version, 100);
        receiver.set(notes::mouse_check, 0);
        running_suite<simulated_device> suite(QTest::currentDataTag());
        QTRY_VERIFY_WITH_TIMEOUT(suite.center.devices().ready.contains(cable->model().type), 20000);
        cable->set_control("Awake", 0);
        cable->unplug();
        QTRY_VERIFY_WITH_TIMEOUT(shown("lb_page_note"), 20000);
        cable->set_control("Awake", 1);
        QTRY_VERIFY_WITH_TIMEOUT(!shown("lb_page_note") && suite.is_page_open(), 20000);
    }

    void the_window_follows_a_mouse_between_receiver_and_cable()
    {
        running_suite<simulated_device> suite("melo_200_dongle");
        QVERIFY(suite.is_page_open());
        const auto other = suite.plug("vizor");
        QTRY_VERIFY_WITH_TIMEOUT(suite.center.get_product_kernel(product::vask_nuvo_vizor), 20000);
        QList<int> opened;
        connect(&suite.center, &control_center::current_product_changed, &suite.window,
            [&] { opened += suite.center.current_product(); });

        const int place = suite.window.products().shown().indexOf(product::melo_200_dongle);
        const auto cable = suite.plug("melo_200");
        QTRY_COMPARE_WITH_TIMEOUT(opened, QList<int>{product::melo_200}, 20000);
        QCOMPARE(suite.window.products().shown().indexOf(product::melo_200), place);
        cable->unplug();
        QTRY_COMPARE_WITH_TIMEOUT(opened.size(), 2, 20000);
        QVERIFY(suite.is_page_open());
        suite.device->unplug();
        QTRY_COMPARE_WITH_TIMEOUT(opened.size(), 3, 20000);
        QCOMPARE(opened, (QList<int>{product::melo_200, product::melo_200_dongle, product::vask_nuvo_vizor}));
    }

    void what_was_not_applied_goes_from_the_receiver_to_the_cable_and_back_data()
    {
        QTest::addColumn<QByteArray>("cable");
        QTest::newRow("melo_200_dongle") << QByteArray("melo_200");
        QTest::newRow("vask_pro_dongle") << QByteArray("vask_pro_air");
        QTest::newRow("nuvo_air_receiver") << QByteArray("nuvo_air");
        QTest::newRow("xp_air_receiver") << QByteArray("xp_air");
        QTest::newRow("kaldor2_mini_air_dongle") << QByteArray("kaldor2_mini_air");
        QTest::newRow("zinth_receiver") << QByteArray("zinth");
    }
    void what_was_not_applied_goes_from_the_receiver_to_the_cable_and_back()
    {
        QFETCH(QByteArray, cable);
        running_suite<simulated_device> suite(QTest::currentDataTag());
        QVERIFY(suite.is_page_open());
        const int receiver = suite.device->model().type;
        const auto changes_are_there = [&](int type) {
            return QTest::qWaitFor(
                [&] {
                    product_kernel_i *product = suite.center.get_current_product_kernel();
                    return product && product->get_product_type() == type && product->is_finished()
                        && product->profile_name(0) == "Not applied" && product->has_changes();
                },
                60000);
        };
        suite.center.get_current_product_kernel()->rename_profile(0, "Not applied");
        const auto find_dpi = [&]() -> QSpinBox * { // of the third stage, where the page has some
            auto *stage = suite.window.findChild<QWidget *>("wg_slot_3");
            return stage ? stage->findChild<QSpinBox *>("sb_value_x") : nullptr;
        };
        QVERIFY(QTest::qWaitForWindowActive(&suite.window));
        const bool has_dpi = find_dpi();
        if (has_dpi) {
            find_dpi()->setFocus();
            find_dpi()->selectAll();
            QTest::keyClicks(find_dpi(), "2500"); // and no more
        }
        const auto wired = suite.plug(cable);
        QVERIFY(changes_are_there(get_partner(receiver)));
        if (has_dpi)
            QTRY_COMPARE(find_dpi() ? find_dpi()->value() : 0, 2500);
        wired->unplug();
        QVERIFY(changes_are_there(receiver));
    }

    void a_keyboard_is_paired_with_a_phone_by_one_click()
    {
        running_suite<simulated_device> suite("marqen");
        QVERIFY(suite.is_page_open());
        suite.center.get_current_product_kernel()->show_page(page_id::settings);
        QCOMPARE(text_of("bluetooth_link"), "not connected");
        qobject_cast<QPushButton *>(shown("bluetooth_pair"))->click();
        QTRY_COMPARE_WITH_TIMEOUT(text_of("bluetooth_link"), "connected", 20000);
        QVERIFY(!suite.center.get_current_product_kernel()->has_changes());
        qobject_cast<QAbstractButton *>(shown("bluetooth"))->click(); // which the first click has switched on
        QTRY_COMPARE_WITH_TIMEOUT(text_of("bluetooth_link"), "not connected", 20000);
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
