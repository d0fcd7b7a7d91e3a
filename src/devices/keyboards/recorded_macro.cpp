#include "devices/keyboards/recorded_macro.h"

#include "devices/base/device_sounds.h"
#include "foundation/log.h"
#include "persistence/macro_sync.h"
#include "persistence/record.h"

void announce_recording_step(device_sounds &sounds, int step)
{
    static const char *const names[] = {"macro-select-macro-key", "macro-Enter-Macro-and-press",
        "macro-recorded-successfully", "macro-recording-canceled", "macro-Key-not-available"};
    write_log("on_macro_live_recording");
    write_log(QString("macro_state %1").arg(step));
    if (step > 0 && step <= int(std::size(names)))
        sounds.play_if(macro_sound, names[step - 1]);
}

// What was typed stays out of the log: it may be a password.
void log_recording(const macro_data_t &macro)
{
    write_log("on_macro_live_recording", false);
    write_log(QString("profile = %1").arg(macro.profile));
    write_log(QString("key_idx = %1").arg(macro.key_index));
    write_log("cGroupName = " + macro_data_layout.group(&macro));
    write_log("cMemberName = " + macro_data_layout.name(&macro));
    write_log(QString("wKeyInfoCount = %1").arg(macro.type_and_count));
}

// Behind its last key there may be some of an older macro.
void name_recording(macro_data_t &macro, const QVector<macro_group_t> *users_list)
{
    constexpr const char *group = "My Macros";
    const int most_keys = std::size(macro.keys);
    const int number = 1 + (users_list ? last_default_member_number(*users_list, group) : 0);
    write_text(macro.group_name, sizeof macro.group_name, group);
    macro_data_layout.set_name(QString("My Macro %1").arg(number, 3, 10, QChar('0')), &macro);
    const int used = std::min(macro.type_and_count & 0x0FFF, most_keys);
    memset(macro.keys[used], 0, sizeof macro.keys[0] * size_t(most_keys - used));
}
