#include "devices/base/mouse_device.h"

#include "contracts/ipc.h"
#include "platform/clock.h"

#include <QDebug>

mouse_device_c::mouse_device_c(int product_type)
    : monitor_device_c(product_type)
    , device_face(this)
    , m_common_data_ex(profile_count)
{
    add_common_fields(m_fields);
    m_fields.add(m_common_data_ex, {.key = "MouseCommonDataEx"});
}

void mouse_device_c::on_hid_report(const QByteArray &bytes)
{
    using enum report_action;
    static constexpr report_function functions[] = {{0x01, change_profile}, {0x08, reset_news},
        {0x20, switch_profile}, {0x60, open_program}, {0x80, start_countdown}, {0x90, stop_countdown},
        {0xA0, open_plexa}, {0xF0, media}};
    const function_report report{bytes};
    switch (report.function()) {
    case 0x10:
        return m_keys.scroll_sideways(report.value() == 1);
    case 0x30:
        return on_calibration_end(report.value() == 1);
    case 0xB0:
        if (report.value() >= 1 && report.value() <= 5)
            set_dpi_stage(report.value() - 1);
        return;
    case 0xC0:
        return on_device_change_sensitivity(qint8(report.at(3)), qint8(report.at(4)));
    case 0xD0:
        return on_device_change_polling_rate(report.value());
    case 0xF2:
        if (report.is_press())
            m_keys.run_os_function(report.value());
        return;
    case 0xF3: // the kind, then the button
        return m_keys.quick_launch(key_actions::launch_program + report.value() - 1, {report.at(4) - 1});
    case 0xFF:
        return m_keys.act_on_partner(report.key(), report.state());
    }
    run_report_function(*this, m_keys, functions, report);
}

void mouse_device_c::forget_kept_settings()
{
    clear_profiles();
    m_common_data_ex.fill({});
    emit settings_replaced();
}

void mouse_device_c::follow_user(std::function<void()> choice)
{
    choice();
    m_choices.push_back({now_ms(), std::move(choice)});
    if (is_applying())
        write_changes();
}

// The configuration program sends the mouse's settings as it knows them.
bool mouse_device_c::read_state(record_reader &in)
{
    constexpr int time_to_hear = 500; // ms, in which news have surely reached it
    if (!monitor_device_c::read_state(in))
        return false;
    std::erase_if(m_choices, [](const recent_choice &one) { return now_ms() - one.made_at > time_to_hear; });
    for (const recent_choice &one : m_choices)
        one.make();
    if (!m_choices.empty())
        send_all_data_to_plexa();
    return true;
}

void mouse_device_c::on_calibration_end(bool is_done)
{
    send_to_gui(MSC_MOUSE_LMZ_CALIBRATION_FINISH, write_all(is_done));
}

bool mouse_device_c::set_dpi_stage(int stage)
{
    on_dpi_change(get_dpi(current_profile(), stage), get_current_dpi(current_profile()));
    return true;
}

void mouse_device_c::on_dpi_change(int dpi, int previous_dpi)
{
    if (!m_sounds.is_on(dpi_sound))
        return;
    qDebug() << "void mouse_device_c::on_dpi_change(int f_dpi, int f_prev_dpi)" << dpi;
    if (dpi % 200 == 0 && dpi <= 16000)
        m_sounds.play(QString("%1_DPI").arg(dpi));
    else
        m_sounds.play(dpi < previous_dpi ? "DPI_DOWN" : "DPI_UP");
}

int next_dpi_stage(bool up, int current, int enabled_mask)
{
    const auto is_enabled = [enabled_mask](int stage) { return stage < 5 && enabled_mask >> stage & 1; };
    if (!is_enabled(current) && !up)
        return -1;
    const int step = up ? 1 : -1;
    for (int stage = is_enabled(current) ? current + step : 0; stage >= 0 && stage < 5; stage += step)
        if (is_enabled(stage))
            return stage;
    return -1;
}
