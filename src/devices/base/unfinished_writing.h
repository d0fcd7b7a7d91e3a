#pragma once

#include <QByteArray>
#include <QTimer>
#include <QVector>

#include <memory>
#include <optional>

class monitor_device_c;
struct macro_group_t;

// A device that is unplugged while it is being written keeps a mixture of old and new settings, and tells it
// when it is back. So each apply stands in a file until the device has all of it. What still stands there
// when the device comes back is written once more. Two of a kind are told apart by their serial numbers,
// where they have any. A mouse and its receiver are one device, whatever their numbers.
class unfinished_writing
{
public:
    explicit unfinished_writing(monitor_device_c &device); // follows each apply by itself

    // Around the jobs that write these settings, which have the form of an apply.
    void begin(const QByteArray &settings);
    void end();

    void forget(); // as when the device was never read, and keeps what it holds

    // The user's list, which the macros of the device join. Null while the device may hold half a macro.
    QVector<macro_group_t> *macro_list() const;

private:
    QString path() const;
    std::optional<QByteArray> read() const; // what is meant for this very device
    void write_again();

    monitor_device_c &m_device;

    // Starts after a write that failed. A device that is still there at its end was not cut off: it refuses
    // something, and is not asked again.
    QTimer m_refusal;

    // How many writes had failed before this apply. Only the device's thread counts.
    const std::shared_ptr<int> m_misses = std::make_shared<int>();
};
