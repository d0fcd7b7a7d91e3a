#include "devices/base/owed_apply.h"

#include "contracts/monitor_kernel.h"
#include "devices/base/monitor_device.h"
#include "foundation/product_pairs.h"
#include "foundation/product_registry.h"
#include "persistence/settings.h"
#include "platform/clock.h"
#include "platform/hid_bus.h"

#include <QFile>

#include <cstdio>
#include <mutex>

namespace
{
// The main thread writes notes. The one that saves settings removes them.
struct {
    std::mutex mutex;
    QHash<QString, int> written; // how often, by path
    QHash<QString, QByteArray> unsaved; // those that found no room, by path
} notes_on_disk;

QString note_beside(const QString &settings_path)
{
    return settings_path + ".unfinished";
}

QString note_path(int product_type)
{
    return note_beside(global_func_c::get_product_setting_name(get_settings_owner(product_type)));
}

QString find_serial_number(monitor_device_c &device)
{
    return hid_collections(device.vendor_id(), device.product_id())
        .value(0)
        .serial_number.value_or(QString());
}

// In one step, as the monitor may be killed meanwhile. It does not wait for the disk, because the device
// waits for its settings.
bool save_note(const QString &path, const QByteArray &note)
{
    QFile draft(path + ".new");
    const bool is_written = draft.open(QFile::WriteOnly) && draft.write(note) == note.size() && draft.flush();
    draft.close();
    if (is_written)
        return std::rename(QFile::encodeName(draft.fileName()), QFile::encodeName(path)) == 0;
    draft.remove();
    return false;
}

void save_what_was_kept()
{
    std::lock_guard lock(notes_on_disk.mutex);
    const auto notes = std::exchange(notes_on_disk.unsaved, {});
    for (auto note = notes.begin(); note != notes.end(); ++note)
        save_note(note.key(), *note);
}

QByteArray load_note(const QString &path)
{
    std::lock_guard lock(notes_on_disk.mutex);
    const QByteArray unsaved = notes_on_disk.unsaved.value(path);
    QFile file(path);
    return unsaved.isEmpty() && file.open(QFile::ReadOnly) ? file.readAll() : unsaved;
}

void remove_note(const QString &path)
{
    notes_on_disk.unsaved.remove(path);
    QFile::remove(path);
}

void write_note(int product_type, const QString &serial_number, const QByteArray &settings)
{
    if (settings.isEmpty()) // they could not be handed over
        return;
    const QString path = note_path(product_type);
    const QByteArray note = write_all(global_func_c::get_pid(product_type), serial_number, settings);
    std::lock_guard lock(notes_on_disk.mutex);
    notes_on_disk.unsaved.remove(path);
    if (save_note(path, note))
        return;
    QFile::remove(path); // an older one must not come back
    if (notes_on_disk.unsaved.isEmpty())
        qAddPostRoutine(save_what_was_kept);
    notes_on_disk.unsaved[path] = note;
}

// Of an apply that what is being written does not end.
void write_new_note(int product_type, const QString &serial_number, const QByteArray &settings)
{
    {
        std::lock_guard lock(notes_on_disk.mutex);
        ++notes_on_disk.written[note_path(product_type)];
    }
    write_note(product_type, serial_number, settings);
}

// Once the settings are saved: until then the file of a mouse that follows it would undo the apply.
void remove_note_later(const QString &path, int number)
{
    after_savings([path, number] {
        std::lock_guard lock(notes_on_disk.mutex);
        if (notes_on_disk.written.value(path) == number) // no newer one
            remove_note(path);
    });
}
} // namespace

owed_apply::owed_apply(monitor_device_c &device)
    : m_device(device)
{
    m_refusal.setSingleShot(true);
    m_refusal.setInterval(real_ms(5000));
    m_refusal.callOnTimeout([this] { judge_refusal(); });

    // Earlier versions had a note for each half of a pair, which may be older than what the device has now.
    const int type = device.product_type();
    const QString own = note_beside(global_func_c::get_product_setting_name(type));
    if (own != note_path(type))
        QFile::remove(own);
}

void owed_apply::keep(int product_type, const QByteArray &settings)
{
    write_new_note(product_type, {}, settings);
}

// What a page sends without records that the device did not tell holds nothing in their place. It is written
// as far as they are known, but not noted; an older note waits for a better read, unless the user applies
// something meanwhile.
bool owed_apply::stands_on_unread() const
{
    return m_device.is_ready() && !m_device.has_read_all();
}

void owed_apply::put(const QByteArray &settings)
{
    m_refusal.stop();
    m_put = settings;
    m_is_told = false;
    if (!stands_on_unread())
        write_new_note(m_device.product_type(), find_serial_number(m_device), settings);
}

void owed_apply::renew(const QByteArray &settings)
{
    write_note(m_device.product_type(), find_serial_number(m_device), settings);
}

QByteArray owed_apply::settings() const
{
    if (!m_put.isEmpty())
        return m_put;
    quint16 product_id = 0;
    QString serial_number;
    QByteArray settings;
    if (!read_all(load_note(note_path(m_device.product_type())), product_id, serial_number, settings))
        return {};
    const bool is_another = product_id == m_device.product_id() && !serial_number.isEmpty()
        && serial_number != find_serial_number(m_device);
    return is_another ? QByteArray() : settings;
}

QVector<macro_group_t> *owed_apply::macro_list() const
{
    monitor_kernel_i *kernel = m_device.kernel();
    return kernel && settings().isEmpty() ? kernel->macro_list() : nullptr;
}

void owed_apply::bring(const std::function<void()> &write, const listener &then)
{
    const QString path = note_path(m_device.product_type());
    const bool is_noted = !stands_on_unread();
    count_anew();
    write();
    m_put.clear();
    check([=, number = notes_on_disk.written.value(path)](bool is_whole) {
        if (is_whole && is_noted)
            remove_note_later(path, number);
        if (then)
            then(is_whole);
    });
}

void owed_apply::count_anew()
{
    m_refusal.stop();
    m_is_second_try = false;
    m_device.worker().run(
        [](device_link &device) { return device.misses(); }, [this](int misses) { m_misses = misses; });
}

void owed_apply::check(const listener &then)
{
    m_device.worker().run([](device_link &device) { return device.misses(); },
        [this, then, is_unread = stands_on_unread()](int misses) {
            const bool is_whole = misses == m_misses;
            m_is_behind = !is_whole && (!is_unread || m_device.reaches_unit() == false);
            if (m_is_behind)
                m_refusal.start();
            else
                m_refusal.stop();
            if (then)
                then(is_whole);
        });
}

void owed_apply::judge_refusal()
{
    if (m_device.reaches_unit() == false) // on_return goes on
        return;
    if (!m_is_second_try)
        return write_rest();
    tell_of_failure();
    forget();
}

void owed_apply::tell_of_failure()
{
    if (!std::exchange(m_is_told, true))
        m_device.tell_of_failure();
}

void owed_apply::on_return()
{
    if (m_is_behind)
        write_rest();
}

// The settings as they are now: profile or DPI stage may have changed since the apply.
void owed_apply::write_rest()
{
    if (!m_device.takes_changes() || m_device.is_busy())
        return m_refusal.start();
    m_device.begin_apply();
    bring([this] { m_device.write_changes(); }, [this](bool) { m_device.end_apply(); });
    m_is_second_try = true;
}

void owed_apply::forget()
{
    m_put.clear();
    m_is_behind = false;
    count_anew();
    std::lock_guard lock(notes_on_disk.mutex);
    remove_note(note_path(m_device.product_type()));
}
