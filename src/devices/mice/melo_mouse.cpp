#include "devices/mice/melo_mouse.h"

#include "contracts/ipc.h"
#include "contracts/monitor_kernel.h"
#include "foundation/log.h"
#include "platform/input.h"

// These mice have no driver status: report 14 is for their lights.
void melo_mouse_c::introduce()
{
    write_log("Send device information to Vexlor Parl.");
    if (kernel())
        kernel()->send_parl_device_info(product_id());
}

// --- functions that need the computer ---

void melo_mouse_c::on_hid_report(const QByteArray &report)
{
    const auto byte = [&report](int at) { return at < report.size() ? quint8(report[at]) : 0; };
    const bool is_release = byte(5) == 1;
    if (byte(2) == 0xEE)
        on_buttons_report(quint16(byte(4) | byte(5) << 8));
    if (byte(2) != 0xF0 && byte(2) != 0xF1)
        lit_mouse_c::on_hid_report(report);
    else if (report.size() > 4 && !is_release)
        byte(2) == 0xF0 ? on_media_function(report) : on_quick_function(report);
}

// A bit for each button; of those that are there, it is off while the button is pressed.
void melo_mouse_c::on_buttons_report(quint16 mask)
{
    constexpr quint16 released = 0x00E7;
    constexpr int thumb_button = 6;
    const auto is_flip_shift = [this](int button) {
        const QByteArray assignment = m_buttons[current_profile()].mid(m_model.button.place_of(button), 4);
        return assignment[2] == char(1) && assignment[3] == char(10);
    };
    on_buttons_changed(mask ^ released, {is_flip_shift, [](int button) { return button == thumb_button; }});
}

void melo_mouse_c::on_media_function(const QByteArray &report)
{
    constexpr media_key keys[] = {
        media_key::previous, media_key::next, media_key::play_pause, media_key::stop, media_key::mute};
    constexpr int first_key = 2;
    constexpr int volume_up = 7;
    constexpr int volume_down = 8;
    const int function = quint8(report[3]);
    if (function >= first_key && function < volume_up)
        tap_key(keys[function - first_key]);
    else if ((function == volume_up || function == volume_down) && has_sound(volume_sound))
        play_sound(function == volume_up ? "VOLUME_UP" : "VOLUME_DOWN");
}

void melo_mouse_c::on_quick_function(const QByteArray &report)
{
    const int function = quint8(report[3]);
    const int argument = quint8(report[4]);
    const char pressed[] = {3, 5, 0, char(argument), 0}; // as other mice report it
    const QByteArray key_report(pressed, sizeof pressed);
    switch (function) {
    case 1:
        on_open_program_report(key_report);
        return;
    case 2:
        on_open_plexa_key(key_report);
        return;
    case 3:
        on_timer_start_report(key_report);
        return;
    case 4:
        on_timer_stop_report(key_report);
        return;
    case 5:
    case 6:
    case 7:
        run_quick_launch(launch_program + function - 5, argument - 1);
        return;
    }
    if ((function >= 8 && function <= 19) || (function >= 35 && function <= 55))
        run_os_function(function - 7);
}

// --- DPI that adapts to the user ---

bool melo_mouse_c::is_dpi_automatic() const
{
    const int stage = setting(m_model.dpi.current_at);
    return stage < 5 && (setting(m_model.dpi.automatic_at) >> stage & 1);
}

QByteArray melo_mouse_c::dpi_report(bool stays) const
{
    const QByteArray &record = m_settings[current_profile()];
    const int offset = 2 * setting(m_model.dpi.current_at);
    return QByteArray("\x12\x40\0", 3) + record.mid(m_model.dpi.at + offset, 2)
        + record.mid(m_model.dpi.y_at + offset, 2) + QByteArray(1, char(stays)).leftJustified(57, 0);
}

void melo_mouse_c::on_dpi_automatic_calibrate_finish(bool add_dpi)
{
    if (!is_ready() || !is_dpi_automatic())
        return;
    const int stage = setting(m_model.dpi.current_at);
    m_model.dpi.move(m_settings[current_profile()], stage, add_dpi);
    send_to_gui(MSC_GET_MAIN_SETTING, write_all(m_settings)); // the mouse's own record stays as it is
    m_worker.run([report = dpi_report(m_model.is_kept_on_computer)](
                     device_link &device) { device.set_feature(report); });
    write_log(QString("Change DPI : %1").arg(get_dpi(current_profile(), stage)));
}

QVector<QByteArray> melo_mouse_c::farewell_reports()
{
    QVector<QByteArray> reports = lit_mouse_c::farewell_reports();
    if (is_dpi_automatic())
        reports.append(dpi_report(true));
    return reports;
}
