#pragma once

#include <QMap>
#include <QRect>
#include <QVector>

// One device of VEKDevices.json. Lengths are pixels of the device's own drawing, or of a drawing of the desk.
struct device_layout {
    enum kind_type { other, mouse, headset, keyboard };
    enum format_type { rgb, bgr, rgby, bri }; // the bytes of one LED: y is a zero, bri the red alone

    QString name;
    kind_type kind = other;
    format_type format = rgb;
    QRect position; // on the desk
    int drawing_width = 0;
    QVector<QPoint> leds;
    QList<int> led_numbers; // where each of them stands in the device's bytes
    QList<int> key_codes; // of each, for a keyboard
};

// By USB product id. A damaged file gives a line in the log and no device.
QMap<int, device_layout> read_layout_file(const QString &path);
