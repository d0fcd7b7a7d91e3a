#include "devices/mice/mouse_watch.h"

#include "foundation/log.h"

mouse_watch::mouse_watch(monitor_device_c &device, const command_protocol &protocol,
    wireless_records &records, const mouse_records &settings, color_gate &colors,
    std::function<void(bool is_linked)> on_link)
    : device_face(&device, protocol.rules.rests_with_display)
    , m_device(device)
    , m_model(*find_command_mouse_model(device.product_type()))
    , m_protocol(protocol)
    , m_records(records)
    , m_settings(settings)
    , m_colors(colors)
    , m_on_link(std::move(on_link))
{
    if (m_model.receiver)
        m_battery.emplace(m_device, make_battery_rules());
    add_polls();
}

link_rules mouse_watch::make_link_rules()
{
    link_rules rules = {.period = m_protocol.rules.link_period,
        .pair = [&protocol = m_protocol, receiver = m_model.receiver, is_this = is_receiver()](
                    device_link &device) { protocol.pair(device, receiver, is_this); },
        .on_change = [this](bool is_linked) { on_link_changed(is_linked); }};
    if (is_receiver())
        rules.ask = [this, ask = m_protocol.rules.ask_link](device_link &device) {
            const mouse_status status = ask(device);
            device.tell([this, status] { take({.signal = status.signal}); });
            return status.is_linked;
        };
    return rules;
}

battery_rules mouse_watch::make_battery_rules()
{
    const auto wishes = [this] {
        const auto &[size, icon_at, warning_at, low_level] = m_model.wireless;
        const QByteArray &chosen = m_records.m_wireless;
        const int low = low_level < 0 ? quint8(chosen[power::low_level]) : low_level;
        const bool warns = is_receiver() && chosen[warning_at] && quint8(m_records.m_level) <= low;
        return battery_wishes{.shows_icon = chosen[icon_at] != '\0', .warns_at = warns ? 100 : -1};
    };
    const auto minutes_left = [this](int) {
        return m_model.minutes_left(quint8(m_records.m_level),
            m_settings.m_settings.at(m_device.current_profile()), m_records.m_wireless);
    };
    return {.first = {m_model.percent(m_model.first_level)},
        .news = [this] { return m_records.m_news.write(); },
        .wishes = wishes,
        .picture = m_model.battery_picture,
        .minutes_left = minutes_left};
}

void mouse_watch::on_link_changed(bool is_linked)
{
    write_log(is_linked ? "device connected" : "device disconnected");
    m_records.m_is_linked = is_linked;
    m_colors.set_reachable(is_linked);
    const bool is_told_with_settings = is_linked && m_device.is_reading_device_info();
    if (!is_told_with_settings) {
        m_battery->tell_gui();
        schedule();
    }
    m_on_link(is_linked);
}

void mouse_watch::add_polls()
{
    for (const command_protocol::poll &row :
        is_receiver() ? m_protocol.rules.receiver_polls : m_protocol.rules.cable_polls) {
        status_poll &poll = m_polls.emplace_back();
        poll.row = row;
        poll.timer.emplace(m_device, row.ask, [this, &poll](const mouse_status &status) {
            if (poll.row.times > 0 && --poll.row.times == 0)
                poll.timer->stop();
            take(status);
        });
    }
}

void mouse_watch::schedule()
{
    for (auto &[row, timer] : m_polls) {
        m_records.m_is_linked &&row.times ? timer->start(row.period) : timer->stop();
        if (m_records.m_is_linked && row.is_asked_at_once)
            timer->ask_now();
    }
}

void mouse_watch::take(const mouse_status &status)
{
    const bool is_charging = status.is_charging.value_or(m_battery->is_charging());
    qint8 &level = m_records.m_level;
    if (status.level && !(is_charging && m_protocol.rules.keeps_level_while_charging)) {
        if (std::exchange(level, qint8(*status.level)) != qint8(*status.level)
            && m_protocol.rules.new_level_text)
            write_log(QString(m_protocol.rules.new_level_text).arg(*status.level));
    }
    m_colors.set_reachable(m_records.m_is_linked && (!is_receiver() || level > m_protocol.rules.dark_at));
    const qint8 signal = qint8(status.signal.value_or(m_records.m_signal));
    const bool is_other_signal = std::exchange(m_records.m_signal, signal) != signal;
    if (status.level || is_charging != m_battery->is_charging())
        m_battery->take({m_model.percent(quint8(level)), is_charging});
    else if (is_other_signal)
        m_battery->tell_gui();
}

void mouse_watch::on_os_power_status(int state)
{
    if (state != MONITOR_DIMMED)
        m_link.set_paused(state == MONITOR_OFF);
}
