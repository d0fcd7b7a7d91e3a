#include "devices/base/monitor_device.h"

#include "contracts/ipc.h"
#include "contracts/monitor_kernel.h"
#include "devices/base/product_table.h"
#include "devices/base/send_shared.h"
#include "foundation/log.h"
#include "persistence/product_notes.h"
#include "platform/clock.h"
#include "platform/hid_bus.h"

monitor_device_c::monitor_device_c(int product_type)
    : started_device_c(product_type)
    , m_stored_profiles(product_type)
{
    m_reset_limit.setSingleShot(true);
    m_reset_limit.setInterval(real_ms(reset_limit));
    connect(&m_reset_limit, &QTimer::timeout, this, &monitor_device_c::fail_reset);
}

monitor_device_c::~monitor_device_c()
{
    while (m_unanswered > 0)
        answer();
}

// --- the settings file ---

void monitor_device_c::load_settings()
{
    const settings_file file(settings_path());
    m_main_sub_data.desktop_profile = file.plain_value("MainSubData/DesktopProfile", -1).toInt();
    m_fields.load(file);
    m_stored_profiles.load(file);
    emit settings_replaced();
}

void monitor_device_c::save_settings_to(const QString &path)
{
    settings_file file(path);
    m_fields.save(file);
    file.set_plain_value("MainSubData/DesktopProfile", m_main_sub_data.desktop_profile);
    m_stored_profiles.save(file);
    file.save_later();
}

// --- the configuration program ---

void monitor_device_c::on_receiving_cmd(const ipc_data_s &record)
{
    const QByteArray data = read_share_memory(record.text()); // at once: they are gone after a minute
    switch (record.command) {
    case CSC_SOCKET_CONNECTED:
        if (is_ready())
            send_all_data_to_plexa();
        break;
    case CSC_GET_ALL_DATA:
        when_started([this] { send_all_data_to_plexa(); });
        break;
    case CSC_DRIVERRESET:
        request_change([this, data] { start_reset(data); });
        break;
    case CSC_APPLY_SETTINGS:
        if (!m_is_resetting) {
            if (!has_read_all())
                m_owed.forget(); // an older apply, which would undo this one after a better read
            m_owed.put(data);
        }
        request_change([this] { apply_settings(); });
        break;
    default:
        if (const auto own = m_commands.find(quint32(record.command)); own != m_commands.end())
            own->second(data);
    }
}

void monitor_device_c::request_change(std::function<void()> change)
{
    ++m_unanswered;
    when_started([this, change = std::move(change)] {
        if (m_is_resetting) {
            write_log("Device : Device is under reset, can't apply settings");
            ++m_refused;
        } else {
            change();
        }
    });
}

void monitor_device_c::answer()
{
    --m_unanswered;
    if (kernel())
        kernel()->send_data(IPC_GUI, MSC_PLEXA_UNLOCK, {});
}

void monitor_device_c::send_to_gui(int command, const QByteArray &bytes)
{
    send_shared(kernel(), m_pool, product_type(), command, bytes);
}

void monitor_device_c::send_all_data_to_plexa()
{
    monitor_ipc_server_i *server = kernel() ? kernel()->ipc_server() : nullptr;
    if (server && !server->is_gui_connected())
        return;
    send_to_gui(MSC_GET_ALL_DATA, write_state().append(m_stored_profiles.write()));
    emit state_sent();
}

// The file keeps what the user had when the device leaves during a reset, or does not tell what it holds now.
void monitor_device_c::after_read_device_info()
{
    if (m_is_resetting && has_read_all())
        save_settings();
}

void monitor_device_c::tell_first_state()
{
    if (has_read_all() && !m_owed.settings().isEmpty())
        write_owed();
    send_all_data_to_plexa();
    if (!has_read_all() && reaches_unit() != false)
        m_owed.tell_of_failure();
}

void monitor_device_c::tell_partners()
{
    if (kernel())
        kernel()->send_parl_device_info(product_id());
}

void monitor_device_c::tell_of_failure()
{
    const qint32 type = product_type();
    send_shared(kernel(), m_pool, IPC_GUI, MSC_HARDWARE_NOTICE,
        write_all(QByteArray(reinterpret_cast<const char *>(&type), sizeof type)));
}

void monitor_device_c::switch_profile(int profile, bool from_device)
{
    emit profile_leaving();
    m_profile.current = quint8(profile);
    follow_profile(from_device);
    send_to_gui(MSC_GET_PROFILE_SETTING, write_profile());
    emit profile_switched();
}

// --- an apply ---

void monitor_device_c::apply_settings()
{
    if (!takes_changes()) // the note waits
        return answer();
    log_product(product_type(), m_log.apply);
    // It gets them later, as if unplugged, but for what it has not told.
    const bool is_asleep = is_away() || (m_reaches_unit == false && has_read_all());
    begin_apply();
    write_owed([this, is_asleep](bool is_whole) {
        end_apply();
        --m_unanswered;
        const auto is_unplugged = [this] { return hid_collections(vendor_id(), product_id()).isEmpty(); };
        if (!is_whole && !is_asleep && !is_unplugged()) // first: the window may close with the answer
            m_owed.tell_of_failure();
        if (kernel())
            kernel()->after_device_apply(this); // the kernel answers the window
    });
}

void monitor_device_c::begin_apply()
{
    ++m_applies;
    emit apply_started();
}

void monitor_device_c::end_apply()
{
    --m_applies;
    emit apply_finished();
}

// Of several applies that have waited for the same read, all write the newest.
void monitor_device_c::write_owed(const owed_apply::listener &then)
{
    m_owed.bring(
        [this] {
            if (take_over(m_owed.settings()))
                write_and_save();
        },
        then);
}

void monitor_device_c::set_reaches_unit(bool reaches_unit)
{
    if (std::exchange(m_reaches_unit, reaches_unit) == false && reaches_unit)
        m_owed.on_return();
}

void monitor_device_c::write_and_save()
{
    write_changes();
    for (const int type : std::exchange(m_due_resets, {})) // a later start would undo this apply
        product_notes(type).set_later(notes::auto_reset, false);
    save_settings(); // while the device is written: with macros they are megabytes
}

bool monitor_device_c::take_over(const QByteArray &data)
{
    write_log("monitor_device_c::read_all_data_from_plexa_apply");
    record_reader in(data);
    if (data.isEmpty() || !read_state(in)) {
        write_log("Device : The settings cannot be read, nothing is changed");
        return false;
    }
    m_stored_profiles.read(in);
    emit settings_replaced();
    return true;
}

// --- a reset ---

// The state that goes with the factory settings comes from the configuration program.
void monitor_device_c::start_reset(const QByteArray &data)
{
    if (!takes_changes()) {
        if (is_away())
            tell_of_failure();
        return answer();
    }
    log_product(product_type(), m_log.reset);
    m_is_resetting = true;
    m_reset_data = data;
    m_reset_limit.start();
    send_reset();
}

void monitor_device_c::send_reset()
{
    m_worker.run([report = make_reset_report(product_type())](
                     device_link &device) { return !report.isEmpty() && device.send_feature(report); },
        [this](bool is_sent) {
            if (!is_sent)
                fail_reset();
        });
}

void monitor_device_c::finish_reset()
{
    if (m_due_resets.removeOne(product_type())) // any reset will do, even one that ends late
        product_notes(product_type()).set_later(notes::auto_reset, false);
    if (end_auto_reset())
        return;
    m_owed.forget();
    m_reset_limit.stop();
    record_reader in(std::exchange(m_reset_data, {}));
    m_worker.run([](device_link &device) { device.forget(); });
    if (in.bytes_left() > 0 && read_reset_state(in)) {
        emit settings_replaced();
        save_settings();
        assume_factory_state();
        m_has_read_all = true;
    } else {
        if (m_is_resetting)
            forget_kept_settings();
        start_first_read(); // nobody said what the factory settings are: the device does
    }
    const auto end = [this, was_asked_for = m_is_resetting] {
        if (kernel())
            kernel()->send_device_parl_info(this);
        log_product(product_type(), m_log.reset_done);
        if (was_asked_for)
            end_reset();
        else if (kernel())
            kernel()->send_data(IPC_GUI, MSC_PLEXA_UNLOCK, {}); // makes the window show the new settings
        after_driver_reset();
        if (kernel())
            kernel()->send_data(IPC_GUI, MSC_DEVICE_RESET_DONE, {});
        emit reset_finished();
    };
    m_worker.after_jobs([this, end] { when_started(end); }); // the read may have to be repeated
}

void monitor_device_c::fail_reset()
{
    if (!end_auto_reset() && m_is_resetting) {
        end_reset();
        tell_of_failure();
    }
}

// However it went: nothing waits for it any longer.
void monitor_device_c::end_reset()
{
    m_reset_limit.stop();
    m_reset_data.clear();
    if (!std::exchange(m_is_resetting, false)) // the device has told of it twice
        return;
    for (int left = 1 + std::exchange(m_refused, 0); left > 0; --left)
        answer();
}
