#include "defaults.h"

#include <QDir>

// make_defaults <folder of the texts> <folder to fill>
int main(int, char **arguments)
{
    const QString texts = QString::fromLocal8Bit(arguments[1]) + "/";
    const QString folder = QString::fromLocal8Bit(arguments[2]) + "/";
    QDir().mkpath(folder);
    write_macro_list(texts + "macros.txt", folder);
    write_mice(folder);
    write_keyboards(folder);
}
