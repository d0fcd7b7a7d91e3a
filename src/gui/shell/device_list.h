#pragma once

#include <QDataStream>
#include <QMap>
#include <QSet>

struct product_device_ids_t {
    quint32 vendor = 0;
    quint32 product = 0;

    friend QDataStream &operator<<(QDataStream &out, const product_device_ids_t &ids)
    {
        return out << ids.vendor << ids.product;
    }
    friend QDataStream &operator>>(QDataStream &in, product_device_ids_t &ids)
    {
        return in >> ids.vendor >> ids.product;
    }
};

// The devices at this computer, by product type. Features that the program itself offers are among them.
struct device_list {
    QSet<int> connected;
    QSet<int> ready; // their firmware needs no update
    QMap<int, int> versions; // of the firmware
    QMap<int, product_device_ids_t> ids;
    QSet<int> paired; // reached through a receiver, and shown in its place
};

// From what the monitor reports. A damaged report holds no devices.
device_list read_device_list(const QByteArray &report);
