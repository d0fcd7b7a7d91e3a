#pragma once

#include "contracts/monitor_kernel.h"

#include <QThread>

// Plays the macros of all devices on one thread of its own, so that nothing else in the monitor delays a key.
// The virtual keyboard is there only while a device that needs it is.
class macro_player final : public macro_player_i
{
public:
    macro_player();
    ~macro_player();

    void *query_interface(const guid &id) override { return find_interface<macro_player_i>(this, id); }
    void release() override { delete this; }
    void expect_macros(monitor_device_i *device) override;
    void on_macro_key(monitor_device_i *device, int key, int key_state, const QByteArray &record) override;
    void on_new_functions(monitor_device_i *device) override;
    void stop_macros(monitor_device_i *device) override;

private:
    struct stage;

    void post(std::function<void(stage &)> job);

    QThread m_thread;
    QObject m_postbox; // lives on the thread
    std::unique_ptr<stage> m_stage; // only the thread touches it
};
