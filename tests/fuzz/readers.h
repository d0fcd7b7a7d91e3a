#pragma once

#include <QByteArrayList>

#include <functional>
#include <vector>

// Everything that takes bytes from outside. Whatever they are, it must return, and leave memory sound.
struct reader {
    const char *name;
    std::function<QByteArrayList()> samples; // sound ones, for damage to begin with
    std::function<void(const QByteArray &)> read;
};

const std::vector<reader> &readers(); // once there is an application

QByteArray content_of(const QString &path);

// A product with its twin, whose answers and reports are garbled as the bytes say. Starting a device takes
// long, so the one with a name goes on from one input to the next.
QByteArrayList new_device_samples();
void read_from_new_device(const QByteArray &bytes);
QByteArrayList device_samples();
void read_from_device(const char *name, const QByteArray &bytes);
