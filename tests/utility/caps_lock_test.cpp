#include "../kit/menu_rows.h"
#include "control_page.h"

#include "foundation/product_registry.h"
#include "kit/style.h"

#include <QPushButton>
#include <QtTest>

namespace
{
constexpr quint16 mouse = 0x2C20;

void rest_on(const QString &text)
{
    QTRY_VERIFY(find_row(text));
    QCursor::setPos(find_row(text)->mapToGlobal(find_row(text)->rect().center()));
}
} // namespace

class caps_lock_test : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase()
    {
        global_func_c::init();
        load_style();
        QCOMPARE(global_func_c::get_device_type(mouse), 0);
    }

    void the_menu_follows_the_partner_devices()
    {
        // The name fills its field and has no end.
        partner_list partners({{0xF0A1, mouse, {}, {400, 800, 1600, 3200, 6400}}});
        memcpy(partners.devices[0].name, u"Twenty letters long!", 40);

        control_page page(component::caps_lock_control);
        page.center.partners = &partners;
        page.open();
        auto *button = page.find<QPushButton>("btn_drop_down");
        const QString caps_lock = button->text();
        QVERIFY(!caps_lock.isEmpty());
        QVERIFY(QTest::qWaitForWindowActive(&page));

        QTest::keyClick(button, Qt::Key_Space);
        rest_on(get_ui_text(650));
        rest_on("Vexlor Parl: Twenty letters long!");
        const QString dpi = get_ui_text(155) + " 1600 DPI";
        QTRY_VERIFY(find_row(dpi));
        partners.tell_of_change(mouse);
        QTRY_VERIFY(!find_row(dpi)); // out of date, closed

        QTest::keyClick(button, Qt::Key_Space);
        rest_on(get_ui_text(650));
        rest_on("Vexlor Parl: Twenty letters long!");
        QTRY_VERIFY(find_row(dpi));
        QTest::mouseClick(find_row(dpi), Qt::LeftButton);
        QTRY_COMPARE(page.log.heard(), QStringList("caps lock"));
        auto *function = page.as<caps_lock_ctrl_funcs_i>();
        QCOMPARE(function->get_key_function(), 249);
        QCOMPARE(function->get_target_pid(), mouse);
        QCOMPARE(button->text(), dpi);

        function->set_key_function(57, 0);
        QCOMPARE(button->text(), caps_lock);
        QCOMPARE(page.log.heard().size(), 1);
    }

    void a_profile_remembers_a_partner_that_is_away()
    {
#pragma pack(push, 1)
        struct {
            char head = 1;
            parl_device_info_t device{0xF0A1, mouse, u"Away", {400, 800, 1600, 3200, 6400}};
        } record;
#pragma pack(pop)
        control_page page(component::caps_lock_control);
        page.product.key_record = &record;
        page.as<caps_lock_ctrl_funcs_i>()->set_key_function(247, mouse);
        page.open();
        QCOMPARE(page.find<QPushButton>("btn_drop_down")->text(), get_ui_text(155) + " 400 DPI");
    }
};

QTEST_MAIN(caps_lock_test)
#include "caps_lock_test.moc"
