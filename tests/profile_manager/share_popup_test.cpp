#include "dormant/gui/profile_sharing.h"
#include "foundation/component_registry.h"
#include "foundation/product_types.h"
#include "products/base/stored_profile.h"
#include "utility/profile_manager/profile_row.h"

#include <QCheckBox>
#include <QPushButton>
#include <QtTest>

class share_popup_test : public QObject
{
    Q_OBJECT
private slots:
    void the_complete_profile_is_both_of_its_parts()
    {
        const component_ptr<profile_i> profile(create_profile(product::vambo));
        profile->set_profile_option(1);
        profile_row row(nullptr);
        row.show_profile({.stored = profile.get()}, true);
        offer_sharing(row);
        row.findChild<QPushButton *>("btn_share")->click();
        const auto box = [&row](const char *name) { return row.findChild<QCheckBox *>(name); };
        QVERIFY(box("cb_profile_settings")->isChecked() && !box("cb_complete_profile")->isChecked());

        box("cb_macro_sets")->click();
        QVERIFY(box("cb_complete_profile")->isChecked());
        QCOMPARE(profile->get_profile_option(), 3);
        box("cb_complete_profile")->click();
        QVERIFY(!box("cb_profile_settings")->isChecked() && !box("cb_macro_sets")->isChecked());
        QCOMPARE(profile->get_profile_option(), 0);
    }
};

QTEST_MAIN(share_popup_test)
#include "share_popup_test.moc"
