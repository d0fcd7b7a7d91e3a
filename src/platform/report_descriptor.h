#pragma once

#include <QByteArray>
#include <QSet>
#include <QVector>

// What a HID report descriptor says about one top-level collection.
struct report_collection {
    quint16 usage_page = 0;
    quint16 usage = 0;
    QSet<quint8> input_ids;
};

struct report_descriptor {
    bool numbered = false; // reports begin with their id
    QVector<report_collection> collections; // in the order of the descriptor
};

// A damaged descriptor gives what it still tells.
report_descriptor read_report_descriptor(const QByteArray &bytes);
