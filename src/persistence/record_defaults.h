#pragma once

#include <QByteArray>
#include <QString>

// What a device's record holds before anything was read into it, by the record's name. Empty for a name that
// is not listed. A stored record that is shorter keeps the rest of its default.
//
//     QVector<QByteArray> caps_lock(profile_count, default_record("kaldor_pro_caps_lock_data_t"));
QByteArray default_record(const QByteArray &name);

// One answer of the server that knows of updates. It is held in memory only.
struct update_item_t {
    int number = 0;
    QString texts[3];
    quint8 bytes[20] = {};
};
