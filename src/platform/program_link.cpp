#include "platform/program_link.h"

#include <QDBusConnection>
#include <QDBusConnectionInterface>
#include <QDBusMessage>
#include <QDBusServiceWatcher>

static QString service_of(const QString &name)
{
    return "com.vexlor." + name;
}

program_link::program_link(const QString &own_name, const QString &peer_name)
    : m_own_name(own_name)
    , m_peer_name(peer_name)
{
    QDBusConnection bus = QDBusConnection::sessionBus();
    if (!bus.isConnected())
        return;
    bus.registerObject("/" + own_name, this, QDBusConnection::ExportScriptableInvokables);
    bus.registerService(service_of(own_name));

    auto *watcher =
        new QDBusServiceWatcher(service_of(peer_name), bus, QDBusServiceWatcher::WatchForOwnerChange, this);
    connect(watcher, &QDBusServiceWatcher::serviceOwnerChanged, this,
        [this](const QString &, const QString &, const QString &now) { set_peer_address(now); });
    m_peer_address = bus.interface()->serviceOwner(service_of(peer_name));
}

program_link::~program_link()
{
    QDBusConnection bus = QDBusConnection::sessionBus();
    bus.unregisterService(service_of(m_own_name));
    bus.unregisterObject("/" + m_own_name);
}

void program_link::set_peer_address(const QString &address)
{
    if (address == m_peer_address)
        return;
    m_peer_address = address;
    if (address.isEmpty())
        emit peer_left();
    else
        emit peer_arrived();
}

bool program_link::send(const link_message &message)
{
    if (!is_peer_present())
        return false;
    QDBusMessage call =
        QDBusMessage::createMethodCall(m_peer_address, "/" + m_peer_name, "com.vexlor.Link", "post");
    call << message.number << qulonglong(message.code) << qulonglong(message.value) << message.data;
    return QDBusConnection::sessionBus().send(call);
}

void program_link::post(uint number, qulonglong code, qulonglong value, const QByteArray &data)
{
    if (QDBusContext::message().service() == m_peer_address) // nobody else speaks for the peer
        emit received({number, code, value, data});
}
