#pragma once

#include "contracts/monitor_kernel.h"
#include "foundation/share_memory.h"
#include "persistence/macros.h"
#include "platform/input_settings.h"

#include <QThreadPool>

// What all products share: the user's macros, the timers, and the desktop's settings of mouse and keyboard.
// Macros take megabytes, so another thread reads and writes them; what follows is told on the main thread.
class common_settings final : public QObject
{
public:
    common_settings();

    void load();
    void read_desktop(); // the user may have changed something there
    void load_macros(); // another program has changed their file
    void save_macros() const;

    // Through shared memory to the configuration program and back. What was taken over is saved, and the
    // desktop is set to what differs; damaged data change nothing.
    void share(std::function<void(const QString &key)> then);
    void take_over(const QString &key, std::function<void()> then);

    QVector<macro_group_t> macros;
    QVector<timer_data_t> timers;
    common_data_t desktop;

private:
    template <class Work, class Then> void run_beside(Work work, Then then);
    void save() const;

    std::unique_ptr<input_settings_keeper> m_keeper;
    share_memory_pool_c m_pool; // the other thread's
    QThreadPool m_thread;
};
