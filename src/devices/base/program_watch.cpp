#include "devices/base/program_watch.h"

#include "devices/base/monitor_device.h"
#include "platform/clock.h"
#include "platform/processes.h"

#include <QFileInfo>

namespace
{
// Programs are compared by their file names: an update moves some, and those for Windows or in a container
// have paths of their own. Profiles may name a program in another edition.
bool is_same_program(const QString &stored_path, const QString &running_path)
{
    const auto name = [](const QString &path) { return QFileInfo(native_file_name(path)).fileName(); };
    const QString stored = name(stored_path);
    const QString running = name(running_path);
    return !stored.isEmpty()
        && (stored == running || (running == "Photoshop" && stored == "PhotoshopPortable"));
}

int profile_of(const common_device_state &state, const QString &program) // -1 for none
{
    const auto is_it = [&](const auto &path) { return is_same_program(get_text(path), program); };
    for (int profile = 0; profile < profile_count && !program.isEmpty(); ++profile)
        if (state.m_profile_datas[profile].auto_switch
            && std::ranges::any_of(state.m_game_file_names[profile].path, is_it))
            return profile;
    return -1;
}
} // namespace

program_watch::program_watch(monitor_device_c &device)
    : m_device(device)
{
    m_timer.setTimerType(Qt::VeryCoarseTimer); // devices that watch together wake the computer once
    m_timer.callOnTimeout([this] { look(); });
    QObject::connect(&device, &monitor_device_c::settings_replaced, &m_timer, [this] { follow_settings(); });
}

void program_watch::follow_settings()
{
    constexpr int interval = 2000; // ms
    const common_device_state &state = m_device.state();
    const bool is_wanted = state.m_main_sub_data.desktop_profile >= 0
        || std::ranges::any_of(state.m_profile_datas, &profile_data_t::auto_switch);
    if (!is_wanted)
        m_timer.stop();
    else if (!m_timer.isActive())
        m_timer.start(real_ms(interval));
}

void program_watch::look()
{
    if (!m_device.kernel() || !m_device.is_ready()) // nobody knows the profiles of a device that was not read
        return;
    if (!m_device.follows_programs())
        return;
    const common_device_state &state = m_device.state();
    const foreground_program front = get_foreground_program();
    if (const int profile = profile_of(state, front.path); profile >= 0) {
        if (profile != m_device.current_profile()) {
            m_device.sounds().announce_profile(profile);
            m_device.switch_profile(profile, false);
        }
        return;
    }
    const int desktop = state.m_main_sub_data.desktop_profile;
    if (front.is_desktop && desktop >= 0 && desktop < state.used_profiles()
        && desktop != m_device.current_profile()) {
        if (state.m_sound_datas[desktop].switches & profile_sound)
            m_device.sounds().play("DESKTOP_PROFILE");
        m_device.switch_profile(desktop, false);
    }
}
