#pragma once

#include "hid/hid.h"

#include <QByteArray>
#include <QString>

#include <array>
#include <functional>

// The other end of the suite's virtual keyboard and mouse: whatever is sent here arrives in the system as
// real input. The device takes an input report wrapped in a control report of 65 bytes. Any thread may send.
class vhid_client
{
public:
    using teller = std::function<void(const QString &text)>;

    explicit vhid_client(const teller &tell = print); // hears of every failure
    ~vhid_client() { close(); }

    bool open(); // false when the virtual device is missing
    void close();

    bool send_relative_mouse(quint8 buttons, qint8 dx, qint8 dy, qint8 wheel);
    bool send_keyboard(quint8 modifiers, const std::array<quint8, 6> &keys); // HID usages

    static void print(const QString &text);

protected:
    static QByteArray wrap(const QByteArray &inner);
    bool send(const QByteArray &inner);

    const teller m_tell;
    hid_device *m_control = nullptr;
    hid_device *m_data = nullptr;

private:
    hid_device *find_collection(quint16 usage);
};
