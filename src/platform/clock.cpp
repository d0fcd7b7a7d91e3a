#include "platform/clock.h"

#include <QEventLoop>
#include <QThread>
#include <QTimer>

#include <chrono>
#include <mutex>

static double speed_from_environment()
{
    const double speed = qEnvironmentVariable("PLEXA_CLOCK_SPEED").toDouble();
    return speed > 0 ? speed : 1;
}

static std::mutex mutex;
static double speed = speed_from_environment();
static double passed = 0; // up to the last change of speed
static auto changed = std::chrono::steady_clock::now();

static double passed_until(std::chrono::steady_clock::time_point moment)
{
    return passed + std::chrono::duration<double, std::milli>(moment - changed).count() * speed;
}

qint64 now_ms()
{
    std::lock_guard lock(mutex);
    return qint64(passed_until(std::chrono::steady_clock::now()));
}

void set_clock_speed(double new_speed)
{
    std::lock_guard lock(mutex);
    const auto now = std::chrono::steady_clock::now();
    passed = passed_until(now);
    changed = now;
    speed = new_speed;
}

int real_ms(int ms)
{
    std::lock_guard lock(mutex);
    return ms > 0 ? std::max(1, int(ms / speed)) : ms;
}

int sleep_ms(int ms)
{
    if (ms > 0)
        QThread::msleep(real_ms(ms));
    return 0;
}

void wait_ms(int ms)
{
    QEventLoop loop;
    QTimer::singleShot(real_ms(std::max(ms, 0)), Qt::PreciseTimer, &loop, &QEventLoop::quit);
    loop.exec();
}

void call_after(int ms, QObject *context, std::function<void()> action)
{
    QTimer::singleShot(real_ms(std::max(ms, 0)), Qt::PreciseTimer, context, std::move(action));
}
