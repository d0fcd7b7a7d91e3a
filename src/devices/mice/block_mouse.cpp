#include "devices/mice/block_mouse.h"

#include "contracts/ipc.h"
#include "contracts/monitor_kernel.h"
#include "devices/base/macro_transfer.h"
#include "foundation/log.h"
#include "persistence/macro_sync.h"

namespace
{
constexpr quint8 macro_report = 8;
constexpr int dpi_when_unknown = 200;

// The profiles whose records the mouse has: from the first to the last.
std::pair<int, int> held_profiles(const mouse_model &model, device_link &device)
{
    if (!model.is_kept_on_computer)
        return {0, profile_count - 1};
    QByteArray report("\5\4\0\0", 4);
    device.get_feature(report);
    const int current = quint8(report[2]) < profile_count ? report[2] : 0;
    return {current, current};
}

// The macro of a button joins the user's list. A button may be meant for one that was never stored there, or
// could not be read.
bool join_list(QVector<macro_group_t> &list, const mouse_model &, const QByteArray &, macro_data_t &macro)
{
    return (macro.member_name[0] || macro.type_and_count) && sync_macro_to_database(list, macro);
}

bool join_list(QVector<macro_group_t> &list, const mouse_model &model, const QByteArray &assignment,
    mouse_macro_info_t &macro)
{
    const auto sync =
        model.button.macros == macro_kind::units ? sync_mouse_macro_to_database : sync_mcu_macro_to_database;
    const bool is_there = macro.member_name[0] || macro.units[0] || macro.units[1];
    return is_there && sync(list, macro, quint8(assignment[2]));
}
} // namespace

block_mouse_c::block_mouse_c(const mouse_model &model)
    : mouse_device_c(model.type)
    , mouse_records(model)
    , m_model(model)
{
    add_fields(model, m_fields);
    m_worker.run([&model](device_link &device) { device.set_rules(model.rules); });
}

void *block_mouse_c::query_interface(const guid &id)
{
    return id == parl_device_i::iid && m_model.is_synced ? static_cast<parl_device_i *>(this)
                                                         : mouse_device_c::query_interface(id);
}

// --- the first read, and writing ---

void block_mouse_c::read_device_info()
{
    if (!m_model.one_profile)
        mouse_device_c::read_device_info();
    m_worker.run(
        [&model = m_model, read = static_cast<const mouse_records &>(*this)](device_link &device) mutable {
            const auto [first, last] = held_profiles(model, device);
            if (model.extra.size && model.has_extra)
                device.read_record(model.extra, 0, read.m_extra);
            if (model.debounce.size)
                device.read_record(model.debounce, 0, read.m_debounce);
            for (int profile = first; profile <= last && profile < read.m_settings.size(); ++profile)
                device.read_record(model.settings, profile, read.m_settings[profile]);
            for (int profile = first; profile <= last && profile < read.m_buttons.size(); ++profile)
                device.read_record(model.buttons, profile, read.m_buttons[profile]);
            for (int profile = first; profile <= last && profile < read.m_side_buttons.size(); ++profile)
                device.read_record(model.side_buttons, profile, read.m_side_buttons[profile]);
            read.each_macro([&, first = first, last = last](int profile, int button, auto &macro) {
                if (profile < first || profile > last)
                    return;
                if (!model.button.plays_macro(read.m_buttons[profile], button)
                    || !read_device_macro(device, macro_report, profile, button, macro))
                    assume_device_macro(device, macro_report, macro);
            });
            return read;
        },
        [this](const mouse_records &read) { static_cast<mouse_records &>(*this) = read; });
}

void block_mouse_c::after_read_device_info()
{
    const auto note = [this](const char *step) {
        if (m_model.log_name)
            write_log(QString("Before %1 %2").arg(m_model.log_name, step));
    };
    note("read setting");
    load_settings();
    note("checking macro list");
    if (sync_macros()) {
        write_macros();
        save_settings(); // the mouse may not hold them all
    }
    note("checking macro list");
    introduce();
    send_all_data_to_plexa();
    mouse_device_c::after_read_device_info();
}

bool block_mouse_c::sync_macros()
{
    QVector<macro_group_t> *list = kernel() ? kernel()->macro_list() : nullptr;
    bool is_renamed = false;
    if (list)
        each_macro([&](int profile, int button, auto &macro) {
            const QByteArray &buttons = m_buttons[profile];
            if (m_model.button.plays_macro(buttons, button))
                is_renamed |= join_list(*list, m_model, buttons.mid(m_model.button.place_of(button)), macro);
        });
    return is_renamed;
}

void block_mouse_c::write_macros()
{
    m_worker.run(
        [&model = m_model, current = current_profile(), held = as_held()](device_link &device) mutable {
            held.each_macro([&](int profile, int button, const auto &macro) {
                const bool is_wanted = !model.is_kept_on_computer
                    || (profile == current && model.button.plays_macro(held.m_buttons[profile], button));
                if (is_wanted)
                    write_device_macro(device, macro_report, macro);
            });
        });
}

device_record_list block_mouse_c::device_records()
{
    device_record_list records;
    const mouse_records held = as_held();
    const auto add = [&](const report_block &block, const QVector<QByteArray> &profiles) {
        for (int profile = 0; profile < profiles.size(); ++profile)
            if (!m_model.is_kept_on_computer || profile == current_profile())
                records.push_back({block, profile, profiles[profile]});
    };
    add(m_model.buttons, held.m_buttons);
    add(m_model.side_buttons, held.m_side_buttons);
    add(m_model.settings, held.m_settings);
    if (m_model.debounce.size)
        records.push_back({m_model.debounce, 0, held.m_debounce});
    if (m_model.extra.size && m_model.has_extra)
        records.push_back({m_model.extra, 0, held.m_extra});
    return records;
}

// Head and sum stay right in what the pages get, too, and a macro that came from another profile belongs to
// this one.
void block_mouse_c::seal_records()
{
    for (int profile = 0; profile < m_settings.size(); ++profile)
        m_settings[profile] = m_model.settings.sealed(m_settings[profile], profile);
    for (int profile = 0; profile < m_buttons.size(); ++profile)
        m_buttons[profile] = m_model.buttons.sealed(m_buttons[profile], profile);
    each_macro([](int profile, int, auto &macro) { macro.profile = quint8(profile); });
}

void block_mouse_c::write_changes()
{
    seal_records();
    mouse_device_c::write_changes();
    write_macros();
}

void block_mouse_c::after_driver_reset()
{
    m_worker.run([held = as_held()](device_link &device) mutable {
        held.each_macro(
            [&device](int, int, const auto &macro) { assume_device_macro(device, macro_report, macro); });
    });
    mouse_device_c::after_driver_reset();
}

// --- DPI ---

int block_mouse_c::get_dpi(int profile, int stage)
{
    const int profiles = m_model.one_profile ? 1 : m_profile.count;
    if (profile >= profiles || stage < 0 || stage > 4)
        return dpi_when_unknown;
    return m_model.dpi.get(m_settings[profile], stage);
}

int block_mouse_c::get_current_dpi(int profile)
{
    return profile < m_settings.size() ? get_dpi(profile, setting(m_model.dpi.current_at, profile))
                                       : dpi_when_unknown;
}

bool block_mouse_c::get_dpi_levels(int *levels)
{
    if (!levels || m_model.one_profile)
        return false;
    for (int stage = 0; stage < 5; ++stage)
        levels[stage] = m_model.dpi.get(m_settings[current_profile()], stage);
    return true;
}

bool block_mouse_c::set_dpi_stage(int stage)
{
    if (setting(m_model.dpi.current_at) == stage)
        return false;
    mouse_device_c::set_dpi_stage(stage);
    change_setting(m_model.dpi.current_at, quint8(stage));
    on_settings_changed();
    return true;
}

void block_mouse_c::on_wheel_change_dpi(bool up)
{
    const int stage = next_dpi_stage(up, setting(m_model.dpi.current_at), setting(m_model.dpi.enabled_at));
    const int profile = record_of(current_profile());
    const QByteArray before = m_settings[profile];
    if (stage < 0 || !set_dpi_stage(stage))
        return;
    m_worker.run([&model = m_model, profile, before, record = m_settings[profile]](device_link &device) {
        device.follow_record(model.settings, profile, before);
        device.write_record(model.settings, profile, record);
    });
}

// --- what the mouse reports ---

void block_mouse_c::on_hid_report(const QByteArray &report)
{
    constexpr quint8 key_functions[] = {0xE1, 0xE2, 0xE3, 0xE4, 0xE5, 0xE6, 0xE7, 0xEA, 0xED, 0xEE};
    const quint8 function = report.size() > 4 ? report[2] : 0;
    if (m_model.reports_keys_too && std::count(std::begin(key_functions), std::end(key_functions), function))
        return;
    if (m_model.knows_flip_shift && function == 0xFF && quint8(report[4]) < 2)
        m_flip_shift_state = report[4] == 0;
    mouse_device_c::on_hid_report(report);
}

bool block_mouse_c::change_setting(int at, quint8 value)
{
    if (!at || setting(at) == value)
        return false;
    m_settings[record_of(current_profile())][at] = char(value);
    return true;
}

void block_mouse_c::on_settings_changed()
{
    const int profile = record_of(current_profile());
    on_record_changed(m_model.settings, profile, m_settings[profile]);
    send_to_gui(MSC_GET_MAIN_SETTING, write_all(m_settings));
}

void block_mouse_c::on_device_change_sensitivity(const QByteArray &report)
{
    const auto &[x_at, y_at, even] = m_model.sensitivity;
    const qint8 x = report[3];
    const qint8 y = report[4];
    const bool is_up = qint8(setting(x_at)) < x && (!y_at || qint8(setting(y_at)) < y);
    const bool is_x_new = change_setting(x_at, quint8(x));
    const bool is_y_new = change_setting(y_at, quint8(y));
    if (!is_x_new && !is_y_new)
        return;
    if (has_sound(sensitivity_sound))
        play_sound(is_up ? "SENSETIVITY_UP" : "SENSETIVITY_DOWN");
    on_settings_changed();
}

void block_mouse_c::on_device_change_polling_rate(const QByteArray &report)
{
    if (change_setting(m_model.polling_rate_at, report[3]))
        on_settings_changed();
}

// --- the Flip-Shift key of another device ---

void block_mouse_c::on_recviving_flipshift(char key_state)
{
    const quint8 state = key_state == 0;
    if (!m_model.is_synced || (m_model.knows_flip_shift && state == m_flip_shift_state))
        return;
    m_flip_shift_state = state;
    mouse_device_c::on_recviving_flipshift(key_state);
}

void block_mouse_c::on_recviving_flipshift_lock_unlock(char value)
{
    if (m_model.is_synced)
        mouse_device_c::on_recviving_flipshift_lock_unlock(value);
}
