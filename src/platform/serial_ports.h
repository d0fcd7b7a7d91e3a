#pragma once

#include <QByteArray>
#include <QVector>

// A serial port that belongs to a USB device.
struct serial_port {
    quint16 vendor_id = 0;
    quint16 product_id = 0;
    int interface_number = -1;
    QByteArray name; // "/dev/ttyACM0"
};

// Ids 0, 0 ask for all, product 0 for all of the vendor.
QVector<serial_port> serial_ports(quint16 vendor_id = 0, quint16 product_id = 0);
