#include "persistence/color_themes.h"

#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "persistence/settings.h"

QString color_theme_path()
{
    return global_func_c::get_product_data_path(product::suite) + "orva_color_theme.dat";
}

color_theme_list read_color_themes(const QString &path)
{
    QByteArray bytes;
    color_theme_list themes;
    if (!load_file(path, bytes) || read_all(bytes, themes))
        return themes;
    write_log(path + " is damaged");
    return delivered_color_themes();
}

color_theme_list delivered_color_themes()
{
    constexpr QRgb first_middle_last[][3] = {
        {0xFF0000, 0xFF5000, 0xE68C00},
        {0x0000FF, 0x4B4BFF, 0x9696FF},
        {0x5A13FF, 0x9D14FF, 0xAF0DDB},
        {0xC50BDC, 0xF17FFF, 0xD00157},
        {0xF6FF39, 0xF9C200, 0xF56800},
        {0xC8FF00, 0x64FF05, 0x00FF0A},
        {0x00FF00, 0x00FF32, 0x00FF64},
        {0xF54C6C, 0xF67E47, 0xF9C200},
        {0x0000FF, 0x007F98, 0x00FF32},
        {0xF4006B, 0xF40000, 0xF678A5},
    };
    constexpr int colors = 16;

    color_theme_list themes;
    for (const QRgb *stops : first_middle_last) {
        QVector<QColor> theme;
        for (int i = 0; i < colors; ++i) {
            const int half = i < colors / 2 ? 0 : 1;
            const double way = 2.0 * i / (colors - 1) - half;
            const auto mix = [&](int (*part)(QRgb)) {
                return qRound((1 - way) * part(stops[half]) + way * part(stops[half + 1]));
            };
            theme.append(QColor(mix(qRed), mix(qGreen), mix(qBlue)));
        }
        themes.append(theme);
    }
    return themes;
}
