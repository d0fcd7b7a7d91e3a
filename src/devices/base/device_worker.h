#pragma once

#include "devices/base/device_link.h"

struct worker_thread;

// The thread of one device. It owns the open interfaces and does one job after the other; nothing comes
// between the reports of a job. When there is nothing to do it sleeps until the device reports something.
//
//     m_worker.run([wanted = m_buttons](device_link &device) { return write_buttons(device, wanted); },
//         [this](bool written) { ... });
//
// The first function runs on the device's thread. It takes copies along and never touches the device
// object: a device that does not answer may keep the job after the object is gone. The second one gets the
// result on the main thread, and is dropped with the object.
class device_worker
{
public:
    device_worker();
    ~device_worker() { leave(); }
    Q_DISABLE_COPY(device_worker)

    using job = std::function<void(device_link &)>;
    void run(job work);

    template <class Work, class Then> void run(Work work, Then then)
    {
        run([work = std::move(work), then = std::move(then)](device_link &device) mutable {
            if constexpr (std::is_void_v<decltype(work(device))>) {
                work(device);
                device.tell(then);
            } else {
                device.tell([then, result = work(device)]() mutable { then(std::move(result)); });
            }
        });
    }

    // Once all jobs that are there now have ended, on the main thread.
    void after_jobs(std::function<void()> then)
    {
        run([then = std::move(then)](device_link &device) { device.tell(then); });
    }

    // A job that brings settings to the device. While one is under way, what the user changes on the device
    // may be undone by it.
    void write(job work)
    {
        ++m_writings;
        run(std::move(work), [this] { --m_writings; });
    }
    bool is_writing() const { return m_writings > 0; }

    // Blocks the caller, but not for long. False when the job has not ended by then, or the device has left.
    bool run_and_wait(job work);

    // Ends the thread: jobs that wait are dropped, the running one fails soon, then the farewell has a
    // second to reach the device. Returns at once.
    void leave(job farewell = {});

    // The threads that are still there, and a wait for their end when the program closes.
    static int count();
    static bool wait_for_all(int ms);

private:
    friend class frame_writer;

    std::shared_ptr<worker_thread> m_thread;
    int m_writings = 0;
};

device_worker::job set_features(
    const QVector<QByteArray> &reports); // one after the other, whatever comes of it
