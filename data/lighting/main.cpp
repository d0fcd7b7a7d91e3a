#include "foundation/product_registry.h"
#include "led_places.h"
#include "persistence/color_themes.h"
#include "persistence/settings.h"

#include <QDir>

// make_lighting_files <settings.xml> <theme file> <layout file>
int main(int, char **arguments)
{
    const auto path = [arguments](int index) { return QString::fromLocal8Bit(arguments[index]); };
    global_func_c::load_settings_xml(path(1));
    QDir().mkpath(QFileInfo(path(2)).path());
    return !save_file(path(2), write_all(delivered_color_themes()))
        || !save_file(path(3), make_layout_file());
}
