#include "devices/base/device_sounds.h"

#include "devices/base/monitor_device.h"
#include "foundation/log.h"
#include "foundation/system_helpers.h"
#include "platform/clock.h"
#include "platform/sounds.h"

#include <QFile>

device_sounds::device_sounds(monitor_device_c &device)
    : m_device(device)
{
    m_delay.setSingleShot(true);
    QObject::connect(&m_delay, &QTimer::timeout, &m_delay, [this] { play_last(); });
}

device_sounds::~device_sounds() = default;

void device_sounds::play(const QString &name)
{
    constexpr int quick_succession = 300; // ms
    constexpr int delay = 400;
    const bool is_quick = now_ms() - std::exchange(m_asked_at, now_ms()) < quick_succession;
    m_last = name;
    if (is_quick || !m_delay.isActive())
        m_delay.start(real_ms(delay));
}

bool device_sounds::is_on(sound_switch which) const
{
    return m_device.state().m_sound_datas.at(m_device.current_profile()).switches & which;
}

void device_sounds::play_if(sound_switch which, const QString &name)
{
    if (is_on(which))
        play(name);
}

void device_sounds::announce_profile(int profile)
{
    constexpr const char *names[] = {
        "PROFILE_ONE", "PROFILE_TWO", "PROFILE_THREE", "PROFILE_FOUR", "PROFILE_FIVE"};
    if (m_device.state().m_sound_datas.at(profile).switches & profile_sound)
        play(names[profile]);
}

void device_sounds::play_last()
{
    const QString path = get_app_dir() + "wave/" + m_last + ".wav";
    if (!QFile::exists(path)) {
        write_log(path + " not exist");
        return;
    }
    if (m_device.is_busy())
        return;
    if (!m_player)
        m_player = std::make_unique<sound_player>();
    m_player->play(path, m_device.state().m_profile_datas[m_device.current_profile()].volume);
}
