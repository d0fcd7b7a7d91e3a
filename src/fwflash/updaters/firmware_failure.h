#pragma once

#include <QString>

// Ends an update wherever it stands. The route catches it; it never leaves the module.
struct firmware_failure {
    QString log_line;
};

inline void require(bool condition, const QString &log_line)
{
    if (!condition)
        throw firmware_failure{log_line};
}
