#pragma once

#include <QTimer>

// For a device that leaves the volume to the computer: steps up or down while its key is held.
class volume_steps
{
public:
    volume_steps();

    void start(bool up, int interval); // ms
    void stop() { m_repeat.stop(); }

private:
    QTimer m_repeat;
    bool m_is_getting_louder = false;
};
