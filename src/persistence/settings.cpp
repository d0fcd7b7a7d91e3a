#include "persistence/settings.h"

#include "foundation/log.h"
#include "foundation/save_ini.h"
#include "platform/clock.h"

#include <QCoreApplication>
#include <QDir>
#include <QFileInfo>
#include <QSaveFile>
#include <QThreadPool>

#include <atomic>
#include <condition_variable>
#include <mutex>

namespace
{
thread_local bool is_saving_thread = false;

class saving_thread : public QThreadPool
{
public:
    saving_thread()
    {
        setMaxThreadCount(1);
        qAddPostRoutine(wait_for_savings); // while Qt can still save
    }
    ~saving_thread() override
    {
        qRemovePostRoutine(wait_for_savings);
        waitForDone();
    }

    void save(const std::function<void()> &save, const QString &file = {})
    {
        std::lock_guard lock(m_mutex);
        ++m_waiting[file];
        start([this, save, file] {
            is_saving_thread = true;
            save();
            std::lock_guard lock(m_mutex);
            if (!--m_waiting[file])
                m_waiting.remove(file);
            m_one_less.notify_all();
        });
    }

    void wait()
    {
        if (!is_saving_thread)
            waitForDone();
    }

    // Acts before another saving of that file can join the queue.
    void wait_for(const QString &file, const std::function<void()> &act)
    {
        std::unique_lock lock(m_mutex);
        m_one_less.wait(lock, [&] { return is_saving_thread || !m_waiting.contains(file); });
        act();
    }

private:
    std::mutex m_mutex;
    std::condition_variable m_one_less;
    QHash<QString, int> m_waiting; // savings, by file
};

// Whoever reads a setting does not wait for the macros, which are megabytes.
saving_thread &settings_thread()
{
    static saving_thread thread;
    return thread;
}

saving_thread &files_thread()
{
    static saving_thread thread;
    return thread;
}

save_observer &observer()
{
    static auto &observer = *new save_observer; // never destroyed: programs save until their very end
    return observer;
}

bool conclude(const QString &path, const QString &failure)
{
    if (observer())
        observer()(path, failure);
    return failure.isEmpty();
}

using setting_changes = QMap<QString, QVariant>;

// What could not be saved, by file, until there is room or newer values take its place.
struct unsaved_changes {
    std::mutex mutex;
    QMap<QString, setting_changes> files;
};

unsaved_changes &unsaved()
{
    static auto &unsaved = *new unsaved_changes; // never destroyed, as above
    return unsaved;
}

setting_changes take_unsaved(const QString &path)
{
    std::lock_guard lock(unsaved().mutex);
    return unsaved().files.take(path);
}

bool save_changes(const QString &path, const setting_changes &changes)
{
    // Older values are forgotten before a new try of them can begin: it would undo this saving.
    settings_thread().wait_for(path, [&] {
        std::lock_guard lock(unsaved().mutex);
        setting_changes &kept = unsaved().files[path];
        for (const QString &key : changes.keys())
            kept.remove(key);
        if (kept.isEmpty())
            unsaved().files.remove(path);
    });
    const QFileInfo file(path);
    if (file.isFile() && !file.permission(QFile::WriteOwner))
        QFile::setPermissions(path, file.permissions() | QFile::WriteOwner | QFile::WriteUser);

    const QString failure = save_ini(path, changes);
    if (!failure.isEmpty())
        write_log("can not write the settings file: " + path);
    return conclude(path, failure);
}

void save_what_was_kept();

// A program that serves no events tries again only when it ends.
void try_again_later()
{
    constexpr int pause = 10000; // ms
    static std::atomic_bool is_due = false;
    if (!qApp || is_due.exchange(true))
        return;
    const auto try_again = [] {
        is_due = false;
        save_what_was_kept();
    };
    QMetaObject::invokeMethod(
        qApp, [=] { call_after(pause, qApp, try_again); }, Qt::QueuedConnection);
}

void save_or_keep(const QString &path, const setting_changes &changes)
{
    if (changes.isEmpty() || save_changes(path, changes))
        return;
    {
        std::lock_guard lock(unsaved().mutex);
        unsaved().files[path].insert(changes);
    }
    try_again_later();
}

// As long as there is no room the user and the log need not hear of it again.
void save_again(const QString &path)
{
    if (!why_not_writable(QFileInfo(path).path()).isEmpty())
        return try_again_later();
    save_or_keep(path, take_unsaved(path));
}

void save_what_was_kept()
{
    std::unique_lock lock(unsaved().mutex);
    const QStringList paths = unsaved().files.keys();
    lock.unlock();
    for (const QString &path : paths)
        settings_thread().save([path] { save_again(path); }, path);
}
} // namespace

void observe_savings(const save_observer &new_observer)
{
    observer() = new_observer;
}

void wait_for_savings()
{
    settings_thread().wait();
    files_thread().wait();
    save_what_was_kept();
    settings_thread().wait();
}

settings_file::~settings_file()
{
    save_or_keep(m_path, m_changes);
}

QVariant settings_file::plain_value(const QString &key, const QVariant &if_missing) const
{
    if (!m_ini)
        settings_thread().wait_for(m_path, [this] {
            std::lock_guard lock(unsaved().mutex);
            m_unsaved = unsaved().files.value(m_path);
        });
    if (const auto unsaved = m_unsaved.find(key); unsaved != m_unsaved.end())
        return unsaved->isValid() ? *unsaved : if_missing;
    if (!m_ini) {
        if (!QFile::exists(m_path))
            return if_missing;
        m_ini = open_ini(m_path);
    }
    return m_ini->value(key, if_missing);
}

bool settings_file::save()
{
    if (m_changes.isEmpty())
        return true;
    return save_changes(m_path, std::exchange(m_changes, {}));
}

void settings_file::save_later()
{
    settings_thread().save(
        [path = m_path, changes = std::exchange(m_changes, {})] { save_or_keep(path, changes); }, m_path);
}

void save_later(const std::function<void()> &save)
{
    files_thread().save(save);
}

void after_savings(const std::function<void()> &act)
{
    settings_thread().save(act);
}

bool load_file(const QString &path, QByteArray &bytes)
{
    files_thread().wait();
    QFile file(path);
    if (!file.exists()) {
        write_log(path + " not exist");
        return false;
    }
    if (!file.open(QIODevice::ReadOnly)) {
        write_log("can not open the file: " + path);
        return false;
    }
    bytes = file.readAll();
    return file.error() == QFile::NoError;
}

bool save_file(const QString &path, const QByteArray &bytes)
{
    QSaveFile file(path);
    if (!file.open(QIODevice::WriteOnly)) {
        write_log("can not open the file: " + path);
        return conclude(path, file.errorString());
    }
    // The commit alone overlooks that its last bytes found no room.
    if (file.write(bytes) == bytes.size() && file.flush() && file.commit())
        return conclude(path, {});
    const QString reason = qt_error_string(errno ? errno : EIO);
    write_log("can not write the file: " + path);
    return conclude(path, reason);
}
