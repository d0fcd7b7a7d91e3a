#include "foundation/product_registry.h"
#include "kit/style.h"
#include "platform/input.h"
#include "shell_desk.h"

#include <QProcess>
#include <QScreen>
#include <QtTest>

// The window where the second screen has another scale than the first.
class two_screens_test : public QObject
{
    Q_OBJECT

    static constexpr int only_on_second = 900; // the window's left edge: its middle is beyond the first

private slots:
    void initTestCase()
    {
        global_func_c::init();
        load_style();
    }
    void init() { forget_settings(); }

    void it_keeps_its_size_so_far_as_there_is_room()
    {
        shell_desk desk;
        desk.window.resize(1200, 900);
        QTRY_COMPARE(desk.window.size(), QSize(1200, 768));

        QCursor::setPos(0, 0);
        send_button(mouse_button::left, true); // while the user drags it, Plasma ignores what it asks for
        QProcess::execute("xdotool", {"windowmove", QString::number(desk.window.winId()), "1400", "0"});
        const QSize same_pixels(800, 512);
        QTRY_COMPARE(desk.window.size(), same_pixels);
        QTest::qWait(500);
        QCOMPARE(desk.window.size(), same_pixels);
        send_button(mouse_button::left, false);
        QTRY_COMPARE(desk.window.size(), QSize(1200, 720));
    }

    void it_returns_to_its_size_on_the_second()
    {
        const QRect place(only_on_second, 0, 1100, 720);
        for (const bool is_maximized : {false, true}) {
            {
                shell_desk desk;
                desk.window.move(place.topLeft());
                QTRY_COMPARE(desk.window.screen(), QGuiApplication::screens()[1]);
                desk.window.setGeometry(place);
                QTRY_COMPARE(desk.window.geometry(), place);
                if (is_maximized)
                    desk.window.toggle_maximized();
            }
            shell_desk desk;
            QCOMPARE(desk.window.isMaximized(), is_maximized);
            QTRY_COMPARE(desk.window.screen(), QGuiApplication::screens()[1]);
            QTest::qWait(100); // it could still follow the screen
            QCOMPARE(desk.window.normalGeometry(), place);
        }
    }
};

int main(int count, char **arguments)
{
    QProcess display;
    const QStringList screens = {"-screen", "0", "1366x768x24", "-screen", "1", "3072x1080x24"};
    const QStringList own_names = {"-extension", "RANDR"}; // without it; else both have one, and one scale
    const QStringList one_desktop = {"+xinerama"}; // on which both begin in the same corner
    display.start(
        "Xvfb", QStringList{"-displayfd", "1", "-nolisten", "tcp"} + screens + own_names + one_desktop);
    display.waitForReadyRead();
    qputenv("DISPLAY", ':' + display.readLine().trimmed());
    qputenv("QT_SCREEN_SCALE_FACTORS", "1;1.5");
    const int result = [&] {
        QApplication application(count, arguments);
        two_screens_test test;
        return QTest::qExec(&test, count, arguments);
    }();
    display.terminate();
    display.waitForFinished();
    return result;
}

#include "two_screens_test.moc"
