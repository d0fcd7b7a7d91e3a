#include "foundation/system_helpers.h"

#include <QCoreApplication>

QString get_app_dir()
{
    return QCoreApplication::applicationDirPath() + "/";
}
