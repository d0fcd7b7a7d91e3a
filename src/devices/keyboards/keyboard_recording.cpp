#include "devices/keyboards/table_keyboard.h"

#include "contracts/ipc.h"
#include "contracts/monitor_kernel.h"
#include "devices/keyboards/keyboard_macros.h"
#include "foundation/log.h"
#include "persistence/macro_files.h"
#include "persistence/macro_sync.h"
#include "persistence/record.h"

// Macros that the user records on the keyboard.

void table_keyboard_c::on_recording_report(const QByteArray &report)
{
    constexpr quint8 recorded = 3;
    static const char *const sounds[] = {nullptr, "macro-select-macro-key", "macro-Enter-Macro-and-press",
        "macro-recorded-successfully", "macro-recording-canceled", "macro-Key-not-available"};
    const quint8 key = quint8(report[3]);
    const quint8 state = quint8(report[4]);
    if (!kernel())
        return;
    write_log("on_macro_live_recording");
    write_log(QString("macro_state %1").arg(state));
    if (has_sound(macro_sound) && state > 0 && state < std::size(sounds))
        play_sound(sounds[state]);
    if (state != recorded || key >= m_macros[current_profile()].size())
        return;

    constexpr int time_to_store = 100; // ms
    m_worker.run(
        [halved = m_model.halves_macros(), profile = current_profile(), key](
            device_link &device) -> std::optional<macro_data_t> {
            macro_data_t macro;
            macro.profile = quint8(profile);
            macro.key_index = key;
            device.pause(time_to_store);
            return read_keyboard_macro(device, halved, macro) ? std::optional(macro) : std::nullopt;
        },
        [this](const std::optional<macro_data_t> &macro) {
            if (macro)
                keep_recording(*macro);
            else
                write_log("The recorded macro cannot be read"); // the keyboard still has it
        });
}

// What was typed stays out of the log: it may be a password.
static void log_recording(const macro_data_t &macro)
{
    write_log("on_macro_live_recording", false);
    write_log(QString("profile = %1").arg(macro.profile));
    write_log(QString("key_idx = %1").arg(macro.key_index));
    write_log("cGroupName = " + macro_data_layout.group(&macro));
    write_log("cMemberName = " + macro_data_layout.name(&macro));
    write_log(QString("wKeyInfoCount = %1").arg(macro.type_and_count));
}

// Behind its last key there may be some of an older macro.
void table_keyboard_c::name_recording(macro_data_t &macro)
{
    constexpr const char *group = "My Macros";
    constexpr int most_keys = sizeof macro.keys / sizeof *macro.keys;
    const QVector<macro_group_t> *list = kernel() ? kernel()->macro_list() : nullptr;
    const int number = 1 + (list ? last_default_member_number(*list, group) : 0);
    write_text(macro.group_name, sizeof macro.group_name, group);
    macro_data_layout.set_name(QString("My Macro %1").arg(number, 3, 10, QChar('0')), &macro);
    const int used = std::min(macro.type_and_count & 0x0FFF, most_keys);
    memset(macro.keys[used], 0, sizeof macro.keys[0] * size_t(most_keys - used));
}

// It gets a name of its own and goes back to the keyboard with it.
void table_keyboard_c::keep_recording(macro_data_t macro)
{
    log_recording(macro);
    name_recording(macro);
    const int profile = macro.profile;
    const auto table = let_play_macro(profile, macro.key_index);
    if (table && !m_model.is_kept_on_computer)
        on_table_changed(*table, profile);
    if (QVector<macro_group_t> *list = kernel() ? kernel()->macro_list() : nullptr) {
        sync_macro_to_database(*list, macro);
        save_later([macros = *list] { save_user_macros(macros); });
    }
    m_macros[profile][macro.key_index] = macro;
    if (m_model.is_kept_on_computer) {
        bring_profile();
        save_settings();
    }
    m_worker.run([macro, halved = m_model.halves_macros()](
                     device_link &device) { write_keyboard_macro(device, halved, macro); });

    field_list news;
    add_macro_fields(news);
    send_to_gui(MSC_MACRO_LIVE_RECORD, news.write());
    if (table && m_model.tables[*table].item > keyboard_item::flip_shift) // which the news leave out
        send_all_data_to_plexa();
}
