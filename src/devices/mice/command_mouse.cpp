#include "devices/mice/command_mouse.h"

#include "contracts/ipc.h"
#include "contracts/monitor_kernel.h"
#include "contracts/partner_devices.h"
#include "foundation/product_registry.h"
#include "persistence/product_notes.h"
#include "platform/clock.h"
#include "platform/session.h"

#include <QtEndian>

namespace
{
constexpr int dpi_when_unknown = 200;

void assume_all(device_link &device, const command_protocol &protocol, const mouse_contents &held,
    void (device_link::*note)(const QByteArray &, const QByteArray &) = &device_link::assume)
{
    for (const auto &[name, content] : protocol.as_held(held).toStdMap())
        (device.*note)(name, content);
}
} // namespace

command_mouse_c::command_mouse_c(int product_type, const command_protocol &protocol)
    : mouse_device_c(product_type)
    , device_face<automatic_dpi_listener_i>(this)
    , mouse_records(find_command_mouse_model(product_type)->mouse)
    , wireless_records(*find_command_mouse_model(product_type), product_type)
    , m_model(*find_command_mouse_model(product_type))
    , m_protocol(protocol)
    , m_colors(m_worker, std::bind_front(&command_protocol::send_colors, &protocol))
    , m_light(*this, m_model.mouse, *this, {},
          {m_colors.for_frames(), std::bind_front(&command_protocol::hand_light_over, &protocol)})
    , m_watch(*this, protocol, *this, *this, m_colors, [this](bool is_linked) { on_link_changed(is_linked); })
{
    m_log = protocol.rules.log;
    add_fields(m_model.mouse, m_fields);
    add_wireless_fields(m_model, *this, m_profile, m_fields);
    if (!m_model.add_fields)
        add_stored_fields();
    connect(this, &monitor_device_c::state_sent, this, &command_mouse_c::tell_of_hardware_issue,
        Qt::QueuedConnection);
    connect(this, &monitor_device_c::settings_replaced, [this] {
        m_profile.count = std::min<quint8>(m_profile.count, m_settings.size());
        m_profile.current = std::min<quint8>(m_profile.current, m_settings.size() - 1);
    });
}

void command_mouse_c::add_stored_fields()
{
    m_fields.add(m_check_code, {.key = "m_check_code", .sent = false});
    m_fields.add(m_profile, {.key = "m_profile_setting", .sent = false}, is_valid);
    m_fields.add(m_settings, {.key = "m_main_settings", .sent = false});
    m_fields.add(m_buttons, {.key = "m_btn_settings", .sent = false});
    m_fields.add(m_macros, {.key = "m_key_macro_data", .sent = false});
}

mouse_contents command_mouse_c::contents() const
{
    return {*this, m_wireless, m_profile, m_check_code};
}

void command_mouse_c::take_contents(const mouse_contents &read)
{
    static_cast<mouse_records &>(*this) = read;
    m_wireless = read.m_wireless;
    m_profile = read.m_profile;
    m_check_code = read.m_check_code;
    m_level = qint8(read.m_level.value_or(m_level));
    if (read.m_is_to_be_saved)
        save_settings();
}

// --- the start ---

bool command_mouse_c::start_auto_reset()
{
    if (m_protocol.rules.resets_after_update)
        m_worker.run([&protocol = m_protocol](device_link &device) { return protocol.reset(device); },
            [this](bool is_sent) {
                if (!is_sent)
                    end_auto_reset();
                else if (!m_protocol.rules.tells_reset_end)
                    finish_reset();
            });
    return m_protocol.rules.resets_after_update;
}

void command_mouse_c::on_firmware_told(const std::optional<fw_info_t> &told)
{
    if (product_type() != m_model.receiver
        || (told && told->mcu_ver != global_func_c::get_firmware_ini_version(product_type())))
        return mouse_device_c::on_firmware_told(told);
    m_worker.run(
        [&protocol = m_protocol, told](device_link &device) { return protocol.check_receiver(device, told); },
        [this, told](const receiver_check &check) {
            if (check.is_faulty)
                product_notes(product_type()).set_later(notes::hardware_issue, true);
            if (told && !check.mouse_version)
                m_watch.link().note_absent_unit();
            if (!check.is_faulty
                && (!told || m_watch.link().note_unit_version(check.mouse_version)
                    || !check.needs_supported_mouse))
                return mouse_device_c::on_firmware_told(told);
            m_firmware.take(told);
            if (check.mouse_version) // the receiver is in order: the window shows the mouse in its place
                m_firmware.mark_in_order();
            end_check(false);
        });
}

void command_mouse_c::read_device_info()
{
    if (!std::exchange(m_is_loaded, true))
        load_settings();
    number_macros();
    m_worker.run(
        [&protocol = m_protocol, read = contents()](device_link &device) mutable {
            if (!protocol.read(device, read))
                device.note_unread();
            assume_all(device, protocol, read);
            protocol.greet(device);
            read.m_is_to_be_saved &= device.has_read_all();
            return read;
        },
        [this](const mouse_contents &read) { take_contents(read); });
}

void command_mouse_c::after_read_device_info()
{
    mouse_device_c::after_read_device_info();
    QVector<macro_group_t> *list = m_owed.macro_list();
    bool is_renamed = false;
    for (int profile = 0; list && profile < m_buttons.size(); ++profile)
        is_renamed |= join_macro_list(m_model.mouse, profile, *list);
    if (is_renamed)
        save_settings();
    tell_partners();
    m_watch.schedule();
}

void command_mouse_c::tell_of_hardware_issue()
{
    product_notes noted(product_type());
    if (!noted.get(notes::hardware_issue))
        return;
    tell_of_failure();
    noted.set_later(notes::hardware_issue, false);
}

device_worker::job command_mouse_c::farewell()
{
    if (!is_ready())
        return {};
    if (is_dpi_automatic())
        save_settings();
    return [&protocol = m_protocol, held = contents(), has_adapted = is_dpi_automatic()](
               device_link &device) { protocol.say_farewell(device, held, has_adapted); };
}

// --- the mouse comes and goes ---

// It may have been used elsewhere meanwhile. Settings that still wait for it are not given up for that.
void command_mouse_c::on_link_changed(bool is_linked)
{
    m_flip_shift_keys = 0;
    if (!is_linked || !is_ready())
        return;
    m_worker.run(
        [&protocol = m_protocol, read = contents()](device_link &device) mutable {
            const bool is_read = protocol.read_after_absence(device, read);
            protocol.greet(device);
            return is_read ? std::optional(read) : std::nullopt;
        },
        [this, before = m_fields.write_answer()](const std::optional<mouse_contents> &read) {
            if (read && !m_owed.is_behind() && !is_busy() && before == m_fields.write_answer()) {
                const bool is_other_profile = read->m_profile.current != m_profile.current;
                take_contents(*read);
                if (is_other_profile)
                    follow_profile(true);
                on_settings_changed();
                send_all_data_to_plexa();
            }
            m_light.take_again();
        });
}

// --- apply and reset ---

void command_mouse_c::keep_check_code(quint16 code)
{
    if (std::exchange(m_check_code, code) != code)
        save_settings();
}

void command_mouse_c::write_changes()
{
    number_macros();
    m_worker.run(
        [&protocol = m_protocol, wanted = contents()](device_link &device) mutable {
            const bool is_written = protocol.write(device, wanted);
            if (!is_written)
                device.note_miss();
            return is_written ? std::optional(wanted.m_check_code) : std::nullopt;
        },
        [this](std::optional<quint16> check_code) { keep_check_code(check_code.value_or(0)); });
    keep_check_code(0); // until the mouse has all that the file has
}

// Of a mouse that has not confirmed it, nobody knows what it holds.
void command_mouse_c::send_reset()
{
    keep_check_code(0);
    m_worker.run([&protocol = m_protocol](device_link &device) { return protocol.reset(device); },
        [this](bool is_confirmed) {
            if (is_confirmed)
                return m_protocol.rules.tells_reset_end ? void() : finish_reset();
            fail_reset();
            start_first_read();
        });
}

void command_mouse_c::assume_factory_state()
{
    m_worker.run([&protocol = m_protocol, held = contents()](
                     device_link &device) { assume_all(device, protocol, held); });
    send_all_data_to_plexa();
}

// --- what the mouse reports ---

void command_mouse_c::on_hid_report(const QByteArray &report)
{
    if (m_protocol.is_reset_end(report)) {
        m_worker.run([&protocol = m_protocol](device_link &device) { protocol.after_reset(device); });
        finish_reset();
    } else if (is_ready()) {
        m_protocol.hear(report, *this);
    }
}

void command_mouse_c::on_function_report(const function_report &report)
{
    if (report.function() == 0xF1 && report.at(5) != 1)
        m_keys.run_function(report.value(), {report.at(4) - 1});
    else if (report.function() == 0xC0)
        send_to_gui(MSC_GET_MAIN_SETTING, write_all(m_settings));
    else
        mouse_device_c::on_hid_report(report.bytes);
}

bool command_mouse_c::choose_setting(int at, quint8 value)
{
    if (settings()[at] == char(value))
        return false;
    follow_user([=, this, profile = current_profile()] { m_settings[profile][at] = char(value); });
    return true;
}

void command_mouse_c::on_device_change_polling_rate(quint8 code)
{
    if (choose_setting(m_model.mouse.polling_rate_at, code))
        on_settings_changed();
}

quint16 command_mouse_c::function_of(int button) const
{
    const button_layout &layout = m_model.mouse.button;
    if (button < 0 || button >= layout.count)
        return function_code::none;
    return qFromLittleEndian<quint16>(
        m_buttons.at(current_profile()).constData() + layout.place_of(button) + 2);
}

void command_mouse_c::run_function(quint16 code, int button)
{
    enum { shut_down = 0x0501, sleep = 0x0502, suite_type = 0x0B00, not_on_mice = 0x0B13 };
    if (code == shut_down)
        power_off();
    else if (code == sleep)
        suspend();
    else if (function_code::type_of(code) == suite_type && code != not_on_mice)
        m_keys.run_function(code & 0xFF, {button});
}

bool command_mouse_c::note_flip_shift(int button, bool is_pressed)
{
    const quint32 bit = 1u << (button & 31);
    const quint32 now = is_pressed ? m_flip_shift_keys | bit : m_flip_shift_keys & ~bit;
    return std::exchange(m_flip_shift_keys, now) != now;
}

void command_mouse_c::follow_profile(bool from_device)
{
    m_worker.run([&protocol = m_protocol, held = contents(), from_device](device_link &device) {
        assume_all(device, protocol, held, &device_link::follow);
        protocol.switch_profile(device, held, from_device);
    });
    m_owed.check();
    save_settings(); // for the other of cable and receiver, too
}

// --- DPI ---

int command_mouse_c::get_dpi(int profile, int stage)
{
    const bool is_there = profile < m_profile.count && stage >= 0 && stage < dpi_stage_count;
    return is_there ? m_model.mouse.dpi.get(m_settings.at(profile), stage) : dpi_when_unknown;
}

int command_mouse_c::get_current_dpi(int profile)
{
    return get_dpi(profile, m_settings.at(profile)[m_model.mouse.dpi.current_at]);
}

bool command_mouse_c::get_dpi_levels(int *levels)
{
    for (int stage = 0; levels && stage < dpi_stage_count; ++stage)
        levels[stage] = m_model.mouse.dpi.get(settings(), stage);
    return levels;
}

void command_mouse_c::on_settings_changed()
{
    m_worker.run([&protocol = m_protocol, held = contents()](
                     device_link &device) { assume_all(device, protocol, held, &device_link::follow); });
    send_to_gui(MSC_GET_MAIN_SETTING, write_all(m_settings));
}

bool command_mouse_c::set_dpi_stage(int stage)
{
    if (stage < 0 || stage >= dpi_stage_count)
        return false;
    if (m_model.makes_sounds)
        mouse_device_c::set_dpi_stage(stage);
    choose_setting(m_model.mouse.dpi.current_at, quint8(stage));
    m_light.on_dpi_stage(stage);
    on_settings_changed();
    if (m_model.receiver) // for the other of cable and receiver
        write_setting_later(settings_path(), "m_main_settings", m_settings);
    return true;
}

void command_mouse_c::on_wheel_change_dpi(bool up)
{
    const dpi_layout &dpi = m_model.mouse.dpi;
    const int stage =
        next_dpi_stage(up, quint8(settings()[dpi.current_at]), quint8(settings()[dpi.enabled_at]));
    if (is_ready() && m_protocol.takes_stage() && set_dpi_stage(stage))
        m_worker.run([&protocol = m_protocol, held = contents()](
                         device_link &device) { protocol.send_stage(device, held); });
}

bool command_mouse_c::is_dpi_automatic() const
{
    const dpi_layout &dpi = m_model.mouse.dpi;
    return dpi.is_automatic(settings(), quint8(settings()[dpi.current_at]));
}

void command_mouse_c::on_dpi_automatic_calibrate_finish(bool add_dpi)
{
    if (!is_ready() || !is_dpi_automatic())
        return;
    const int stage = settings()[m_model.mouse.dpi.current_at];
    m_model.mouse.dpi.move(m_settings[current_profile()], stage, add_dpi);
    on_settings_changed();
    m_worker.run([&protocol = m_protocol, held = contents()](
                     device_link &device) { protocol.send_adapted_dpi(device, held); });
}

// --- the keys of other devices ---

void command_mouse_c::on_recviving_flipshift(char key_state)
{
    m_worker.run([&protocol = m_protocol, key_state, is_held = is_flipped()](
                     device_link &device) { protocol.flip(device, key_state == 0, is_held); });
}

void command_mouse_c::on_recviving_flipshift_lock_unlock(char value)
{
    if (value == 1)
        m_worker.run([&protocol = m_protocol](device_link &device) { protocol.toggle_flip_lock(device); });
}

void command_mouse_c::on_parl_lock_aim(char function, char key_state)
{
    const int named = quint8(function) - partner_function::lock_aim;
    const int stage = named >= 0 && named < dpi_stage_count ? named : 1;
    m_worker.run([&protocol = m_protocol, held = contents(), stage, key_state](device_link &device) {
        protocol.lock_aim(device, held, key_state == 1 ? std::nullopt : std::optional(stage));
    });
}
