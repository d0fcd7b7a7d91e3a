#pragma once

#include <QDBusServiceWatcher>
#include <QMap>
#include <QObject>
#include <QStringList>

#include <functional>
#include <memory>
#include <optional>

// The user's secrets for outside programs and services, enciphered under a random passphrase. The passphrase
// lies in the desktop's key ring or, where none takes it, in a file that only the user can read.
//
// The key ring is asked only when there is a secret. It may have to ask the user first, so answers can come
// late. They come in the order of the questions, and never to a listener that has gone.
class secret_store final : public QObject
{
    Q_OBJECT
public:
    secret_store();

    // A group of KeydeckSettings.ini. What is missing is empty; nothing at all comes from a locked key ring.
    void read(const QString &group, const QStringList &keys, QObject *listener,
        std::function<void(const std::optional<QStringList> &)> then);
    void write(const QString &group, const QStringList &keys, const QStringList &values, QObject *listener,
        std::function<void(bool is_kept)> then);

    // A whole file in the folder of the settings; one in plain text is read as well. Empty bytes remove it.
    void read_file(const QString &name, QObject *listener, std::function<void(QByteArray)> then);
    void write_file(const QString &name, const QByteArray &bytes);

signals:
    void unlocked(); // whoever found the key ring locked can read now
    void key_ring_started(); // there was none, and what seemed lost can be read now

private:
    enum class need { nothing, reading, writing, locked };
    struct job {
        secret_store::need need;
        std::function<void(bool is_locked)> run;
    };

    void ask(need need, std::function<void(bool is_locked)> run);
    void run_jobs();
    void fetch_passphrase(bool may_create);
    void create_passphrase();
    bool change_passphrase(const QByteArray &passphrase, bool is_in_key_ring);
    void finish_fetching(const QByteArray &passphrase, bool is_locked = false);
    QByteArray cipher_key() const;

    QList<job> m_jobs;
    QMap<QString, QStringList> m_groups; // that were read, with their keys
    QByteArray m_passphrase;
    bool m_is_fetching = false;
    QDBusServiceWatcher m_late_key_ring;
};

using shared_secrets = std::shared_ptr<secret_store>; // one for all services of a program

QString service_setting(const QString &key); // from data/keydeck/services.ini, or the user's own file
