#include "keydeck/services/secret_store.h"

#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "keydeck/core/function_storage.h"
#include "keydeck/services/aes_cipher.h"
#include "persistence/settings.h"

#include <QCryptographicHash>
#include <QRandomGenerator>

#include <qt5keychain/keychain.h>

namespace
{
const aes_cipher_c for_values(aes_cipher_c::AES_128, aes_cipher_c::ECB, aes_cipher_c::ZERO);
const aes_cipher_c for_files(aes_cipher_c::AES_128, aes_cipher_c::CBC, aes_cipher_c::PKCS7);
constexpr char file_mark[] = "PLEXA-SECRET"; // then the initial value
constexpr char key_ring_note[] = "Secrets/InKeyRing";

QByteArray random_block()
{
    quint32 words[4];
    QRandomGenerator::system()->fillRange(words);
    return {reinterpret_cast<const char *>(words), sizeof words};
}

QString path_of(const QString &name)
{
    return global_func_c::get_setting_path() + name;
}

QByteArray content(const QString &name)
{
    QFile file(path_of(name));
    return file.open(QFile::ReadOnly) ? file.readAll() : QByteArray();
}

QByteArrayList stored_values(const QString &group, const QStringList &keys)
{
    const settings_file file(keydeck_settings_path());
    QByteArrayList stored;
    for (const QString &key : keys)
        stored += QByteArray::fromBase64(file.plain_value(group + '/' + key).toByteArray());
    return stored;
}

bool save_for_owner(const QString &name, const QByteArray &bytes)
{
    QFile file(path_of(name)); // closed to others before it holds anything; saving keeps that
    return file.open(QFile::Append) && file.setPermissions(QFile::ReadOwner | QFile::WriteOwner)
        && save_file(file.fileName(), bytes);
}

template <class Job> Job *make_job(QObject *parent)
{
    auto *job = new Job("Vexlor Plexa", parent);
    job->setKey("smart keys");
    return job;
}
} // namespace

QString service_setting(const QString &key)
{
    const QVariant own = settings_file(path_of("keydeck_services.ini")).plain_value(key);
    return (own.isValid()
            ? own
            : settings_file(global_func_c::get_data_path() + "keydeck/services.ini").plain_value(key))
        .toString();
}

void secret_store::read(const QString &group, const QStringList &keys, std::function<void(QStringList)> then)
{
    ask(stored_values(group, keys).join().isEmpty() ? need::nothing : need::reading, [=, this] {
        QStringList values;
        for (const QByteArray &bytes : stored_values(group, keys))
            values +=
                QString::fromUtf8(bytes.isEmpty() ? "" : for_values.decode(bytes, cipher_key()).constData());
        then(values);
    });
}

void secret_store::write(const QString &group, const QStringList &keys, const QStringList &values)
{
    const bool has_secret = !values.join("").isEmpty();
    ask(has_secret ? need::writing : need::nothing, [=, this] {
        if (has_secret && m_passphrase.isEmpty())
            return;
        settings_file file(keydeck_settings_path());
        for (int i = 0; i < keys.size(); ++i)
            file.set_plain_value(group + '/' + keys[i],
                QString::fromLatin1(for_values.encode(values.value(i).toUtf8(), cipher_key()).toBase64()));
        file.save();
        QFile::setPermissions(keydeck_settings_path(), QFile::ReadOwner | QFile::WriteOwner);
    });
}

void secret_store::read_file(const QString &name, std::function<void(QByteArray)> then)
{
    ask(content(name).startsWith(file_mark) ? need::reading : need::nothing, [=, this] {
        const QByteArray bytes = content(name), rest = bytes.mid(sizeof file_mark - 1);
        then(bytes.startsWith(file_mark)
                ? for_files.remove_padding(for_files.decode(rest.mid(16), cipher_key(), rest.left(16)))
                : bytes);
    });
}

void secret_store::write_file(const QString &name, const QByteArray &bytes)
{
    ask(bytes.isEmpty() ? need::nothing : need::writing, [=, this] {
        const QByteArray start = random_block();
        if (bytes.isEmpty())
            QFile::remove(path_of(name));
        else if (!m_passphrase.isEmpty())
            save_for_owner(name, file_mark + start + for_files.encode(bytes, cipher_key(), start));
    });
}

// The passphrase

QByteArray secret_store::cipher_key() const
{
    const bool is_former =
        m_passphrase.isEmpty() && !settings_file(keydeck_settings_path()).plain_value(key_ring_note).toBool();
    const QByteArray passphrase =
        is_former ? service_setting("Secrets/former_passphrase").toUtf8() : m_passphrase;
    return passphrase.isEmpty() ? QByteArray()
                                : QCryptographicHash::hash(passphrase, QCryptographicHash::Md5);
}

void secret_store::ask(need need, std::function<void()> run)
{
    m_jobs.append({need, std::move(run)});
    run_jobs();
}

void secret_store::run_jobs()
{
    while (!m_is_fetching && !m_jobs.isEmpty()) {
        if (m_jobs.first().need == need::nothing || !m_passphrase.isEmpty())
            m_jobs.takeFirst().run();
        else
            fetch_passphrase(m_jobs.first().need == need::writing);
    }
}

void secret_store::fetch_passphrase(bool may_create)
{
    m_is_fetching = true;
    if (!settings_file(keydeck_settings_path()).plain_value(key_ring_note).toBool()) {
        const QByteArray kept = content("keydeck_passphrase");
        return kept.isEmpty() && may_create ? create_passphrase() : finish_fetching(kept);
    }
    auto *job = make_job<QKeychain::ReadPasswordJob>(this);
    connect(job, &QKeychain::Job::finished, this, [=, this] {
        if (job->error())
            write_log("The key ring did not give the passphrase of the smart keys: " + job->errorString());
        // One that is only locked away must not be replaced.
        may_create && job->error() == QKeychain::EntryNotFound ? create_passphrase()
                                                               : finish_fetching(job->textData().toLatin1());
    });
    job->start();
}

void secret_store::create_passphrase()
{
    const QByteArray passphrase = random_block().toHex();
    auto *job = make_job<QKeychain::WritePasswordJob>(this);
    job->setTextData(passphrase);
    connect(job, &QKeychain::Job::finished, this, [=, this] {
        const bool is_in_key_ring = !job->error();
        settings_file(keydeck_settings_path()).set_plain_value(key_ring_note, is_in_key_ring);
        finish_fetching(
            is_in_key_ring || save_for_owner("keydeck_passphrase", passphrase) ? passphrase : QByteArray());
    });
    job->start();
}

void secret_store::finish_fetching(const QByteArray &passphrase)
{
    m_passphrase = passphrase;
    m_jobs.first().need = need::nothing; // it does what it can without
    m_is_fetching = false;
    run_jobs();
}
