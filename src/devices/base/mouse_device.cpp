#include "devices/base/mouse_device.h"

#include "contracts/ipc.h"
#include "devices/base/report_functions.h"

#include <QDebug>

mouse_device_c::mouse_device_c(int product_type)
    : monitor_device_c(product_type)
    , m_common_data_ex(profile_count)
{
    add_common_fields(m_fields);
    m_fields.add(m_common_data_ex, {.key = "MouseCommonDataEx"});
}

void mouse_device_c::on_hid_report(const QByteArray &report)
{
    static constexpr report_function<mouse_device_c> functions[] = {
        {0x01, &mouse_device_c::on_profile_change_report},
        {0x08, &mouse_device_c::on_device_reset_report},
        {0x10, &mouse_device_c::on_horizontal_scroll_report},
        {0x20, &mouse_device_c::on_profile_switch_report},
        {0x30, &mouse_device_c::on_calibration_report},
        {0x60, &mouse_device_c::on_open_program_report},
        {0x80, &mouse_device_c::on_timer_start_report},
        {0x90, &mouse_device_c::on_timer_stop_report},
        {0xA0, &mouse_device_c::on_open_plexa_key},
        {0xB0, &mouse_device_c::on_dpi_stage_report},
        {0xC0, &mouse_device_c::on_device_change_sensitivity},
        {0xD0, &mouse_device_c::on_device_change_polling_rate},
        {0xF0, &mouse_device_c::on_media_key_report},
        {0xF2, &mouse_device_c::on_os_function_report},
        {0xF3, &mouse_device_c::on_quick_launch_report},
        {0xFF, &mouse_device_c::on_parl_key_report},
    };
    run_report_function(*this, functions, report);
}

void mouse_device_c::on_os_function_report(const QByteArray &report)
{
    if (report[4] == 0)
        run_os_function(quint8(report[3]));
}

void mouse_device_c::on_calibration_report(const QByteArray &report)
{
    send_to_gui(MSC_MOUSE_LMZ_CALIBRATION_FINISH, write_all(report[3] == 1));
}

void mouse_device_c::on_dpi_stage_report(const QByteArray &report)
{
    const int stage = quint8(report[3]) - 1;
    if (stage >= 0 && stage < 5)
        set_dpi_stage(stage);
}

bool mouse_device_c::set_dpi_stage(int stage)
{
    on_dpi_change(get_dpi(current_profile(), stage), get_current_dpi(current_profile()));
    return true;
}

void mouse_device_c::on_dpi_change(int dpi, int previous_dpi)
{
    if (!has_sound(dpi_sound))
        return;
    qDebug() << "void mouse_device_c::on_dpi_change(int f_dpi, int f_prev_dpi)" << dpi;
    if (dpi % 200 == 0 && dpi <= 16000)
        play_sound(QString("%1_DPI").arg(dpi));
    else
        play_sound(dpi < previous_dpi ? "DPI_DOWN" : "DPI_UP");
}

void mouse_device_c::on_parl_lock_aim(char function, char key_state)
{
    constexpr int lowest = 0xF7;
    const int level = quint8(function) - lowest + 1;
    QByteArray report = QByteArray("\x10\x10").leftJustified(16, 0);
    if (key_state != 1)
        report[4] = char(level >= 1 && level <= 5 ? level : 1);
    m_worker.run([report](device_link &device) { device.set_feature(report); });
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
