#pragma once

#include <QObject>

// A notice from one of the maker's programs to another: a message number, two values, and bytes.
struct link_message {
    quint32 message = 0;
    quint64 code = 0;
    quint64 value = 0;
    QByteArray data;
};

// Connects two programs of the same user by their names. Each end may come and go at any time.
class program_link final : public QObject
{
    Q_OBJECT
public:
    program_link(const QString &own_name, const QString &peer_name, QObject *parent = nullptr);
    ~program_link() override;

    bool is_peer_present() const { return !m_peer_address.isEmpty(); }
    bool send(const link_message &message); // false when the peer is not there

signals:
    void received(const link_message &message);
    void peer_arrived();
    void peer_left();

private slots:
    void on_owner_changed(const QString &name, const QString &before, const QString &now);

private:
    friend class link_receiver;

    QString m_own_name;
    QString m_peer_name;
    QString m_peer_address;
};
