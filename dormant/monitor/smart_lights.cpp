#include "dormant/monitor/smart_lights.h"

#include "platform/clock.h"

#include <QNetworkDatagram>
#include <QNetworkInterface>
#include <QRegularExpression>

namespace
{
QByteArray between(const QByteArray &text, const QByteArray &start, const QByteArray &end)
{
    const int at = text.indexOf(start);
    const QByteArray rest = at < 0 ? QByteArray() : text.mid(at + start.size());
    return rest.contains(end) ? rest.left(rest.indexOf(end)) : rest;
}

// What any host on the network has sent becomes part of commands.
QByteArray if_it_matches(const QByteArray &text, const QString &pattern)
{
    return QRegularExpression(QRegularExpression::anchoredPattern(pattern)).match(text).hasMatch()
        ? text
        : QByteArray();
}
} // namespace

QHostAddress smart_light_network::first_own_address()
{
    for (const QHostAddress &address : QNetworkInterface::allAddresses())
        if (address.protocol() == QAbstractSocket::IPv4Protocol && !address.isLoopback())
            return address;
    return QHostAddress("192.168.1.1");
}

yeelighting_c::yeelighting_c(const smart_light_network &network)
    : m_network(network)
{
    if (!m_search_socket.bind(network.own_address, 0, QAbstractSocket::ShareAddress)) {
        qDebug("udp bind failed");
        return;
    }
    qDebug("udp bind success");
    if (network.search_address.isMulticast())
        m_search_socket.joinMulticastGroup(network.search_address);
    m_lamp_socket.bind(network.own_address, network.own_lamp_port);

    for (const auto &[socket, take] : {std::pair(&m_search_socket, &yeelighting_c::take_search_reply),
             std::pair(&m_lamp_socket, &yeelighting_c::take_token)})
        connect(socket, &QIODevice::readyRead, this, [this, socket = socket, take = take] {
            while (socket->hasPendingDatagrams())
                (this->*take)(socket->receiveDatagram().data());
        });
    connect(&m_strip_socket, &QAbstractSocket::stateChanged,
        [](auto state) { qDebug() << "tcp_stateChanged " << state; });
    connect(&m_strip_socket, &QAbstractSocket::errorOccurred,
        [](auto error) { qDebug() << "tcp_error " << error; });
    connect(&m_search_timer, &QTimer::timeout, this, [this] {
        const QByteArrayList lines = {
            "M-SEARCH * HTTP/1.1", "HOST: 239.255.255.250:1982", "MAN: \"ssdp:discover\"", "ST: wifi_bulb"};
        m_search_socket.writeDatagram(
            lines.join("\r\n" + QByteArray(27, ' ')), m_network.search_address, m_network.search_port);
    });
}

void yeelighting_c::start_polling()
{
    if (m_search_socket.state() == QAbstractSocket::BoundState)
        m_search_timer.start(real_ms(500));
}

void yeelighting_c::take_search_reply(const QByteArray &reply)
{
    qDebug() << reply;
    const bool is_lamp = between(reply, "model: ", "\r\n") == "lamp15";
    const QHostAddress address(QString(between(reply, "Location: yeelight://", ":")));
    if (address.isNull() || std::exchange((is_lamp ? m_lamp : m_strip).is_found, true))
        return;
    m_search_timer.stop();
    if (is_lamp) {
        m_lamp_address = address;
        qDebug("Request LAMP15 token");
        qDebug() << "request_udp_token sender " << address;
        send_to_lamp(R"("udp_sess_new","params":[])");
    } else {
        m_strip_id = if_it_matches(between(reply, "id: ", "\r\n"), "[0-9]+|0x[0-9a-fA-F]+");
        m_strip_socket.connectToHost(address, m_network.strip_port);
        qDebug("STRIP6 Connect");
    }
}

// The token is the key to the lamp, and stays out of the debug output.
void yeelighting_c::take_token(const QByteArray &reply)
{
    if (!m_token.isEmpty())
        return;
    const QByteArray id = between(reply, "\"id\":", ", ");
    qDebug() << "id_str " << id;
    if (id.toInt() == 1)
        m_token = if_it_matches(between(reply, R"("token":")", R"("}})"), R"([ !#-\[\]-~]+)");
}

void yeelighting_c::send_to_lamp(const QByteArray &method_and_more)
{
    m_lamp_socket.writeDatagram(
        R"({"id":1,"method":)" + method_and_more + "}\r\n", m_lamp_address, m_network.lamp_port);
}

bool yeelighting_c::light::takes(int next_color)
{
    if (!is_found || next_color == color || (sent_at && now_ms() - *sent_at < interval))
        return false;
    color = next_color;
    sent_at = now_ms();
    return true;
}

void yeelighting_c::set_lamp15_rgb(int red, int green, int blue)
{
    if (m_lamp.takes(red << 16 | green << 8 | blue))
        send_to_lamp(R"("bg_set_rgb","params":[)" + QByteArray::number(m_lamp.color)
            + R"(, "smooth", 50], "token":")" + m_token + '"');
}

void yeelighting_c::set_strip6_rgb(int red, int green, int blue)
{
    if (m_strip.takes(red << 16 | green << 8 | blue))
        m_strip_socket.write(R"({"id":)" + m_strip_id + R"(,"method":"set_rgb","params":[)"
            + QByteArray::number(m_strip.color) + ", \"smooth\", 800]}\r\n");
}
