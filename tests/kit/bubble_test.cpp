#include "../utility/control_center.h"
#include "kit/hover_bubbles.h"
#include "kit/info_bubble.h"
#include "kit/info_panel.h"

#include <QtTest>

class bubble_test : public QObject
{
    Q_OBJECT
private slots:
    void tool_tips_go_where_there_is_room()
    {
        const QRect screen(0, 0, 1600, 1000);
        const QSize tip(100, 20);
        const struct {
            QRect anchor;
            int placement;
            QPoint corner;
        } cases[] = {
            {{500, 500, 80, 30}, tool_tip_fm_i::above, {500, 476}},
            {{500, 24, 80, 30}, tool_tip_fm_i::above, {500, 58}},
            {{500, 500, 80, 30}, tool_tip_fm_i::below, {500, 534}},
            {{500, 960, 80, 30}, tool_tip_fm_i::below, {500, 936}},
            {{500, 500, 80, 30}, tool_tip_fm_i::left, {396, 505}},
            {{50, 500, 80, 30}, tool_tip_fm_i::left, {134, 505}},
            {{500, 500, 80, 30}, tool_tip_fm_i::right, {584, 505}},
            {{1480, 500, 80, 30}, tool_tip_fm_i::right, {1376, 505}},
            {{1550, 500, 80, 30}, tool_tip_fm_i::above, {1499, 476}},
            {{500, 500, 80, 30}, 0, {500, 500}},
        };
        for (const auto &[anchor, placement, corner] : cases)
            QCOMPARE(place_tool_tip(tip, anchor, placement, 4, screen), corner);
    }

    void a_bubble_shows_when_the_pointer_rests()
    {
        control_center center;
        QWidget anchor;
        anchor.setGeometry(300, 300, 100, 40);
        anchor.show();
        quick_info_fm_c bubble;
        bubble.set_anchor(&anchor);

        QEvent enter(QEvent::Enter), leave(QEvent::Leave);
        QApplication::sendEvent(&anchor, &enter);
        QTest::qWait(300);
        QApplication::sendEvent(&anchor, &leave);
        QTest::qWait(800);
        QVERIFY(!bubble.isVisible());

        QApplication::sendEvent(&anchor, &enter);
        QTRY_VERIFY(bubble.isVisible());
        QVERIFY(!center.wheel_enabled);
        QCOMPARE(bubble.geometry().bottom() + 1, anchor.mapToGlobal({0, 0}).y());
        QVERIFY(qAbs(bubble.geometry().center().x() - anchor.geometry().center().x()) <= 1);
        anchor.hide(); // no leave event comes then
        QVERIFY(!bubble.isVisible());
        QVERIFY(center.wheel_enabled);
    }

    void an_info_bubble_holds_its_text_and_stays_on_the_screen()
    {
        control_center center;
        ctrl_info_fm_c bubble;
        bubble.show_info("Title", "One line", 800, 300);
        const int height = bubble.height();
        QVERIFY(bubble.is_info_shown());
        bubble.show_info("Title", "One line\nand\nmore", 800, 300);
        QVERIFY(bubble.height() > height);
        bubble.show_info("Title", QString("many words ").repeated(100), 20, 300);
        QVERIFY(bubble.width() <= 500);
        QVERIFY(bubble.x() >= 0);
        const int end = QGuiApplication::primaryScreen()->availableGeometry().bottom();
        bubble.show_info("Title", "One line\nand\nmore", 800, end - 30);
        QVERIFY(bubble.geometry().bottom() < end - 30); // above the icon
        bubble.set_max_width(200);
        bubble.show_info("Title", QString("many words ").repeated(10), 800, 300);
        QVERIFY(bubble.width() <= 200);
        bubble.close_info();
        QVERIFY(!bubble.is_info_shown() && center.wheel_enabled);
    }

    void an_info_opens_for_a_pointer_that_moves_and_not_for_a_page_that_scrolls()
    {
        control_center center;
        info_fm_c info;
        info.show();
        QVERIFY(QTest::qWaitForWindowExposed(&info));
        QEvent enter(QEvent::Enter);
        QMouseEvent scrolled(QEvent::MouseMove, {8, 8}, {8, 8}, {8, 8}, Qt::NoButton, Qt::NoButton,
            Qt::NoModifier, Qt::MouseEventSynthesizedByApplication);
        QApplication::sendEvent(&info, &enter);
        QApplication::sendEvent(&info, &scrolled);
        QVERIFY(center.wheel_enabled);
        QTest::mouseMove(&info, {8, 8});
        QTRY_VERIFY(!center.wheel_enabled);
    }

    void a_released_bubble_lets_the_wheel_go()
    {
        control_center center;
        auto *bubble = new ctrl_info_fm_c;
        bubble->show_info("Title", "Text", 800, 300);
        QVERIFY(!center.wheel_enabled);
        bubble->release();
        QVERIFY(center.wheel_enabled);
    }
};

QTEST_MAIN(bubble_test)
#include "bubble_test.moc"
