#include "devices/base/key_actions.h"

#include "contracts/monitor_kernel.h"
#include "contracts/partner_devices.h"
#include "contracts/volume.h"
#include "devices/base/monitor_device.h"
#include "foundation/bytes.h"
#include "foundation/log.h"
#include "foundation/system_helpers.h"
#include "platform/clock.h"
#include "platform/desktop.h"
#include "platform/input.h"
#include "platform/processes.h"

#include <QFileInfo>

#include <limits>

namespace
{
constexpr int countdown_warning = 10; // seconds before the end
constexpr int longest_countdown = std::numeric_limits<int>::max() / 1000; // the system counts milliseconds

template <class Value> Value *find_in(QMap<int, Value> &values, int key)
{
    const auto found = values.find(key);
    return found == values.end() ? nullptr : &*found;
}

// What the user has set for a key; null for nothing.
template <class Value>
Value *find_setting(QVector<QMap<int, Value>> &plain, QVector<QMap<int, QMap<int, Value>>> *grouped,
    int profile, key_place place)
{
    if (place.group < 0)
        return find_in(plain[profile], place.key);
    QMap<int, Value> *group = grouped ? find_in((*grouped)[profile], place.group) : nullptr;
    return group ? find_in(*group, place.key) : nullptr;
}

void open_file_or_command(const QString &text)
{
    if (text.contains('#') && !QFileInfo::exists(text)) // marks a command line
        start_command_line(text);
    else
        open_file(text);
}

void clear_running(button_timers &timers)
{
    for (button_timer_t &timer : timers) {
        timer.is_running = 0;
        timer.seconds = 0;
    }
}
} // namespace

key_actions::key_actions(monitor_device_c &device)
    : m_device(device)
{
    m_countdown.setSingleShot(true);
    m_countdown.callOnTimeout([this] { on_countdown(); });
    QObject::connect(
        &device, &monitor_device_c::settings_replaced, &m_countdown, [this] { clear_countdowns(); });
}

void key_actions::select_profile(int profile)
{
    if (profile < 0 || profile == m_device.current_profile() || profile >= m_device.state().used_profiles())
        return;
    m_device.sounds().announce_profile(profile);
    m_device.switch_profile(profile, true);
    m_device.tell_partners();
}

void key_actions::run_function(int code, key_place place)
{
    if (code == 1)
        open_program(place);
    else if (code == 2)
        open_plexa();
    else if (code == 3)
        start_countdown(place);
    else if (code == 4)
        stop_countdown();
    else if (code >= 5 && code <= 7)
        quick_launch(launch_program + code - 5, place);
    else if ((code >= 8 && code <= 19) || (code >= 35 && code <= 55))
        run_os_function(code - 7);
}

// --- programs, files, addresses, the desktop ---

void key_actions::open_plexa()
{
    if (m_device.kernel())
        m_device.kernel()->open_plexa();
}

void key_actions::open_program(key_place place)
{
    log_product(m_device.product_type(), "Device : Open program\ndevice = %1");
    quick_launch(launch_program, place);
}

void key_actions::quick_launch(int kind, key_place place)
{
    const QString *text = find_setting(m_device.state().m_quick_launches,
        m_groups ? &m_groups->m_group_launches : nullptr, m_device.current_profile(), place);
    if (text && (kind == launch_program || kind == launch_file))
        open_file_or_command(*text);
    else if (text && kind == launch_address)
        open_address(*text);
}

void key_actions::run_os_function(int code)
{
    constexpr int microphone = 1;
    if (code != microphone) {
        if (!run_desktop_function(code) && code < launch_program)
            write_log(QString("This desktop has nothing for the key function %1").arg(code));
        return;
    }
    if (auto *volume = query<volume_control_i>(m_device.kernel()))
        volume->set_muted(VT_MICROPHONE, !volume->is_muted(VT_MICROPHONE));
}

void key_actions::scroll_sideways(bool to_right)
{
    constexpr int last_release_without_tilt = 2003; // newer desktops scroll sheets by themselves
    monitor_kernel_i *kernel = m_device.kernel();
    if (!kernel || kernel->windows_release_id() > last_release_without_tilt || !kernel->common_data())
        return;
    const int characters = kernel->common_data()->mouse.horizontal_tilt;
    if (to_right)
        emulate_scroll_right(get_foreground_process_path(), characters);
    else
        emulate_scroll_left(get_foreground_process_path(), characters);
}

void key_actions::run_media_function(int function)
{
    constexpr media_key keys[] = {
        media_key::previous, media_key::next, media_key::play_pause, media_key::stop, media_key::mute};
    if (function >= previous_track && function <= mute)
        tap_key(keys[function]);
    else if (function == volume_up || function == volume_down)
        m_device.sounds().play_if(volume_sound, function == volume_up ? "VOLUME_UP" : "VOLUME_DOWN");
}

// --- countdowns ---

void key_actions::start_countdown(key_place place)
{
    button_timer_t *timer = find_setting(m_device.state().m_button_timers,
        m_groups ? &m_groups->m_group_timers : nullptr, m_device.current_profile(), place);
    const timer_data_t *wanted =
        timer && m_device.kernel() ? m_device.kernel()->find_timer(timer->timer_id) : nullptr;
    if (!wanted || wanted->value <= 0 || wanted->value > longest_countdown)
        return;
    clear_countdowns();
    m_device.sounds().play("TIMER_STARTED");
    timer->is_running = 1;
    timer->seconds = wanted->value;
    m_is_end_announced = wanted->value < countdown_warning;
    m_countdown.start(real_ms((wanted->value - (m_is_end_announced ? 0 : countdown_warning)) * 1000));
}

void key_actions::on_countdown()
{
    if (std::exchange(m_is_end_announced, true))
        return clear_countdowns();
    m_device.sounds().play("10s_countdown");
    m_countdown.start(real_ms(countdown_warning * 1000));
}

void key_actions::stop_countdown()
{
    if (!m_countdown.isActive())
        return;
    m_countdown.stop();
    clear_countdowns();
    m_device.sounds().play("TIMER_STOPPED");
}

void key_actions::clear_countdowns()
{
    std::ranges::for_each(m_device.state().m_button_timers, clear_running);
    if (m_groups)
        for (QMap<int, button_timers> &groups : m_groups->m_group_timers)
            std::for_each(groups.begin(), groups.end(), clear_running);
}

// --- other devices, macros ---

void key_actions::act_on_partner(key_place place, quint8 key_state)
{
    const parl_key_info_t *info = find_setting(m_device.state().m_parl_key_infos,
        m_groups ? &m_groups->m_group_partners : nullptr, m_device.current_profile(), place);
    if (!info || !m_device.kernel())
        return;
    const parl_key_record_s record{m_device.vendor_id(), m_device.product_id(), info->function,
        info->vendor_id, info->product_id, key_state};
    m_device.kernel()->set_parl_data(write_all(record));
    m_device.kernel()->flush_parl_data();
}

void key_actions::play_macro(int key, int key_state, const macro_data_t &macro)
{
    if (auto *player = query<macro_player_i>(m_device.kernel()))
        player->on_macro_key(&m_device, key, key_state, raw_bytes(macro));
}

void key_actions::expect_macros()
{
    QObject::connect(&m_device, &monitor_device_c::became_ready, [this] {
        if (auto *player = query<macro_player_i>(m_device.kernel()))
            player->expect_macros(&m_device);
    });
    const auto tell_player = [this] {
        if (auto *player = query<macro_player_i>(m_device.kernel()))
            player->on_new_functions(&m_device);
    };
    QObject::connect(&m_device, &monitor_device_c::profile_switched, tell_player);
    QObject::connect(&m_device, &monitor_device_c::settings_replaced, tell_player);
}
