#pragma once

#include <QByteArray>

// What a device's record holds before anything was read into it, by the record's name. Empty for a name that
// is not listed. A stored record that is shorter keeps the rest of its default.
//
//     QVector<QByteArray> caps_lock(profile_count, default_record("kaldor_pro_caps_lock_data_t"));
QByteArray default_record(const QByteArray &name);
