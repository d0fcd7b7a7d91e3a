#pragma once

#include <QMap>
#include <QSet>

#pragma pack(push, 1)
struct product_device_ids_t {
    quint32 vendor = 0;
    quint32 product = 0;
};
#pragma pack(pop)

// The devices at this computer as the monitor reports them, by product type. Features that the program
// itself offers (6, 7, 27) are among them like devices.
struct device_list {
    QSet<int> connected;
    QSet<int> ready; // their firmware needs no update
    QMap<int, int> versions; // of the firmware
    QMap<int, product_device_ids_t> ids;
    QSet<int> paired; // reached through a receiver, and shown in its place

    product_device_ids_t device_ids(int type) const { return ids.value(type); }
};
