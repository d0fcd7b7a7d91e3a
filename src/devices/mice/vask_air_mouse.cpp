#include "devices/mice/vask_air_mouse.h"

#include "contracts/ipc.h"
#include "foundation/log.h"
#include "persistence/product_notes.h"

namespace
{
std::optional<QByteArray> read_status(device_link &device)
{
    QByteArray status = battery_records().status;
    return device.get_feature(status) ? std::optional(status) : std::nullopt;
}

QByteArray driver_state(bool is_active)
{
    return QByteArray("\x0E\6").append(is_active).leftJustified(6, 0);
}
} // namespace

vask_air_mouse_c::vask_air_mouse_c(const mouse_model &model)
    : vask_pro_mouse_c(model)
    , device_face<bluetooth_link_listener_i>(this)
    , m_poll(*this, read_status, [this](const std::optional<QByteArray> &status) { on_status(status); })
{
    m_records.add_fields(m_fields);
    connect(this, &monitor_device_c::apply_finished, [this] { show_popup(); });
}

void vask_air_mouse_c::read_device_info()
{
    m_worker.run(read_status, [this](const std::optional<QByteArray> &status) {
        m_records.status = status.value_or(m_records.status);
    });
    vask_pro_mouse_c::read_device_info();
    m_worker.run(set_features({driver_state(true)}));
}

void vask_air_mouse_c::after_read_device_info()
{
    constexpr int battery_period = 30000; // ms
    vask_pro_mouse_c::after_read_device_info();
    m_battery.take({m_records.level()});
    show_popup();
    m_poll.start(battery_period);
}

QVector<QByteArray> vask_air_mouse_c::farewell_reports()
{
    return QVector{driver_state(false)} + vask_pro_mouse_c::farewell_reports();
}

void vask_air_mouse_c::set_bt_link_state(bool is_linked)
{
    if (std::exchange(m_records.is_on_bluetooth, is_linked) != is_linked)
        send_to_gui(MSC_BLUETOOTH_LINK, write_all(is_linked));
}

// --- the battery ---

battery_rules vask_air_mouse_c::make_battery_rules()
{
    return {.news = [this] { return write_all(qint8(m_records.level())); },
        .wishes =
            [this] { return battery_wishes{.shows_icon = m_records.wishes.at(m_records.icon_at) != 0}; },
        .picture = "://image/battery/Vask_Air_Notification.png",
        .minutes_left = vask_air_minutes_left};
}

void vask_air_mouse_c::on_status(const std::optional<QByteArray> &status)
{
    if (!status)
        return;
    const int percent = quint8(status->at(m_records.level_at));
    write_log(QString("void vask_air_base_c::battery_life(quint8 f_life_level) %1").arg(percent));
    if (percent != m_records.level())
        take_level(percent);
}

void vask_air_mouse_c::take_level(int percent)
{
    if (percent > 100)
        return;
    const bool is_new = percent != m_records.level();
    m_records.status[m_records.level_at] = char(percent);
    m_battery.take({percent});
    if (is_new)
        show_popup();
}

void vask_air_mouse_c::show_popup()
{
    if (m_records.wishes.at(m_records.popup_at))
        m_battery.show_popup();
}

// --- what the mouse reports ---

void vask_air_mouse_c::on_hid_report(const QByteArray &bytes)
{
    enum { battery_function = 1, reset_function = 8 };
    enum { running, done, failed };
    const function_report report{bytes};
    if (report.function() == battery_function)
        return take_level(report.value());
    if (report.function() == reset_function && report.value() <= failed) {
        m_is_resetting_itself = report.value() == running;
        if (report.value() == failed)
            return on_reset_failed();
    }
    vask_pro_mouse_c::on_hid_report(bytes);
}

bool vask_air_mouse_c::set_dpi_stage(int stage)
{
    return !m_is_resetting_itself && vask_pro_mouse_c::set_dpi_stage(stage);
}

// The mouse counts the rates from 1.
void vask_air_mouse_c::on_device_change_polling_rate(quint8 code)
{
    if (!m_is_resetting_itself && code > 0)
        vask_pro_mouse_c::on_device_change_polling_rate(quint8(std::min(code - 1, 3)));
}

// --- a reset ---

bool vask_air_mouse_c::read_reset_state(record_reader &in)
{
    const QByteArray wishes = m_records.wishes; // the computer keeps them, not the mouse
    const bool is_read = vask_pro_mouse_c::read_reset_state(in);
    m_records.wishes = wishes;
    return is_read;
}

// Nobody knows how far the mouse has come: it is read again. A reset after an update is not tried twice.
void vask_air_mouse_c::on_reset_failed()
{
    write_log("Vask Air device reset fail");
    if (!is_ready()) {
        product_notes(product_type()).set_later(notes::auto_reset, false);
        return fail_reset();
    }
    start_first_read();
    when_started([this] { fail_reset(); });
}
