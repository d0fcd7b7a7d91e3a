#include "devices/base/monitor_device.h"

#include "contracts/ipc.h"
#include "contracts/monitor_kernel.h"
#include "devices/base/product_table.h"
#include "devices/base/send_shared.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "persistence/product_notes.h"
#include "platform/clock.h"

#include <QDebug>
#include <QFileInfo>

monitor_device_c::monitor_device_c(int product_type)
    : m_stored_profiles(product_type)
    , m_product_type(product_type)
{
    constexpr int reset_limit = 60000; // ms; a device that is silent for longer will not answer any more
    m_reset_limit.setSingleShot(true);
    m_reset_limit.setInterval(real_ms(reset_limit));
    connect(&m_reset_limit, &QTimer::timeout, this, &monitor_device_c::fail_reset);
}

monitor_device_c::~monitor_device_c()
{
    detach_listener_from(m_kernel, static_cast<monitor_device_i *>(this));
    while (m_unanswered > 0)
        answer();
}

void *monitor_device_c::query_interface(const guid &id)
{
    const auto found = std::ranges::find(m_faces, id, &std::pair<guid, void *>::first);
    return found != m_faces.end() ? found->second : find_interface<monitor_device_i, listener_i>(this, id);
}

quint16 monitor_device_c::product_id()
{
    return global_func_c::get_pid(m_product_type);
}

void monitor_device_c::set_device_path(const QString &path)
{
    qDebug().noquote() << "device_path" << path;
    m_path = path;
}

quint8 monitor_device_c::hid_set_feature(const void *report, int length, int delay)
{
    const QByteArray bytes(static_cast<const char *>(report), length);
    auto result = std::make_shared<quint8>();
    const bool is_done = m_worker.run_and_wait(
        [=](device_link &device) { *result = device.set_feature(bytes, {.status_delay = delay}); });
    return is_done ? *result : quint8(report_failed);
}

bool monitor_device_c::hid_get_feature(void *report, int length)
{
    auto read = std::make_shared<QByteArray>(static_cast<const char *>(report), length);
    const bool is_done = m_worker.run_and_wait([read](device_link &device) {
        if (!device.get_feature(*read))
            read->clear();
    });
    if (!is_done || read->isEmpty())
        return false;
    memcpy(report, read->constData(), size_t(read->size()));
    return true;
}

// --- the start: interfaces, firmware version, first read ---

void monitor_device_c::init(monitor_kernel_i *kernel)
{
    log_product(m_product_type, "%1 init");
    m_kernel = kernel;
    attach_listener_to(m_kernel, static_cast<monitor_device_i *>(this));
    if (m_kernel)
        m_kernel->remove_fw_ok_product(m_product_type);
    if (m_path.isEmpty())
        find_path();
    m_worker.run(
        [vendor = vendor_id(), product = product_id(), type = m_product_type, path = settings_path()](
            device_link &device) {
            device.open(vendor, product, get_product_traits(type).has_input);
            settings_file(path).plain_value("ProfileDatas"); // the main thread then finds the file in memory
            return product_notes(type).get(notes::auto_reset);
        },
        [this](bool wants_reset) {
            m_is_auto_resetting = wants_reset && start_auto_reset();
            if (m_is_auto_resetting)
                log_product(m_product_type, m_log.auto_reset);
            ask_for_firmware();
        });
}

void monitor_device_c::find_path()
{
    m_worker.run(
        [vendor = vendor_id(), product = product_id()](device_link &) {
            hid_enum_info *found = hid_enumerate(vendor, product);
            const QString path = found ? QString::fromUtf8(found->path) : QString();
            hid_free_enumeration(found);
            return path;
        },
        [this](const QString &path) { set_device_path(path); });
}

bool monitor_device_c::start_auto_reset()
{
    const QByteArray report = make_reset_report(m_product_type);
    if (!report.isEmpty())
        m_worker.run(set_features({report}));
    return !report.isEmpty();
}

void monitor_device_c::ask_for_firmware()
{
    m_worker.run(
        [type = m_product_type](device_link &device) {
            fw_info_t firmware;
            const bool is_told = device.is_open() && wait_for_firmware_version(device, type, firmware);
            return is_told ? std::optional(firmware) : std::nullopt;
        },
        [this](const std::optional<fw_info_t> &told) { on_firmware_told(told); });
}

void monitor_device_c::on_firmware_told(const std::optional<fw_info_t> &told)
{
    end_check(m_firmware.judge(told));
}

// A device that is not served stays listed, and is offered an update.
void monitor_device_c::end_check(bool is_served)
{
    m_is_accepted = is_served;
    if (is_served) {
        start_listening();
        if (m_is_auto_resetting)
            m_reset_limit.start();
        serve_when_possible();
    } else {
        m_stage = stage::refused;
        load_settings();
        run_waiting_commands();
    }
    if (auto *observer = query<device_start_observer_i>(m_kernel))
        observer->on_device_checked(this);
}

// While the device resets itself the first read waits: until it has finished, or the time limit is over.
void monitor_device_c::serve_when_possible()
{
    if (m_is_accepted && !m_is_auto_resetting && m_stage == stage::checking)
        start_serving();
}

device_link::report_handler monitor_device_c::input_handler()
{
    return [this](const QByteArray &report) {
        if (m_stage == stage::reading)
            m_waiting.push_back([this, report] { on_hid_report(report); });
        else
            on_hid_report(report);
    };
}

void monitor_device_c::listen(int only_id)
{
    m_worker.run([handler = input_handler(), only_id](
                     device_link &device) { device.listen(device.input(), handler, only_id); });
}

void monitor_device_c::wait_for_unit()
{
    m_stage = stage::away;
    load_settings();
    run_waiting_commands();
}

void monitor_device_c::start_first_read()
{
    m_stage = stage::reading;
    read_device_info();
    m_worker.after_jobs([this] {
        m_stage = stage::ready;
        after_read_device_info();
        log_product(m_product_type, m_log.read);
        emit became_ready();
        if (m_kernel)
            m_kernel->on_device_info_read(this);
        run_waiting_commands();
    });
}

void monitor_device_c::run_waiting_commands()
{
    for (const auto &command : std::exchange(m_waiting, {}))
        command();
}

// --- the end ---

void monitor_device_c::stop_filter_thread()
{
    emit leaving();
    m_worker.leave(farewell());
}

void monitor_device_c::stop_macro_thread()
{
    if (auto *player = query<macro_player_i>(m_kernel))
        player->stop_macros(this);
}

// --- the settings file ---

QString monitor_device_c::settings_path() const
{
    const int shared = get_product_traits(m_product_type).settings_type;
    return global_func_c::get_product_setting_name(shared ? shared : m_product_type);
}

void monitor_device_c::load_settings()
{
    const settings_file file(settings_path());
    m_main_sub_data.desktop_profile = file.plain_value("MainSubData/DesktopProfile", -1).toInt();
    m_fields.load(file);
    for (game_file_name_t &programs : m_game_file_names)
        for (auto &path : programs.path)
            if (!QFileInfo::exists(get_text(path)))
                set_text(path, {});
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
        request_change([this, data] { apply_settings(data); });
        break;
    default:
        if (const auto own = m_commands.find(quint32(record.command)); own != m_commands.end())
            own->second(data);
    }
}

void monitor_device_c::when_started(std::function<void()> command)
{
    if (m_stage == stage::checking || m_stage == stage::reading)
        m_waiting.push_back(std::move(command));
    else
        command();
}

// Nobody knows what a device holds that was not read: its settings stay as they are.
void monitor_device_c::request_change(std::function<void()> change)
{
    ++m_unanswered;
    when_started([this, change = std::move(change)] {
        if (m_is_resetting) {
            write_log("Device : Device is under reset, can't apply settings");
            ++m_refused;
        } else if (is_ready()) {
            change();
        } else {
            if (m_stage == stage::away)
                tell_of_failure();
            answer();
        }
    });
}

void monitor_device_c::answer()
{
    --m_unanswered;
    if (m_kernel)
        m_kernel->send_data(IPC_GUI, MSC_PLEXA_UNLOCK, {});
}

void monitor_device_c::send_to_gui(int command, const QByteArray &bytes)
{
    send_shared(m_kernel, m_pool, m_product_type, command, bytes);
}

void monitor_device_c::send_all_data_to_plexa()
{
    monitor_ipc_server_i *server = m_kernel ? m_kernel->ipc_server() : nullptr;
    if (!server || server->is_gui_connected())
        send_to_gui(MSC_GET_ALL_DATA, write_state() + m_stored_profiles.write());
}

void monitor_device_c::tell_partners()
{
    if (m_kernel)
        m_kernel->send_parl_device_info(product_id());
}

void monitor_device_c::tell_of_failure()
{
    const qint32 type = m_product_type;
    send_shared(m_kernel, m_pool, IPC_GUI, MSC_HARDWARE_NOTICE,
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

// --- an apply; what does not reach the device is written with the next one ---

void monitor_device_c::apply_settings(const QByteArray &data)
{
    log_product(m_product_type, m_log.apply);
    ++m_applies;
    emit apply_started();
    m_worker.run([](device_link &device) { device.has_missed_any(); });
    if (take_over(data)) {
        write_changes();
        save_settings(); // while the device is written: with macros they are megabytes
    }
    m_worker.run([](device_link &device) { return device.has_missed_any(); },
        [this](bool is_incomplete) {
            --m_applies;
            emit apply_finished();
            --m_unanswered;
            if (is_incomplete) // first: the window may close with the answer
                tell_of_failure();
            if (m_kernel)
                m_kernel->after_device_apply(this); // which answers
        });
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
    log_product(m_product_type, m_log.reset);
    m_is_resetting = true;
    m_reset_data = data;
    m_reset_limit.start();
    send_reset();
}

void monitor_device_c::send_reset()
{
    m_worker.run([report = make_reset_report(m_product_type)](
                     device_link &device) { return !report.isEmpty() && device.send_feature(report); },
        [this](bool is_sent) {
            if (!is_sent)
                fail_reset();
        });
}

void monitor_device_c::finish_reset()
{
    if (m_is_auto_resetting) {
        product_notes(m_product_type).set_later(notes::auto_reset, false);
        return end_reset();
    }
    m_reset_limit.stop();
    record_reader in(std::exchange(m_reset_data, {}));
    m_worker.run([](device_link &device) { device.forget(); });
    if (in.bytes_left() > 0 && read_reset_state(in)) {
        emit settings_replaced();
        save_settings();
        assume_factory_state();
    } else {
        if (m_is_resetting)
            forget_kept_settings();
        start_first_read(); // nobody said what the factory settings are: the device does
    }
    m_worker.after_jobs([this, was_asked_for = m_is_resetting] {
        if (m_kernel)
            m_kernel->send_device_parl_info(this);
        log_product(m_product_type, m_log.reset_done);
        if (was_asked_for)
            end_reset();
        else if (m_kernel)
            m_kernel->send_data(IPC_GUI, MSC_PLEXA_UNLOCK, {}); // makes the window show the new settings
        after_driver_reset();
        if (m_kernel)
            m_kernel->send_data(IPC_GUI, MSC_DEVICE_RESET_DONE, {});
        emit reset_finished();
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
    m_reset_data.clear();
    if (std::exchange(m_is_auto_resetting, false))
        serve_when_possible();
    else if (std::exchange(m_is_resetting, false))
        for (int left = 1 + std::exchange(m_refused, 0); left > 0; --left)
            answer();
}
