#pragma once

#include <QSharedMemory>
#include <QSystemSemaphore>

// Keeps a program from running twice for one user. What a crashed instance left behind does not count.
class RunGuard
{
public:
    explicit RunGuard(const QString &key);
    ~RunGuard() { release_instance(); }

    bool another_instance_runs();
    bool acquire_instance(); // true: this instance may run
    void release_instance();

private:
    QSharedMemory m_segment;
    QSystemSemaphore m_lock;
};
