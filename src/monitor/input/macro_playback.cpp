#include "monitor/input/macro_playback.h"

#include "foundation/log.h"
#include "platform/clock.h"

namespace
{
constexpr qint64 shortest_delay = 10; // ms; games miss keys that are down for less
const QStringList type_names = {"MT_EXECUTE_ON_PRESS", "MT_EXECUTE_WHILE_PRESSING", "MT_EXECUTE_INFINITE"};

void log_event(int type, const char *event)
{
    write_log(QString("CE_MACRO_TRIGGER %1 %2").arg(type_names.value(type), event), false);
}
} // namespace

macro_playback::macro_playback(held_keys &keys)
    : m_keys(keys)
{
    m_timer.setSingleShot(true);
    m_timer.setTimerType(Qt::PreciseTimer);
    m_timer.callOnTimeout([this] { play_next_key(); });
}

// A macro that has played to its end may have left keys down on purpose, but not for longer than its device.
macro_playback::~macro_playback()
{
    if (m_due > 0)
        m_keys.release_all(this);
}

void macro_playback::on_key(int key, int state, const macro_record_t &macro)
{
    const bool is_playing = !m_jobs.empty() && m_jobs.front().key == key;
    // The macro that plays decides, not the one that is on the key by now: the profile may have changed.
    if (state == released && is_playing && m_jobs.front().macro.type == MT_EXECUTE_WHILE_PRESSING)
        return stop();
    const bool is_known_type = macro.type < type_names.size();
    if (is_known_type && state == released)
        return;
    if (is_known_type && state == pressed)
        stop();
    if (!is_playing && !macro.keys.isEmpty())
        add_job(key, state, macro);

    if (macro.type == MT_EXECUTE_INFINITE && state == pressed)
        write_log(QString("CE_MACRO_TRIGGER m_execq_infinite = %1").arg(!m_jobs.empty()), false);
    if (m_jobs.empty())
        return write_log("CE_MACRO_TRIGGER m_key = -1", false);
    write_log(QString("CE_MACRO_TRIGGER m_key = %1, f_key = %2, m_next_key = %3")
                  .arg(m_jobs.front().key)
                  .arg(key)
                  .arg(m_jobs.back().key),
        false);
}

// The key that would end the macro may do something else by now.
void macro_playback::on_new_functions()
{
    if (!m_jobs.empty() && m_jobs.front().passes_left == 0)
        stop();
}

void macro_playback::add_job(int key, int state, const macro_record_t &macro)
{
    const bool is_endless =
        state == pressed && (macro.type == MT_EXECUTE_WHILE_PRESSING || macro.type == MT_EXECUTE_INFINITE);
    m_jobs.push_back({key, macro, is_endless ? 0 : macro.loop_count});
    if (m_jobs.size() == 1)
        start_job();
}

void macro_playback::start_job()
{
    m_keys.forget_modifiers(this);
    m_due = now_ms();
    play_next_key();
    log_event(m_jobs.front().macro.type, "START");
}

void macro_playback::play_next_key()
{
    job &job = m_jobs.front();
    if (job.next == job.macro.keys.size()) {
        job.next = 0;
        if (job.passes_left > 0 && --job.passes_left == 0) {
            m_jobs.pop_front();
            return m_jobs.empty() ? void() : start_job();
        }
    }
    const macro_key_info_t &key = job.macro.keys.at(job.next++);
    m_keys.play(this, key);

    // A key that came late shortens the next delay, so that lateness does not add up; by half at most.
    const qint64 delay = qMax<qint64>(key.delay, shortest_delay), now = now_ms();
    m_due = qMax(m_due + delay, now + delay / 2);
    m_timer.start(real_ms(int(m_due - now)));
}

void macro_playback::stop()
{
    if (m_jobs.empty())
        return;
    m_timer.stop();
    m_keys.release_all(this);
    log_event(m_jobs.front().macro.type, "STOP");
    m_jobs.clear();
}
