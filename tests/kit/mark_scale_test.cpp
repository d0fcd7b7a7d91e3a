#include "kit/mark_scale.h"

#include <QtTest>

class mark_scale_test : public QObject
{
    Q_OBJECT
private slots:
    void without_marks_the_scale_is_straight()
    {
        mark_scale scale;
        scale.set_range(-5, 5, 1);
        QCOMPARE(scale.place(-5), 0.0);
        QCOMPARE(scale.place(0), 0.5);
        QCOMPARE(scale.place(5), 1.0);
        QCOMPARE(scale.value(0.5), 0);
        QCOMPARE(scale.value(-0.2), -5);
        QCOMPARE(scale.value(1.2), 5);
    }

    void marks_bend_the_scale_in_both_directions()
    {
        mark_scale scale;
        scale.set_range(0, 100, 1);
        scale.set_mark(0, 0);
        scale.set_mark(50, 0.8);
        scale.set_mark(100, 1);
        QCOMPARE(scale.place(25), 0.4);
        QCOMPARE(scale.place(75), 0.9);
        for (int value = 0; value <= 100; ++value)
            QCOMPARE(scale.value(scale.place(value)), value);

        scale.clear_marks();
        QCOMPARE(scale.place(25), 0.25);
    }

    void a_scale_starts_at_its_minimum_even_when_no_mark_does()
    {
        mark_scale scale;
        scale.set_range(50, 16000, 50);
        scale.set_mark(2000, 0.5);
        for (int value = 50; value <= 16000; value += 50)
            QCOMPARE(scale.value(scale.place(value)), value);
    }

    void values_snap_to_the_step()
    {
        mark_scale scale;
        scale.set_range(0, 100, 10);
        QCOMPARE(scale.snap(37), 40);
        QCOMPARE(scale.snap(35), 30);
        QCOMPARE(scale.snap(34), 30);
        QCOMPARE(scale.snap(-37), -40);
    }

    void strange_ranges_do_no_harm()
    {
        mark_scale scale;
        scale.set_range(7, 7, 0);
        QCOMPARE(scale.place(7), 0.0);
        QCOMPARE(scale.value(0.5), 7);
        QCOMPARE(scale.snap(7), 7);
        scale.set_range(10, 0, 1);
        QCOMPARE(scale.minimum(), 0);
        QCOMPARE(scale.clamp(12), 10);
    }
};

QTEST_APPLESS_MAIN(mark_scale_test)
#include "mark_scale_test.moc"
