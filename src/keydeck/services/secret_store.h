#pragma once

#include <QObject>
#include <QStringList>

#include <functional>

// What the user must keep to himself, enciphered under a random passphrase of his own. That lies in the
// desktop's key ring or, where there is none, in a file for him alone. The key ring is asked only when there
// is a secret; it may ask the user in turn, so answers can come late. They come in the order of asking.
class secret_store final : public QObject
{
public:
    // A group of KeydeckSettings.ini. What is missing or cannot be read is empty.
    void read(const QString &group, const QStringList &keys, std::function<void(QStringList)> then);
    void write(const QString &group, const QStringList &keys, const QStringList &values);

    // A whole file in the folder of the settings; one in plain text is read as well. Empty bytes remove it.
    void read_file(const QString &name, std::function<void(QByteArray)> then);
    void write_file(const QString &name, const QByteArray &bytes);

private:
    enum class need { nothing, reading, writing };
    struct job {
        secret_store::need need;
        std::function<void()> run;
    };

    void ask(need need, std::function<void()> run);
    void run_jobs();
    void fetch_passphrase(bool may_create);
    void create_passphrase();
    void finish_fetching(const QByteArray &passphrase);
    QByteArray cipher_key() const;

    QList<job> m_jobs;
    QByteArray m_passphrase;
    bool m_is_fetching = false;
};

QString service_setting(const QString &key); // from data/keydeck/services.ini, or the user's own file
