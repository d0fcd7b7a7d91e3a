#include "devices/base/device_sounds.h"

#include "foundation/log.h"
#include "foundation/system_helpers.h"
#include "platform/clock.h"
#include "platform/sounds.h"

#include <QFile>

device_sounds::device_sounds(std::function<std::optional<int>()> volume)
    : m_volume(std::move(volume))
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

void device_sounds::play_last()
{
    const QString path = get_app_dir() + "wave/" + m_last + ".wav";
    const std::optional<int> volume = m_volume();
    if (!QFile::exists(path)) {
        write_log(path + " not exist");
        return;
    }
    if (!volume)
        return;
    if (!m_player)
        m_player = std::make_unique<sound_player>();
    m_player->play(path, *volume);
}
