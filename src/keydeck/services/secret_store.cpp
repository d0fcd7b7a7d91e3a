#include "keydeck/services/secret_store.h"

#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "keydeck/core/function_storage.h"
#include "keydeck/services/aes.h"
#include "persistence/settings.h"

#include <QCryptographicHash>
#include <QDBusConnectionInterface>
#include <QDBusInterface>
#include <QPointer>
#include <QRandomGenerator>
#include <QRegularExpression>

#include <qt5keychain/keychain.h>

namespace
{
constexpr char for_values[] = "aes-128-ecb", for_files[] = "aes-128-cbc";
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

QByteArray key_from(const QByteArray &passphrase)
{
    return passphrase.isEmpty() ? QByteArray()
                                : QCryptographicHash::hash(passphrase, QCryptographicHash::Md5);
}

bool has_values(const QString &group, const QStringList &keys)
{
    const settings_file file(keydeck_settings_path());
    return std::any_of(keys.begin(), keys.end(),
        [&](const QString &key) { return !file.plain_value(group + '/' + key).toString().isEmpty(); });
}

QStringList load_values(const QString &group, const QStringList &keys, const QByteArray &cipher_key)
{
    const settings_file file(keydeck_settings_path());
    QStringList values;
    for (const QString &key : keys) {
        const auto bytes = QByteArray::fromBase64(file.plain_value(group + '/' + key).toByteArray());
        values += QString::fromUtf8(decode_aes(for_values, bytes, cipher_key).constData());
    }
    return values;
}

void put_values(settings_file &file, const QString &group, const QStringList &keys, const QStringList &values,
    const QByteArray &cipher_key)
{
    for (int i = 0; i < keys.size(); ++i) {
        QByteArray text = values.value(i).toUtf8();
        while (text.size() % aes_block)
            text += '\0';
        file.set_plain_value(
            group + '/' + keys[i], QString::fromLatin1(encode_aes(for_values, text, cipher_key).toBase64()));
    }
}

bool save_for_owner(settings_file &file)
{
    return file.save()
        && QFile::setPermissions(keydeck_settings_path(), QFile::ReadOwner | QFile::WriteOwner);
}

bool save_for_owner(const QString &name, const QByteArray &bytes)
{
    QFile file(path_of(name)); // closed to others before it holds anything; saving keeps that
    return file.open(QFile::Append) && file.setPermissions(QFile::ReadOwner | QFile::WriteOwner)
        && save_file(file.fileName(), bytes);
}

// A ring that the user leaves locked answers like one without the entry.
bool is_key_ring_locked()
{
    return QDBusInterface("org.freedesktop.secrets", "/org/freedesktop/secrets/aliases/default",
        "org.freedesktop.Secret.Collection")
        .property("Locked")
        .toBool();
}

// The errors of a key ring do not tell that there is none. One that can be started has been, by the question.
bool has_key_ring()
{
    const QDBusConnectionInterface *bus = QDBusConnection::sessionBus().interface();
    return bus
        && !bus->registeredServiceNames()
                .value()
                .filter(QRegularExpression(R"(^org\.(freedesktop\.secrets|kde\.kwalletd\d*)$)"))
                .isEmpty();
}

template <class Job> Job *make_job(QObject *parent)
{
    auto *job = new Job("Vexlor Plexa", parent);
    job->setKey("smart keys");
    return job;
}

// The library gives KDE's wallet half a second to start, then it looks elsewhere until the program ends.
void start_after_wallet(QKeychain::Job *job)
{
    const QString wallet = "kwalletd" + qEnvironmentVariable("KDE_SESSION_VERSION"); // no service elsewhere
    const QDBusPendingCall answer = QDBusConnection::sessionBus().asyncCall(QDBusMessage::createMethodCall(
        "org.kde." + wallet, "/modules/" + wallet, "org.kde.KWallet", "networkWallet"));
    if (answer.isFinished()) // at once where there is no bus
        return job->start();
    QObject::connect(new QDBusPendingCallWatcher(answer, job), &QDBusPendingCallWatcher::finished, job,
        &QKeychain::Job::start);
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

secret_store::secret_store()
{
    m_late_key_ring.setConnection(QDBusConnection::sessionBus());
    connect(&m_late_key_ring, &QDBusServiceWatcher::serviceRegistered, this, [this] {
        if (!m_is_fetching) // KDE's, switched off, starts for a moment whenever it is asked
            emit key_ring_started();
    });
}

void secret_store::read(const QString &group, const QStringList &keys, QObject *listener,
    std::function<void(const std::optional<QStringList> &)> then)
{
    m_groups[group] = keys;
    ask(has_values(group, keys) ? need::reading : need::nothing,
        [=, this, alive = QPointer(listener)](bool is_locked) {
            if (alive)
                then(is_locked ? std::nullopt : std::optional(load_values(group, keys, cipher_key())));
        });
}

void secret_store::write(const QString &group, const QStringList &keys, const QStringList &values,
    QObject *listener, std::function<void(bool is_kept)> then)
{
    const bool has_secret = !values.join("").isEmpty();
    ask(has_secret ? need::writing : need::nothing, [=, this, alive = QPointer(listener)](bool) {
        settings_file file(keydeck_settings_path());
        const bool can_keep = !has_secret || !m_passphrase.isEmpty();
        if (can_keep)
            put_values(file, group, keys, values, cipher_key());
        const bool is_kept = can_keep && save_for_owner(file);
        if (alive)
            then(is_kept);
    });
}

void secret_store::read_file(const QString &name, QObject *listener, std::function<void(QByteArray)> then)
{
    ask(content(name).startsWith(file_mark) ? need::reading : need::nothing,
        [=, this, alive = QPointer(listener)](bool) {
            const QByteArray bytes = content(name), rest = bytes.mid(sizeof file_mark - 1);
            if (alive)
                then(bytes.startsWith(file_mark) ? remove_block_padding(
                         decode_aes(for_files, rest.mid(16), cipher_key(), rest.left(16)))
                                                 : bytes);
        });
}

void secret_store::write_file(const QString &name, const QByteArray &bytes)
{
    ask(bytes.isEmpty() ? need::nothing : need::writing, [=, this](bool) {
        const QByteArray start = random_block();
        if (bytes.isEmpty())
            QFile::remove(path_of(name));
        else if (!m_passphrase.isEmpty())
            save_for_owner(
                name, file_mark + start + encode_aes(for_files, pad_block(bytes), cipher_key(), start));
    });
}

// The passphrase

// What an earlier version has stored is under its own one until the user has his.
QByteArray secret_store::cipher_key() const
{
    const bool has_own = settings_file(keydeck_settings_path()).plain_value(key_ring_note).isValid();
    return key_from(has_own ? m_passphrase : service_setting("Secrets/former_passphrase").toUtf8());
}

void secret_store::ask(need need, std::function<void(bool is_locked)> run)
{
    m_jobs.append({need, std::move(run)});
    run_jobs();
}

void secret_store::run_jobs()
{
    while (!m_is_fetching && !m_jobs.isEmpty()) {
        const need need = m_jobs.first().need;
        if (need == need::nothing || need == need::locked || !m_passphrase.isEmpty())
            m_jobs.takeFirst().run(need == need::locked);
        else
            fetch_passphrase(need == need::writing);
    }
}

void secret_store::fetch_passphrase(bool may_create)
{
    m_is_fetching = true;
    const QVariant is_in_key_ring = settings_file(keydeck_settings_path()).plain_value(key_ring_note);
    if (!is_in_key_ring.toBool()) {
        const QByteArray kept = is_in_key_ring.isValid() ? content("keydeck_passphrase") : QByteArray();
        return kept.isEmpty() && may_create ? create_passphrase() : finish_fetching(kept);
    }
    auto *job = make_job<QKeychain::ReadPasswordJob>(this);
    connect(job, &QKeychain::Job::finished, this, [=, this] {
        if (job->error())
            write_log("The key ring did not give the passphrase of the smart keys: " + job->errorString());
        const bool is_gone = job->error() && !has_key_ring();
        if (is_gone) // or it starts after the suite
            m_late_key_ring.addWatchedService("org.freedesktop.secrets");
        // One that is only locked away must not be replaced.
        const bool is_lost = is_gone || (job->error() == QKeychain::EntryNotFound && !is_key_ring_locked());
        if (is_lost && may_create)
            create_passphrase();
        else
            finish_fetching(job->textData().toLatin1(), job->error() && !is_lost);
    });
    start_after_wallet(job);
}

void secret_store::create_passphrase()
{
    const QByteArray passphrase = random_block().toHex();
    auto *job = make_job<QKeychain::WritePasswordJob>(this);
    job->setTextData(passphrase);
    connect(job, &QKeychain::Job::finished, this, [=, this] {
        const bool is_in_key_ring = !job->error();
        const bool is_kept = (is_in_key_ring || save_for_owner("keydeck_passphrase", passphrase))
            && change_passphrase(passphrase, is_in_key_ring);
        finish_fetching(is_kept ? passphrase : QByteArray());
    });
    start_after_wallet(job);
}

// The values of all services come along. Those under a passphrase that is lost cannot be read, and go.
bool secret_store::change_passphrase(const QByteArray &passphrase, bool is_in_key_ring)
{
    settings_file file(keydeck_settings_path());
    for (auto group = m_groups.begin(); group != m_groups.end(); ++group)
        if (has_values(group.key(), *group))
            put_values(file, group.key(), *group, load_values(group.key(), *group, cipher_key()),
                key_from(passphrase));
    file.set_plain_value(key_ring_note, is_in_key_ring);
    return save_for_owner(file);
}

void secret_store::finish_fetching(const QByteArray &passphrase, bool is_locked)
{
    m_passphrase = passphrase;
    if (!is_locked)
        m_jobs.first().need = need::nothing; // the job does what it can without a passphrase
    for (job &waiting : m_jobs) // the user has answered for all of them
        if (is_locked && waiting.need != need::nothing)
            waiting.need = need::locked;
    m_is_fetching = false;
    run_jobs();
    if (!passphrase.isEmpty())
        emit unlocked();
}
