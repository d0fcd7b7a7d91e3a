#include "devices/mice/ostra_mouse.h"

#include "contracts/monitor_kernel.h"
#include "foundation/product_registry.h"
#include "persistence/product_notes.h"

namespace
{
constexpr quint8 macro_function = 0x03;
constexpr quint8 first_gamepad_function = 236;
} // namespace

ostra_mouse_c::ostra_mouse_c(const mouse_model &model)
    : block_mouse_c(model)
    , device_face<dinput_device_i>(this)
{
    m_keys.expect_macros();
    for (const auto change : {&monitor_device_c::apply_finished, &monitor_device_c::reset_finished,
             &monitor_device_c::profile_switched})
        connect(this, change, this, &ostra_mouse_c::refresh_gamepad);
}

ostra_mouse_c::~ostra_mouse_c()
{
    if (m_is_writing) // and has left in the middle of it
        note_writing(false);
    if (dinput_controller_i *gamepad = kernel() ? kernel()->dinput_controller() : nullptr)
        gamepad->remove_device(this);
}

// --- the settings file ---

void ostra_mouse_c::load_settings()
{
    const bool is_new = m_held.is_new();
    if (is_new)
        m_held.load_first_settings();
    block_mouse_c::load_settings();
    if (is_new)
        save_settings();
}

// The mouse has nothing to tell. After a reset it wants the first settings again.
void ostra_mouse_c::read_device_info()
{
    if (is_busy()) {
        m_held.load_first_settings();
        save_settings();
    }
}

// The firmware updater waits while the settings file says that the mouse is being written.
void ostra_mouse_c::note_writing(bool is_on)
{
    product_notes(product_type()).set_later(notes::monitor_write_device_info, is_on);
    m_is_writing = is_on;
}

void ostra_mouse_c::after_read_device_info()
{
    load_settings();
    if (sync_macros())
        write_setting_later(settings_path(), "btn_macro_data", m_macros);
    activate_driver_status(true);
    note_writing(true);
    write_current_profile();
    m_worker.after_jobs([this] { note_writing(false); });
    listen_to_gamepad();
}

// --- the other half ---

// Null while it is not there, or has yet to read the file.
ostra_mouse_c *ostra_mouse_c::find_other_half()
{
    const quint16 partner = global_func_c::get_pid(get_partner(product_type()));
    auto *other =
        kernel() ? dynamic_cast<ostra_mouse_c *>(kernel()->find_device(vendor_id(), partner)) : nullptr;
    return other && other->is_ready() ? other : nullptr;
}

// The other half takes over all settings. It does not save them again, and so does not answer.
void ostra_mouse_c::save_settings()
{
    block_mouse_c::save_settings();
    ostra_mouse_c *other = find_other_half();
    if (!other)
        return;
    record_reader settings(m_fields.write_answer().append(m_stored_profiles.write()));
    other->m_fields.read(settings);
    other->m_stored_profiles.read(settings);
    emit other->settings_replaced();
    other->refresh_gamepad();
    other->m_owed.bring([other] { other->write_current_profile(); }); // in place of an older apply
    other->send_all_data_to_plexa();
}

// What a button of this half can change: the profile, the DPI stage, the sensitivity, the polling rate. To
// pass on all settings takes too long for each press.
void ostra_mouse_c::share_choice()
{
    ostra_mouse_c *other = find_other_half();
    if (!other)
        return;
    other->m_settings = m_settings;
    other->switch_profile(current_profile(), false); // writes the settings, too
    other->send_settings();
}

// --- the profile in use ---

// All of it, whatever the mouse held.
void ostra_mouse_c::write_current_profile()
{
    m_worker.run([](device_link &device) { device.forget(); });
    m_profile_report.write();
    write_records(m_worker, held_records(m_model.writing));
}

// The Ostra's records name no profile: a record that is the same in both profiles is not written again. When
// a program chooses the profile, the other half follows at once: by itself it would announce it again.
void ostra_mouse_c::follow_profile(bool from_device)
{
    write_records(m_worker, held_records(m_model.writing));
    block_mouse_c::follow_profile(from_device);
    if (from_device)
        return m_held.save_choice();
    ostra_mouse_c *other = find_other_half();
    if (other && other->current_profile() != current_profile())
        other->switch_profile(current_profile(), false);
}

bool ostra_mouse_c::set_dpi_stage(int stage)
{
    if (!block_mouse_c::set_dpi_stage(stage))
        return false;
    write_setting_later(settings_path(), "main_setting", m_settings);
    return true;
}

// --- macros and the gamepad ---

void ostra_mouse_c::on_hid_report(const QByteArray &bytes)
{
    const auto before = std::pair(current_profile(), m_settings);
    block_mouse_c::on_hid_report(bytes);
    if (before != std::pair(current_profile(), m_settings))
        share_choice();
    const function_report report{bytes};
    const int button = report.key().key;
    if (report.function() == macro_function && button >= 0 && button < m_model.button.count)
        m_keys.play_macro(button, report.state(), m_macros[current_profile()][button]);
}

bool ostra_mouse_c::has_gamepad_functions()
{
    const QByteArray &buttons = m_buttons[current_profile()];
    for (int button = 0; button < m_model.button.count; ++button)
        if (quint8(buttons[3 + 3 * button]) >= first_gamepad_function)
            return true;
    return false;
}

void ostra_mouse_c::refresh_gamepad()
{
    if (dinput_controller_i *gamepad = kernel() ? kernel()->dinput_controller() : nullptr)
        gamepad->refresh_device(this);
}

// Without the controller nobody needs the interface.
void ostra_mouse_c::listen_to_gamepad()
{
    constexpr quint16 joystick = 4;
    constexpr quint16 desktop_page = 1;
    constexpr int interface_number = 3;

    dinput_controller_i *gamepad = kernel() ? kernel()->dinput_controller() : nullptr;
    if (!gamepad || std::exchange(m_is_gamepad, true))
        return;
    gamepad->add_device(this);
    const auto handler = [this](const QByteArray &report) {
        if (dinput_controller_i *gamepad = kernel() ? kernel()->dinput_controller() : nullptr)
            gamepad->on_device_report(this, report.constData(), report.size());
    };
    m_worker.run([handler, vendor = vendor_id(), product = product_id()](device_link &device) {
        if (hid_device *source = device.open_more(vendor, product, joystick, desktop_page, interface_number))
            device.listen(source, handler);
    });
}
