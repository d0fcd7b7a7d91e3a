#include "kit/style.h"
#include "simulated/desk/desk_window.h"

#include <QApplication>

int main(int argc, char **argv)
{
    QApplication application(argc, argv);
    load_style();
    desk_window window;
    window.show();
    return application.exec();
}
