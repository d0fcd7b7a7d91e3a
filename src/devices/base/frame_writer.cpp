#include "devices/base/frame_writer.h"

#include "devices/base/worker_thread.h"

frame_writer::frame_writer(device_worker &worker, const frame_options &options)
    : m_thread(worker.m_thread)
    , m_slot(std::make_shared<frame_slot>())
{
    m_slot->gap = options.gap;
    m_slot->rest = options.rest;
    m_slot->send = options.send;
    m_slot->on_failure = options.on_failure;
    std::lock_guard lock(m_thread->mutex);
    m_thread->frames.push_back(m_slot);
}

void frame_writer::stop()
{
    std::lock_guard lock(m_thread->mutex);
    std::erase(m_thread->frames, m_slot);
}

void frame_writer::show(const QByteArray &frame, bool even_if_shown)
{
    {
        std::lock_guard lock(m_thread->mutex);
        if (!even_if_shown && frame == (m_slot->waiting ? *m_slot->waiting : m_slot->shown))
            return;
        m_slot->waiting = frame;
    }
    m_thread->wake();
}

void frame_writer::pause()
{
    std::lock_guard lock(m_thread->mutex);
    m_slot->is_paused = true;
}

void frame_writer::resume()
{
    {
        std::lock_guard lock(m_thread->mutex);
        m_slot->is_paused = false;
    }
    m_thread->wake();
}
