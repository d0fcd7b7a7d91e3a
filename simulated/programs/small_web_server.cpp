#include "simulated/programs/small_web_server.h"

#include "foundation/product_registry.h"

#include <QJsonDocument>
#include <QSettings>
#include <QTcpSocket>

// Nothing while the request is not whole.
static std::optional<small_web_server::request> parse(const QByteArray &bytes)
{
    const int end = bytes.indexOf("\r\n\r\n");
    if (end < 0)
        return {};
    const QByteArrayList lines = bytes.left(end).split('\n');
    small_web_server::request request{
        lines[0].split(' ')[0], QUrl::fromEncoded(lines[0].split(' ').value(1))};
    for (const QByteArray &line : lines.mid(1))
        request.headers[line.left(line.indexOf(':')).toLower()] = line.mid(line.indexOf(':') + 1).trimmed();
    QByteArray body = bytes.mid(end + 4);
    if (body.size() < request.headers.value("content-length").toInt())
        return {};
    for (const QByteArray &pair : body.replace('+', ' ').split('&'))
        request.form[pair.split('=')[0]] = QUrl::fromPercentEncoding(pair.split('=').value(1));
    return request;
}

small_web_server::small_web_server(std::function<answer(const request &)> serve)
{
    m_server.listen(QHostAddress::LocalHost);
    QObject::connect(&m_server, &QTcpServer::newConnection, [this, serve] {
        QTcpSocket *client = m_server.nextPendingConnection();
        QObject::connect(client, &QTcpSocket::disconnected, client, &QObject::deleteLater);
        QObject::connect(client, &QTcpSocket::readyRead, [client, serve] {
            const auto request = parse(client->peek(client->bytesAvailable()));
            if (!request)
                return;
            client->readAll();
            const answer answer = serve(*request);
            const QByteArray body =
                answer.body.isEmpty() ? QByteArray() : QJsonDocument(answer.body).toJson();
            client->write("HTTP/1.1 " + QByteArray::number(answer.status)
                + " -\r\nConnection: close\r\nContent-Length: " + QByteArray::number(body.size()) + "\r\n\r\n"
                + body);
            client->disconnectFromHost();
        });
    });
}

QString small_web_server::address(const QString &path) const
{
    return QString("http://127.0.0.1:%1").arg(m_server.serverPort()) + path;
}

void small_web_server::offer_as(const QString &setting, const QString &path) const
{
    QSettings(global_func_c::get_setting_path() + "keydeck_services.ini", QSettings::IniFormat)
        .setValue(setting, address(path));
}
