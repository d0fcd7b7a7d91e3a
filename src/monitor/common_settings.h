#pragma once

#include "contracts/common_data_set.h"
#include "foundation/input_settings.h"
#include "foundation/share_memory.h"
#include "persistence/shared_macros.h"

#include <QThreadPool>
#include <QTimer>

class service_host;

// What all products share: the user's macros, the timers, and the desktop's settings of mouse and keyboard.
// Macros take megabytes, so another thread reads and writes them; what follows is told on the main thread.
class common_settings final : public QObject
{
public:
    explicit common_settings(service_host &host);

    void load();
    void read_desktop(); // the user may have changed something there
    void on_macros_joined(); // those of a device that was read: the list is saved and sent a moment later
    void send(std::function<void()> then = {}); // to the configuration program

    common_data_set data;

private:
    template <class Work, class Then> void run_beside(Work work, Then then);
    void save() const;
    void take_over(const QString &key);

    service_host &m_host;
    std::optional<common_data_set> m_told; // the window surely knows these; later ones may be on the way
    QTimer m_joined_timer;
    QTimer m_expiry_timer; // of what was shared last
    std::unique_ptr<input_settings_keeper> m_keeper;
    share_memory_pool_c m_pool; // the other thread's
    QThreadPool m_thread;
    shared_macros m_macros; // ends first
};
