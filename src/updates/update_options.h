#pragma once

#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "foundation/run_guard.h"
#include "persistence/settings.h"

// The switches of the settings dialog, in the suite's own settings file.
struct suite_option {
    const char *key;
    bool if_unset;

    bool read() const
    {
        bool value = if_unset;
        read_setting(file(), key, value);
        return value;
    }
    void write(bool value) const { write_setting(file(), key, value); }

    static QString file() { return global_func_c::get_product_setting_name(product::suite); }
};

namespace option
{
constexpr suite_option auto_search = {"AutoSearch", true};
constexpr suite_option auto_download = {"AutoDownload", false};
constexpr suite_option show_notice = {"ShowNotify", true};
constexpr suite_option offline_mode = {"OffLineMode", false};
constexpr suite_option auto_start = {"AutoStart", true};
constexpr suite_option extended_log = {"Extend_LOG", false};
constexpr suite_option install_finished = {"patchrunner_finish", false};

constexpr const char *last_search = "last_check_time_for_update"; // a QDateTime
} // namespace option

constexpr char installer_guard[] = "VexlorPlexaInstaller";

// While the installer replaces the suite's files, its programs stay out of the way.
inline bool is_being_upgraded()
{
    return RunGuard(installer_guard).another_instance_runs() && !option::install_finished.read();
}
