#pragma once

#include <QAbstractNativeEventFilter>
#include <QDBusConnection>
#include <QObject>

// Tells once that the desktop has a place for the icons of programs. Programs that start with the session
// are often there before it.
class panel_watcher final : public QObject, private QAbstractNativeEventFilter
{
    Q_OBJECT
public:
    panel_watcher();

signals:
    void found();

private slots:
    void look();

private:
    bool nativeEventFilter(const QByteArray &type, void *event, long *result) override;
    void tell();

    // Not the shared connection: a thread of Qt still changes that one when the event loop starts, and a call
    // at the same moment can crash.
    QDBusConnection m_bus = QDBusConnection::connectToBus(QDBusConnection::SessionBus, "panel");
    bool m_is_found = false;
};
