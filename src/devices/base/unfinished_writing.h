#pragma once

#include <QString>

#include <memory>

class monitor_device_c;

// For a device that holds one profile and is read when it arrives. A writing that was cut short has left it
// with parts of two profiles, which are not what the user wants: then the settings file has the last word,
// and is written. An empty file beside it says so, from the start of each apply and each switch of the
// profile until the device has all of it.
class unfinished_writing
{
public:
    explicit unfinished_writing(monitor_device_c &device);

    bool is_there() const; // until the device is ready, and what was missing is written

private:
    QString path() const;
    void begin();
    void end();

    monitor_device_c &m_device;
    const std::shared_ptr<int> m_misses = std::make_shared<int>(); // before it; for the device's thread
};
