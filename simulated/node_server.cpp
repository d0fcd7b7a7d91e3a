#include "simulated/node_server.h"

#include <QDir>
#include <QFile>

#include <poll.h>
#include <pty.h>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

int node_server::add_node(const QString &file, const handler &handler)
{
    sockaddr_un address = {};
    address.sun_family = AF_UNIX;
    if (QFile::encodeName(file).size() >= int(sizeof address.sun_path))
        qFatal("simulated device: the path %s is too long; choose a shorter TMPDIR", qPrintable(file));
    qstrncpy(address.sun_path, QFile::encodeName(file), sizeof address.sun_path);

    QDir().mkpath(QFileInfo(file).path());
    QFile::remove(file);
    const int listener = socket(AF_UNIX, SOCK_SEQPACKET | SOCK_CLOEXEC, 0);
    if (bind(listener, reinterpret_cast<sockaddr *>(&address), sizeof address) < 0
        || listen(listener, 64) < 0)
        qFatal("simulated device: cannot serve %s", qPrintable(file));
    m_nodes.push_back({file, handler, listener, {}});
    return int(m_nodes.size()) - 1;
}

// A program that opens the file gets the other end of a pseudo-terminal.
int node_server::add_serial_port(const QString &file, const std::function<void(const QByteArray &)> &receive)
{
    int port, other_end;
    char name[64];
    if (openpty(&port, &other_end, name, nullptr, nullptr) < 0)
        qFatal("simulated device: no pseudo-terminal for %s", qPrintable(file));
    termios settings;
    tcgetattr(other_end, &settings);
    cfmakeraw(&settings);
    tcsetattr(other_end, TCSANOW, &settings);
    m_ports.push_back({file, port, other_end, receive});
    QFile::link(name, file);
    return port;
}

void node_server::start()
{
    m_wake = eventfd(0, EFD_CLOEXEC);
    m_thread = std::thread(&node_server::serve, this);
}

void node_server::stop()
{
    if (m_thread.joinable()) {
        eventfd_write(m_wake, 1);
        m_thread.join();
        close(m_wake);
    }
    const std::lock_guard lock(m_readers_mutex);
    for (const node &node : m_nodes) {
        QFile::remove(node.file);
        close(node.listener);
        for (const auto &[reader, connection] : node.readers)
            close(connection);
    }
    m_nodes.clear();
    for (const serial_port &port : m_ports) {
        QFile::remove(port.file);
        close(port.port);
        close(port.other_end);
    }
    m_ports.clear();
}

void node_server::send(int node, const QByteArray &report, int reader)
{
    const std::lock_guard lock(m_readers_mutex);
    if (node < 0 || node >= int(m_nodes.size()))
        return;
    for (const auto &[number, connection] : m_nodes[node].readers)
        if (!reader || number == reader) // one that does not read loses reports, as with real nodes
            ::send(connection, report.constData(), report.size(), MSG_NOSIGNAL | MSG_DONTWAIT);
}

void node_server::serve()
{
    for (;;) {
        std::vector<pollfd> sources = {{m_wake, POLLIN, 0}};
        std::vector<std::function<void()>> actions = {{}};
        for (node &node : m_nodes) {
            sources.push_back({node.listener, POLLIN, 0});
            actions.push_back([&] { accept_request(node); });
            for (const auto &[reader, connection] : node.readers) {
                sources.push_back({connection, POLLHUP, 0});
                actions.push_back([&, reader = reader] { forget(node, reader); });
            }
        }
        for (const serial_port &port : m_ports) {
            sources.push_back({port.port, POLLIN, 0});
            actions.push_back([&] { receive(port); });
        }
        poll(sources.data(), sources.size(), -1);
        if (sources[0].revents)
            return;
        for (size_t i = 1; i < sources.size(); ++i)
            if (sources[i].revents)
                actions[i]();
    }
}

void node_server::accept_request(node &node)
{
    const int connection = accept4(node.listener, nullptr, nullptr, SOCK_CLOEXEC);
    char message[longest_message];
    const ssize_t size = recv(connection, message, sizeof message, 0);
    node_request request;
    if (size < ssize_t(sizeof request)) {
        close(connection);
        return;
    }
    memcpy(&request, message, sizeof request);
    if (request.kind == node_opened)
        request.reader = ++m_last_reader;
    const node_reply reply =
        node.answer(request, QByteArray(message + sizeof request, size - sizeof request));

    const bool reads = request.kind == node_opened && reply.result >= 0;
    const node_answer answer = {reads ? request.reader : reply.result, reply.error};
    const QByteArray bytes = QByteArray(reinterpret_cast<const char *>(&answer), sizeof answer) + reply.data;
    const std::lock_guard lock(m_readers_mutex); // the answer comes first, then every report from now on
    ::send(connection, bytes.constData(), bytes.size(), MSG_NOSIGNAL);
    if (reads)
        node.readers[request.reader] = connection;
    else
        close(connection);
}

void node_server::forget(node &node, int reader)
{
    {
        const std::lock_guard lock(m_readers_mutex);
        close(node.readers[reader]);
        node.readers.erase(reader);
    }
    node.answer({node_closed, reader, 0}, {});
}

void node_server::receive(const serial_port &port)
{
    char bytes[4096];
    const ssize_t size = read(port.port, bytes, sizeof bytes);
    if (size > 0)
        port.receive(QByteArray(bytes, int(size)));
}
