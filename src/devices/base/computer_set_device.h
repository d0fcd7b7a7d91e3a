#pragma once

#include "devices/base/monitor_device.h"

// A device whose profiles live on the computer. At its start, after an apply and in another profile it is
// told the one in use, all by write_changes; a reset returns to the state that the object had before it read
// a file.
class computer_set_device_c : public monitor_device_c
{
public:
    using monitor_device_c::monitor_device_c;

    void init(monitor_kernel_i *kernel) override;
    bool takes_changes() const override { return is_ready() || is_away(); }

protected:
    void read_device_info() override;
    void save_settings() override;
    void renew_owed(); // an apply that waits for the device
    void follow_profile(bool from_device) override;
    bool start_auto_reset() override { return false; }
    void send_reset() override;
    void assume_factory_state() override { write_changes(); }

private:
    QByteArray m_factory_state;
};
