#include "kit/style.h"
#include "simulated/desk/desk_window.h"

#include <QApplication>
#include <QScreen>

int main(int argc, char **argv)
{
    QApplication application(argc, argv);
    load_style();
    desk_window window;
    window.show();
    constexpr int title_bar = 30;
    const QRect screen = window.screen()->availableGeometry(); // beside the suite's own window
    window.move(screen.right() - window.width(), screen.top() + title_bar);
    return application.exec();
}
