#include "control_page.h"
#include "utility/function_controls/dpi_calibration.h"

#include <QAbstractButton>
#include <QSpinBox>
#include <QtTest>

static void click(QWidget *parent, const char *button)
{
    auto *found = parent->findChild<QAbstractButton *>(button);
    QTest::mouseClick(found, Qt::LeftButton, {}, {8, found->height() / 2});
}

class dpi_test : public QObject
{
    Q_OBJECT

    static QSpinBox *get_value(const control_page &page, int level, const char *axis)
    {
        return page.find(QString("wg_slot_%1").arg(level + 1))->findChild<QSpinBox *>(axis);
    }

private slots:
    void values_fit_the_sensor()
    {
        dpi_range range;
        for (const auto &[typed, taken] :
            {std::pair{1234, 1250}, {1225, 1200}, {1226, 1250}, {20000, 12000}, {0, 100}})
            QCOMPARE(range.fit(typed), taken);
        range.critical_from = 10000;
        range.critical_step = 100;
        for (const auto &[typed, taken] : {std::pair{9950, 9950}, {10050, 10100}, {10049, 10000}})
            QCOMPARE(range.fit(typed), taken);
    }

    // Beyond the critical value the sensor knows larger steps only. Keys get there, and back.
    void keys_pass_the_critical_value()
    {
        control_page page(component::dpi_switcher_control_ex);
        auto *levels = page.as<dpi_switcher_ex_ctrl_funcs_i>();
        page.as<dpi_switcher_ex_ctrl_funcs_attribute_i>()->set_critical_dpi(10000, 100);
        levels->set_slot_x(1, 10000);
        page.open();
        QWidget *slider = page.find("wg_slot_2")->findChild<QWidget *>("wg_slider_x");
        for (QWidget *editor : {static_cast<QWidget *>(get_value(page, 1, "sb_value_x")), slider}) {
            QVector<int> values;
            for (const Qt::Key key : {Qt::Key_Up, Qt::Key_Up, Qt::Key_Down, Qt::Key_Down, Qt::Key_Down}) {
                QTest::keyClick(editor, key);
                values.append(levels->get_slot_x(1));
            }
            QCOMPARE(values, QVector<int>({10100, 10200, 10100, 10000, 9950}));
            levels->set_slot_x(1, 10000);
        }
    }

    void both_directions_share_a_value_until_they_are_apart()
    {
        control_page page(component::dpi_switcher_control_ex);
        auto *levels = page.as<dpi_switcher_ex_ctrl_funcs_i>();
        page.open();
        levels->set_slot_x(1, 800);
        QCOMPARE(levels->get_slot_y(1), 800);
        page.log.take();

        QSpinBox *x = get_value(page, 1, "sb_value_x");
        x->selectAll();
        QTest::keyClicks(x, "1234");
        QCOMPARE(page.log.take().last(), "level y 1 1250");
        QCOMPARE(x->text(), "1234"); // he may go on
        QTest::keyClick(x, Qt::Key_Return);
        QCOMPARE(x->text(), "1250");
        page.log.take();

        click(&page, "cb_x_y_sens");
        QCOMPARE(page.log.take(), QStringList("apart 1"));
        levels->set_slot_y(1, 400);
        QCOMPARE(levels->get_slot_x(1), 1250);
        QVERIFY(get_value(page, 1, "sb_value_y")->isVisible());
        QVERIFY(page.log.take().isEmpty());

        click(&page, "cb_x_y_sens");
        QCOMPARE(levels->get_slot_y(1), 1250);
        QCOMPARE(page.log.take().last(), "apart 0");
    }

    // Pages rely on it: they learn the levels of a new panel without asking.
    void a_panel_tells_which_levels_it_shows_enabled()
    {
        control_page page(component::dpi_switcher_control_ex);
        auto *levels = page.as<dpi_switcher_ex_ctrl_funcs_i>();
        levels->set_slot_enabled(3, false);
        QVERIFY(page.log.take().isEmpty());
        page.open();
        QCOMPARE(page.log.take(),
            QStringList({"level enabled 0 1", "level enabled 1 1", "level enabled 2 1", "level enabled 3 0",
                "level enabled 4 1"}));
        levels->set_slot_enabled(3, true);
        levels->set_slot_enabled(3, true);
        QCOMPARE(page.log.take(), QStringList("level enabled 3 1"));
    }

    void the_level_in_use_cannot_be_left_out()
    {
        control_page page(component::dpi_switcher_control_ex);
        page.open();
        page.log.take();
        QWidget *second = page.find("wg_slot_2");
        QTest::mouseClick(second, Qt::LeftButton, {}, {2, 2});
        QCOMPARE(page.log.take(), QStringList("level 1"));
        click(second, "cb_dpi");
        QVERIFY(page.log.take().isEmpty());

        QWidget *third = page.find("wg_slot_3");
        click(third, "cb_dpi");
        QCOMPARE(page.log.take(), QStringList("level enabled 2 0"));
        QTest::mouseClick(third, Qt::LeftButton, {}, {2, 2});
        QVERIFY(page.log.take().isEmpty());
        QTest::keyClick(page.find("wg_slot_4")->findChild<QWidget *>("wg_slider_x"), Qt::Key_Space);
        QCOMPARE(page.log.take(), QStringList("level 3"));
    }

    void a_calibration_proposes_what_the_hand_meant()
    {
        const dpi_range range;
        const QPoint start(100, 100), target(400, 100);
        const auto propose = [&](const QPoint &click) {
            return propose_dpi({{target, click, {start, click}}}, 1600, range);
        };
        QCOMPARE(propose(target), 1600);
        QCOMPARE(propose({350, 100}), 1900); // 1920
        QCOMPARE(propose({101, 100}), 12000);
        QCOMPARE(propose(start), 100); // the pointer never moved

        const QPoint miss(3, 4);
        const QVector<aimed_click> clicks = {{target, target + miss, {}}, {start, start + miss, {}}};
        QCOMPARE(get_accuracy(clicks), 5);
        QCOMPARE(get_precision(clicks), 0);
    }

    void who_misses_a_target_begins_again()
    {
        dpi_calibration_window window({}, 1600);
        const auto has_countdown = [&] { return window.findChild<QWidget *>("wg_countdown") != nullptr; };
        const auto hit = [&] { QTest::mouseClick(&window, Qt::LeftButton, {}, {200, 200}); };
        window.show();
        QVERIFY(has_countdown());
        hit(); // does not count yet
        window.on_animation_finished();
        for (int target = 0; target < 4; ++target)
            hit();
        QTRY_VERIFY(has_countdown()); // a second later
        hit();
        window.on_animation_finished();
        QVERIFY(!window.findChild<QWidget *>("btn_accept")->isVisible());
        hit();
        QVERIFY(window.findChild<QWidget *>("btn_accept")->isVisible());
    }

    void an_accepted_calibration_sets_its_level()
    {
        control_page page(component::dpi_switcher_control_ex);
        page.as<dpi_switcher_ex_ctrl_funcs_i>()->set_calibration_slot(2, 1600, 1600);
        page.open();
        page.log.take();
        const int before = page.as<dpi_switcher_ex_ctrl_funcs_i>()->get_slot_x(2);
        int proposed = 0;

        // The popup and the window run within the click that opens them.
        QTimer::singleShot(0, [&] {
            QTimer::singleShot(0, [&] {
                QWidget *window = QApplication::activeModalWidget();
                dynamic_cast<animation_tool_client_i *>(window)->on_animation_finished();
                for (int target = 0; target < 5; ++target) {
                    QTest::mouseMove(window, {100 + 10 * target, 100});
                    QTest::mouseClick(window, Qt::LeftButton, {}, {200, 100 + 50 * target});
                }
                proposed = window->findChild<QLabel *>("lb_proposed_dpi_setting_result")->text().toInt();
                click(window, "btn_accept");
            });
            click(QApplication::activeModalWidget(), "btn_start");
        });
        click(&page, "btn_calibrate_dpi");

        QVERIFY(proposed > 0 && proposed % 50 == 0);
        QCOMPARE(page.as<dpi_switcher_ex_ctrl_funcs_i>()->get_slot_x(2), proposed);
        if (proposed != before) // the targets are random
            QCOMPARE(page.log.take(),
                QStringList({QString("level x 2 %1").arg(proposed), QString("level y 2 %1").arg(proposed)}));
    }

    void a_calibration_ends_when_the_mouse_leaves()
    {
        control_page page(component::dpi_switcher_control_ex);
        page.open();
        QTimer::singleShot(0, [&] {
            QTimer::singleShot(0, [&] { page.control()->destroy_panel(); });
            click(QApplication::activeModalWidget(), "btn_start");
        });
        click(&page, "btn_calibrate_dpi"); // returns by itself
        QVERIFY(!QApplication::activeModalWidget());
    }
};

QTEST_MAIN(dpi_test)
#include "dpi_test.moc"
