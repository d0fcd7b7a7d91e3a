#pragma once

#include "contracts/monitor_kernel.h"
#include "persistence/macros.h"

// What all products share: the user's macros, the timers, and the desktop's settings of mouse and keyboard.
class common_settings
{
public:
    void load();
    void read_desktop(); // the user may have changed something there

    // The form in which they travel to the configuration program and back.
    QByteArray write() const;
    bool take_over(const QByteArray &data); // saves them, and sets the desktop to what differs

    void load_macros();
    void save_macros() const; // beside the main thread

    QVector<macro_group_t> macros;
    QVector<timer_data_t> timers;
    common_data_t desktop;

private:
    void save() const;
};
