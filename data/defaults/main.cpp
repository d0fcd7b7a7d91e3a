#include "defaults.h"

#include <QDir>

// make_defaults <macros.txt> <folder to fill>
int main(int, char **arguments)
{
    const QString folder = QString::fromLocal8Bit(arguments[2]) + "/";
    QDir().mkpath(folder);
    write_macro_list(arguments[1], folder);
    write_mice(folder);
}
