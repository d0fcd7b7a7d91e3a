#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "monitor/services/long_warning.h"
#include "monitor/services/value_indicator.h"
#include "persistence/settings.h"
#include "platform/clock.h"

#include <QCheckBox>
#include <QLabel>
#include <QtTest>

class notices_test : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase()
    {
        global_func_c::init();
        set_clock_speed(10);
    }

    void the_indicator_shows_the_level_and_goes()
    {
        value_indicator_fm_c indicator;
        const struct {
            int value, maximum, knob_top;
        } cases[] = {{0, 100, 88}, {50, 100, 54}, {100, 100, 20}, {300, 100, 20}, {0, 0, 88}};
        for (const auto &[value, maximum, knob_top] : cases) {
            indicator.show_value(value, maximum, 0, {});
            const QImage picture = indicator.grab().toImage();
            QCOMPARE(picture.pixelColor(32, knob_top), QColor(Qt::white));
            QCOMPARE(picture.pixelColor(32, knob_top + 10), QColor(Qt::white));
            QCOMPARE(picture.pixelColor(32, 98) == QColor(0, 118, 215), value > 0);
        }
        QVERIFY(indicator.isVisible());
        QTRY_VERIFY_WITH_TIMEOUT(!indicator.isVisible(), 60000);
    }

    void the_warning_keeps_its_box()
    {
        long_warning_notice notice;
        const auto is_dismissed = [] {
            bool is_set = false;
            read_setting(global_func_c::get_product_setting_name(product::vask_xp_air),
                "ShowResetMacroWarning_1", is_set);
            return is_set;
        };
        for (const bool is_ticked : {true, false}) {
            QPointer<QWidget> frame;
            QTimer user;
            user.callOnTimeout([&] {
                if (!(frame = QApplication::activeModalWidget()))
                    return;
                user.stop();
                QVERIFY(frame->findChild<QLabel *>("lb_link_2")->text().contains("href=\"https://b\""));
                frame->findChild<QCheckBox *>("cb_dismiss")->setChecked(is_ticked);
                frame->findChild<QAbstractButton *>("btn_ok")->click();
            });
            user.start(10);
            notice.show({"IMPORTANT", "first", "https://a", "second", "https://b", "never again"});
            QTRY_VERIFY_WITH_TIMEOUT(!user.isActive() && !frame, 60000);
            QTRY_COMPARE_WITH_TIMEOUT(is_dismissed(), is_ticked, 60000);
        }
    }
};

QTEST_MAIN(notices_test)
#include "notices_test.moc"
