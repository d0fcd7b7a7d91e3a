#pragma once

#include "products/base/common_state.h"

// What headsets, microphones and pads keep of their five profiles beside their own records. Each family
// sends it in an order of its own.
enum class profile_field { choice, desktop, names, programs, pictures };
void add_profile_fields(
    field_list &fields, common_device_state &state, std::initializer_list<profile_field> order);

inline QVector<QByteArray> five_of(const QByteArray &record)
{
    return QVector<QByteArray>(profile_count, record);
}
