#include "devices/mice/block_mouse.h"

#include "contracts/ipc.h"
#include "contracts/monitor_kernel.h"
#include "contracts/partner_devices.h"
#include "devices/base/macro_transfer.h"
#include "foundation/log.h"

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
    if (!device.get_feature(report)) {
        device.note_unread();
        return {0, -1};
    }
    const int current = quint8(report[2]) < profile_count ? report[2] : 0;
    return {current, current};
}

void read_macros(const mouse_model &model, device_link &device, mouse_records &read, int first, int last)
{
    read.each_macro([&](int profile, int button, auto &macro) {
        if (profile < first || profile > last)
            return;
        const bool is_played = model.button.plays_macro(read.m_buttons[profile], button);
        if (is_played && read_device_macro(device, macro_report, profile, button, macro))
            return;
        if (is_played)
            device.note_unread();
        assume_device_macro(device, macro_report, macro);
    });
}

QByteArray partner_key_report()
{
    return QByteArray("\x10\x10").leftJustified(16, 0);
}
} // namespace

block_mouse_c::block_mouse_c(const mouse_model &model, const button_numbers &effect_buttons)
    : mouse_device_c(model.type)
    , mouse_records(model)
    , m_model(model)
{
    add_fields(model, m_fields);
    connect(this, &monitor_device_c::reset_finished,
        [&model] { model.log_step("void %1::driver_reset(QDataStream &f_data) 1"); });
    if (model.light.leds)
        m_light.emplace(*this, model, static_cast<const mouse_records &>(*this), effect_buttons);
    m_worker.run([&model](device_link &device) { device.set_rules(model.rules); });
}

// --- the first read, and writing ---

void block_mouse_c::read_device_info()
{
    if (!m_model.one_profile)
        m_profile_report.read();
    m_worker.run(
        [&model = m_model, read = static_cast<const mouse_records &>(*this)](device_link &device) mutable {
            const auto [first, last] = held_profiles(model, device);
            for (const mouse_item item : model.reading) {
                for (const auto &[layout, profile, bytes] : read.blocks(model, item, first, last))
                    device.read_record(layout, profile, bytes);
                if (item == mouse_item::macros)
                    read_macros(model, device, read, first, last);
            }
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
    mouse_device_c::after_read_device_info();
    m_model.log_step("%1::read_device_info, get profile No.: " + QString::number(current_profile()));
    note("read setting");
    load_settings();
    note("checking macro list");
    if (sync_macros()) {
        write_macros();
        save_settings(); // the mouse may not hold them all
    }
    note("checking macro list");
    introduce();
    m_model.log_step("void %1::after_read_device_info()");
}

bool block_mouse_c::sync_macros()
{
    QVector<macro_group_t> *list = m_owed.macro_list();
    bool is_renamed = false;
    for (int profile = 0; list && profile < m_buttons.size(); ++profile)
        is_renamed |= join_macro_list(m_model, profile, *list);
    return is_renamed;
}

void block_mouse_c::write_macros()
{
    m_model.log_step("void %1::apply_btn_macro_data(holtek_macro_info_t &f_macro_infos)");
    m_worker.run(
        [&model = m_model, current = current_profile(), held = as_held()](device_link &device) mutable {
            held.each_macro([&](int profile, int button, const auto &macro) {
                const bool is_wanted = !model.is_kept_on_computer
                    || (profile == current && model.button.plays_macro(held.m_buttons[profile], button));
                if (!is_wanted)
                    return;
                if constexpr (requires { macro.units; })
                    write_device_macro(device, macro_report, macro, model.button.macro_pause);
                else
                    write_device_macro(device, macro_report, macro);
            });
        });
}

// Of a lit mouse, an extra record with a 2 in front belongs to the programs alone.
device_record_list block_mouse_c::held_records(std::span<const mouse_item> items) const
{
    const auto [first, last] = m_model.is_kept_on_computer ? std::pair(current_profile(), current_profile())
                                                           : std::pair(0, profile_count - 1);
    const bool is_extra_of_programs = m_light && m_extra.size() > 2 && m_extra[2] == char(2);
    device_record_list records;
    mouse_records held = as_held();
    for (const mouse_item item : items)
        if (item != mouse_item::extra || !is_extra_of_programs)
            for (const auto &[layout, profile, bytes] : held.blocks(m_model, item, first, last))
                records.push_back({layout, profile, bytes});
    return records;
}

// Head and sum stay right in what the pages get, too, and a macro that came from another profile belongs to
// this one.
void block_mouse_c::seal_records()
{
    for (int profile = 0; profile < m_settings.size(); ++profile)
        m_settings[profile] = m_model.settings.as_sent(m_settings[profile], profile);
    for (int profile = 0; profile < m_buttons.size(); ++profile)
        m_buttons[profile] = m_model.buttons.as_sent(m_buttons[profile], profile);
    number_macros();
}

void block_mouse_c::write_changes()
{
    seal_records();
    if (m_model.is_told_profile)
        m_profile_report.write();
    for (const mouse_item item : m_model.writing) {
        write_records(m_worker, held_records({&item, 1}));
        if (item == mouse_item::macros)
            write_macros();
    }
}

void block_mouse_c::follow_profile(bool from_device)
{
    m_model.log_step("%1::on_profile_id_changed: " + QString::number(current_profile()));
    if (m_model.is_told_profile)
        m_profile_report.follow_switch(from_device);
}

void block_mouse_c::assume_factory_state()
{
    assume_records(m_worker, held_records(m_model.writing));
    m_worker.run([held = as_held()](device_link &device) mutable {
        held.each_macro(
            [&device](int, int, const auto &macro) { assume_device_macro(device, macro_report, macro); });
    });
}

// The mouse tells its own records again. The plates that the user has named are his, not the mouse's.
void block_mouse_c::forget_kept_settings()
{
    const auto plates = m_side_button_library;
    static_cast<mouse_records &>(*this) = mouse_records(m_model);
    m_side_button_library = plates;
    mouse_device_c::forget_kept_settings();
}

// --- the suite comes and goes ---

// When the session ends nobody may be left to say farewell. After the computer has slept the mouse lights
// itself, whatever it was told before.
void block_mouse_c::activate_driver_status(bool active)
{
    if (m_light && !active)
        m_light->hand_back();
    m_driver.activate(active);
    if (m_light && active)
        m_light->take_again();
}

QVector<QByteArray> block_mouse_c::farewell_reports()
{
    m_model.log_step("void %1::before_release()");
    QVector<QByteArray> reports = m_driver.farewell_reports();
    if (m_light)
        reports.prepend(block_mouse_light::lights_itself());
    return reports;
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
    for (int stage = 0; stage < dpi_stage_count; ++stage)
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
    if (m_light)
        m_light->on_dpi_stage(stage);
    return true;
}

void block_mouse_c::on_wheel_change_dpi(bool up)
{
    if (m_model.dpi.enabled_at == dpi_layout::nowhere)
        return;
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
    follow_user([=, this, profile = record_of(current_profile())] { m_settings[profile][at] = char(value); });
    return true;
}

void block_mouse_c::on_settings_changed()
{
    const int profile = record_of(current_profile());
    follow_record(m_worker, {m_model.settings, profile, m_settings[profile]});
    send_settings();
}

void block_mouse_c::send_settings()
{
    send_to_gui(MSC_GET_MAIN_SETTING, write_all(m_settings));
}

void block_mouse_c::on_device_change_sensitivity(qint8 x, qint8 y)
{
    const auto &[x_at, y_at, even] = m_model.sensitivity;
    const bool is_up = qint8(setting(x_at)) < x && (!y_at || qint8(setting(y_at)) < y);
    const bool is_x_new = change_setting(x_at, quint8(x));
    const bool is_y_new = change_setting(y_at, quint8(y));
    if (!is_x_new && !is_y_new)
        return;
    m_sounds.play_if(sensitivity_sound, is_up ? "SENSETIVITY_UP" : "SENSETIVITY_DOWN");
    on_settings_changed();
}

void block_mouse_c::on_device_change_polling_rate(quint8 code)
{
    if (change_setting(m_model.polling_rate_at, code))
        on_settings_changed();
}

// --- the keys of other devices ---

void block_mouse_c::on_recviving_flipshift(char key_state)
{
    const quint8 state = key_state == 0;
    if (!m_model.is_synced || (m_model.knows_flip_shift && state == m_flip_shift_state))
        return;
    m_flip_shift_state = state;
    QByteArray report = partner_key_report();
    report[2] = char(state);
    m_worker.run(set_features({report}));
}

void block_mouse_c::on_recviving_flipshift_lock_unlock(char value)
{
    if (!m_model.is_synced || value != 1)
        return;
    m_worker.run([](device_link &device) {
        QByteArray report = partner_key_report();
        if (!device.get_feature(report))
            return;
        const quint8 lock = quint8(report[3]);
        report[3] = lock == 0 || lock == 255;
        device.set_feature(report);
    });
}

void block_mouse_c::on_parl_lock_aim(char function, char key_state)
{
    const int level = quint8(function) - partner_function::lock_aim + 1;
    QByteArray report = partner_key_report();
    if (key_state != 1)
        report[4] = char(level >= 1 && level <= 5 ? level : 1);
    m_worker.run(set_features({report}));
}
