#pragma once

#include <QTimer>

class monitor_device_c;

// The program in front selects the profile of a device. Nobody looks for it unless a profile wants it.
class program_watch
{
public:
    explicit program_watch(monitor_device_c &device);

private:
    void follow_settings();
    void look();

    monitor_device_c &m_device;
    QTimer m_timer;
};
