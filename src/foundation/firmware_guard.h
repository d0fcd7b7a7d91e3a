#pragma once

#include <QVector>

// Only one program at a time writes firmware, for many boot loaders cannot be told apart. The system frees
// the guard when its owner ends, however it ends; what a crashed updater leaves behind never counts.
//
// Who is busy, before a device is touched or an update is offered:
//
//     if (products_being_written().contains(type)) ...
//
// Writing. Who does not get the guard, writes nothing:
//
//     firmware_guard guard;
//     if (!guard.take({mouse, receiver}))
//         return tell_user(products_being_written()); // empty: programs are being ended or exchanged
//
// Ending or exchanging the suite's programs. Let go of the guard before you write firmware yourself:
//
//     firmware_guard guard;
//     guard.wait_and_keep_writers_out(); // blocks; not for a main thread with a window
//
// Talking to a device: its updater waits for the last word.
//
//     firmware_guard guard;
//     guard.hold_off_update(type);

QVector<int> products_being_written(); // by any program, also this one

class firmware_guard
{
public:
    firmware_guard() = default;
    ~firmware_guard() { release(); }
    Q_DISABLE_COPY(firmware_guard)

    bool take(const QVector<int> &product_types); // name both halves of a pair
    bool is_held_off() const; // somebody still talks to what was taken
    void wait_and_keep_writers_out(); // several programs may do so at once
    void hold_off_update(int product_type); // likewise
    void release();

private:
    int m_file = -1;
    QVector<int> m_taken;
};
