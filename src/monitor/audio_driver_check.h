#pragma once

#include "contracts/audio_driver.h"
#include "foundation/listener.h"
#include "monitor/device_factory.h"

class monitor_kernel_i;

// Some headsets need an audio driver, which a program of the maker's installs. They are served when that
// program says that the driver is in order; before that, the user hears what there is to do. Without the
// program they are served as they are, and so is everything else.
class audio_driver_check final : public QObject, public listener_i, public waves_driver_listener_i
{
    Q_OBJECT
public:
    explicit audio_driver_check(monitor_kernel_i &kernel)
        : m_kernel(kernel)
    {
    }
    ~audio_driver_check() override;

    static bool concerns(const device_identity &device);
    bool has_to_wait(const device_identity &device); // the program is starting and will tell
    bool is_in_order(const device_identity &device);

    void *query_interface(const guid &id) override
    {
        return find_interface<listener_i, waves_driver_listener_i>(this, id);
    }
    void release() override { }
    void on_mgr_released(listener_mgr_i *) override { m_program = nullptr; }
    void on_driver_status_updated() override { emit status_changed(); }

signals:
    void status_changed();

private:
    waves_driver_i *find_program();
    bool check_status(int status, int type);

    monitor_kernel_i &m_kernel;
    waves_driver_i *m_program = nullptr;
};
