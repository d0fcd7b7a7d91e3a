#include "devices/base/monitor_device.h"

#include "contracts/common_data.h"
#include "contracts/ipc.h"
#include "contracts/monitor_kernel.h"
#include "contracts/partner_devices.h"
#include "contracts/volume.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "foundation/system_helpers.h"
#include "platform/clock.h"
#include "platform/desktop.h"
#include "platform/input.h"
#include "platform/processes.h"

#include <QFileInfo>

#include <limits>

// What the keys of a device do on the computer.

namespace
{
constexpr int program_watch_interval = 2000; // ms
constexpr int countdown_warning = 10; // seconds before the end
constexpr int longest_countdown = std::numeric_limits<int>::max() / 1000; // the system counts milliseconds

quint8 byte_of(const QByteArray &report, int at)
{
    return at < report.size() ? quint8(report[at]) : 0;
}

bool is_press(const QByteArray &report)
{
    return report.size() > 4 && report[4] == 0;
}

void open_program(const QString &text)
{
    if (text.contains('#') && !QFileInfo::exists(text)) // marks a command line
        start_command_line(text);
    else
        open_file(text);
}

// Programs are compared by their file names. Profiles may name a program in another edition.
bool is_same_program(const QString &stored_path, const QString &running_path)
{
    const auto name = [](const QString &path) { return QFileInfo(native_file_name(path)).fileName(); };
    const QString stored = name(stored_path);
    const QString running = name(running_path);
    return !stored.isEmpty()
        && (stored == running || (running == "Photoshop" && stored == "PhotoshopPortable"));
}
} // namespace

// Most devices count their keys from 1, keyboards from 0.
int monitor_device_c::key_of(const QByteArray &report) const
{
    return byte_of(report, 3) - (is_keyboard() ? 0 : 1);
}

void monitor_device_c::on_open_plexa_key(const QByteArray &)
{
    if (m_kernel)
        m_kernel->open_plexa();
}

// Programs, files, addresses

void monitor_device_c::on_open_program_report(const QByteArray &report)
{
    if (!is_press(report))
        return;
    write_log("Device : Open program");
    write_log("device = " + global_func_c::get_disp_name(m_product_type));
    run_quick_launch(launch_program, key_of(report));
}

void monitor_device_c::on_quick_launch_report(const QByteArray &report)
{
    constexpr int kinds[] = {0, launch_program, launch_file, launch_address};
    const int kind = byte_of(report, 3);
    if (kind < 4)
        run_quick_launch(kinds[kind], byte_of(report, 4) - 1);
}

void monitor_device_c::run_quick_launch(int kind, int key)
{
    const quick_launches &launches = m_quick_launches.at(current_profile());
    if (!launches.contains(key))
        return;
    if (kind == launch_program || kind == launch_file)
        open_program(launches[key]);
    else if (kind == launch_address)
        open_address(launches[key]);
}

void monitor_device_c::run_os_function(int code)
{
    constexpr int microphone = 1;
    if (code != microphone) {
        if (!run_desktop_function(code) && code < launch_program)
            write_log(QString("This desktop has nothing for the key function %1").arg(code));
        return;
    }
    if (auto *volume = query<volume_control_i>(m_kernel))
        volume->set_muted(VT_MICROPHONE, !volume->is_muted(VT_MICROPHONE));
}

void monitor_device_c::run_os_function_or_quick_launch(const QByteArray &report)
{
    if (!is_press(report))
        return;
    run_os_function(byte_of(report, 1));
    run_quick_launch(byte_of(report, 1), byte_of(report, 3));
}

void monitor_device_c::on_horizontal_scroll_report(const QByteArray &report)
{
    constexpr int last_release_without_tilt = 2003; // newer desktops scroll sheets by themselves
    if (!m_kernel || m_kernel->windows_release_id() > last_release_without_tilt || !m_kernel->common_data())
        return;
    const int characters = m_kernel->common_data()->mouse.horizontal_tilt;
    const QString program = get_foreground_process_path();
    if (byte_of(report, 3) == 1)
        emulate_scroll_right(program, characters);
    else
        emulate_scroll_left(program, characters);
}

// Media keys. The device changes the volume itself and only reports it.

void monitor_device_c::on_media_key_report(const QByteArray &report)
{
    if (!is_press(report))
        return;
    switch (report[3]) {
    case 33:
        tap_key(media_key::previous);
        break;
    case 34:
        tap_key(media_key::next);
        break;
    case 35:
        tap_key(media_key::play_pause);
        break;
    case 36:
        tap_key(media_key::stop);
        break;
    case 37:
        tap_key(media_key::mute);
        break;
    case 38:
    case 39:
        if (has_sound(volume_sound))
            play_sound(report[3] == 38 ? "VOLUME_UP" : "VOLUME_DOWN");
        break;
    }
}

// Profiles

void monitor_device_c::on_profile_change_report(const QByteArray &report)
{
    write_log("Device : On Profile change");
    write_log("device = " + global_func_c::get_disp_name(m_product_type));
    on_profile_switch_report(report);
}

void monitor_device_c::on_profile_switch_report(const QByteArray &report)
{
    const int profile = key_of(report);
    if (profile < 0 || profile == current_profile() || profile >= used_profiles())
        return;
    play_profile_sound(profile);
    on_profile_id_changed(profile, true);
    if (m_kernel)
        m_kernel->send_parl_device_info(product_id());
}

// The program in front selects the profile. Nobody looks for it unless a profile wants it.
void monitor_device_c::update_program_watch()
{
    const bool is_wanted = m_main_sub_data.desktop_profile >= 0
        || std::any_of(m_profile_datas.begin(), m_profile_datas.end(),
            [](const profile_data_t &profile) { return profile.auto_switch; });
    if (!is_wanted)
        m_program_timer.stop();
    else if (!m_program_timer.isActive())
        m_program_timer.start(real_ms(program_watch_interval));
}

void monitor_device_c::on_program_watch()
{
    if (!m_kernel || !is_ready()) // with another firmware nobody knows the profiles of the device
        return;
    const foreground_program front = get_foreground_program();
    const auto selects = [&](int profile) {
        const auto &programs = m_game_file_names[profile].path;
        return m_profile_datas[profile].auto_switch
            && std::any_of(std::begin(programs), std::end(programs),
                [&](const auto &path) { return is_same_program(get_text(path), front.path); });
    };
    for (int profile = 0; profile < profile_count && !front.path.isEmpty(); ++profile)
        if (selects(profile)) {
            if (profile != current_profile()) {
                play_profile_sound(profile);
                on_profile_id_changed(profile, false);
            }
            return;
        }

    const int desktop = m_main_sub_data.desktop_profile;
    if (front.is_desktop && desktop >= 0 && desktop < used_profiles() && desktop != current_profile()) {
        if (m_sound_datas[desktop].switches & profile_sound)
            play_sound("DESKTOP_PROFILE");
        on_profile_id_changed(desktop, false);
    }
}

// Countdowns: a key starts one of the suite's timers. One runs at a time; ten seconds before the end it is
// heard.

void monitor_device_c::on_timer_start_report(const QByteArray &report)
{
    button_timers &timers = m_button_timers[current_profile()];
    const auto timer = timers.find(key_of(report));
    if (!is_press(report) || timer == timers.end() || !m_kernel)
        return;
    const timer_data_t *wanted = m_kernel->find_timer(timer->timer_id);
    if (!wanted || wanted->value <= 0 || wanted->value > longest_countdown)
        return;
    reset_button_timers();
    play_sound("TIMER_STARTED");
    timer->is_running = 1;
    timer->seconds = wanted->value;
    m_countdown = {current_profile(), timer.key(), wanted->value < countdown_warning};
    const int seconds = wanted->value - (m_countdown->is_announced ? 0 : countdown_warning);
    m_countdown_timer.start(real_ms(seconds * 1000));
}

void monitor_device_c::on_countdown()
{
    if (!m_countdown)
        return;
    if (!std::exchange(m_countdown->is_announced, true)) {
        play_sound("10s_countdown");
        m_countdown_timer.start(real_ms(countdown_warning * 1000));
    } else {
        reset_button_timers();
    }
}

void monitor_device_c::on_timer_stop_report(const QByteArray &report)
{
    if (!is_press(report) || !m_countdown)
        return;
    reset_button_timers();
    play_sound("TIMER_STOPPED");
}

void monitor_device_c::reset_button_timers()
{
    m_countdown.reset();
    m_countdown_timer.stop();
    for (button_timers &timers : m_button_timers)
        for (button_timer_t &timer : timers) {
            timer.is_running = 0;
            timer.seconds = 0;
        }
}

// Keys that act on other devices of the maker

void monitor_device_c::on_parl_key_report(const QByteArray &report)
{
    int key = key_of(report);
    if (is_keyboard() && key >= 170 && key <= 174)
        key -= 170;
    else if (is_keyboard() && key >= 252 && key <= 254)
        key -= 242;
    const parl_key_infos &infos = m_parl_key_infos.at(current_profile());
    const auto info = infos.find(key);
    if (info == infos.end() || !m_kernel)
        return;
    const parl_key_record_s record{
        vendor_id(), product_id(), info->function, info->vendor_id, info->product_id, byte_of(report, 4)};
    m_kernel->set_parl_data(write_all(record));
    m_kernel->flush_parl_data();
}

// Sounds

bool monitor_device_c::has_sound(sound_switch which) const
{
    return m_sound_datas.at(current_profile()).switches & which;
}

void monitor_device_c::play_profile_sound(int profile)
{
    constexpr const char *names[] = {
        "PROFILE_ONE", "PROFILE_TWO", "PROFILE_THREE", "PROFILE_FOUR", "PROFILE_FIVE"};
    if (profile >= 0 && profile < profile_count && m_sound_datas[profile].switches & profile_sound)
        play_sound(names[profile]);
}
