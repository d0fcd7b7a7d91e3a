#pragma once

#include <QLocalServer>
#include <QLocalSocket>
#include <QTemporaryDir>
#include <QtEndian>

// The desktop's session manager for the programs that are started while it lives. It greets them and asks
// each once to save its state.
class played_session_manager : public QLocalServer
{
public:
    played_session_manager()
    {
        connect(this, &QLocalServer::newConnection, this, [this] {
            QLocalSocket *client = nextPendingConnection();
            connect(client, &QLocalSocket::readyRead, this, [this, client] { answer(*client); });
        });
        listen(m_folder.filePath("manager"));
        qputenv("SESSION_MANAGER",
            QString("unix/%1:%2").arg(QSysInfo::machineHostName(), fullServerName()).toUtf8());
    }
    ~played_session_manager() override { qunsetenv("SESSION_MANAGER"); }

    int clients() const { return m_clients; }
    int clients_not_to_restart() const { return m_clients_not_to_restart; }

    void crash()
    {
        close();
        for (QLocalSocket *client : findChildren<QLocalSocket *>())
            client->abort();
    }

private:
    void answer(QLocalSocket &client)
    {
        constexpr int head_size = 8;
        while (client.bytesAvailable() >= head_size) {
            const QByteArray head = client.peek(head_size);
            const qint64 size = head_size + 8 * qint64(qFromLittleEndian<quint32>(head.constData() + 4));
            if (client.bytesAvailable() < size)
                return;
            answer(client, head[0], head[1], client.read(size));
        }
    }

    void answer(QLocalSocket &client, int protocol, int message, const QByteArray &data)
    {
        enum { byte_order = 1, connection_setup = 2, protocol_setup = 7 }; // of protocol 0
        enum { register_client = 1, set_properties = 12 };
        const QByteArray two_names("\1\0a\0\1\0b\0", 8), client_id("\1\0\0\0c\0\0\0", 8);
        if (protocol == 0 && message == byte_order)
            client.write("\0\1\0\0\0\0\0\0", 8);
        else if (protocol == 0 && message == connection_setup)
            client.write(QByteArray("\0\6\0\0\1\0\0\0", 8) + two_names);
        else if (protocol == 0 && message == protocol_setup)
            client.write(QByteArray("\0\10\0\1\1\0\0\0", 8) + two_names);
        else if (protocol != 0 && message == register_client) {
            client.write(QByteArray("\1\2\0\0\1\0\0\0", 8) + client_id);
            client.write("\1\3\0\0\1\0\0\0\1\0\0\0\0\0\0\0", 16); // save yourself
            ++m_clients;
        } else if (protocol != 0 && message == set_properties) {
            constexpr int to_value = 48, never = 3;
            const int hint = data.indexOf("RestartStyleHint");
            m_clients_not_to_restart += hint >= 0 && data.at(hint + to_value) == never;
        }
    }

    QTemporaryDir m_folder;
    int m_clients = 0;
    int m_clients_not_to_restart = 0;
};
