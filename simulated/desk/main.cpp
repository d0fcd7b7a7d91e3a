#include "kit/style.h"
#include "platform/desktop.h"
#include "simulated/desk/desk_window.h"

#include <QApplication>
#include <QScreen>

int main(int argc, char **argv)
{
    use_plain_x11();
    QApplication application(argc, argv);
    load_style();

    // At the right edge, beside the suite's own window.
    constexpr int width = 440, frame = 2, title_bar = 30;
    desk_window window;
    const QRect screen = window.screen()->availableGeometry();
    window.resize(width, screen.height() - title_bar);
    window.move(screen.right() - width - frame, screen.top());
    window.show();
    return application.exec();
}
