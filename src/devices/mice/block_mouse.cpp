#include "devices/mice/block_mouse.h"

#include "contracts/ipc.h"
#include "contracts/monitor_kernel.h"
#include "devices/base/macro_transfer.h"
#include "persistence/macro_sync.h"

namespace
{
constexpr quint8 macro_report = 8;
constexpr int dpi_when_unknown = 200;
} // namespace

block_mouse_c::block_mouse_c(const mouse_model &model)
    : mouse_device_c(model.type)
    , mouse_records(model)
    , m_model(model)
{
    add_fields(model, m_fields);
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
            if (model.extra.size)
                device.read_record(model.extra, 0, read.m_extra);
            for (int profile = 0; profile < read.m_settings.size(); ++profile)
                device.read_record(model.settings, profile, read.m_settings[profile]);
            for (int profile = 0; profile < read.m_buttons.size(); ++profile)
                device.read_record(model.buttons, profile, read.m_buttons[profile]);
            for (int profile = 0; profile < read.m_side_buttons.size(); ++profile)
                device.read_record(model.side_buttons, profile, read.m_side_buttons[profile]);
            for (int profile = 0; profile < read.m_buttons.size(); ++profile)
                for (int button = 0; button < model.button_count; ++button) {
                    macro_data_t &macro = read.m_macros[profile][button];
                    if (!plays_macro(read.m_buttons[profile], button)
                        || !read_device_macro(device, macro_report, profile, button, macro))
                        assume_device_macro(device, macro_report, macro);
                }
            return read;
        },
        [this](const mouse_records &read) { static_cast<mouse_records &>(*this) = read; });
}

void block_mouse_c::after_read_device_info()
{
    load_settings();
    for (const macro_data_t &macro : sync_macros())
        m_worker.run([macro](device_link &device) { write_device_macro(device, macro_report, macro); });
    activate_driver_status(true);
    send_all_data_to_plexa();
    mouse_device_c::after_read_device_info();
}

QVector<macro_data_t> block_mouse_c::sync_macros()
{
    QVector<macro_data_t> renamed;
    QVector<macro_group_t> *list = kernel() ? kernel()->macro_list() : nullptr;
    for (int profile = 0; list && profile < m_buttons.size(); ++profile)
        for (int button = 0; button < m_model.button_count; ++button) {
            macro_data_t &macro = m_macros[profile][button];
            if (plays_macro(m_buttons[profile], button) && sync_macro_to_database(*list, macro))
                renamed.append(macro);
        }
    return renamed;
}

device_record_list block_mouse_c::device_records()
{
    device_record_list records;
    for (int profile = 0; profile < m_buttons.size(); ++profile)
        records.push_back({m_model.buttons, profile, m_buttons[profile]});
    for (int profile = 0; profile < m_side_buttons.size(); ++profile)
        records.push_back({m_model.side_buttons, profile, m_side_buttons[profile]});
    for (int profile = 0; profile < m_settings.size(); ++profile)
        records.push_back({m_model.settings, profile, m_settings[profile]});
    if (m_model.extra.size)
        records.push_back({m_model.extra, 0, m_extra});
    return records;
}

void block_mouse_c::write_changes()
{
    mouse_device_c::write_changes();
    m_worker.run([macros = m_macros](device_link &device) {
        for (const auto &profile : macros)
            for (const macro_data_t &macro : profile)
                write_device_macro(device, macro_report, macro);
    });
}

void block_mouse_c::after_driver_reset()
{
    m_worker.run([macros = m_macros](device_link &device) {
        for (const auto &profile : macros)
            for (const macro_data_t &macro : profile)
                assume_device_macro(device, macro_report, macro);
    });
    mouse_device_c::after_driver_reset();
}

// --- DPI ---

int block_mouse_c::get_dpi(int profile, int stage)
{
    const int profiles = m_model.one_profile ? 1 : m_profile.count;
    if (profile >= profiles || stage < 0 || stage > 4)
        return dpi_when_unknown;
    return m_model.get_dpi(m_settings[profile], stage);
}

int block_mouse_c::get_current_dpi(int profile)
{
    return profile < m_settings.size() ? get_dpi(profile, setting(m_model.stage_at, profile))
                                       : dpi_when_unknown;
}

bool block_mouse_c::get_dpi_levels(int *levels)
{
    if (!levels || m_model.one_profile)
        return false;
    for (int stage = 0; stage < 5; ++stage)
        levels[stage] = m_model.get_dpi(m_settings[current_profile()], stage);
    return true;
}

bool block_mouse_c::set_dpi_stage(int stage)
{
    if (setting(m_model.stage_at) == stage)
        return false;
    mouse_device_c::set_dpi_stage(stage);
    change_setting(m_model.stage_at, quint8(stage));
    on_settings_changed();
    return true;
}

void block_mouse_c::on_wheel_change_dpi(bool up)
{
    const int stage = next_dpi_stage(up, setting(m_model.stage_at), setting(m_model.stages_at));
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
    const auto &[x_at, y_at] = m_model.sensitivity;
    const quint8 x = report[3];
    const quint8 y = report[4];
    const bool is_up = setting(x_at) < x && (!y_at || setting(y_at) < y);
    const bool is_x_new = change_setting(x_at, x);
    const bool is_y_new = change_setting(y_at, y);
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
