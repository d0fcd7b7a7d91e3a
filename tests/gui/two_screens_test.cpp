#include "foundation/product_registry.h"
#include "kit/style.h"
#include "shell_desk.h"

#include <QProcess>
#include <QScreen>
#include <QtTest>

// The window where the second screen has another scale than the first.
class two_screens_test : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase()
    {
        global_func_c::init();
        load_style();
    }

    void the_window_is_whole_on_each()
    {
        shell_desk desk;
        const QList<QScreen *> screens = QGuiApplication::screens();
        QCOMPARE(screens.size(), 2);
        for (QScreen *screen : {screens[1], screens[0]}) {
            desk.window.windowHandle()->setScreen(screen);
            desk.window.show();
            const QSize usual = QSize(1024, 768).boundedTo(screen->availableSize());
            QTRY_COMPARE(desk.window.size(), usual);
            QCOMPARE(desk.window.minimumSize(), usual);
        }
    }
};

int main(int count, char **arguments)
{
    QProcess display;
    const QStringList screens = {"-screen", "0", "1366x768x24", "-screen", "1", "1920x1080x24"};
    const QStringList own_names = {"-extension", "RANDR"}; // without it; else both have one, and one scale
    display.start("Xvfb", QStringList{"-displayfd", "1", "-nolisten", "tcp"} + screens + own_names);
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
