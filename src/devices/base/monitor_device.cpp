#include "devices/base/monitor_device.h"

#include "contracts/ipc.h"
#include "contracts/monitor_kernel.h"
#include "devices/base/send_shared.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "platform/clock.h"

#include <QDebug>

#include <future>

namespace
{
// Lets the caller wait for the device, but not for long.
template <class Answer, class Question>
Answer ask_now(device_worker &worker, Question question, const Answer &otherwise)
{
    auto answer = std::make_shared<std::promise<Answer>>();
    std::future<Answer> result = answer->get_future();
    worker.run([question, answer = std::move(answer)](device_link &device) { // or dropped, which tells, too
        answer->set_value(question(device));
    });
    try {
        if (result.wait_for(std::chrono::seconds(10)) == std::future_status::ready)
            return result.get();
    } catch (const std::future_error &) { // the device has left
    }
    return otherwise;
}
} // namespace

monitor_device_c::monitor_device_c(int product_type)
    : m_product_type(product_type)
    , m_sounds([this] {
        return is_busy() ? std::nullopt : std::optional<int>(m_profile_datas[current_profile()].volume);
    })
{
    constexpr int reset_limit = 60000; // ms; a device that is silent for longer will not answer any more
    m_reset_limit.setSingleShot(true);
    m_reset_limit.setInterval(real_ms(reset_limit));
    connect(&m_reset_limit, &QTimer::timeout, this, &monitor_device_c::fail_reset);
    m_countdown_timer.setSingleShot(true);
    connect(&m_countdown_timer, &QTimer::timeout, this, &monitor_device_c::on_countdown);
    m_program_timer.setTimerType(Qt::VeryCoarseTimer); // devices that watch together wake the computer once
    connect(&m_program_timer, &QTimer::timeout, this, &monitor_device_c::on_program_watch);
}

monitor_device_c::~monitor_device_c()
{
    detach_listener_from(m_kernel, static_cast<monitor_device_i *>(this));
    if (m_kernel && (is_busy() || m_is_change_waiting))
        m_kernel->send_data(IPC_GUI, MSC_PLEXA_UNLOCK, {});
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

bool monitor_device_c::is_keyboard() const
{
    return global_func_c::get_device_type(global_func_c::get_pid(m_product_type)) == 1;
}

void monitor_device_c::stop_filter_thread()
{
    m_worker.leave([reports = farewell_reports()](device_link &device) {
        for (const QByteArray &report : reports)
            device.set_feature(report);
    });
}

QVector<QByteArray> monitor_device_c::farewell_reports()
{
    return m_knows_driver ? QVector<QByteArray>{driver_status_report(0)} : QVector<QByteArray>();
}

void monitor_device_c::stop_macro_thread()
{
    if (auto *player = query<macro_player_i>(m_kernel))
        player->stop_macros(this);
}

quint8 monitor_device_c::hid_set_feature(const void *report, int length, int delay)
{
    const QByteArray bytes(static_cast<const char *>(report), length);
    return ask_now(
        m_worker,
        [bytes, delay](device_link &device) { return device.set_feature(bytes, {.status_delay = delay}); },
        quint8(report_failed));
}

bool monitor_device_c::hid_get_feature(void *report, int length)
{
    const QByteArray request(static_cast<const char *>(report), length);
    const QByteArray answer = ask_now(
        m_worker,
        [request](device_link &device) {
            QByteArray read = request;
            return device.get_feature(read) ? read : QByteArray();
        },
        QByteArray());
    memcpy(report, answer.constData(), size_t(answer.size()));
    return !answer.isEmpty();
}

// Driver status: whether the suite looks after the device.

QByteArray monitor_device_c::driver_status_report(quint8 status)
{
    const char report[] = {char(is_keyboard() ? 21 : 14), 3, char(status)};
    return QByteArray(report, sizeof report);
}

void monitor_device_c::activate_driver_status(bool active)
{
    write_log(
        QString("%1 void monitor_device_c::activate_driver_status = %2.").arg(m_product_type).arg(active));
    m_knows_driver = active;
    m_worker.run([report = driver_status_report(active)](device_link &device) {
        device.set_feature(report);
        write_log("Send AP activate status finish.");
    });
    if (active && m_kernel && query<parl_device_i>(static_cast<monitor_device_i *>(this))) {
        write_log("Send device information to Vexlor Parl.");
        m_kernel->send_parl_device_info(product_id());
    }
}

void monitor_device_c::set_device_active(bool active)
{
    m_is_active = active;
    m_worker.run([report = driver_status_report(active ? 0 : 0x10)](
                     device_link &device) { device.set_feature(report); });
}

// The Flip-Shift layer: report 16 holds its state in byte 2 and its lock in byte 3.

void monitor_device_c::on_recviving_flipshift(char key_state)
{
    QByteArray report = QByteArray("\x10\x10").leftJustified(16, 0);
    report[2] = key_state == 0;
    m_worker.run([report](device_link &device) { device.set_feature(report); });
}

void monitor_device_c::on_recviving_flipshift_lock_unlock(char value)
{
    if (value != 1)
        return;
    m_worker.run([](device_link &device) {
        QByteArray report = QByteArray("\x10\x10").leftJustified(16, 0);
        device.get_feature(report);
        const quint8 lock = quint8(report[3]);
        report[3] = lock == 0 || lock == 255;
        device.set_feature(report);
    });
}

// Commands of the configuration program.

void monitor_device_c::on_receiving_cmd(const ipc_data_s &record)
{
    const bool is_starting = m_stage == stage::checking || m_stage == stage::reading;
    const auto when_started = [&](std::function<void()> command) {
        if (is_starting)
            m_waiting.push_back(std::move(command));
        else
            command();
    };

    // With another firmware nobody knows what the device holds: its settings stay as they are.
    const auto when_ready = [&](std::function<void()> command) {
        m_is_change_waiting |= is_starting;
        when_started([this, command = std::move(command)] {
            if (is_ready())
                command();
            else if (m_kernel)
                m_kernel->send_data(IPC_GUI, MSC_PLEXA_UNLOCK, {});
        });
    };

    switch (record.command) {
    case CSC_SOCKET_CONNECTED:
        if (is_ready())
            send_all_data_to_plexa();
        break;
    case CSC_GET_ALL_DATA:
        when_started([this] { send_all_data_to_plexa(); });
        break;
    case CSC_DRIVERRESET: // the shared data are gone after a minute: they are read at once
        when_ready([this, data = read_share_memory(record.text())] { start_reset(data); });
        break;
    case CSC_APPLY_SETTINGS:
        when_ready([this, data = read_share_memory(record.text())] { apply_settings(data); });
        break;
    case CSC_ACTIVATE_DEVICE:
        set_device_active(true);
        break;
    case CSC_DEACTIVATE_DEVICE:
        set_device_active(false);
        break;
    }
}

void monitor_device_c::send_to_gui(int command, const QByteArray &bytes)
{
    send_shared(m_kernel, m_pool, m_product_type, command, bytes);
}
