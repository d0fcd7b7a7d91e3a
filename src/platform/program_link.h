#pragma once

#include <QDBusContext>
#include <QObject>

// A notice from one of the maker's programs to another: a message number, two values, and bytes.
struct link_message {
    quint32 number = 0;
    quint64 code = 0;
    quint64 value = 0;
    QByteArray data;
};

// Connects two programs of the same user, each known by a name. Either may come and go at any time.
class program_link final : public QObject, protected QDBusContext
{
    Q_OBJECT
    Q_CLASSINFO("D-Bus Interface", "com.vexlor.Link")
public:
    program_link(const QString &own_name, const QString &peer_name);
    ~program_link() override;

    bool is_peer_present() const { return !m_peer_address.isEmpty(); }
    bool send(const link_message &message); // false when the peer is not there

    Q_SCRIPTABLE void post(uint number, qulonglong code, qulonglong value, const QByteArray &data);

signals:
    void received(const link_message &message);
    void peer_arrived();
    void peer_left();

private:
    void set_peer_address(const QString &address);

    QString m_own_name;
    QString m_peer_name;
    QString m_peer_address; // the bus gives every connection one of its own
};
