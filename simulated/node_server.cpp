#include "simulated/node_server.h"

#include <QFile>

#include <poll.h>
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

    QFile::remove(file);
    const int listener = socket(AF_UNIX, SOCK_SEQPACKET | SOCK_CLOEXEC, 0);
    if (bind(listener, reinterpret_cast<sockaddr *>(&address), sizeof address) < 0
        || listen(listener, 64) < 0)
        qFatal("simulated device: cannot serve %s", qPrintable(file));
    m_nodes.push_back({file, handler, listener, {}});
    return int(m_nodes.size()) - 1;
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
        for (int reader : node.readers)
            close(reader);
    }
    m_nodes.clear();
}

void node_server::send(int node, const QByteArray &report)
{
    const std::lock_guard lock(m_readers_mutex);
    if (node < 0 || node >= int(m_nodes.size()))
        return;
    std::erase_if(m_nodes[node].readers, [&](int reader) {
        // One that does not read loses reports, as with real nodes.
        const bool gone = ::send(reader, report.constData(), report.size(), MSG_NOSIGNAL | MSG_DONTWAIT) < 0
            && errno != EAGAIN;
        if (gone)
            close(reader);
        return gone;
    });
}

void node_server::serve()
{
    for (;;) {
        std::vector<pollfd> sources = {{m_wake, POLLIN, 0}};
        for (const node &node : m_nodes)
            sources.push_back({node.listener, POLLIN, 0});
        poll(sources.data(), sources.size(), -1);
        if (sources[0].revents)
            return;
        for (size_t i = 0; i < m_nodes.size(); ++i)
            if (sources[i + 1].revents)
                accept_request(m_nodes[i]);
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
    const node_reply reply =
        node.answer(request, QByteArray(message + sizeof request, size - sizeof request));

    const node_answer answer = {reply.result, reply.error};
    const QByteArray bytes = QByteArray(reinterpret_cast<const char *>(&answer), sizeof answer) + reply.data;
    const bool reads = request.kind == node_opened && reply.result >= 0;
    const std::lock_guard lock(m_readers_mutex); // the answer comes first, then every report from now on
    ::send(connection, bytes.constData(), bytes.size(), MSG_NOSIGNAL);
    if (reads)
        node.readers.push_back(connection);
    else
        close(connection);
}
