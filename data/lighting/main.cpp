#include "persistence/color_themes.h"
#include "persistence/settings.h"

#include <QDir>

// make_lighting_files <application folder>
int main(int, char **arguments)
{
    const QString folder = QString::fromLocal8Bit(arguments[1]) + "/data/plexa/";
    QDir().mkpath(folder);
    return !save_file(folder + "orva_color_theme.dat", write_all(delivered_color_themes()));
}
