#include "devices/base/monitor_device.h"

#include "contracts/ipc.h"
#include "contracts/monitor_kernel.h"
#include "devices/base/product_table.h"
#include "devices/base/send_shared.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "persistence/settings.h"

#include <QBuffer>
#include <QFileInfo>

// The state of a device: its settings file, the exchange with the configuration program, resets.

namespace
{
QString display_name(int product_type)
{
    return global_func_c::get_disp_name(product_type);
}
} // namespace

QString monitor_device_c::settings_path() const
{
    const int shared = get_product_traits(m_product_type).settings_type;
    return global_func_c::get_product_setting_name(shared ? shared : m_product_type);
}

// The firmware updater writes to the product's own file, also when its settings stand in another's.
QString monitor_device_c::updater_notes() const
{
    return global_func_c::get_product_setting_name(m_product_type);
}

void monitor_device_c::load_settings()
{
    const settings_file file(settings_path());
    m_fields.load(file);
    m_main_sub_data.desktop_profile = file.plain_value("MainSubData/DesktopProfile", -1).toInt();

    for (game_file_name_t &programs : m_game_file_names)
        for (auto &path : programs.path)
            if (!QFileInfo::exists(get_text(path)))
                set_text(path, {});

    QByteArray stored;
    if (file.read("StoredProfiles", stored)) {
        record_reader in(stored);
        read_stored_profiles(in);
    }
    update_program_watch();
}

void monitor_device_c::save_settings()
{
    settings_file file(settings_path());
    m_fields.save(file);
    file.set_plain_value("MainSubData/DesktopProfile", m_main_sub_data.desktop_profile);
    QBuffer stored;
    stored.open(QIODevice::WriteOnly);
    write_stored_profiles(stored);
    file.write("StoredProfiles", stored.data());
    file.save_later();
}

// Stored profiles: their number, then one after the other.

void monitor_device_c::write_stored_profiles(QIODevice &device) const
{
    write_log(QString("stored_profiles_count %1").arg(m_stored_profiles.size()));
    QDataStream out(&device);
    out << qint32(m_stored_profiles.size());
    for (size_t i = 0; i < m_stored_profiles.size(); ++i) {
        write_log(QString("monitor_device_c::write_stored_profile 3_%1").arg(i));
        m_stored_profiles[i]->export_profile_file(device);
    }
}

void monitor_device_c::read_stored_profiles(record_reader &in)
{
    qint32 count = 0;
    in >> count;
    if (!in.good())
        return;
    write_log(QString("monitor_device_c::read_stored_profile, count %1").arg(count));
    m_stored_profiles.clear();
    for (; count > 0 && in.bytes_left() > 0; --count) {
        component_ptr<profile_i> profile(create_stored_profile(m_product_type));
        if (!profile) {
            write_log(QString("%1 create stored profile failed.").arg(display_name(m_product_type)));
            return;
        }
        if (!profile->import_profile_file(*in.device()))
            return; // of another model; where the next one begins cannot be told
        m_stored_profiles.push_back(std::move(profile));
    }
}

// To the configuration program and back.

void monitor_device_c::send_all_data_to_plexa()
{
    monitor_ipc_server_i *server = m_kernel ? m_kernel->ipc_server() : nullptr;
    if (server && !server->is_gui_connected())
        return;
    QBuffer data;
    data.open(QIODevice::WriteOnly);
    data.write(m_fields.write());
    write_stored_profiles(data);
    send_to_gui(MSC_GET_ALL_DATA, data.data());
}

void monitor_device_c::apply_settings(const QByteArray &data)
{
    if (m_is_resetting) {
        write_log("Device : Device is under reset, can't apply settings");
        return;
    }
    write_log("Device : On device apply setting");
    write_log("device = " + display_name(m_product_type));
    ++m_applies;
    before_device_apply();
    m_worker.run([](device_link &device) { device.has_missed_any(); });
    if (take_over(data))
        write_changes();
    m_worker.run([](device_link &device) { return device.has_missed_any(); },
        [this](bool is_incomplete) {
            finish_apply();
            if (is_incomplete)
                tell_of_failure();
        });
}

// All of it or, when the data are damaged, nothing.
bool monitor_device_c::take_over(const QByteArray &data)
{
    write_log("monitor_device_c::read_all_data_from_plexa_apply");
    record_reader in(data);
    if (data.isEmpty() || !m_fields.read(in)) {
        write_log("Device : The settings cannot be read, nothing is changed");
        return false;
    }
    reset_button_timers();
    if (in.bytes_left() > 0)
        read_stored_profiles(in);
    save_settings();
    update_program_watch();
    return true;
}

void monitor_device_c::finish_apply()
{
    after_device_apply();
    --m_applies;
    if (m_kernel)
        m_kernel->after_device_apply(this);
}

// The user must know; what is missing is written with the next apply.
void monitor_device_c::tell_of_failure()
{
    const qint32 type = m_product_type;
    send_shared(m_kernel, m_pool, IPC_GUI, MSC_HARDWARE_NOTICE,
        write_all(QByteArray(reinterpret_cast<const char *>(&type), sizeof type)));
}

void monitor_device_c::write_changes()
{
    write_profile_record();
    write_records(device_records());
}

void monitor_device_c::write_records(const device_record_list &records)
{
    for (const device_record &record : records)
        m_worker.run([record](device_link &device) {
            device.write_record(record.block, record.profile, record.bytes);
        });
}

void monitor_device_c::bring_profile()
{
    if (std::exchange(m_held_profile, current_profile()) != current_profile())
        m_worker.run([](device_link &device) { device.forget(); });
    write_records(device_records());
}

void monitor_device_c::on_record_changed(const report_block &block, int profile, const QByteArray &bytes)
{
    m_worker.run(
        [&block, profile, bytes](device_link &device) { device.follow_record(block, profile, bytes); });
}

// The profile in use: report 5.

QByteArray monitor_device_c::profile_report() const
{
    const auto [report, size, current, count] = m_profile;
    if (get_product_traits(m_product_type).short_profile_record)
        return QByteArray(1, char(report)) + char(3) + char(count << 4 | current);
    return QByteArray(1, char(report)) + char(size) + char(current) + char(count);
}

void monitor_device_c::write_profile_record()
{
    if (get_product_traits(m_product_type).keeps_profile_record)
        return;
    m_worker.run([report = profile_report()](device_link &device) {
        device.bring("profile", report, [&] { return device.set_feature(report) == report_done; });
    });
}

void monitor_device_c::on_profile_id_changed(int profile, bool from_device)
{
    m_profile.current = quint8(profile);
    if (from_device)
        m_worker.run([report = profile_report()](device_link &device) { device.assume("profile", report); });
    else
        write_profile_record();
    send_to_gui(MSC_GET_PROFILE_SETTING, write_all(m_profile));
}

// A reset: the device returns to its factory settings and reports when it has. The state that goes with
// them comes from the configuration program; a reset that the device began by itself brings none.

void monitor_device_c::start_reset(const QByteArray &data)
{
    write_log("(monitor_device_c)Device : On device reseting");
    write_log("(monitor_device_c)device = " + display_name(m_product_type));
    m_is_resetting = true;
    m_reset_data = data;
    m_reset_limit.start();
    before_driver_reset();
    if (get_product_traits(m_product_type).resets_itself)
        return;
    m_worker.run([report = make_reset_report(m_product_type)](
                     device_link &device) { return device.send_feature(report); },
        [this](bool is_sent) {
            if (!is_sent)
                fail_reset();
        });
}

void monitor_device_c::on_device_reset_report(const QByteArray &report)
{
    const QString name = display_name(m_product_type);
    switch (report.size() > 3 ? report[3] : -1) {
    case 0:
        write_log(name + " reseting");
        break;
    case 1:
        finish_reset();
        break;
    case 2:
        write_log(name + " reset timeout fail!!!");
        fail_reset();
        break;
    case 3:
        write_log(name + " Reset Data Verify Fail!!!");
        fail_reset();
        break;
    case 5:
        write_log(name + " LED, Backlight and Indicator Test Finished ");
        break;
    }
}

void monitor_device_c::finish_reset()
{
    if (m_is_auto_resetting) {
        settings_file file(updater_notes());
        file.write("auto_reset", false);
        file.save_later();
        end_reset();
        return;
    }
    record_reader in(std::exchange(m_reset_data, {}));
    const bool is_known = in.bytes_left() > 0 && m_fields.read(in);
    if (is_known) {
        reset_button_timers();
        save_settings();
        update_program_watch();
    }
    m_worker.run([held = is_known ? device_records() : device_record_list()](device_link &device) {
        device.forget();
        for (const device_record &record : held)
            device.assume_record(record.block, record.profile, record.bytes);
    });
    if (!is_known) // nobody said what the factory settings are: the device does
        start_first_read();
    m_worker.run([](device_link &) {},
        [this] {
            if (m_kernel)
                m_kernel->send_device_parl_info(this);
            write_log(display_name(m_product_type) + " device reset finish");
            end_reset(); // the configuration program waits for the new settings
            after_driver_reset();
        });
}

void monitor_device_c::fail_reset()
{
    const bool was_wanted = m_is_resetting;
    end_reset();
    if (was_wanted)
        tell_of_failure();
}

// However it went: nothing waits for it any longer.
void monitor_device_c::end_reset()
{
    m_reset_limit.stop();
    if (std::exchange(m_is_auto_resetting, false)) {
        if (m_is_firmware_read && m_stage == stage::checking)
            start_first_read();
        return;
    }
    m_is_resetting = false;
    m_reset_data.clear();
    if (m_kernel)
        m_kernel->send_data(IPC_GUI, MSC_PLEXA_UNLOCK, {});
}

void monitor_device_c::after_driver_reset()
{
    m_held_profile = current_profile();
    if (m_kernel)
        m_kernel->send_data(IPC_GUI, MSC_DEVICE_RESET_DONE, {});
}
