#include "simulated/web_service/played_service.h"

#include <QFileInfo>
#include <QJsonArray>
#include <QJsonDocument>
#include <QRegularExpression>
#include <QTcpSocket>
#include <QTimer>
#include <QUrlQuery>

static void send_head(QTcpSocket *client, const char *status, qint64 size, const QString &more = {})
{
    client->write(QString("HTTP/1.1 %1\r\nConnection: close\r\nContent-Length: %2\r\n%3\r\n")
                      .arg(status, QString::number(size), more)
                      .toLatin1());
}

static void send_page(QTcpSocket *client, const char *status, const QByteArray &body)
{
    send_head(client, status, body.size());
    client->write(body);
    client->disconnectFromHost();
}

played_service::played_service()
{
    m_server.listen(QHostAddress::LocalHost);
    connect(&m_server, &QTcpServer::newConnection, this, [this] {
        while (QTcpSocket *client = m_server.nextPendingConnection()) {
            connect(client, &QTcpSocket::readyRead, this, [=, this] { read_request(client); });
            connect(client, &QTcpSocket::disconnected, client, &QObject::deleteLater);
        }
    });
}

QString played_service::address() const
{
    return QString("http://127.0.0.1:%1").arg(m_server.serverPort());
}

QVector<played_service::request> played_service::requests_for(const QString &path_start) const
{
    QVector<request> found;
    std::ranges::copy_if(requests, std::back_inserter(found),
        [&](const request &one) { return one.path.startsWith(path_start); });
    return found;
}

void played_service::read_request(QTcpSocket *client)
{
    const QByteArray bytes = client->peek(client->bytesAvailable());
    const int head_size = bytes.indexOf("\r\n\r\n") + 4;
    const auto header = [head = QString(bytes.left(head_size))](const QString &name) {
        return QRegularExpression("(?i)\n" + name + ": (.*)\r").match(head).captured(1).toLatin1();
    };
    if (head_size < 4 || bytes.size() < head_size + header("Content-Length").toInt())
        return;
    client->readAll();
    const request asked = {bytes.split(' ').value(1), header("Range"), bytes.mid(head_size)};
    requests += asked;
    if (asked.path.startsWith("/packages/"))
        return send_package(client, asked);
    const QByteArray page = answer(asked);
    send_page(client, page.isNull() ? "404 Not Found" : "200 OK", page.isNull() ? "Not found" : page);
}

static int judge_form(const QByteArray &body)
{
    const QUrlQuery form(QString(body).replace('+', ' '));
    const auto field = [&form](const char *name) { return form.queryItemValue(name, QUrl::FullyDecoded); };
    const bool faults[] = {field("Product").isEmpty(), field("Product").toUShort(nullptr, 16) == 0,
        field("Name").isEmpty(), field("Email").isEmpty(), !field("Email").contains('@'),
        field("Message").isEmpty()};
    const bool *first = std::ranges::find(faults, true);
    return first == std::end(faults) ? 1 : 2 + int(first - faults);
}

QByteArray played_service::answer(const request &asked)
{
    const QStringList words = asked.path.split('/');
    if (asked.path.startsWith("/plexa1/autoupdate/"))
        return answer_query(asked.body);
    if (asked.path.startsWith("/plexa1/form/"))
        return QByteArray::number(judge_form(asked.body));
    if (asked.path.startsWith("/plexa1/faq/")) {
        QJsonObject found;
        for (const QString &id : words.value(4).replace("0000", "2711").split('-'))
            if (questions.contains(id))
                found[id] = questions[id];
        return QJsonDocument(found).toJson().replace("%1", words.value(3).toLatin1());
    }
    if (words.value(1) != "pages" || !offers.contains(words.value(2)))
        return {};
    const offer &offered = offers[words[2]];
    const QString own_link =
        address() + "/packages/" + words[2] + '/' + QFileInfo(offered.package).fileName();
    return (offered.link.isEmpty() ? own_link + "?ticket=1" : offered.link).toUtf8() + '\n';
}

QJsonObject played_service::make_offer(const QString &key, double installed) const
{
    const offer offered = offers.value(key);
    if (offered.version.toDouble() <= installed)
        return {};
    return {{"version", offered.version}, {"release", 1}, {"file", address() + "/pages/" + key},
        {"size", offered.announced_size < 0 ? QFileInfo(offered.package).size() : offered.announced_size},
        {"changelog", offered.changelog}};
}

QByteArray played_service::answer_query(const QByteArray &body)
{
    const QJsonDocument query = QJsonDocument::fromJson(body.mid(5));
    if (!body.startsWith("data=") || query["protocol"] != 2)
        return R"(["failed"])";
    QJsonObject hardware, software;
    for (const QString &key : query["hardware"].toObject().keys()) {
        const double installed = query["hardware"][key]["driver"].toDouble();
        if (installed == 0 && find_module && !offers.contains(key))
            offers[key] = find_module(key);
        if (offers.contains(key))
            hardware[key] = make_offer(key, installed);
    }
    for (const QString &key : query["software"].toObject().keys())
        software[key] = make_offer(key, query["software"][key].toDouble());
    const QJsonObject found = {{"plexa", make_offer("plexa", query["version"].toDouble())},
        {"hardware", hardware}, {"software", software}};
    return QJsonDocument(QJsonArray{"successfully", found}).toJson(QJsonDocument::Compact);
}

void played_service::send_package(QTcpSocket *client, const request &asked)
{
    auto *file = new QFile(offers.value(asked.path.section('/', 2, 2)).package, client);
    if (!file->exists() || !file->open(QFile::ReadOnly))
        return send_page(client, "404 Not Found", "Not found");
    const qint64 size = file->size();
    const qint64 from =
        ignores_ranges ? 0 : QString(asked.range).section('=', 1).section('-', 0, 0).toLongLong();
    if (from >= size)
        return send_page(client, "416 Range Not Satisfiable", "Too far");
    if (from == 0)
        send_head(client, "200 OK", size);
    else
        send_head(client, "206 Partial Content", size - from,
            QString("Content-Range: bytes %1-%2/%3\r\n").arg(from).arg(size - 1).arg(size));

    file->seek(from);
    const qint64 end = stop_at < 0 ? size : std::exchange(stop_at, -1);
    const bool hangs = end < size && stops_silently;
    const auto send_more = [=, piece = pause_ms ? 64 << 10 : 1 << 20] {
        if (file->pos() < end)
            client->write(file->read(qMin<qint64>(piece, end - file->pos())));
        else if (!hangs)
            client->disconnectFromHost();
    };
    connect(client, &QTcpSocket::bytesWritten, client, [=, pause = pause_ms] {
        if (client->bytesToWrite() == 0)
            QTimer::singleShot(pause, client, send_more);
    });
}
