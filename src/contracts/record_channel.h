#pragma once

#include "contracts/ipc.h"

#include <QObject>
#include <QTimer>

class QLocalServer;
class QLocalSocket;

// What arrives at once: a record as a rule, and the value that some records bring along behind them.
struct ipc_message {
    QByteArray bytes;
    QByteArray extra;

    ipc_data_s record() const; // of shorter bytes the rest is zero
};
Q_DECLARE_METATYPE(ipc_message)

// How many bytes stand behind a record: 0 none, -1 a byte array with its own length.
using extra_rule = int (*)(const ipc_data_s &record);

// A connection between two programs of the same user. It never waits: what is sent goes out by itself, in
// order, and what arrives is told whole, however it was cut on its way.
//
//     record_channel monitor("vexlor_monitor");
//     connect(&monitor, &record_channel::connected, [&] { monitor.send(IPC_GUI, CSC_SOCKET_CONNECTED); });
//     monitor.send(IPC_GUI, CSC_CHANGE_LANGUAGE, {}, write_all(qint32(language)));
class record_channel final : public QObject
{
    Q_OBJECT
public:
    // Connects to the server of this name as soon as it is there.
    explicit record_channel(const QString &server, QObject *parent = nullptr);
    ~record_channel() override;

    bool is_connected() const;
    void close(); // after what was sent has gone out

    // False, with a line in the log, when the text is longer than a record holds.
    bool send(quint16 channel, quint32 command, const QString &text = {}, const QByteArray &extra = {});
    void send(const QByteArray &bytes); // without a record around them

signals:
    void connected();
    void received(const ipc_message &message);
    void disconnected(); // for good

private:
    friend class record_server;
    record_channel(QLocalSocket *socket, extra_rule rule, QObject *parent);

    void serve_socket();
    void look_for_server();
    void on_connected();
    void on_disconnected();
    void write(const QByteArray &bytes);
    void read_socket();
    bool take_message(ipc_message &message); // false until one is there
    void refuse(const QString &why);

    QLocalSocket *m_socket;
    extra_rule m_extra_rule = nullptr;
    QString m_server;
    QString m_tried_name;
    QTimer m_retry;
    bool m_is_connected = false;
    QByteArray m_input;
};

// Where the programs of the own user connect, and nobody else.
class record_server final : public QObject
{
    Q_OBJECT
public:
    // Publishes itself in monitor.ini under the name that record_channel looks for.
    explicit record_server(const QString &name, extra_rule rule = nullptr, QObject *parent = nullptr);

signals:
    void joined(record_channel *client); // deletes itself after its disconnected()

private:
    bool listen(const QString &name);
    void publish(const QString &name); // tries again until it is saved
    void accept_clients(extra_rule rule);

    QLocalServer *m_server;
};
