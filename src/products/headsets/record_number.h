#pragma once

#include <QByteArray>
#include <QtEndian>

// A number somewhere in a record of a headset.
struct record_number {
    enum kind_t { byte, int32, float32, float64 };

    int at;
    kind_t kind = byte;

    double in(const QByteArray &record) const;
    int whole_in(const QByteArray &record) const; // also of a damaged record
    void put(QByteArray &record, double value) const;
    record_number band(int index) const { return {at + 4 * index, kind}; } // of an equaliser that begins here
};

constexpr int band_count = 10;

QByteArray make_record(int size, std::initializer_list<std::pair<record_number, double>> numbers);
