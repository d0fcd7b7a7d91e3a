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

    bool send_absolute_mouse(quint8 buttons, quint16 x, quint16 y, qint8 wheel); // x, y: 0 to 32767
    bool send_relative_mouse(quint8 buttons, qint8 dx, qint8 dy, qint8 wheel);
    bool send_keyboard(quint8 modifiers, const std::array<quint8, 6> &keys); // HID usages
    bool send_report5(quint8 a, quint16 b, quint16 c);
    bool send_report6(quint16 a, quint8 b, quint8 c, quint8 d, quint8 e, quint8 f, quint8 g);
    bool send_item_list(const QVector<std::array<quint8, 10>> &items);
    bool send_data_block(std::array<quint8, 33> block); // comes back to whoever reads
    bool read_data_block(std::array<quint8, 33> &block); // waits for one

    static void print(const QString &text);

private:
    hid_device *find_collection(quint16 usage_page, quint16 usage);
    bool send(const QByteArray &inner, bool as_output_report = false);

    const teller m_tell;
    hid_device *m_control = nullptr;
    hid_device *m_data = nullptr;
};
