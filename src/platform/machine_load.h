#pragma once

#include "platform/library.h"

#include <memory>

// How busy the computer is, in whole per cent. What cannot be measured is 0.

class processor_meter
{
public:
    explicit processor_meter(const QString &times = "/proc/stat");
    int read(); // since the last reading

private:
    const QString m_times;
    quint64 m_total = 0;
    quint64 m_idle = 0;
};

int memory_load(const QString &figures = "/proc/meminfo");

// The first graphics card with a screen. Making and reading the meter may wake the card, which takes time.
class graphics_meter
{
public:
    explicit graphics_meter(const QString &cards = "/sys/class/drm");
    ~graphics_meter();

    bool has_failed() const { return m_has_failed; } // the card's maker is known, but it tells nothing
    int load();
    int temperature(); // degrees Celsius

private:
    int average_of_library(int (*read)(loaded_library &, void *card));

    QString m_driver_files; // of a card whose driver tells its figures in files
    std::unique_ptr<loaded_library> m_library; // of one that has a library for it
    bool m_has_failed = false;
};
