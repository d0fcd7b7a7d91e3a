#include "monitor/services/waves_driver.h"

#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "platform/clock.h"
#include "platform/processes.h"

#include <QDBusConnection>
#include <QFileInfo>

waves_driver_c::waves_driver_c()
{
    connect(&m_link, &program_link::received, this, &waves_driver_c::on_message);
    connect(&m_link, &program_link::peer_arrived, this, &waves_driver_c::greet);
    connect(&m_link, &program_link::peer_left, this, [this] { m_status = ADS_UNKNOWN; });
    greet();
}

waves_driver_c::~waves_driver_c()
{
    m_listeners.release(this);
    m_link.send({waves_link::broadcast, waves_link::goodbye, 0, {}});
}

// Without a session bus the program could never answer, and the headset would wait for ever.
bool waves_driver_c::start_driver_app()
{
    if (m_link.is_peer_present())
        return true;
    const QString path = global_func_c::get_data_path() + audio_driver_file;
    if (!QFileInfo::exists(path) || !QDBusConnection::sessionBus().isConnected()) {
        write_log(QString("Start waves driver app failed! %1 doesn't exist!").arg(path));
        return false;
    }
    const bool is_started = start_detached(path);
    write_log(QString("Open Vexlor_Waves_Driver, result:%1").arg(is_started));
    return is_started;
}

void waves_driver_c::greet()
{
    m_target.clear();
    m_is_target_acknowledged = true;
    for (wish &one : m_wishes)
        one.stage = wish::due;
    m_link.send({waves_link::broadcast, waves_link::hello, 0, {}});
}

void waves_driver_c::on_message(const link_message &message)
{
    using namespace waves_link;
    if (message.number == control && message.code == status) {
        m_status = int(message.value);
        write_log(QString("Receive Waves driver DRIVER_STATUS %1.").arg(m_status));
        m_listeners.notify(&waves_driver_listener_i::on_driver_status_updated);
    } else if (message.number == control && message.code == install_report) {
        m_listeners.notify(&waves_driver_installer_listener_i::on_install_report, int(message.value));
    } else if (message.number == data && message.code == target) {
        m_is_target_acknowledged = true;
    }
    send_what_is_due();
}

void waves_driver_c::set_parameter_delayed(const QString &target, const audio_parameter &parameter, int delay)
{
    std::erase_if(m_wishes, [&](const wish &old) {
        return old.target == target && old.parameter.kind == parameter.kind
            && old.parameter.id == parameter.id && old.parameter.endpoint == parameter.endpoint;
    });
    m_wishes.push_back({target, parameter, delay});
    const auto [group, is_new] = m_delays.try_emplace(delay);
    if (is_new) {
        group->second.setSingleShot(true);
        group->second.callOnTimeout(this, [this, delay] {
            for (wish &one : m_wishes)
                if (one.delay == delay && one.stage == wish::waiting)
                    one.stage = wish::due;
            send_what_is_due();
        });
    }
    group->second.start(real_ms(delay));
}

void waves_driver_c::send_what_is_due()
{
    constexpr int monitor_kind = 1;
    if (m_status != ADS_UP_TO_DATE || !m_is_target_acknowledged)
        return;
    QByteArray parameters;
    for (wish &one : m_wishes)
        if (one.stage == wish::due && one.target == m_target) {
            parameters.append(reinterpret_cast<const char *>(&one.parameter), sizeof one.parameter);
            one.stage = wish::sent;
        }
    if (!parameters.isEmpty())
        m_link.send({waves_link::data, waves_link::parameters, monitor_kind, parameters});

    if (const auto other = std::ranges::find(m_wishes, wish::due, &wish::stage); other != m_wishes.end()) {
        m_target = other->target;
        m_is_target_acknowledged = false;
        m_link.send({waves_link::data, waves_link::target, monitor_kind, m_target.toLocal8Bit()});
    }
}
