#include "platform/network.h"

#include <QFile>
#include <QSocketNotifier>

#include <linux/rtnetlink.h>
#include <sys/socket.h>
#include <unistd.h>

static QList<QByteArray> read_lines(const QString &path)
{
    QFile file(path);
    return file.open(QFile::ReadOnly) ? file.readAll().split('\n') : QList<QByteArray>();
}

// A default route exists.
bool is_internet_connected()
{
    for (const QByteArray &line : read_lines("/proc/net/route")) {
        const QList<QByteArray> columns = line.simplified().split(' ');
        if (columns.value(1) == "00000000" && columns.value(7) == "00000000")
            return true;
    }
    for (const QByteArray &line : read_lines("/proc/net/ipv6_route")) {
        const QList<QByteArray> columns = line.simplified().split(' ');
        if (columns.value(0) == QByteArray(32, '0') && columns.value(1) == "00" && columns.value(9) != "lo")
            return true;
    }
    return false;
}

network_watcher::network_watcher()
    : m_socket(socket(AF_NETLINK, SOCK_RAW | SOCK_CLOEXEC | SOCK_NONBLOCK, NETLINK_ROUTE))
    , m_is_connected(is_internet_connected())
{
    sockaddr_nl address = {};
    address.nl_family = AF_NETLINK;
    address.nl_groups = RTMGRP_LINK | RTMGRP_IPV4_ROUTE | RTMGRP_IPV6_ROUTE;
    if (m_socket < 0 || bind(m_socket, reinterpret_cast<sockaddr *>(&address), sizeof address) != 0)
        return;
    auto *notifier = new QSocketNotifier(m_socket, QSocketNotifier::Read, this);
    connect(notifier, &QSocketNotifier::activated, this, &network_watcher::read_notices);
}

network_watcher::~network_watcher()
{
    if (m_socket >= 0)
        close(m_socket);
}

void network_watcher::read_notices()
{
    char notice[8192];
    while (recv(m_socket, notice, sizeof notice, 0) > 0) { // what they say in detail does not matter
    }
    const bool is_connected = is_internet_connected();
    if (is_connected == m_is_connected)
        return;
    m_is_connected = is_connected;
    emit changed(is_connected);
}
