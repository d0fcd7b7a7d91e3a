#include "platform/panel_watcher.h"

#include <QCoreApplication>
#include <QDBusConnectionInterface>
#include <QDBusMessage>
#include <QDBusPendingCallWatcher>
#include <QDBusPendingReply>
#include <QDBusServiceWatcher>
#include <QDBusVariant>

#include "platform/x_display.h"
#include <X11/Xlib.h>

static const QString registry = "org.kde.StatusNotifierWatcher"; // newer panels; others own a selection

panel_watcher::panel_watcher()
{
    auto *start = new QDBusServiceWatcher(registry, m_bus, QDBusServiceWatcher::WatchForRegistration, this);
    connect(start, &QDBusServiceWatcher::serviceRegistered, this, &panel_watcher::look);
    m_bus.connect(
        registry, "/StatusNotifierWatcher", registry, "StatusNotifierHostRegistered", this, SLOT(look()));
    QCoreApplication::instance()->installNativeEventFilter(this);
    QMetaObject::invokeMethod(this, &panel_watcher::look, Qt::QueuedConnection);
}

void panel_watcher::look()
{
    if (is_selection_owned("_NET_SYSTEM_TRAY_S0"))
        return tell();
    if (!m_bus.isConnected() || !m_bus.interface()->isServiceRegistered(registry))
        return;
    QDBusMessage question = QDBusMessage::createMethodCall(
        registry, "/StatusNotifierWatcher", "org.freedesktop.DBus.Properties", "Get");
    question << registry << "IsStatusNotifierHostRegistered";
    auto *answer = new QDBusPendingCallWatcher(m_bus.asyncCall(question), this);
    connect(answer, &QDBusPendingCallWatcher::finished, this, [this, answer] {
        answer->deleteLater();
        if (const QDBusPendingReply<QDBusVariant> is_there = *answer; is_there.value().variant().toBool())
            tell();
    });
}

// The new owner of the selection tells all programs.
bool panel_watcher::nativeEventFilter(const QByteArray &, void *event, long *)
{
    if (!m_is_found && (*static_cast<const quint8 *>(event) & 0x7f) == ClientMessage)
        look();
    return false;
}

void panel_watcher::tell()
{
    if (!std::exchange(m_is_found, true))
        emit found();
}
