#pragma once

#include <QByteArray>
#include <QTimer>
#include <QVector>

#include <functional>

class monitor_device_c;
struct macro_group_t;

// The newest apply that a device does not have completely yet. It stands in a note from the moment it
// arrives, before anything waits for the device, and a newer one takes its place. A writing without a failure
// ends it. Until then the device gets it whenever it was read: after it was unplugged in the middle of a
// writing, was away or asleep, or the monitor had ended.
//
// A mouse and its receiver are one device with one note, whichever of them the apply was meant for. Two of a
// kind are told apart by their serial numbers, where they have any.
class owed_apply
{
public:
    explicit owed_apply(monitor_device_c &device);

    static void keep(int product_type, const QByteArray &settings); // for a device that is not there

    void put(const QByteArray &settings);
    QByteArray settings() const; // for this very device; empty when it has all
    void renew(const QByteArray &settings); // with what has changed since, without an apply

    // Writes what stands in the note, or the state that has grown from it.
    using listener = std::function<void(bool is_whole)>;
    void bring(const std::function<void()> &write, const listener &then = {});
    void on_return(); // of a unit to its receiver

    void check(const listener &then = {}); // after any other job that the device may have missed
    bool is_behind() const { return m_is_behind; } // the device, with what it was last told
    void forget();
    void tell_of_failure(); // the user, once for each apply

    // The user's list, which the macros of the device join. Null while the device may hold half a macro.
    QVector<macro_group_t> *macro_list() const;

private:
    bool stands_on_unread() const;
    void write_rest();
    void count_anew();
    void judge_refusal();

    monitor_device_c &m_device;
    QByteArray m_put; // until it is brought; not each one is noted

    // Starts after a writing that failed. A device that is still there at its end was not cut off. It may
    // have been busy, or have slept and woken unnoticed, and is asked once more. If that fails it refuses
    // something.
    QTimer m_refusal;
    bool m_is_second_try = false;
    bool m_is_behind = false;
    bool m_is_told = false; // the user, that it has failed
    int m_misses = 0; // how many writings had failed when the device was last up to date
};
