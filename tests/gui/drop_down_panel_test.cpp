#include "gui/shell/drop_down_panel.h"

#include <QPushButton>
#include <QtTest>

class drop_down_panel_test : public QObject
{
    Q_OBJECT
private slots:
    void it_hangs_below_its_button()
    {
        QWidget window(nullptr, Qt::FramelessWindowHint | Qt::BypassWindowManagerHint);
        window.setGeometry(280, 150, 400, 300);
        QPushButton button(&window);
        button.setGeometry(20, 50, 120, 30);
        window.show();
        QVERIFY(QTest::qWaitForWindowExposed(&window));

        drop_down_panel panel;
        panel.resize(50, 80);
        panel.show_below(true); // nowhere yet
        QVERIFY(!panel.isVisible());
        panel.set_anchor(&button);
        panel.show_below(true);
        QTRY_COMPARE(panel.geometry(), QRect(300, 230, 120, 80));
        const QImage shown = panel.grab().toImage();
        QCOMPARE(shown.pixelColor(0, 40).alpha(), 0);
        QCOMPARE(shown.pixelColor(60, 40).alpha(), 255);
        panel.show_below(false);
        QVERIFY(!panel.isVisible());
    }
};

QTEST_MAIN(drop_down_panel_test)
#include "drop_down_panel_test.moc"
