#include "simulated/devices/table_keyboard.h"
#include "tests/program/profile_user.h"

#include <QBuffer>

namespace
{
struct keyboard_suite : running_suite<table_keyboard> {
    using running_suite::running_suite;

    product_kernel_i &product() { return *center.get_current_product_kernel(); }

    QByteArray stream(int profile)
    {
        QBuffer bytes;
        bytes.open(QIODevice::WriteOnly);
        product().export_profile(&bytes, quint8(profile));
        return bytes.data();
    }

    // As the keyboard holds it, without the profile's number and the sum.
    QByteArray light(int profile) const { return device->table(13, profile).mid(4).chopped(2); }

    bool is_applied()
    {
        return QTest::qWaitFor([this] { return !product().has_changes() && !center.is_applying(); }, 20000);
    }

    // With the keyboard's own keys.
    bool dim_second_profile()
    {
        if (!is_page_open())
            return false;
        device->press("Profile 2", true);
        if (!QTest::qWaitFor([this] { return center.get_current_profile() == 1; }, 20000))
            return false;
        click("bt_apply"); // answered only when the keyboard has all of that profile
        if (!is_applied())
            return false;
        const QByteArray before = stream(1);
        device->press("Light -", true);
        return QTest::qWaitFor([&] { return stream(1) != before; }, 20000);
    }
};
} // namespace

class keyboard_profiles_test : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase()
    {
        prepare_suite();
        QCoreApplication::setAttribute(Qt::AA_DontUseNativeDialogs);
    }

    void a_profile_is_moved_stored_and_outlives_a_reset()
    {
        keyboard_suite suite("vambo");
        QVERIFY(suite.dim_second_profile());
        const QByteArray bright = suite.light(0), dim = suite.light(1);
        QVERIFY(dim != bright);
        type_name(find_shown<QLineEdit>("ed_name_2"), "Night");
        const QString file = QDir::home().filePath("night.vkp");
        use_slot_menu(2, "bt_export_profile");
        choose_file(file);
        use_slot_menu(2, "bt_set_as_desktop_profile");

        in_manager([&](QDialog &) {
            drag_row(find_rows(true).at(1), true, 4);
            drag_row(find_rows(true).at(3), false, 0);
        });
        QVERIFY(suite.is_applied());
        QCOMPARE(suite.light(1), bright);
        QCOMPARE(suite.light(3), dim);
        QCOMPARE(suite.device->profile(), 3);
        QCOMPARE(suite.product().desktop_profile(), 3);

        confirm([] { use_slot_menu(1, "bt_delete_profile"); });
        QTRY_COMPARE(slot_name(3), "Night");
        QVERIFY(suite.is_applied());
        QCOMPARE(suite.light(2), dim);
        QCOMPARE(suite.device->profile(), 2);

        suite.product().send_command(CSC_DRIVERRESET, {});
        QVERIFY(suite.is_page_open());
        QCOMPARE(suite.light(2), bright);
        use_slot_menu(1, "bt_import_profile");
        choose_file(file);
        click("bt_apply");
        QVERIFY(suite.is_applied());
        QCOMPARE(suite.light(0), dim);
        in_manager([](QDialog &) { QCOMPARE(get_row_names(false), "Night"); });
    }

    void a_keyboard_that_holds_one_profile_gets_the_chosen_one()
    {
        keyboard_suite suite("kaldor");
        QVERIFY(suite.dim_second_profile());
        const QByteArray dim = suite.light(0);
        type_name(find_shown<QLineEdit>("ed_name_5"), "Fifth"); // without a look at it
        in_manager([](QDialog &) { drag_row(find_rows(true).at(1), true, 4); });
        QVERIFY(suite.is_applied());
        QCOMPARE(suite.light(0), dim);
        for (const quint8 profile : {1, 3}) {
            suite.product().activate_profile(profile);
            click("bt_apply");
            QVERIFY(suite.is_applied());
            QCOMPARE(suite.light(0) == dim, profile == 3);
        }
        QCOMPARE(slot_name(5), "Fifth");
    }

    // Last: after the window has closed, no dialog runs any more.
    void cancel_closes_and_sends_nothing()
    {
        keyboard_suite suite("vambo");
        QVERIFY(suite.dim_second_profile());
        suite.product().activate_profile(0);
        click("bt_cancel");
        QVERIFY(!suite.window.isVisible());
        QVERIFY(!suite.center.is_applying());
        QCOMPARE(suite.device->profile(), 1);
    }
};

QTEST_MAIN(keyboard_profiles_test)
#include "keyboard_profiles_test.moc"
