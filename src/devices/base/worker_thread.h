#pragma once

#include "devices/base/device_worker.h"

#include <QObject>

#include <deque>
#include <mutex>

// One stream of lighting frames.
struct frame_slot {
    int gap = 0;
    int rest = 0;
    std::function<bool(device_link &, const QByteArray &)> send;
    std::function<void()> on_failure;

    std::optional<QByteArray> waiting;
    QByteArray shown;
    qint64 next_at = 0;
    bool is_paused = false;
};

// What the thread of a device consists of. It keeps itself alive until it has ended; the object that
// started it may be gone long before.
struct worker_thread final : device_link {
    worker_thread();
    ~worker_thread() override;

    static void start(const std::shared_ptr<worker_thread> &thread);
    void post(device_worker::job job);
    void leave(device_worker::job farewell);
    void wake();

    bool pause(int ms) override;
    void tell(std::function<void()> news) override;
    void listen(hid_device *source, report_handler handler, int only_id) override;
    QByteArray read(hid_device *source, int limit) override;

    std::mutex mutex; // guards the jobs, the frames and the mailbox
    std::vector<std::shared_ptr<frame_slot>> frames;

private:
    struct listener {
        hid_device *source;
        report_handler handler;
        int only_id;
        bool is_dead;
    };

    void run();
    void say_farewell();
    bool has_work();
    device_worker::job take_job();
    void send_due_frames();
    qint64 next_frame_at(); // when the next one is due, or never
    void wait(qint64 until, hid_device *reader = nullptr);
    void take_reports(listener &from);
    void pass_on(hid_device *source, const QByteArray &report) override;

    std::deque<device_worker::job> m_jobs;
    device_worker::job m_farewell;
    std::unique_ptr<QObject> m_mailbox; // lives on the main thread, as long as the device object
    std::stop_source m_stop;
    std::vector<listener> m_listeners;
    int m_wake;
    qint64 m_last_moment; // after it the farewell is over
};
