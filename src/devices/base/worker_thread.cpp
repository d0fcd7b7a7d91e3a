#include "devices/base/worker_thread.h"

#include "platform/clock.h"

#include <condition_variable>
#include <future>
#include <limits>
#include <thread>

#include <poll.h>
#include <sys/eventfd.h>
#include <unistd.h>

namespace
{
constexpr qint64 never = std::numeric_limits<qint64>::max();
constexpr int farewell_limit = 1000;
constexpr int longest_report = 1024;

std::mutex count_mutex;
std::condition_variable one_less;
int running = 0;

bool read_now(hid_device *source, QByteArray &report) // false when the device is gone
{
    report.resize(longest_report);
    hid_set_nonblocking(source, 1);
    const int size = hid_read(source, reinterpret_cast<unsigned char *>(report.data()), longest_report);
    report.resize(std::max(size, 0));
    return size >= 0;
}
} // namespace

worker_thread::worker_thread()
    : m_mailbox(std::make_unique<QObject>())
    , m_wake(eventfd(0, EFD_NONBLOCK | EFD_CLOEXEC))
    , m_last_moment(never)
{
    m_leaving = m_stop.get_token();
}

worker_thread::~worker_thread()
{
    ::close(m_wake);
}

void worker_thread::start(const std::shared_ptr<worker_thread> &thread)
{
    {
        std::lock_guard lock(count_mutex);
        ++running;
    }
    std::thread([thread = thread]() mutable {
        pthread_setname_np(pthread_self(), "device"); // as debuggers and the system's monitor show it
        thread->run();
        thread.reset();
        std::lock_guard lock(count_mutex);
        --running;
        one_less.notify_all();
    }).detach();
}

void worker_thread::post(device_worker::job job)
{
    {
        std::lock_guard lock(mutex);
        if (!m_mailbox)
            return;
        m_jobs.push_back(std::move(job));
    }
    wake();
}

void worker_thread::leave(device_worker::job farewell)
{
    std::unique_ptr<QObject> mailbox;
    {
        std::lock_guard lock(mutex);
        if (!m_mailbox)
            return;
        mailbox = std::move(m_mailbox);
        m_farewell = std::move(farewell);
        m_jobs.clear();
        frames.clear();
        m_stop.request_stop();
    }
    wake();
}

void worker_thread::wake()
{
    eventfd_write(m_wake, 1);
}

void worker_thread::tell(std::function<void()> news)
{
    std::lock_guard lock(mutex);
    if (m_mailbox)
        QMetaObject::invokeMethod(m_mailbox.get(), std::move(news), Qt::QueuedConnection);
}

void worker_thread::run()
{
    while (!is_leaving()) {
        if (const device_worker::job job = take_job())
            job(*this);
        send_due_frames();
        if (!has_work()) // an earlier wait may have taken the wake-up for it
            wait(next_frame_at());
    }
    say_farewell();
    close();
}

void worker_thread::say_farewell()
{
    device_worker::job farewell;
    {
        std::lock_guard lock(mutex);
        farewell = std::move(m_farewell);
        m_stop = {}; // from here on it is over after the last moment
        m_leaving = m_stop.get_token();
        m_last_moment = now_ms() + farewell_limit;
    }
    if (farewell)
        farewell(*this);
}

bool worker_thread::has_work()
{
    std::lock_guard lock(mutex);
    return !m_jobs.empty() || is_leaving();
}

device_worker::job worker_thread::take_job()
{
    std::lock_guard lock(mutex);
    if (m_jobs.empty())
        return {};
    device_worker::job job = std::move(m_jobs.front());
    m_jobs.pop_front();
    return job;
}

void worker_thread::send_due_frames()
{
    std::unique_lock lock(mutex);
    const auto slots_now = frames;
    for (const auto &slot : slots_now) {
        if (slot->is_paused || !slot->waiting || slot->next_at > now_ms())
            continue;
        const QByteArray frame = slot->shown = *std::exchange(slot->waiting, {});
        const qint64 begun_at = now_ms();
        lock.unlock();
        const bool is_shown = slot->send(*this, frame);
        if (!is_shown && slot->on_failure)
            tell(slot->on_failure);
        lock.lock();
        slot->next_at = std::max(begun_at + slot->gap, now_ms() + slot->rest);
        if (!is_shown)
            slot->shown.clear();
    }
}

// Also of frames that came while others were on their way.
qint64 worker_thread::next_frame_at()
{
    qint64 next = never;
    std::lock_guard lock(mutex);
    for (const auto &slot : frames)
        if (!slot->is_paused && slot->waiting)
            next = std::min(next, slot->next_at);
    return next;
}

bool worker_thread::pause(int ms)
{
    for (const qint64 end = now_ms() + ms; now_ms() < end && !is_leaving();)
        wait(std::min(end, m_last_moment));
    if (now_ms() >= m_last_moment)
        m_stop.request_stop();
    return !is_leaving();
}

QByteArray worker_thread::read(hid_device *source, int limit)
{
    const qint64 end = std::min(now_ms() + limit, m_last_moment);
    QByteArray report;
    while (read_now(source, report) && report.isEmpty() && now_ms() < end && !is_leaving())
        wait(end, source);
    return report;
}

void worker_thread::listen(hid_device *source, report_handler handler, int only_id)
{
    if (source)
        m_listeners.push_back({source, std::move(handler), only_id, false});
}

// Sleeps until something happens or the time comes. Reports go to their listeners, except those that a
// reader waits for.
void worker_thread::wait(qint64 until, hid_device *reader)
{
    std::vector<pollfd> sources{{m_wake, POLLIN, 0}};
    if (reader)
        sources.push_back({hid_descriptor(reader), POLLIN, 0});
    std::vector<listener *> heard;
    for (listener &from : m_listeners)
        if (!from.is_dead && from.source != reader) {
            heard.push_back(&from);
            sources.push_back({hid_descriptor(from.source), POLLIN, 0});
        }

    const qint64 left = until == never ? -1 : std::max<qint64>(until - now_ms(), 0);
    poll(sources.data(), sources.size(), left < 0 ? -1 : real_ms(int(left)));

    eventfd_t wakes;
    eventfd_read(m_wake, &wakes);
    for (size_t i = 0; i < heard.size(); ++i)
        if (sources[sources.size() - heard.size() + i].revents)
            take_reports(*heard[i]);
}

void worker_thread::take_reports(listener &from)
{
    QByteArray report;
    while (!from.is_dead) {
        from.is_dead = !read_now(from.source, report);
        if (report.isEmpty())
            return;
        pass_on(from.source, report);
    }
}

void worker_thread::pass_on(hid_device *source, const QByteArray &report)
{
    for (const listener &from : m_listeners)
        if (from.source == source && (from.only_id < 0 || quint8(report[0]) == from.only_id))
            tell([handler = from.handler, report] { handler(report); });
}

device_worker::device_worker()
    : m_thread(std::make_shared<worker_thread>())
{
    worker_thread::start(m_thread);
}

void device_worker::run(job work)
{
    m_thread->post(std::move(work));
}

bool device_worker::run_and_wait(job work)
{
    auto end = std::make_shared<std::promise<void>>();
    std::future<void> ended = end->get_future();
    run([work = std::move(work), end = std::move(end)](device_link &device) {
        work(device);
        end->set_value();
    });
    try {
        if (ended.wait_for(std::chrono::seconds(10)) != std::future_status::ready)
            return false;
        ended.get();
        return true;
    } catch (const std::future_error &) { // the job was dropped
        return false;
    }
}

void device_worker::leave(job farewell)
{
    m_thread->leave(std::move(farewell));
}

int device_worker::count()
{
    std::lock_guard lock(count_mutex);
    return running;
}

bool device_worker::wait_for_all(int ms)
{
    std::unique_lock lock(count_mutex);
    return one_less.wait_for(lock, std::chrono::milliseconds(real_ms(ms)), [] { return running == 0; });
}

device_worker::job set_features(const QVector<QByteArray> &reports)
{
    return [reports](device_link &device) {
        for (const QByteArray &report : reports)
            device.set_feature(report);
    };
}
