#include "devices/mice/radio_battery.h"

#include "foundation/log.h"
#include "foundation/product_registry.h"

#include <QDateTime>
#include <QFile>

radio_battery::radio_battery(const radio_light::mouse_parts &mouse, qint8 &level, radio_light &light)
    : m_mouse(mouse)
    , m_level(level)
    , m_light(light)
    , m_battery(mouse.device, make_rules())
    , m_level_poll(
          mouse.device,
          [session = mouse.session](device_link &) {
              return reading{
                  session->library().byte("GetBattery"), session->library().call("GetBatteryVoltage")};
          },
          [this](const reading &told) { on_reading(told); })
    , m_charging_poll(
          mouse.device,
          [session = mouse.session](device_link &) { return bool(session->library().byte("IsInCharging")); },
          [this](bool is_charging) { on_charging(is_charging); })
    , m_signal_poll(
          mouse.device,
          [session = mouse.session](
              device_link &) { return qint8(session->library().byte("GetSignalStrength")); },
          [this](qint8 signal) {
              m_signal = signal;
              m_battery.tell_gui();
          })
{
    QObject::connect(&mouse.device, &monitor_device_c::became_ready, [this] { start(); });
}

battery_rules radio_battery::make_rules()
{
    constexpr int low = 20;
    const radio_records &records = m_mouse.records;
    return {.first = {.percent = 100},
        .news = [&] { return write_all(records.m_is_reachable, m_level, m_signal); },
        .wishes =
            [&] {
                const bool warns = is_receiver() && records.m_wireless[radio_wireless::warns];
                return battery_wishes{bool(records.m_wireless[radio_wireless::shows_icon]), warns ? low : -1};
            },
        .picture = m_mouse.model.battery_picture,
        .minutes_left =
            [&](int percent) {
                return records.battery_minutes_left(m_mouse.model, m_mouse.device.current_profile(), percent);
            }};
}

void radio_battery::start()
{
    m_level_poll.start(60000);
    if (is_receiver()) {
        m_signal_poll.ask_now();
        m_signal_poll.start(1000);
    }
    if (is_receiver() && !m_mouse.model.has_dock) // then nothing charges it unseen
        return take({m_level, false});
    m_charging_poll.start(2000);
    m_mouse.device.worker().run(
        [session = m_mouse.session](device_link &) { return bool(session->library().byte("IsInCharging")); },
        [this](bool is_charging) {
            take({m_level, is_charging});
        });
}

void radio_battery::on_link_changed()
{
    m_battery.tell_gui();
    if (m_mouse.records.m_is_reachable)
        m_level_poll.ask_now();
}

void radio_battery::on_reading(const reading &told)
{
    const bool is_known = told.percent <= 100;
    const bool is_new_level = is_known && told.percent != m_level && !m_battery.is_charging();
    if (is_new_level)
        write_log(QString("%1 read battery level = %2").arg(m_mouse.model.log_name).arg(told.percent));
    if (QFile::exists(global_func_c::get_update_path() + "test.ini"))
        note_for_testers(told, is_new_level);
    m_voltage = told.voltage;
    take({is_known ? told.percent : m_level, m_battery.is_charging()});
}

void radio_battery::on_charging(bool is_charging)
{
    if (is_charging != m_battery.is_charging())
        take({m_level, is_charging});
}

void radio_battery::take(const battery_state &state)
{
    m_level = qint8(state.percent);
    m_battery.take(state);
    m_light.on_battery(state.percent, state.is_charging);
}

void radio_battery::note_for_testers(const reading &told, bool is_new_level) const
{
    const QString now = make_time_stamp(QDateTime::currentDateTime());
    const auto note = [&now](const char *file_name, const QString &text) {
        settings_file file(global_func_c::get_setting_path() + file_name);
        file.set_plain_value(now, text);
        file.save_later();
    };
    const QString level = QString::number(told.percent), voltage = QString::number(told.voltage);
    const bool is_vask = m_mouse.model.has_dock;
    if (is_new_level)
        note(is_vask ? "VaskXpAirBattery.ini" : "ZinthProAirBattery.ini", level);
    if (is_vask)
        note("VasXPAirBattery.ini",
            QString("Vask Xp Air read battery level = %1, Voltage level=%2 date_time=%3")
                .arg(level, voltage, now));
    else if (told.voltage != m_voltage)
        note("ZinthProAirBatteryVoltage.ini", QString("Battery Level:%1, Voltage:%2").arg(level, voltage));
}
