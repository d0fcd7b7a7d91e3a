#include "audio_driver/waves_driver.h"

#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "platform/clock.h"
#include "platform/processes.h"

#include <QDBusConnection>
#include <QFileInfo>

using namespace waves_link;

template <class Record> static QVector<Record> records_in(const QByteArray &bytes)
{
    QVector<Record> records(bytes.size() / int(sizeof(Record)));
    std::copy_n(bytes.constData(), records.size() * sizeof(Record), reinterpret_cast<char *>(records.data()));
    return records;
}

waves_driver_c::waves_driver_c(const client &client)
    : m_client(client)
    , m_link(client.name, client.program_name)
{
    write_log("Create waves driver tool instance...", false);
    connect(&m_link, &program_link::received, this, &waves_driver_c::on_message);
    connect(&m_link, &program_link::peer_arrived, this, [this] {
        write_log("Receive Waves driver app broadcast.");
        greet();
    });
    connect(&m_link, &program_link::peer_left, this, &waves_driver_c::greet);
    greet();
    write_log("Create waves driver tool instance... finish", false);
}

waves_driver_c::~waves_driver_c()
{
    m_listeners.release(this);
    m_link.send({broadcast, m_client.goodbye, 0, {}});
}

// Without a session bus the program could never answer, and the headset would wait for ever.
bool waves_driver_c::start_driver_app()
{
    constexpr int time_to_come = 30000; // ms
    if (m_link.is_peer_present() || (m_started_at && now_ms() < *m_started_at + time_to_come))
        return true;
    const QString path = global_func_c::get_data_path() + audio_driver_file;
    if (!QFileInfo::exists(path) || !QDBusConnection::sessionBus().isConnected()) {
        write_log(QString("Start waves driver app failed! %1 doesn't exist!").arg(path));
        return false;
    }
    const bool is_started = start_detached(path);
    write_log(QString("Open Vexlor_Waves_Driver, result:%1").arg(is_started));
    if (is_started)
        m_started_at = now_ms();
    return is_started;
}

// Whichever program is there now knows nothing yet.
void waves_driver_c::greet()
{
    m_started_at.reset();
    m_has_answered = false;
    m_status = ADS_UNKNOWN;
    m_target.clear();
    m_acknowledged_target.clear();
    for (auto &[name, headset] : m_headsets)
        for (wish &one : headset.wishes)
            one.stage = wish::due;
    m_link.send({broadcast, m_client.hello, 0, {}});
}

void waves_driver_c::request(waves_link::request what)
{
    m_link.send({control, status, what, {}});
}

// --- from the program ---

void waves_driver_c::on_message(const link_message &message)
{
    if (message.number == control && message.code == status) {
        m_has_answered = true;
        m_status = int(message.value);
        write_log(QString("Receive Waves driver DRIVER_STATUS %1.").arg(m_status));
        m_listeners.notify(&waves_driver_listener_i::on_driver_status_updated);
    } else if (message.number == control && message.code == install_report) {
        m_listeners.notify(&waves_driver_installer_listener_i::on_install_report, int(message.value));
    } else if (message.number == data && message.code == target) {
        m_acknowledged_target = m_target;
    } else if (message.number == data && message.code == parameters) {
        on_parameters(records_in<audio_parameter>(message.data));
    } else if (message.number == data && message.code == entries) {
        if (const auto told = records_in<waves_entry_list_t>(message.data); !told.isEmpty())
            m_listeners.notify(
                &waves_driver_listener_i::on_entry_lists_reported, m_acknowledged_target, told);
    }
    send_what_is_due();
}

void waves_driver_c::on_parameters(const QVector<audio_parameter> &parameters)
{
    QVector<audio_parameter> reported, acknowledged;
    for (const audio_parameter &one : parameters)
        (one.kind == audio_parameter::number_report || one.kind == audio_parameter::mode_report
                ? reported
                : acknowledged) += one;
    if (!reported.isEmpty())
        m_listeners.notify(&waves_driver_listener_i::on_parameters_reported, m_acknowledged_target, reported);
    if (!acknowledged.isEmpty()) {
        write_log("CE_ON_SET_PARAMETER_FINISH");
        m_listeners.notify(
            &waves_driver_listener_i::on_set_parameter_finished, m_acknowledged_target, acknowledged);
    }
}

// --- to the program ---

void waves_driver_c::set_audio_target(const QString &name)
{
    m_wanted_target = name;
    send_what_is_due();
}

bool waves_driver_c::send_entry_lists(const QString &target, const QVector<waves_entry_list_t> &entries)
{
    if (!is_connected())
        return false;
    m_headsets[target].entries += entries;
    send_what_is_due();
    return true;
}

bool waves_driver_c::set_parameters(const QString &target, const QVector<audio_parameter> &parameters)
{
    if (!is_connected())
        return false;
    for (const audio_parameter &parameter : parameters)
        keep(target, {parameter, 0, wish::due});
    send_what_is_due();
    return true;
}

void waves_driver_c::set_parameter_delayed(const QString &target, const audio_parameter &parameter, int delay)
{
    keep(target, {parameter, delay, wish::waiting});
    const auto [group, is_new] = m_delays.try_emplace(delay);
    if (is_new) {
        group->second.setSingleShot(true);
        group->second.setTimerType(Qt::PreciseTimer);
        group->second.callOnTimeout(this, [this, delay] { end_delay(delay); });
    }
    group->second.start(real_ms(delay));
}

void waves_driver_c::keep(const QString &target, const wish &newest)
{
    std::vector<wish> &wishes = m_headsets[target].wishes;
    std::erase_if(wishes, [&now = newest.parameter](const wish &old) {
        return old.parameter.kind == now.kind && old.parameter.id == now.id
            && old.parameter.endpoint == now.endpoint;
    });
    wishes.push_back(newest);
}

void waves_driver_c::end_delay(int delay)
{
    for (auto &[name, headset] : m_headsets)
        for (wish &one : headset.wishes)
            if (one.delay == delay && one.stage == wish::waiting)
                one.stage = wish::due;
    send_what_is_due();
}

bool waves_driver_c::headset::has_something_due() const
{
    return !entries.isEmpty() || std::ranges::count(wishes, wish::due, &wish::stage);
}

void waves_driver_c::send_what_is_due()
{
    if (m_status != ADS_UP_TO_DATE || m_acknowledged_target != m_target)
        return;
    headset &served = m_headsets[m_target];
    QVector<audio_parameter> due;
    for (wish &one : served.wishes)
        if (one.stage == wish::due) {
            due += one.parameter;
            one.stage = wish::sent;
        }
    send_records(entries, std::exchange(served.entries, {}));
    send_records(parameters, due);

    const auto waiting =
        std::ranges::find_if(m_headsets, [](const auto &other) { return other.second.has_something_due(); });
    const QString next = waiting != m_headsets.end() ? waiting->first : std::exchange(m_wanted_target, {});
    if (next.isEmpty() || next == m_target)
        return;
    m_target = next;
    m_link.send({data, target, m_client.kind, m_target.toLocal8Bit()});
}

template <class Record> void waves_driver_c::send_records(code code, const QVector<Record> &records)
{
    constexpr int most_at_once = 100;
    for (int first = 0; first < records.size(); first += most_at_once)
        m_link.send({data, code, m_client.kind,
            QByteArray(reinterpret_cast<const char *>(records.constData() + first),
                std::min(most_at_once, records.size() - first) * int(sizeof(Record)))});
}
