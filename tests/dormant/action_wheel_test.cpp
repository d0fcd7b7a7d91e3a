#include "dormant/monitor/action_wheel.h"

#include <QtTest>

class action_wheel_test : public QObject
{
    Q_OBJECT

private slots:
    void the_wheel_holds_the_pointer_and_marks_its_direction()
    {
        action_wheel_c wheel(nullptr);
        QVERIFY(!wheel.on_cursor_moved(0, 0));
        wheel.post_show();
        QTRY_VERIFY(wheel.isVisible());
        const QPoint middle = wheel.pos() + QPoint(175, 175);
        const struct {
            QPoint pointer, kept;
            int dpi;
        } cases[] = {{{50, 0}, {50, 0}, 0}, {{80, -10}, {80, -10}, 200}, {{0, 150}, {0, 95}, 600},
            {{0, -150}, {0, -95}, 1400}, {{60, -60}, {60, -60}, 1600}};
        for (const auto &[pointer, kept, dpi] : cases) {
            QCursor::setPos(middle + pointer);
            QCOMPARE(
                wheel.on_cursor_moved(middle.x() + pointer.x(), middle.y() + pointer.y()), pointer != kept);
            QCOMPARE(QCursor::pos() - middle, kept);
            QCOMPARE(wheel.marked_dpi(), dpi);
        }
        wheel.post_hide();
        QTRY_VERIFY(!wheel.isVisible());
    }
};

QTEST_MAIN(action_wheel_test)
#include "action_wheel_test.moc"
