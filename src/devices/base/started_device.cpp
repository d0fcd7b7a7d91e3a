#include "devices/base/started_device.h"

#include "contracts/monitor_kernel.h"
#include "devices/base/product_table.h"
#include "foundation/product_pairs.h"
#include "foundation/product_registry.h"
#include "persistence/product_notes.h"
#include "platform/clock.h"

#include <QDebug>

started_device_c::started_device_c(int product_type)
    : m_product_type(product_type)
{
}

started_device_c::~started_device_c()
{
    detach_listener_from(m_kernel, static_cast<monitor_device_i *>(this));
}

void *started_device_c::query_interface(const guid &id)
{
    const auto found = std::ranges::find(m_faces, id, &std::pair<guid, void *>::first);
    return found != m_faces.end() ? found->second : find_interface<monitor_device_i, listener_i>(this, id);
}

quint16 started_device_c::product_id()
{
    return global_func_c::get_pid(m_product_type);
}

void started_device_c::set_device_path(const QString &path)
{
    qDebug().noquote() << "device_path" << path;
    m_path = path;
}

QString started_device_c::settings_path() const
{
    const bool is_shared = get_product_traits(m_product_type).shares_settings;
    return global_func_c::get_product_setting_name(
        is_shared ? get_settings_owner(m_product_type) : m_product_type);
}

quint8 started_device_c::hid_set_feature(const void *report, int length, int delay)
{
    const QByteArray bytes(static_cast<const char *>(report), length);
    auto result = std::make_shared<quint8>();
    const bool is_done = m_worker.run_and_wait(
        [=](device_link &device) { *result = device.set_feature(bytes, {.status_delay = delay}); });
    return is_done ? *result : quint8(report_failed);
}

bool started_device_c::hid_get_feature(void *report, int length)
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

// --- interfaces and firmware version ---

void started_device_c::init(monitor_kernel_i *kernel)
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
            QVector<int> due;
            for (const int one : {type, get_rival(type)})
                if (one && product_notes(one).get(notes::auto_reset))
                    due.append(one);
            return due;
        },
        [this](const QVector<int> &due) {
            m_due_resets = due;
            m_is_auto_resetting = due.contains(m_product_type) && start_auto_reset();
            if (m_is_auto_resetting)
                log_product(m_product_type, m_log.auto_reset);
            ask_for_firmware();
        });
}

void started_device_c::find_path()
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

bool started_device_c::start_auto_reset()
{
    const QByteArray report = make_reset_report(m_product_type);
    if (!report.isEmpty())
        m_worker.run(
            [report](device_link &device) {
                return device.send_feature(report) ? std::optional(device.read_status(report)) : std::nullopt;
            },
            [this](std::optional<quint8> status) {
                constexpr int limit_after_failure = 10000; // ms
                if (!status)
                    end_auto_reset();
                else if (*status == report_failed) // and yet the device may be resetting
                    call_after(limit_after_failure, this, [this] { end_auto_reset(); });
            });
    return !report.isEmpty();
}

void started_device_c::ask_for_firmware()
{
    m_worker.run(
        [](device_link &device) { return device.is_open(); }, [this](bool is_open) { m_is_open = is_open; });
    m_worker.run(
        [type = m_product_type](device_link &device) {
            fw_info_t firmware;
            const bool is_told = device.is_open() && wait_for_firmware_version(device, type, firmware);
            return is_told ? std::optional(firmware) : std::nullopt;
        },
        [this](const std::optional<fw_info_t> &told) { on_firmware_told(told); });
}

void started_device_c::on_firmware_told(const std::optional<fw_info_t> &told)
{
    end_check(m_firmware.judge(told));
}

// A device that is not served stays listed, and is offered an update.
void started_device_c::end_check(bool is_served)
{
    m_is_accepted = is_served;
    if (is_served) {
        start_listening();
        if (m_is_auto_resetting)
            call_after(reset_limit, this, [this] { end_auto_reset(); });
        serve_when_possible();
    } else {
        m_stage = stage::refused;
        load_settings();
        run_waiting_commands();
    }
    if (auto *observer = query<device_start_observer_i>(m_kernel))
        observer->on_device_checked(this);
}

// --- the first read ---

// While the device resets itself it waits.
void started_device_c::serve_when_possible()
{
    if (m_is_accepted && !m_is_auto_resetting && m_stage == stage::checking)
        start_serving();
}

bool started_device_c::end_auto_reset()
{
    const bool was_under_way = std::exchange(m_is_auto_resetting, false);
    if (was_under_way)
        serve_when_possible();
    return was_under_way;
}

void started_device_c::wait_for_unit()
{
    m_stage = stage::away;
    load_settings();
    run_waiting_commands();
}

void started_device_c::start_first_read()
{
    constexpr int tries = 3; // then what is missing counts as a thing that the device never tells
    read(tries);
}

void started_device_c::read(int tries)
{
    constexpr int pause = 1000; // ms
    m_stage = stage::reading;
    m_has_read_all = false;
    m_worker.run([](device_link &device) { device.forget(); });
    read_device_info();
    m_worker.run([](device_link &device) { return device.has_read_all(); },
        [=, this, number = ++m_reads](bool has_read_all) {
            if (number != m_reads) // another one has begun
                return;
            m_has_read_all = has_read_all;
            if (has_read_all || tries == 1)
                return end_first_read();
            call_after(pause, this, [=, this] {
                if (number == m_reads)
                    read(tries - 1);
            });
        });
}

void started_device_c::end_first_read()
{
    m_stage = stage::ready;
    after_read_device_info();
    tell_first_state();
    log_product(m_product_type, m_log.read);
    emit became_ready();
    if (m_kernel)
        m_kernel->on_macros_joined(this);
    run_waiting_commands();
}

void started_device_c::when_started(std::function<void()> command)
{
    if (m_stage == stage::checking || m_stage == stage::reading)
        m_waiting.push_back(std::move(command));
    else
        command();
}

void started_device_c::run_waiting_commands()
{
    for (const auto &command : std::exchange(m_waiting, {}))
        command();
}

device_link::report_handler started_device_c::input_handler()
{
    return [this](const QByteArray &report) {
        if (m_stage == stage::reading)
            m_waiting.push_back([this, report] { on_hid_report(report); });
        else
            on_hid_report(report);
    };
}

void started_device_c::listen(int only_id)
{
    m_worker.run([handler = input_handler(), only_id](
                     device_link &device) { device.listen(device.input(), handler, only_id); });
}

// --- the end ---

void started_device_c::stop_filter_thread()
{
    emit leaving();
    m_worker.leave(farewell());
}

void started_device_c::stop_macro_thread()
{
    if (auto *player = query<macro_player_i>(m_kernel))
        player->stop_macros(this);
}
