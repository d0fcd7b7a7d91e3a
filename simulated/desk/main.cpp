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
    const QRect screen = window.screen()->availableGeometry(); // beside the suite's own window
    window.move(screen.right() - window.frameGeometry().width(), screen.top());
    return application.exec();
}
