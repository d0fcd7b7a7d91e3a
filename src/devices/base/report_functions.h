#pragma once

#include <QByteArray>

// What a device's input reports ask for: byte 2 names the function, and each family has a table of them.
template <class Device> struct report_function {
    quint8 code;
    void (Device::*action)(const QByteArray &report);
};

template <class Device, size_t Count>
void run_report_function(
    Device &device, const report_function<Device> (&functions)[Count], const QByteArray &report)
{
    constexpr int least_size = 5;
    if (report.size() < least_size)
        return;
    for (const auto &[code, action] : functions)
        if (code == quint8(report[2]))
            (device.*action)(report);
}
