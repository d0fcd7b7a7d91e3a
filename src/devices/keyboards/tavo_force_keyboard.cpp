#include "devices/keyboards/tavo_force_keyboard.h"

#include "contracts/monitor_kernel.h"
#include "devices/keyboards/frame_report.h"
#include "products/keyboards/pressure_keys.h"

tavo_force_keyboard_c::tavo_force_keyboard_c(const keyboard_model &model)
    : preset_keyboard_c(model, send_frame_report)
    , device_face<dinput_device_i>(this)
{
    for (const auto change : {&monitor_device_c::apply_finished, &monitor_device_c::reset_finished,
             &monitor_device_c::profile_switched})
        connect(this, change, this, [this] {
            if (gamepad())
                gamepad()->refresh_device(this);
        });
}

tavo_force_keyboard_c::~tavo_force_keyboard_c()
{
    if (gamepad())
        gamepad()->remove_device(this);
}

// --- the pressure keys ---

void tavo_force_keyboard_c::load_settings()
{
    preset_keyboard_c::load_settings();
    std::ranges::for_each(m_pressure_presets, pressure_keys::restore_names);
}

dinput_controller_i *tavo_force_keyboard_c::gamepad()
{
    return kernel() ? kernel()->dinput_controller() : nullptr;
}

bool tavo_force_keyboard_c::has_gamepad_functions()
{
    const QByteArray &record = table(keyboard_item::pressure_keys)[current_profile()];
    for (int key = 0; key < pressure_keys::count; ++key)
        if (record[pressure_keys::mode_at(key)] == char(pressure_keys::stick))
            return true;
    return false;
}

void tavo_force_keyboard_c::after_read_device_info()
{
    preset_keyboard_c::after_read_device_info();
    if (gamepad() && !std::exchange(m_is_gamepad, true))
        listen_to_joystick();
}

void tavo_force_keyboard_c::listen_to_joystick()
{
    constexpr quint16 joystick = 4, desktop_page = 1;
    constexpr int interface_number = 2;
    gamepad()->add_device(this);
    const auto handler = [this](const QByteArray &report) {
        if (gamepad())
            gamepad()->on_device_report(this, report.constData(), report.size());
    };
    m_worker.run([handler, vendor = vendor_id(), product = product_id()](device_link &device) {
        if (hid_device *source = device.open_more(vendor, product, joystick, desktop_page, interface_number))
            device.listen(source, handler);
    });
}

// Reports of these two kinds tell how hard keys are pressed.
void tavo_force_keyboard_c::on_hid_report(const QByteArray &bytes)
{
    if (const quint8 kind = function_report{bytes}.at(1); kind != 0xE6 && kind != 0xE7)
        preset_keyboard_c::on_hid_report(bytes);
}

// --- light ---

QByteArray tavo_force_keyboard_c::frame() const
{
    const QColor color = m_lights.field.keys[0].display_color();
    return empty_frame_report(5).left(2) + char(color.red()) + char(color.green()) + char(color.blue());
}

void tavo_force_keyboard_c::on_light_input(const function_report &report)
{
    constexpr int key_stroke = 0xFA;
    if (report.function() == key_stroke)
        m_lights.on_press(0);
}
