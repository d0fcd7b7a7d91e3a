#pragma once

#include <QtDBus>

#include <fcntl.h>
#include <unistd.h>

// The login service of the system as the suite sees it: one session and the power requests.
class login_service : public QDBusVirtualObject
{
public:
    login_service()
    {
        QDBusConnection bus = connection();
        bus.registerVirtualObject("/org/freedesktop/login1", this, QDBusConnection::SubPath);
        bus.registerService("org.freedesktop.login1");
    }

    static QDBusConnection connection()
    {
        return QDBusConnection::connectToBus(
            qEnvironmentVariable("DBUS_SYSTEM_BUS_ADDRESS"), "login service");
    }

    void set(const QString &property, bool value)
    {
        m_session[property] = value;
        QDBusMessage signal = QDBusMessage::createSignal(
            "/org/freedesktop/login1/session/_31", "org.freedesktop.DBus.Properties", "PropertiesChanged");
        signal << "org.freedesktop.login1.Session" << QVariantMap{{property, value}} << QStringList();
        connection().send(signal);
    }

    void announce(const QString &what, bool begins)
    {
        QDBusMessage signal =
            QDBusMessage::createSignal("/org/freedesktop/login1", "org.freedesktop.login1.Manager", what);
        connection().send(signal << begins);
    }

    // Nobody keeps the system from sleeping any more.
    bool is_released()
    {
        char nothing;
        return read(m_hold, &nothing, 1) == 0;
    }

    QStringList calls;

private:
    QString introspect(const QString &) const override { return {}; }

    bool handleMessage(const QDBusMessage &message, const QDBusConnection &bus) override
    {
        const QString method = message.member();
        if (method == "GetAll") {
            bus.send(message.createReply(m_session));
        } else if (method == "Inhibit") {
            int ends[2];
            if (pipe2(ends, O_NONBLOCK | O_CLOEXEC) != 0)
                return false;
            m_hold = ends[0];
            bus.send(message.createReply(QVariant::fromValue(QDBusUnixFileDescriptor(ends[1]))));
            close(ends[1]);
            calls += method;
        } else {
            bus.send(message.createReply());
            calls += method;
        }
        return true;
    }

    QVariantMap m_session = {{"Active", true}, {"LockedHint", false}};
    int m_hold = -1;
};
