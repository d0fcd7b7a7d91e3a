#pragma once

#include <QByteArray>
#include <QString>

// What the USB device behind a HID collection says of itself when it is asked directly. Empty, with errno
// set, when the device or the system refuses: the system keeps the physical descriptor from programs while
// its own driver serves the interface.
QString usb_string(const QByteArray &collection_path, quint8 index);
QByteArray usb_physical_descriptor(const QByteArray &collection_path);
