#pragma once

#include "devices/base/device_worker.h"

struct frame_slot;

struct frame_options {
    int gap = 30; // ms at least from the start of a frame to that of the next
    int rest = 0; // and from its end
    std::function<bool(device_link &, const QByteArray &frame)> send; // on the device's thread
    std::function<void()> on_failure; // on the main thread
};

// Brings lighting frames to a device between its jobs. Only the newest frame waits; one that the device
// shows already is not sent again.
class frame_writer
{
public:
    frame_writer(device_worker &worker, const frame_options &options);
    ~frame_writer() { stop(); }
    Q_DISABLE_COPY(frame_writer)

    // From any thread.
    void show(const QByteArray &frame, bool even_if_shown = false);
    void pause(); // the newest frame waits until
    void resume();

private:
    void stop();

    std::shared_ptr<worker_thread> m_thread;
    std::shared_ptr<frame_slot> m_slot;
};
