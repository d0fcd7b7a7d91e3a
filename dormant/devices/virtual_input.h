#pragma once

#include "hid/vhid_client.h"

#include <QVector>

// The virtual keyboard and mouse with all the reports that they take.
class virtual_input final : public vhid_client
{
public:
    using vhid_client::vhid_client;

    bool send_absolute_mouse(quint8 buttons, quint16 x, quint16 y, qint8 wheel); // x, y: 0 to 32767
    bool send_report5(quint8 a, quint16 b, quint16 c);
    bool send_report6(quint16 a, quint8 b, quint8 c, quint8 d, quint8 e, quint8 f, quint8 g);
    bool send_item_list(const QVector<std::array<quint8, 10>> &items);
    bool send_data_block(std::array<quint8, 33> block); // comes back to whoever reads
    bool read_data_block(std::array<quint8, 33> &block); // waits for one

private:
    bool send_output_report(const QByteArray &inner);
};
