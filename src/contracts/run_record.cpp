#include "contracts/run_record.h"

#include "foundation/product_registry.h"
#include "persistence/settings.h"

#include <QDir>

namespace
{
constexpr int most_crash_logs = 10;
const char *const safe_close = "Status/SafeClose";

settings_file record_file()
{
    return settings_file(global_func_c::get_setting_path() + "monitor.ini");
}

void keep_last_log()
{
    const QDir logs(global_func_c::get_user_data_path() + "log/monitor/");
    const QStringList names = logs.entryList(QDir::Files, QDir::Name); // time stamps
    if (names.isEmpty())
        return;
    logs.mkpath("Crash");
    QDir crashes(logs.filePath("Crash"));
    QStringList old = crashes.entryList(QDir::Files, QDir::Name);
    while (old.size() > most_crash_logs)
        crashes.remove(old.takeFirst());
    QFile::rename(logs.filePath(names.last()), crashes.filePath(names.last()));
}
} // namespace

bool has_crashed()
{
    return record_file().plain_value(safe_close, 1).toInt() == 0;
}

void record_start()
{
    settings_file record = record_file();
    if (has_crashed())
        keep_last_log();
    record.set_plain_value(safe_close, 0);
}

void record_end()
{
    record_file().set_plain_value(safe_close, 1);
}
