#pragma once

#include <QCoreApplication>

#include <pulse/pulseaudio.h>

// What all talks with the sound server need. The library holds each on a thread of its own.

// For the other threads, while they call the library.
class pulse_lock
{
public:
    explicit pulse_lock(pa_threaded_mainloop *loop)
        : m_loop(loop)
    {
        pa_threaded_mainloop_lock(loop);
    }
    ~pulse_lock() { pa_threaded_mainloop_unlock(m_loop); }
    Q_DISABLE_COPY(pulse_lock)

private:
    pa_threaded_mainloop *const m_loop;
};

inline pa_context *make_pulse_context(pa_threaded_mainloop *loop)
{
    return pa_context_new(
        pa_threaded_mainloop_get_api(loop), QCoreApplication::applicationName().toUtf8().constData());
}

// Nobody waits for the end of a request.
inline void start(pa_operation *request)
{
    if (request)
        pa_operation_unref(request);
}
