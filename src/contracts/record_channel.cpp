#include "contracts/record_channel.h"

#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "foundation/system_helpers.h"
#include "persistence/settings.h"
#include "platform/clock.h"
#include "platform/processes.h"

#include <QLocalServer>
#include <QLocalSocket>
#include <QTime>
#include <QtEndian>

namespace
{
constexpr int length_size = 4; // in front of every byte array
constexpr int longest_frame = 0x10000;
constexpr qint64 most_unsent = 0x400000; // of a peer that does not read
constexpr int retry_ms = 100;

QString published_names()
{
    return global_func_c::get_setting_path() + "monitor.ini";
}

// Empty when there is none. QSettings would not notice a file that changes twice within a moment, as it does
// when a monitor starts.
QString read_published_name(const QString &server)
{
    QFile file(published_names());
    if (file.open(QFile::ReadOnly))
        for (const QByteArray &line : file.readAll().split('\n'))
            if (line.startsWith(server.toUtf8() + '='))
                return line.mid(server.size() + 1).trimmed();
    return {};
}

// The size of the byte array that begins there, with its length; 0 while the length has not arrived.
qint64 frame_size(const QByteArray &input, int at)
{
    constexpr quint32 null_array = 0xFFFFFFFF;
    if (input.size() < at + length_size)
        return 0;
    const auto length = qFromBigEndian<quint32>(input.constData() + at);
    return length_size + (length == null_array ? 0 : qint64(length));
}
} // namespace

ipc_data_s ipc_message::record() const
{
    ipc_data_s record;
    memcpy(static_cast<void *>(&record), bytes.constData(), size_t(qMin(bytes.size(), int(sizeof record))));
    return record;
}

record_channel::record_channel(const QString &server, QObject *parent)
    : QObject(parent)
    , m_socket(new QLocalSocket(this))
    , m_server(server)
{
    serve_socket();
    connect(m_socket, &QLocalSocket::connected, this, &record_channel::on_connected);
    connect(&m_retry, &QTimer::timeout, this, &record_channel::look_for_server);
    m_retry.start(real_ms(retry_ms));
    QTimer::singleShot(0, this, &record_channel::look_for_server);
}

record_channel::record_channel(QLocalSocket *socket, extra_rule rule, QObject *parent)
    : QObject(parent)
    , m_socket(socket)
    , m_extra_rule(rule)
    , m_is_connected(true)
{
    m_socket->setParent(this);
    serve_socket();
    QTimer::singleShot(0, this, &record_channel::read_socket); // what came before anybody listened
}

record_channel::~record_channel()
{
    m_socket->disconnect(this);
    m_socket->flush();
}

void record_channel::serve_socket()
{
    qRegisterMetaType<ipc_message>("ipc_message"); // for queued connections
    connect(m_socket, &QLocalSocket::readyRead, this, &record_channel::read_socket);
    connect(m_socket, &QLocalSocket::disconnected, this, &record_channel::on_disconnected);
}

bool record_channel::is_connected() const
{
    return m_is_connected;
}

void record_channel::close()
{
    m_retry.stop();
    m_socket->disconnectFromServer();
}

// The name changes with every start of the server, and the one of an earlier run may still stand there.
void record_channel::look_for_server()
{
    if (m_is_connected || m_socket->state() != QLocalSocket::UnconnectedState)
        return;
    const QString name = read_published_name(m_server);
    if (name.isEmpty())
        return;
    if (name != std::exchange(m_tried_name, name)) {
        write_log(QString("Find IPC name = %1.").arg(name));
        write_log("Try to connect monitor.");
    }
    m_socket->connectToServer(name);
}

void record_channel::on_connected()
{
    if (!is_own_program(m_socket->socketDescriptor())) {
        m_socket->abort(); // goes on looking
        return;
    }
    m_retry.stop();
    m_is_connected = true;
    emit connected();
}

void record_channel::on_disconnected()
{
    if (!m_is_connected)
        return;
    read_socket();
    m_is_connected = false;
    emit disconnected();
}

bool record_channel::send(quint16 channel, quint32 command, const QString &text, const QByteArray &extra)
{
    ipc_data_s record;
    record.product_type = channel;
    record.command = command;
    if (!record.set_text(text)) {
        write_log("share_memory_key too longer");
        return false;
    }
    write(write_all(record) + extra);
    return true;
}

void record_channel::send(const QByteArray &bytes)
{
    write(write_all(bytes));
}

void record_channel::write(const QByteArray &bytes)
{
    if (!m_is_connected)
        return;
    if (m_socket->bytesToWrite() > most_unsent) {
        refuse("it does not read what it is sent");
        return;
    }
    m_socket->write(bytes);
    m_socket->flush();
}

void record_channel::read_socket()
{
    if (m_socket->bytesAvailable() > 0)
        m_input += m_socket->readAll();
    ipc_message message;
    while (take_message(message))
        emit received(message);
}

bool record_channel::take_message(ipc_message &message)
{
    const qint64 size = frame_size(m_input, 0);
    if (size > longest_frame) {
        refuse("what it sends is no record");
        return false;
    }
    if (size == 0 || m_input.size() < size)
        return false;

    message.bytes = m_input.mid(length_size, int(size) - length_size);
    const int rule = m_extra_rule ? m_extra_rule(message.record()) : 0;
    const qint64 extra = rule < 0 ? frame_size(m_input, int(size)) : rule;
    if (extra > longest_frame) {
        refuse("what it sends is no record");
        return false;
    }
    if ((rule < 0 && extra == 0) || m_input.size() < size + extra)
        return false;

    message.extra = m_input.mid(int(size), int(extra));
    m_input.remove(0, int(size + extra));
    return true;
}

void record_channel::refuse(const QString &why)
{
    write_log("A program is disconnected: " + why);
    m_input.clear();
    m_socket->abort();
}

record_server::record_server(const QString &name, extra_rule rule, QObject *parent)
    : QObject(parent)
    , m_server(new QLocalServer(this))
{
    connect(m_server, &QLocalServer::newConnection, this, [this, rule] { accept_clients(rule); });
    if (!listen(name))
        write_log("start " + name + " local server fail");
}

bool record_server::listen(const QString &name)
{
    const QString start = get_runtime_file(name + '_');
    const QString before = read_published_name(name);
    if (before.startsWith(start) && !before.mid(start.size()).contains('/'))
        QLocalServer::removeServer(before); // what a crash has left

    const int now = QTime::currentTime().msecsSinceStartOfDay();
    for (int tries = 0; tries < 100; ++tries) {
        if (!m_server->listen(start + QString::number(now + tries)))
            continue;
        publish(name);
        return true;
    }
    return false;
}

// The disk may be full when the user logs in.
void record_server::publish(const QString &name)
{
    constexpr int pause = 3000; // ms
    settings_file names(published_names());
    names.set_plain_value("local_server_name/" + name, m_server->fullServerName());
    if (!names.save())
        call_after(pause, this, [=, this] { publish(name); });
}

void record_server::accept_clients(extra_rule rule)
{
    while (QLocalSocket *socket = m_server->nextPendingConnection()) {
        if (!is_own_program(socket->socketDescriptor())) {
            write_log("A program of another user is refused");
            socket->abort();
            socket->deleteLater();
            continue;
        }
        auto *client = new record_channel(socket, rule, this);
        connect(client, &record_channel::disconnected, client, &QObject::deleteLater);
        emit joined(client);
    }
}
