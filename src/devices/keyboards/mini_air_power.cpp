#include "devices/keyboards/mini_air_power.h"

#include "devices/keyboards/mini_air_commands.h"
#include "foundation/log.h"
#include "foundation/product_types.h"
#include "foundation/siblings.h"
#include "platform/clock.h"

using namespace mini_air;

mini_air_power::mini_air_power(
    monitor_device_c &device, mini_air_records &records, std::function<void()> on_return)
    : m_device(device)
    , m_records(records)
    , m_on_return(std::move(on_return))
    , m_is_behind_receiver(is_like(device.product_type(), {product::kaldor2_mini_air_dongle}))
    , m_charging_poll(
          device, [](device_link &link) { return ask_byte(link, get_charging); },
          [this](std::optional<int> told) { take_charging(told); })
    , m_signal_poll(
          device, [](device_link &link) { return ask_byte(link, get_signal); },
          [this](std::optional<int> told) { take_signal(told); })
{
    constexpr int longest_silence = 15000; // ms
    m_silence.setSingleShot(true);
    m_silence.setInterval(real_ms(longest_silence));
    m_silence.callOnTimeout([this] { m_link.set_paused(false); });
}

link_rules mini_air_power::rules_of_link()
{
    constexpr int period = 10000; // ms
    return {.ask =
                [this](device_link &device) {
                    const std::optional<int> level = ask_byte(device, get_battery);
                    device.tell([this, level] { level ? take_level(*level) : take_no_answer(); });
                    return level ? std::optional(true) : std::nullopt;
                },
        .period_at_first = period,
        .period = period,
        .on_change =
            [this](bool is_linked) {
                tell_gui();
                if (is_linked)
                    m_on_return();
            }};
}

battery_rules mini_air_power::rules_of_battery()
{
    return {.first = {},
        .news = [this] { return write_all(qint8(m_battery.battery_level()), qint8(m_signal), is_linked()); },
        .wishes =
            [this] {
                const bool warns = m_is_behind_receiver && m_records.wireless(warning_on_at);
                return battery_wishes{m_records.wireless(icon_on_at) != 0,
                    warns ? m_records.wireless(warning_level_at) - 1 : -1};
            },
        .icon =
            [](const battery_state &battery) {
                constexpr int low = 40;
                const QString name = battery.is_charging ? "Charging"
                    : battery.percent < low              ? "Low_Battery"
                                                         : "Standard";
                return battery_icon{
                    "://image/battery/Keyboard_Icon_" + name + ".ico", QString("%1%").arg(battery.percent)};
            },
        .picture = "://image/battery/KaldorII_Mini_Air_Notification.png",
        .minutes_left = [](int percent) { return 60 * hours_left(percent); }};
}

void mini_air_power::read_state()
{
    constexpr int period = 60000; // ms
    if (m_is_behind_receiver)
        m_signal_poll.ask_now();
    m_charging_poll.ask_now();
    (m_is_behind_receiver ? m_signal_poll : m_charging_poll).start(period);
    m_link.set_paused(true);
    m_silence.start();
}

void mini_air_power::take_notification(int level)
{
    take_level(level);
    m_link.set_linked(true);
    m_link.set_paused(true);
    m_silence.start();
}

void mini_air_power::take_level(int level)
{
    if (level != m_battery.battery_level())
        write_log(QString("Kaldor2_mini_air:battery level is changed, previous level:%1, current level:%2")
                      .arg(m_battery.battery_level())
                      .arg(level));
    m_battery.take({level, m_battery.is_charging()});
    keep_live_bytes();
}

// A keyboard that is switched on while it is asked may miss the question. It is there when it has spoken.
void mini_air_power::take_no_answer()
{
    tell_gui(); // before the stored settings, with which alone the window takes the keyboard for linked
    if (!m_silence.isActive())
        m_link.set_linked(false);
}

void mini_air_power::take_charging(std::optional<int> told)
{
    if (told)
        m_battery.take({m_battery.battery_level(), *told != 0});
    keep_live_bytes();
}

void mini_air_power::take_signal(std::optional<int> told)
{
    m_signal = quint8(told.value_or(m_signal));
    keep_live_bytes();
    tell_gui();
}

void mini_air_power::keep_live_bytes()
{
    m_records.m_wireless[signal_at] = char(m_signal);
    m_records.m_wireless[charging_at] = m_battery.is_charging();
    m_records.m_wireless[battery_at] = char(m_battery.battery_level());
}
