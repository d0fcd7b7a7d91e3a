#include "products/base/battery_table.h"

#include "foundation/product_registry.h"

#include <QDir>
#include <QSettings>

int battery_minutes(const QString &table, const QString &group, int steps)
{
    const QSettings file(
        QDir(global_func_c::get_data_path() + "battery").filePath(table), QSettings::IniFormat);
    int minutes = 0;
    for (int step = 1; step <= steps; ++step) {
        const QVariant lasts = file.value(QString("%1/%2").arg(group).arg(step));
        if (!lasts.isValid())
            return unknown_minutes;
        minutes += lasts.toInt();
    }
    return minutes;
}

QString brightness_group(int brightness)
{
    constexpr int limits[] = {2, 28, 53, 79, 104, 130, 155, 181, 206, 232};
    const auto above = std::ranges::count_if(limits, [brightness](int limit) { return brightness > limit; });
    return above ? QString("B_%1").arg(10 * above) : QString();
}
