#include "utility/macro/key_recording.h"

#include "foundation/log.h"
#include "platform/clock.h"

key_recording::key_recording(macro_steps &steps, int index, delays delays, QWindow *window)
    : m_steps(steps)
    , m_delays(delays)
    , m_index(index)
{
    connect(&m_capture, &key_capture::captured, this, &key_recording::record);
    connect(&m_capture, &key_capture::failed, this, &key_recording::failed);
    m_capture.start(window);
    write_log("Macro record: windows_hook_keyboard", false);
}

key_recording::~key_recording()
{
    write_log("Macro record: windows_unhook_keyboard", false);
}

void key_recording::record(const captured_key &key)
{
    if (!m_steps.has_room_for(1)) {
        write_log("Macro record: Macro key count  >= 480, stop recording.", false);
        emit filled();
        return;
    }
    if (key.pressed && m_held.contains(key.usage))
        return;
    if (key.pressed)
        m_held.insert(key.usage);
    else
        m_held.remove(key.usage);
    // Which key it was stays out of the log: people record their passwords.
    write_log(key.pressed ? "Macro record: Key down" : "Macro record: Key up", false);

    record_delay();
    m_steps.insert_key(m_index, key.usage, key.pressed ? macro_key_info_t::press : macro_key_info_t::release);
    ++m_index;
}

void key_recording::record_delay()
{
    const qint64 now = now_ms();
    const std::optional<qint64> before = std::exchange(m_last_key_time, now);
    if (!m_delays.wanted || !m_steps.is_key(m_index - 1) || !(m_delays.fixed || before))
        return;
    const qint64 delay = m_delays.fixed ? m_delays.fixed : now - *before;
    m_steps.insert_delay(m_index++, delay);
    write_log(QString("Macro record: delay_time %1").arg(delay), false);
}
