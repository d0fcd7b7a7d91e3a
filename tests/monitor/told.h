#pragma once

#include "simulated/simulated_device.h"

#include <QDir>
#include <QSet>

// What a twin has been told so far, by cable or through the audio software.
inline QSet<QByteArray> told(const simulated_device &device)
{
    QSet<QByteArray> all;
    for (const QFileInfo &notes :
        QDir(qEnvironmentVariable("UMOCKDEV_DIR") + "/audio").entryInfoList({"*.ini"}))
        if (QFile file(notes.filePath()); file.open(QFile::ReadOnly))
            all += notes.fileName().toUtf8() + file.readAll(); // two headsets may be told the same
    for (const exchanged_report &one : device.log())
        if (one.direction == exchanged_report::set_feature || one.direction == exchanged_report::output)
            all += one.report;
    return all;
}
