#include "devices/headsets/ixu_air_headset.h"

#include "contracts/effect_setting.h"
#include "contracts/lighting.h"
#include "contracts/monitor_kernel.h"
#include "devices/headsets/headset_battery.h"
#include "devices/headsets/headset_report.h"
#include "foundation/log.h"
#include "foundation/product_types.h"
#include "persistence/product_notes.h"

#include <cmath>

using namespace main_setting;
using namespace wireless_setting;

namespace
{
QByteArray low_first(int word)
{
    return QByteArray(1, char(word)) + char(word >> 8);
}

QByteArray high_first(int word)
{
    return QByteArray(1, char(word >> 8)) + char(word);
}

std::optional<bool> ask_for_headset(device_link &device)
{
    const auto answer = ask_headset(
        device, bytes_of("a104064f"), 300, [](const QByteArray &report) { return report.at(1) == '\x84'; });
    return answer && (answer->at(5) & ~2) == 5;
}

std::optional<int> read_headset_version(device_link &device)
{
    const auto answer = ask_headset(
        device, bytes_of("820306"), 300, [](const QByteArray &report) { return report[1] == '\x83'; });
    return answer ? std::optional(headset_version_in(*answer)) : std::nullopt;
}

QByteArrayList programme(char mode, int count, int period, const QByteArray &colors, int index_step)
{
    constexpr int four_colors = 12;
    QByteArrayList commands = {
        bytes_of("ff02"), bytes_of("ff03") + mode + low_first(count) + low_first(period)};
    for (int at = 0; at < colors.size(); at += four_colors)
        commands += bytes_of("ff04") + low_first(at / four_colors * index_step) + colors.mid(at, four_colors);
    return commands << bytes_of("ff01");
}
} // namespace

ixu_air_headset_c::ixu_air_headset_c(int product_type)
    : sdk_headset_c(product_type)
    , device_face<vol_change_client_i>(this)
    , device_face<hb300rx_plugin_listener_i>(this)
    , m_link(*this,
          is_on_cable() ? link_rules()
                        : link_rules{.ask = ask_for_headset,
                            .period_at_first = 0,
                            .period = 0,
                            .on_change = [this](bool is_linked) { on_link(is_linked); }})
    , m_power(*this, rules_of_battery())
{
    connect(this, &monitor_device_c::settings_replaced, this, [this] { set_radio_format(); });
    connect(this, &monitor_device_c::apply_finished, this, [this] { follow_with_popup(); });
}

void ixu_air_headset_c::on_firmware_told(const std::optional<fw_info_t> &told)
{
    const bool is_in_order = m_firmware.judge(told) && has_module();
    if (!is_in_order || is_on_cable())
        return end_check(is_in_order);
    m_worker.run(
        [](device_link &device) {
            return *ask_for_headset(device) ? read_headset_version(device) : std::nullopt;
        },
        [this](std::optional<int> version) {
            m_was_off = !version;
            end_check(judge_headset(version));
        });
}

void ixu_air_headset_c::start_listening()
{
    if (!is_on_cable())
        listen();
}

void ixu_air_headset_c::start_serving()
{
    if (is_on_cable())
        m_battery = 5;
    m_link.start();
}

// The configuration program reads the notes when the device list comes, and offers the update by them.
bool ixu_air_headset_c::judge_headset(std::optional<int> version)
{
    const int headset = get_partner(product_type()),
              supported = global_func_c::get_firmware_ini_version(headset);
    product_notes noted(headset);
    noted.set_later(notes::dongle_version, mcu_version());
    if (version.value_or(0))
        noted.set_later(notes::headset_version, *version);
    noted.set(notes::headset_check, version >= supported);
    if (!version)
        return true;
    write_log(QString("Device : Device = IXU AIR RX, PLEXA supported FW = %1, Current device FW = %2")
                  .arg(supported)
                  .arg(*version));
    if (*version < supported)
        m_firmware.offer_update(headset);
    return *version >= supported;
}

void ixu_air_headset_c::read_device_info()
{
    if (is_on_cable())
        return load_settings();
    sdk_headset_c::read_device_info();
    send({}, {bytes_of("8a0706")});
}

device_worker::job ixu_air_headset_c::farewell()
{
    return [](device_link &device) {
        device.write(headset_report(bytes_of("ff02")));
        device.pause(100);
    };
}

void ixu_air_headset_c::send(const QByteArray &name, const QByteArrayList &commands)
{
    if (!m_link.is_linked())
        return;
    m_worker.run([=](device_link &device) {
        const auto write = [&] {
            return std::ranges::all_of(commands, [&](const QByteArray &command) {
                return device.write(headset_report(command)) && device.pause(50);
            });
        };
        name.isEmpty() ? write() : device.bring(name, commands.join(), write);
    });
}

void ixu_air_headset_c::write_changes()
{
    if (!m_link.is_linked())
        return m_worker.run(&device_link::note_miss);
    if (!is_on_cable()) {
        sdk_headset_c::write_changes();
        write_sidetone();
    }
    send("keen ear", {bytes_of("b8040601") + char(m_keen_ear.at(current_profile()))});
    send("shutdown",
        {bytes_of("a1040654")
            + high_first(shutdown_on.in(m_wireless) ? shutdown_time.whole_in(m_wireless) : 0)});
    if (!is_on_cable())
        write_light();
}

void ixu_air_headset_c::write_light()
{
    if (orva_effect_controller_i *effects = kernel() ? kernel()->effect_controller() : nullptr) {
        effects->set_enabled(number(common_state) >> 7);
        effects->set_value(number(common_state) & 0x7F);
    }
    write_log(QString("void hb300_basc_device_c::illumination_check():%1").arg(number(effect)), false);
    send("light", light_programme());
}

void ixu_air_headset_c::write_sidetone()
{
    send("sidetone", {bytes_of("bb070604") + char(std::min(qRound(sidetone.in(m_wireless) / 4.1), 23))});
    send("sidetone on", {bytes_of("dd07060d") + char(sidetone_on.in(m_wireless) != 0)});
}

QByteArrayList ixu_air_headset_c::light_programme() const
{
    const auto dimmed = [own = color()](int times, int by) {
        return QColor(own.red() * times / by, own.green() * times / by, own.blue() * times / by);
    };
    const QColor lit = dimmed(number(brightness), 255);
    const int pace = number(speed);
    switch (number(effect)) {
    case page_effect::blinking:
        return programme(2, 6, 190 - 10 * pace, rgb(lit) + bytes_of("000000 0000ff ffffff"), 0);
    case page_effect::breathing:
    case page_effect::heartbeat: {
        QByteArray fade;
        for (int step = 0; step < 40; ++step)
            for (const int channel : {lit.red(), lit.green(), lit.blue()})
                fade += char(int(channel - step * (channel / 40.0f)));
        return programme(2, 120, 130 - 10 * pace, fade, 12);
    }
    case page_effect::orva:
        return programme(
            2, 128, 185 - 15 * pace, gradient_table({Qt::red, Qt::blue, {0, 255, 20}, {255, 255, 20}}), 4);
    case page_effect::color_cycle:
        return programme(2, 128, 185 - 15 * pace, gradient_table(cycle_stops()), 4);
    }
    return programme(0, 1, 1, rgb(lit), 0);
}

void ixu_air_headset_c::on_vol_change(vol_type_e type, int volume, int)
{
    if (type == VT_MICROPHONE) // in 1/256 dB
        send("volume",
            {bytes_of("a107064a")
                + high_first(volume > 0 ? int(256 * 20 * std::log10(volume / 100.0f)) : 0x8000)});
}

void ixu_air_headset_c::on_vol_mute(vol_type_e type, bool mute)
{
    if (type == VT_MICROPHONE && std::exchange(m_mute_by_button, std::nullopt) != mute)
        send({}, {bytes_of("e0070600") + char(mute), bytes_of("e0040600") + char(mute)});
}

void ixu_air_headset_c::on_hid_report(const QByteArray &report)
{
    if (report.size() < 5)
        return;
    const qint8 value = report[4];
    if (report.startsWith(bytes_of("e60603")) || report.startsWith(bytes_of("e60604"))) {
        m_link.set_linked(report[2] == 3);
        on_battery(value, false);
    } else if (report.startsWith(bytes_of("8a8306"))) {
        write_log("HB300 hid_notify_battery_level:" + QString::number(value), false);
        on_battery(value, m_power.is_charging());
    } else if (report.startsWith(bytes_of("e0060300"))) {
        m_mute_by_button = value != 0;
    } else if (report.startsWith(bytes_of("e2060300")) && (value == 1 || value == 2) && is_ready()) {
        sidetone.put(m_wireless, std::clamp(sidetone.whole_in(m_wireless) + (value == 1 ? 10 : -10), 0, 100));
        write_sidetone();
        save_settings();
        send_to_gui(headset_command::sidetone_changed, write_all(quint8(sidetone.whole_in(m_wireless))));
    }
}

void ixu_air_headset_c::set_charging(bool is_charging)
{
    if (is_charging != m_power.is_charging()) // it is told with every device that comes or goes
        m_power.take({battery_percent(), is_charging});
}

void ixu_air_headset_c::on_link(bool is_linked)
{
    m_is_connected = is_linked;
    const bool was_off = std::exchange(m_was_off, !is_linked);
    if (is_linked && was_off)
        repeat_mute();
    if (!is_linked || !is_ready()) // the first read writes all by itself
        return;
    m_worker.run([](device_link &device) { device.forget(); });
    write_changes();
}

// A headset that was off hears of the mute only as a change.
void ixu_air_headset_c::repeat_mute()
{
    m_worker.run([sdk = m_sdk](device_link &device) {
        if (!sdk || !quint8(sdk(&vexlor_xear_i::is_mic_monitor_mute)))
            return;
        sdk(&vexlor_xear_i::set_mic_monitor_mute, 0);
        device.pause(200);
        sdk(&vexlor_xear_i::set_mic_monitor_mute, 1);
    });
}

void ixu_air_headset_c::on_battery(qint8 level, bool is_charging)
{
    m_battery = level;
    m_power.take({battery_percent(), is_charging});
    follow_with_popup();
}

void ixu_air_headset_c::follow_with_popup()
{
    if (!popup_on.in(m_wireless) || is_on_cable())
        return;
    if (std::exchange(m_minutes_shown, minutes_left()) != minutes_left())
        m_power.show_popup();
    m_power.fill_popup(m_is_connected);
}

int ixu_air_headset_c::minutes_left() const
{
    constexpr int minutes[][5] = {{78, 1020, 168, 277, 89}, {44, 788, 157, 263, 159}, {51, 787, 138, 186, 20},
        {49, 760, 132, 185, 15}, {43, 632, 103, 125, 5}}; // of each level, from dark to bright
    const int *row = minutes[std::ranges::count_if(std::array{0.1, 0.35, 0.6, 0.85},
        [this](double limit) { return number(brightness) / 255.0 > limit; })];
    return battery_percent() ? std::accumulate(row, row + m_battery, 0) : 0;
}

battery_rules ixu_air_headset_c::rules_of_battery()
{
    return {.first = {is_on_cable() ? 100 : 0, is_on_cable()},
        .news = [this] { return write_all(m_battery, m_is_connected); },
        .wishes = [this] { return battery_wishes{icon_on.in(m_wireless) != 0}; },
        .icon =
            [this](const battery_state &battery) {
                if (battery.is_charging)
                    return headset_battery_icon("Charging", "Charging");
                return headset_battery_icon(battery.percent ? "Standard" : "Low_Battery",
                    m_is_connected ? QString("%1%").arg(battery.percent) : "Disconnect");
            },
        .picture = "://image/HB300/Ixu-AIR_Tray-Battery-Notification.png",
        .picture_height = 100,
        .minutes_left = [this](int) { return minutes_left(); }};
}
