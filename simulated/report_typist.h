#pragma once

#include <QByteArray>

// What the kernel does with the reports of the suite's virtual keyboard and mouse: their keys and buttons go
// down and up on the display. Those of a device that leaves go up.
class report_typist
{
public:
    ~report_typist();

    void take(const QByteArray &report);

private:
    void hold_keys(const QByteArray &usages);
    void hold_buttons(int buttons);

    QByteArray m_keys; // usages, the modifiers first
    int m_buttons = 0;
};
