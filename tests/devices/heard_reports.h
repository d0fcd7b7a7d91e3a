#pragma once

#include "simulated/simulated_device.h"

#include <QRegularExpression>

// Written reports, without the zeros at their end.
inline QByteArrayList heard_by(const simulated_device &twin, const char *without = "none")
{
    QByteArrayList reports;
    for (const exchanged_report &one : twin.log()) {
        QByteArray hex = one.report.toHex();
        while (hex.endsWith("00"))
            hex.chop(2);
        if ((one.direction == exchanged_report::output || one.direction == exchanged_report::set_feature)
            && !QString(hex).contains(QRegularExpression(without)))
            reports += hex;
    }
    return reports;
}
