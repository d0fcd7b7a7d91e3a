#pragma once

#include <QByteArray>
#include <QTimer>
#include <QVector>

#include <memory>

class monitor_device_c;
struct macro_group_t;

// A writing that was cut short has left the device with parts of old and new settings, which are not what the
// user wants, though they are what it tells when it is back. So the settings on their way to it stand in a
// file until it has all of them, and those that it finds there it gets once more.
class unfinished_writing
{
public:
    explicit unfinished_writing(monitor_device_c &device); // looks after each apply

    void begin(const QByteArray &settings); // before the jobs that write; as an apply brings them
    void end(); // after them

    // The user's list, which the macros of the device join. Null as long as those may be cut ones.
    QVector<macro_group_t> *macro_list() const;

private:
    QString path() const;
    void write_again();

    monitor_device_c &m_device;
    QTimer m_refusal; // a device that stays for so long was not cut off, but does not want something
    const std::shared_ptr<int> m_misses = std::make_shared<int>(); // before it; for the device's thread
};
