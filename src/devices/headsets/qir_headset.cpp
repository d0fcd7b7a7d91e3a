#include "devices/headsets/qir_headset.h"

#include "contracts/ipc.h"
#include "contracts/monitor_kernel.h"
#include "contracts/volume.h"
#include "devices/headsets/headset_battery.h"
#include "devices/headsets/headset_report.h"
#include "foundation/log.h"
#include "foundation/product_pairs.h"
#include "foundation/product_registry.h"
#include "foundation/siblings.h"
#include "foundation/system_helpers.h"
#include "persistence/product_notes.h"
#include "platform/clock.h"

using namespace qir;

qir_headset_c::qir_headset_c(int product_type)
    : computer_set_device_c(product_type)
    , device_face(this)
    , m_receiver(receiver_of(product_type))
    , m_link(*this, is_on_cable() ? link_rules() : rules_of_link())
    , m_power(*this, rules_of_battery())
    , m_battery_poll(
          *this, [has_dock = has_dock()](device_link &device) { return poll_battery(device, has_dock); },
          [this](std::optional<battery_reading> told) {
              if (told && m_link.is_linked())
                  on_battery(*told);
          })
    , m_light(*this, *this, m_link, has_dock())
    , m_clicks([this](int steps) { turn_dial(steps); })
{
    add_fields(m_receiver, m_fields, *this);
    m_log.firmware = headset_firmware_text;
    m_log.reset_done = "Device : On device reset finish\ndevice = %1";
    m_is_connected = is_on_cable();
    m_saving.setSingleShot(true);
    m_saving.setInterval(real_ms(60000));
    m_saving.callOnTimeout(this, [this] { save_settings(); });
    on_command(apply_at_once_command, [this](const QByteArray &state) { apply_at_once(state); });
    connect(this, &monitor_device_c::leaving, this, &qir_headset_c::on_leaving);
}

bool qir_headset_c::has_dock() const
{
    return is_dock(m_receiver);
}

QString qir_headset_c::headset_name() const
{
    return has_dock() ? "QIR MAX AIR" : "QIR PRO AIR";
}

qir_sound qir_headset_c::sound()
{
    return {query<waves_driver_i>(kernel()), headset_name(), *this, current_profile()};
}

// --- the start and the end ---

void qir_headset_c::on_firmware_told(const std::optional<fw_info_t> &told)
{
    if (is_like(product_type(), {product::qir_pro_air_dongle})
        && is_zirco_installed()) { // that program serves the headset
        m_firmware.take(told);
        m_firmware.mark_in_order();
        return end_check(false);
    }
    if (!told)
        m_firmware.offer_update(product_type());
    if (is_on_cable()) // no further device is behind it, though the configuration program looks for one
        product_notes(product_type()).set(notes::mouse_check, true);
    const bool is_in_order = m_firmware.judge(told);
    is_in_order && !is_on_cable() ? check_headset_firmware() : end_check(is_in_order);
}

// A receiver is served only together with a headset of the right firmware, or without one.
void qir_headset_c::check_headset_firmware()
{
    const int headset = get_partner(m_receiver), supported = global_func_c::get_firmware_ini_version(headset);
    m_worker.run(
        [supported, ask = rules_of_link().ask, name = global_func_c::get_disp_name(m_receiver)](
            device_link &device) {
            return ask(device).value_or(false) ? read_headset_version(device, name) : supported;
        },
        [=, this](std::optional<int> version) {
            if (version)
                log_product(
                    headset, headset_firmware_text, {QString::number(supported), QString::number(*version)});
            const bool is_in_order = !version || m_link.note_unit_version(version); // it may just have left
            if (!is_in_order && kernel())
                kernel()->remove_fw_ok_product(m_receiver);
            end_check(is_in_order);
        });
}

void qir_headset_c::start_listening()
{
    if (!is_on_cable())
        listen();
}

void qir_headset_c::start_serving()
{
    m_is_served = true;
    m_link.start();
}

void qir_headset_c::load_settings()
{
    const QString name = global_func_c::get_disp_name(product_type());
    write_log(QString("Prepare to load %1 setting : %2").arg(name, settings_path()), false);
    computer_set_device_c::load_settings();
    if (const settings_file file(settings_path()); file.plain_value("ProfileSettings").isValid()) {
        bool is_muted = false;
        int volume = usual_sidetone;
        file.read("MicMonitorMute", is_muted);
        file.read("MicMonitorVolume", volume);
        set_sidetone(!is_muted, volume);
    } else {
        write_log(QString("Prepare to generate default %1 settings").arg(name), false);
    }
    write_log(QString("Load %1 setting finish").arg(name), false);

    m_was_away |= !m_link.is_linked();
    if (m_is_served && has_dock() && !m_link.is_linked())
        m_light.write(); // the dock shines without its headset, too
}

void qir_headset_c::save_settings()
{
    m_saving.stop();
    settings_file file(settings_path());
    file.write("MicMonitorMute", !sidetone_on.in(m_microphone.at(current_profile())));
    file.write("MicMonitorVolume", int(sidetone.whole_in(m_microphone.at(current_profile()))));
    computer_set_device_c::save_settings();
}

void qir_headset_c::read_device_info()
{
    // What was set while the headset was away is newer than the file, and than an apply that waits for it.
    if (m_saving.isActive()) {
        save_settings();
        renew_owed();
    }
    load_settings();
    if (is_on_cable())
        return;
    const auto ask = [is_asked = has_dock() || !m_was_away](device_link &device) {
        device.forget(); // the headset has not heard what its dock was told alone
        return is_asked ? read_device_settings(device) : std::nullopt;
    };
    m_worker.run(ask, [this](std::optional<bool> has_own_wave) {
        if (has_own_wave.value_or(false))
            m_light.leave_own_wave();
        write_changes();
    });
}

void qir_headset_c::after_read_device_info()
{
    if (is_on_cable())
        return;
    m_battery_poll.ask_now();
    if (auto *driver = query<waves_driver_i>(kernel()))
        driver->set_audio_target(headset_name());
    if (auto *notice = query<audio_driver_notice_i>(kernel()))
        notice->check_sound_devices(headset_name());
}

void qir_headset_c::on_leaving()
{
    if (m_saving.isActive())
        save_settings();
    if (m_sidetone)
        std::exchange(m_sidetone, nullptr)->remove_device(headset_name());
}

device_worker::job qir_headset_c::farewell()
{
    if (is_on_cable() || !m_link.is_linked())
        return {};
    return [](device_link &device) { set_right_wheel_enable(device, true); };
}

// --- settings ---

void qir_headset_c::write_changes()
{
    sound().send_all();
    write_sidetone();
    if (m_link.is_linked() || has_dock())
        m_light.write();
    if (!m_link.is_linked())
        return m_worker.run(&device_link::note_miss);
    m_worker.run([is_receiver = !is_on_cable(), has_dock = has_dock(), volume = m_tones.at(tone_volume.at),
                     prompts = m_tones.at(voice_prompt.at),
                     sleeps = standby_on.in(m_wireless) != 0](device_link &device) {
        if (is_receiver)
            device.bring("standby", {1, sleeps}, [&] { return set_standby(device, sleeps, has_dock); });
        device.bring("tones", {1, volume}, [&] { return set_tone_volume(device, volume); });
        if (is_receiver && has_dock)
            device.bring("prompts", {1, prompts}, [&] { return set_voice_prompt(device, prompts); });
        if (is_receiver)
            device.bring("dial", "reports", [&] { return set_right_wheel_enable(device, false); });
    });
}

// The user is dragging a slider, and wants to hear it.
void qir_headset_c::apply_at_once(const QByteArray &state)
{
    record_reader in(state);
    const auto lights_before = std::tuple(m_lights, m_colors, current_profile());
    if (!takes_changes() || is_busy() || !read_state(in))
        return;
    write_changes();
    if (lights_before != std::tuple(m_lights, m_colors, current_profile()))
        m_light.restore();
    m_saving.start();
}

void qir_headset_c::write_sidetone()
{
    if (!m_sidetone && !is_on_cable() && (m_sidetone = query<mic_monitor_i>(kernel())))
        m_sidetone->add_device(headset_name());
    if (!m_sidetone)
        return;
    const QByteArray &wanted = m_microphone.at(current_profile());
    m_sidetone->set_change_client(headset_name(), nullptr);
    m_sidetone->set_monitor_muted(headset_name(), !sidetone_on.in(wanted));
    m_sidetone->set_monitor_volume(headset_name(), sidetone.whole_in(wanted));
    m_sidetone->set_change_client(headset_name(), this);
}

void qir_headset_c::follow_sidetone()
{
    set_sidetone(!m_sidetone->is_monitor_muted(headset_name()), m_sidetone->monitor_volume(headset_name()));
    tell_of_sound();
}

void qir_headset_c::tell_of_sound()
{
    const int profile = current_profile();
    send_to_gui(MSC_REFRESH_DATA_SETTINGS,
        write_all(qint32(profile), m_game.at(profile), m_keen_ear.at(profile), m_microphone.at(profile)));
    m_saving.start();
}

// --- link and battery ---

link_rules qir_headset_c::rules_of_link()
{
    const auto ask = [this, has_dock = has_dock(), name = global_func_c::get_disp_name(m_receiver),
                         was_docked = std::make_shared<bool>()](device_link &device) -> std::optional<bool> {
        if (const auto is_docked = has_dock ? docking_ping(device, name) : std::nullopt) {
            device.tell([this, is_docked] { on_dock(*is_docked); });
            if (std::exchange(*was_docked, *is_docked) || *is_docked)
                return false;
        }
        return check_headset_connection(device, name);
    };
    return {.ask = ask, .period = 1000, .on_change = [this](bool is_linked) { on_link(is_linked); }};
}

void qir_headset_c::on_link(bool is_linked)
{
    m_is_connected = is_linked;
    m_is_charging &= is_linked || m_is_docked; // of a headset that is away nothing is known
    m_power.tell_gui();
    if (!is_linked)
        return m_battery_poll.stop();
    m_battery_poll.start(5000);
    m_light.set_waking(true);
    if (!is_ready())
        return;
    m_worker.run([](device_link &device) { device.forget(); });
    write_changes();
    m_light.restore();
    m_battery_poll.ask_now();
}

void qir_headset_c::on_dock(bool is_docked)
{
    if (std::exchange(m_is_docked, is_docked) == is_docked)
        return;
    m_light.set_docked(is_docked);
    m_is_charging = is_docked;
    m_power.close_popup();
    m_power.take({battery_percent(), is_docked});
    if (is_docked)
        return;
    write_log("Device's dock status is changed");
    m_link.set_paused(true); // its radio takes a moment
    call_after(2000, this, [this] { m_link.set_paused(false); });
}

void qir_headset_c::on_battery(const battery_reading &told)
{
    m_battery = told.level;
    m_is_charging = told.is_charging;
    m_power.take({battery_percent(), told.is_charging});
    const bool is_low = popup_on.in(m_wireless) && !told.is_charging && told.level < 3;
    const bool has_warned = std::exchange(m_has_warned, is_low);
    if (!is_low)
        return m_power.close_popup();
    has_warned ? m_power.fill_popup() : m_power.show_popup();
}

int qir_headset_c::minutes_left()
{
    constexpr int minutes[][5] = {{29, 37, 206, 495, 301}, {32, 24, 185, 489, 256}, {33, 35, 197, 455, 268},
        {31, 39, 185, 431, 278}, {34, 56, 154, 364, 188}}; // of each level, from dark to bright
    const int *row = minutes[std::clamp((m_light.brightness() + 32) / 64, 0, 4)];
    return m_battery < 0 || m_battery > 5 ? 255 : std::accumulate(row, row + m_battery, 0);
}

battery_rules qir_headset_c::rules_of_battery()
{
    return {.first = {},
        .news = [this] { return write_all(m_battery, m_is_connected, m_is_charging); },
        .wishes = [this] { return battery_wishes{icon_on.in(m_wireless) && !is_on_cable()}; },
        .icon =
            [](const battery_state &battery) {
                if (battery.is_charging)
                    return headset_battery_icon("Charging", "Battery Charging");
                return headset_battery_icon(
                    battery.percent > 25 ? "Standard" : "Low_Battery", QString("%1%").arg(battery.percent));
            },
        .picture = QString("://image/Qir/%1_Tray-Battery-Notification.png").arg(headset_name()),
        .minutes_left = [this](int) { return minutes_left(); }};
}

// --- the dial ---

void qir_headset_c::on_hid_report(const QByteArray &report)
{
    if (report.size() < 5)
        return;
    if (report.startsWith(bytes_of("e00603")))
        m_light.set_waking(report[4] == 1);
    else if (report.startsWith(bytes_of("e20603")) && is_ready() && (report[4] == 1 || report[4] == 2))
        m_clicks.click(report[4] == 1 ? 1 : -1);
}

void qir_headset_c::turn_dial(int steps)
{
    const int profile = current_profile(), target = dial_target.whole_in(m_dial.at(profile));
    if (!dial_on.in(m_dial.at(profile)))
        return;
    if (const knob *turned = find_knob(target)) {
        if (!qir_dial::turn(*turned, (this->*turned->records)[profile], steps))
            return;
        sound().send_knob(*turned, 50);
        tell_of_sound();
    } else if (auto *desktop = query<volume_control_i>(kernel());
               desktop && target == dial_microphone_volume) {
        desktop->set_volume(VT_MICROPHONE, qir_dial::turned_volume(desktop->volume(VT_MICROPHONE), steps));
    } else if (target == dial_sidetone && m_sidetone && !m_sidetone->is_monitor_muted(headset_name())) {
        m_sidetone->set_monitor_volume(
            headset_name(), qir_dial::turned_volume(m_sidetone->monitor_volume(headset_name()), steps));
    }
}
