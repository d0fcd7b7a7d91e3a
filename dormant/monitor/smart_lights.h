#pragma once

#include <QTcpSocket>
#include <QTimer>
#include <QUdpSocket>

#include <optional>

// Where the lights of Yeelight are looked for and spoken to.
struct smart_light_network {
    static QHostAddress first_own_address();

    QHostAddress own_address = first_own_address();
    QHostAddress search_address{"239.255.255.250"};
    quint16 search_port = 1982;
    quint16 strip_port = 55443; // TCP
    quint16 lamp_port = 55444; // UDP
    quint16 own_lamp_port = 55444;
};

// Mirrors colours onto a light strip and onto the background light of a monitor lamp. Both answer a search
// with their model and address; then they take lines of JSON, the lamp only with a token that it gave out.
class yeelighting_c final : public QObject
{
public:
    explicit yeelighting_c(const smart_light_network &network = {});

    void start_polling(); // until a light answers

    // A colour that comes too soon after the last is dropped.
    void set_lamp15_rgb(int red, int green, int blue);
    void set_strip6_rgb(int red, int green, int blue);

private:
    struct light {
        int interval; // ms
        bool is_found = false;
        int color = 0;
        std::optional<qint64> sent_at = {};

        bool takes(int next_color);
    };

    void take_search_reply(const QByteArray &reply);
    void take_token(const QByteArray &reply);
    void send_to_lamp(const QByteArray &method_and_more);

    const smart_light_network m_network;
    QTimer m_search_timer;
    QUdpSocket m_search_socket;
    QUdpSocket m_lamp_socket;
    QTcpSocket m_strip_socket;
    light m_lamp{30};
    light m_strip{1000};
    QHostAddress m_lamp_address;
    QByteArray m_token;
    QByteArray m_strip_id;
};
