#include "contracts/profile_records.h"
#include "ratio.h"
#include "tests/program/profile_user.h"

#include <QSpinBox>

class profiles_speed_test : public QObject
{
    Q_OBJECT

    static constexpr int status_wait = 150; // ms after each setting

    // From the click until it is painted.
    static double open_manager()
    {
        double best = 1e9;
        for (int round = 0; round < 20; ++round) {
            QElapsedTimer clock;
            clock.start();
            in_manager([&](QDialog &dialog) {
                dialog.grab();
                best = std::min(best, clock.nsecsElapsed() / 1e6);
            });
        }
        return best;
    }

private slots:
    void profiles_keep_nobody_waiting()
    {
        prepare_suite();
        const auto mouse = running_suite<block_mouse>::plug("vizor");
        running_monitor monitor(1);
        control_center center;
        main_window window(center);
        window.show();
        monitor.wait_until_it_holds_its_lock();
        center.start();
        const auto is_idle = [&] {
            product_kernel_i *product = center.get_current_product_kernel();
            return product && product->is_finished() && !center.is_main_form_dark();
        };
        QVERIFY(QTest::qWaitFor(is_idle, 20000));
        product_kernel_i &product = *center.get_current_product_kernel();

        for (quint8 slot = 0; slot < profile_count; ++slot) {
            product.activate_profile(slot);
            window.findChild<QWidget *>("wg_slot_2")
                ->findChild<QSpinBox *>("sb_value_x")
                ->setValue(1000 * (slot + 1));
        }
        int round = 0;
        compare_with_limit("from a click on a profile slot to the painted page",
            fastest(20,
                [&] {
                    QTest::mouseClick(
                        center.get_profile_slot_widget(quint8(round++ % 5)), Qt::LeftButton, {}, {100, 12});
                    QCoreApplication::sendPostedEvents(&window, QEvent::UpdateRequest);
                }),
            16, 1);
        center.apply_all();
        QVERIFY(QTest::qWaitFor(is_idle, 20000));

        // Five records of settings change their places, and the profile in use its number.
        QSignalSpy applied(&center, &control_center::applied);
        mouse->clear_log();
        const double reordered = fastest(1, [&] {
            product.move_profile(0, 4);
            center.apply_all();
            applied.wait(20000);
        });
        QCOMPARE(mouse->written(6).size(), 5);
        compare_with_limit("an apply after reordering the profiles", reordered, 6 * status_wait, 1.05);

        // Rows out of sight cost nothing.
        const auto store = [&](int count) {
            in_manager([&](QDialog &) {
                for (int stored = 0; stored < count; ++stored)
                    drag_row(find_rows(true).at(stored % 5), false, 0);
            });
            return QTest::qWaitFor(is_idle, 20000);
        };
        QVERIFY(store(15));
        const double full_window = open_manager();
        QVERIFY(store(35));
        compare_with_limit("the manager with 50 stored profiles, against a window that is just full",
            open_manager(), full_window, 1.5);
    }
};

QTEST_MAIN(profiles_speed_test)
#include "profiles_speed_test.moc"
