#include "keydeck/core/function_storage.h"

#include "foundation/product_registry.h"
#include "persistence/settings.h"

namespace
{
template <class Visit> void for_each_column(const smart_key_row &row, const Visit &visit)
{
    const auto column = [&](setting_column which, const char *key, auto member) {
        if (row.columns & which)
            visit(key, member);
    };
    column(column_used, "Usage", &level_look::is_used);
    column(column_threshold, "Threshold", &level_look::threshold);
    column(column_effect, "Effect", &level_look::effect);
    column(column_speed, "Speed", &level_look::speed);
    column(column_brightness, "Brightness", &level_look::brightness);
    column(column_color, "Color", &level_look::color);
}

QString key_of(const smart_key_row &row, const QString &name, int level = -1)
{
    const bool is_numbered = level >= 0 && row.defaults.levels.size() > 1;
    return row.group + ('/' + name) + (is_numbered ? QString::number(level) : QString());
}
} // namespace

QString keydeck_settings_path()
{
    return global_func_c::get_setting_path() + "KeydeckSettings.ini";
}

// What is missing in a group that is there counts as zero.
function_settings load_settings(const smart_key_row &row, const QSettings &file)
{
    using enum function_source;
    function_settings settings = row.defaults;
    if (!file.childGroups().contains(row.group))
        return settings;
    if (row.columns & column_app && row.defaults.app != app_id::chat)
        settings.app = file.value(key_of(row, "AppID")).toInt();
    if (row.columns & column_reading)
        settings.reading = file.value(key_of(row, "Type")).toInt();
    for_each_column(row, [&]<class Value>(const char *name, Value level_look::*member) {
        for (int level = 0; level < settings.levels.size(); ++level)
            settings.levels[level].*member = file.value(key_of(row, name, level)).template value<Value>();
    });

    level_look &first = settings.levels.first();
    if (row.source == mute && !file.contains(key_of(row, "Effect")))
        first.effect = SKE_BREATHING;
    if (!first.color.isValid() && (row.source == profile || row.source == mute || row.source == volume))
        first.color = Qt::red;
    if (row.source != battery)
        first.threshold = 0;
    return settings;
}

void save_settings(const smart_key_row &row, const function_settings &settings, settings_file &file)
{
    if (row.columns & column_app)
        file.set_plain_value(key_of(row, "AppID"), settings.app);
    if (row.columns & column_reading)
        file.set_plain_value(key_of(row, "Type"), settings.reading);
    for_each_column(row, [&](const char *name, auto member) {
        for (int level = 0; level < settings.levels.size(); ++level)
            file.set_plain_value(
                key_of(row, name, level), QVariant::fromValue(settings.levels[level].*member));
    });
}

void write_settings(const smart_key_row &row, const function_settings &settings, QDataStream &out)
{
    if (row.columns & column_app)
        out << settings.app;
    for_each_column(row, [&](const char *, auto member) {
        if (settings.levels.size() > 1)
            out << settings.levels.size();
        for (const level_look &level : settings.levels)
            out << level.*member;
    });
    if (row.columns & column_reading)
        out << settings.reading;
}

bool read_settings(const smart_key_row &row, function_settings &settings, QDataStream &in)
{
    function_settings read = settings;
    if (row.columns & column_app)
        in >> read.app;
    for_each_column(row, [&](const char *, auto member) {
        int count = 1;
        if (read.levels.size() > 1)
            in >> count;
        if (count != read.levels.size())
            in.setStatus(QDataStream::ReadCorruptData);
        for (level_look &level : read.levels)
            in >> level.*member;
    });
    if (row.columns & column_reading)
        in >> read.reading;
    if (in.status() == QDataStream::Ok)
        settings = read;
    return in.status() == QDataStream::Ok;
}
