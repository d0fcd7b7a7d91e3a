#include "devices/mice/ostra_mouse.h"

#include "contracts/monitor_kernel.h"
#include "foundation/product_registry.h"

namespace
{
constexpr quint8 macro_function = 0x03;
constexpr quint8 first_gamepad_function = 236;
constexpr const char *profile_key = "profile_setting";
} // namespace

ostra_mouse_c::ostra_mouse_c(const mouse_model &model)
    : block_mouse_c(model)
{
    m_fields.add(m_profile, {.key = profile_key, .sent = false}, is_valid);
}

ostra_mouse_c::~ostra_mouse_c()
{
    if (m_is_writing) // and has left in the middle of it
        note_writing(false);
    if (dinput_controller_i *gamepad = kernel() ? kernel()->dinput_controller() : nullptr)
        gamepad->remove_device(this);
}

// --- the settings file ---

template <class Value> void ostra_mouse_c::save(const char *key, const Value &value)
{
    settings_file file(settings_path());
    file.write(key, value);
    file.save_later();
}

void ostra_mouse_c::load_settings()
{
    QByteArray profile;
    const bool is_new = !settings_file(settings_path()).read(profile_key, profile);
    if (is_new)
        load_first_settings();
    block_mouse_c::load_settings();
    if (is_new)
        save_settings();
}

void ostra_mouse_c::load_first_settings()
{
    m_fields.load(get_default_file("ostra/OSTRA"));
}

// The mouse has nothing to tell. After a reset it wants the first settings again.
void ostra_mouse_c::read_device_info()
{
    if (is_busy()) {
        load_first_settings();
        save_settings();
    }
}

// The firmware updater waits while the settings file says that the mouse is being written.
void ostra_mouse_c::note_writing(bool is_on)
{
    settings_file file(global_func_c::get_product_setting_name(product_type()));
    file.write("monitor_write_device_info", is_on);
    file.save_later();
    m_is_writing = is_on;
}

void ostra_mouse_c::after_read_device_info()
{
    load_settings();
    if (sync_macros())
        save("btn_macro_data", m_macros);
    activate_driver_status(true);
    note_writing(true);
    write_current_profile();
    m_worker.run([](device_link &) {}, [this] { note_writing(false); });
    send_all_data_to_plexa();
    listen_to_gamepad();
    mouse_device_c::after_read_device_info();
}

// --- the profile in use ---

device_record_list ostra_mouse_c::device_records()
{
    const int profile = current_profile();
    return {{m_model.buttons, profile, m_buttons[profile]}, {m_model.settings, profile, m_settings[profile]}};
}

// All of it, whatever the mouse held.
void ostra_mouse_c::write_current_profile()
{
    m_worker.run([](device_link &device) { device.forget(); });
    mouse_device_c::write_changes();
}

void ostra_mouse_c::on_profile_id_changed(int profile, bool from_device)
{
    m_profile.current = quint8(profile);
    write_records(device_records());
    block_mouse_c::on_profile_id_changed(profile, from_device);
    refresh_gamepad();
    if (from_device)
        save(profile_key, m_profile);
}

void ostra_mouse_c::after_driver_reset()
{
    write_current_profile();
    refresh_gamepad();
    mouse_device_c::after_driver_reset();
}

bool ostra_mouse_c::set_dpi_stage(int stage)
{
    if (!block_mouse_c::set_dpi_stage(stage))
        return false;
    save("main_setting", m_settings);
    return true;
}

// --- macros and the gamepad ---

void ostra_mouse_c::on_hid_report(const QByteArray &report)
{
    block_mouse_c::on_hid_report(report);
    if (report.size() > 4 && quint8(report[2]) == macro_function)
        on_macro_key(quint8(report[3]) - 1, quint8(report[4]));
}

void ostra_mouse_c::on_macro_key(int button, int key_state)
{
    auto *player = query<macro_player_i>(kernel());
    if (!player || button < 0 || button >= m_model.button.count)
        return;
    const macro_data_t &macro = m_macros[current_profile()][button];
    player->on_macro_key(
        this, button, key_state, QByteArray(reinterpret_cast<const char *>(&macro), sizeof macro));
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
