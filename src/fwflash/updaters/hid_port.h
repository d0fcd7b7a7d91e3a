#pragma once

#include "hid/hid_requests.h"

#include <QByteArray>

#include <memory>

// An open interface of a device, closed with the object. Without a device every exchange fails.
// Reports carry their id in the first byte; input reports without an id come without that byte.
class hid_port
{
public:
    hid_port(hid_device *device = nullptr)
        : m_device(device, close_hid_handle)
    {
    }

    explicit operator bool() const { return bool(m_device); }
    hid_device *handle() const { return m_device.get(); }

    bool write(const QByteArray &report);
    QByteArray read(int limit_ms); // empty when nothing came
    bool send_feature(const QByteArray &report);
    QByteArray get_feature(quint8 id, int size); // empty when it fails

private:
    std::unique_ptr<hid_device, void (*)(hid_device *)> m_device;
};
