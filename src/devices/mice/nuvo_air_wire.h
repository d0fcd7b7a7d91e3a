#pragma once

#include "devices/base/device_link.h"

// How the Nuvo Air and its receiver move blocks, in feature report 3:
//
//     request   03 <sum of the rest> <class> <length> 00 <1: relay it to the mouse> <payload>
//     reply     03 <class> <0: accepted> <length> .. <payload>
//
// A transfer is a header {40, write, code, two parameters, 00 00, length, sum of the data}, which comes back
// with the size of a packet; then packets {80 + number, data}, and after a write the commit {C0}. A receiver
// wants an access opened before it and closed after it. All of this belongs to the device's thread.
class nuvo_air_wire
{
public:
    struct command {
        quint8 code;
        int first = 0;
        int second = 0;
    };

    nuvo_air_wire(device_link &device, bool is_receiver)
        : m_device(device)
        , m_is_receiver(is_receiver)
    {
    }

    std::optional<QByteArray> read(const command &block, int size);
    bool write(const command &block, const QByteArray &data = {});

    bool send_color(const QByteArray &red_green_blue);
    bool send_reset(); // leaves the access open
    void pair(int receiver); // its product type; also when this is the cable
    bool set_access(bool is_open);

private:
    std::optional<QByteArray> try_read(const command &block, int size);
    bool try_write(const command &block, const QByteArray &data);
    std::optional<QByteArray> begin(const QByteArray &header);

    std::optional<QByteArray> ask(const QByteArray &request, int tries, hid_device *handle = nullptr);
    bool send(const QByteArray &request);

    device_link &m_device;
    const bool m_is_receiver;
};
