#include "simulated/desk/bench_link.h"

#include "simulated/system.h"

#include <QJsonArray>
#include <QJsonDocument>

bench_link::bench_link(const std::function<void()> &lost)
{
    QObject::connect(&m_socket, &QLocalSocket::disconnected, &m_socket, lost);
    QObject::connect(&m_socket, &QLocalSocket::readyRead, &m_socket, [this] { read(); });
    m_socket.connectToServer(simulated_system::instance().control_path());
}

void bench_link::ask(const QString &order, const listener &hear)
{
    m_socket.write(order.toUtf8() + '\n');
    m_listeners.push(hear);
}

void bench_link::read()
{
    while (m_socket.canReadLine() && !m_listeners.empty()) {
        const QJsonValue answer = QJsonDocument::fromJson(m_socket.readLine())[0];
        const listener hear = m_listeners.front();
        m_listeners.pop();
        if (hear)
            hear(answer);
    }
}
