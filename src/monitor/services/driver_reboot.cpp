#include "monitor/services/driver_reboot.h"

#include "persistence/settings.h"
#include "persistence/suite_settings.h"
#include "platform/processes.h"

namespace
{
constexpr const char *mark = "WavesDriverRebootMark";
constexpr const char *marked_boot = "LastBootTime";

settings_file suite_settings()
{
    return settings_file(suite_settings_path());
}

// The clock may be set while the computer runs, by a little, and the time of the start moves along.
bool is_same_boot(const QDateTime &one, const QDateTime &other)
{
    constexpr int tolerance = 5; // seconds; no computer starts anew that quickly
    return qAbs(one.secsTo(other)) <= tolerance;
}
} // namespace

void set_driver_reboot_mark()
{
    settings_file settings = suite_settings();
    settings.set_plain_value(mark, true);
    settings.set_plain_value(marked_boot, get_boot_time());
    settings.save_later();
}

bool is_driver_reboot_done()
{
    settings_file settings = suite_settings();
    if (!settings.plain_value(mark, false).toBool())
        return true;
    const QDateTime marked = settings.plain_value(marked_boot).toDateTime();
    if (marked.isValid() && is_same_boot(marked, get_boot_time()))
        return false;
    settings.set_plain_value(mark, {});
    settings.set_plain_value(marked_boot, {});
    settings.save_later();
    return true;
}
