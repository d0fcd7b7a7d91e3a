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

// Vendor or product 0 stands for any.
QVector<serial_port> serial_ports(quint16 vendor_id = 0, quint16 product_id = 0);
