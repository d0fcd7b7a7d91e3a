#pragma once

#include "simulated/own_effect.h"

#include <QByteArray>
#include <QMap>
#include <QVector>

// What a device does for its user, in units that a user knows: "dpi" has the DPI of each stage, 0 for those
// that are off, and "polling_rate" the reports in a second. Values that a page can set have its names
// (product_value.h). What the device does not have is missing.
using behaviour = QMap<QByteArray, QVector<int>>;

// A twin that can be asked for it. It reads what it holds as its own firmware would: a test that asks the
// twin learns whether the suite has put a byte where the hardware looks for it.
class behaving_twin
{
public:
    virtual ~behaving_twin() = default;

    virtual behaviour behaviour_in(int profile) const = 0;

    // The smallest sensors count in steps of 43, and the DPI of a step is the nearest hundred.
    static constexpr int sensor_step = 43;
    static int sensor_dpi(int code) { return qRound((code + 1) * sensor_step / 100.0) * 100; }

    // The colours of a keyboard's keys, each once; dark keys have none.
    static QVector<int> palette(const QVector<QColor> &keys);

protected:
    // As most mice number the rates.
    static int reports_a_second(int number) { return QVector{125, 250, 500, 1000}.value(number); }

    static void add_light(behaviour &all, const QVector<own_led> &leds); // "effect", "speed" and "colors"
};
