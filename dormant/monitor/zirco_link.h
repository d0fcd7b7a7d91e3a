#pragma once

#include "platform/program_link.h"

#include <QVector>

#include <functional>

// Talks to Zirco, the maker's other lighting program, which can drive the same devices. Zirco calls out; the
// monitor answers and lists its devices. From then on either may ask the other to take over a device or to
// give it back.
class zirco_msg_controller_c final : public QObject
{
public:
    enum message : quint32 { device_list = 0x004A, broadcast = 0xC101, device_control = 0xC102 };

    explicit zirco_msg_controller_c(std::function<QVector<quint16>()> list_devices); // by product id

    void sync_device_list();
    void request_take_over(quint16 product_id) { send_control(request, take_over, product_id); }
    void request_give_back(quint16 product_id) { send_control(request, give_back, product_id); }

private:
    enum direction { request, reply };
    enum action { take_over, give_back };

    void handle(const link_message &message);
    void send_control(direction way, action wanted, quint16 product_id);

    const std::function<QVector<quint16>()> m_list_devices;
    program_link m_link{"PlexaLighting", "Zirco"};
    quint64 m_peer = 0; // the number by which it has introduced itself
};
