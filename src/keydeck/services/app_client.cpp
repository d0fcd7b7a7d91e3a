#include "keydeck/services/app_client.h"

#include "foundation/bytes.h"
#include "foundation/ui_text.h"
#include "keydeck/services/setup_page.h"
#include "persistence/stream.h"
#include "platform/clock.h"
#include "platform/installed_programs.h"
#include "platform/processes.h"

#include <QtEndian>

third_party_app_base_c::third_party_app_base_c(const app_row &row, const shared_secrets &secrets)
    : m_secrets(secrets)
    , m_values(QVector<QString>(row.keys.size()).toList())
    , m_row(row)
{
    connect(&m_search, &QTimer::timeout, this, &third_party_app_base_c::look_for_program);
    connect(m_secrets.get(), &secret_store::unlocked, this, [this] {
        if (m_state == app_locked_away)
            load();
    });
    connect(m_secrets.get(), &secret_store::key_ring_started, this, [this] {
        if (m_state == app_unlinked)
            load();
    });
}

third_party_app_base_c::~third_party_app_base_c()
{
    emit ending();
    m_listeners.release(this);
}

void third_party_app_base_c::set_mgr(keydeck_mgr_i *manager)
{
    m_manager = manager;
    if (is_in_monitor())
        QTimer::singleShot(0, this, [this] { load(); }); // when the manager stands
}

QString third_party_app_base_c::get_description()
{
    return m_row.description ? get_ui_text(m_row.description).replace("%1", service_setting(m_row.help))
                             : QString();
}

bool third_party_app_base_c::is_installed()
{
    return find_installed_program(m_row.installed_as) || is_process_running(m_row.program);
}

void third_party_app_base_c::show_setup_dialog(int page)
{
    if (!m_row.setup || (page != 0 && page != 1) || std::exchange(m_is_setting_up, true))
        return;
    const QPointer alive(this); // the program may end meanwhile
    run_setup(*this, page == 1);
    if (alive)
        m_is_setting_up = false;
}

// Secrets

void third_party_app_base_c::load()
{
    m_secrets->read(m_row.group, m_row.keys, this, [this](const std::optional<QStringList> &values) {
        if (!values)
            return set_state(app_locked_away);
        m_values = *values;
        on_loaded();
    });
}

void third_party_app_base_c::save_settings()
{
    if (!is_in_monitor())
        return post_message(APP_MSG_SAVE_SETTINGS);
    m_secrets->write(m_row.group, m_row.keys, m_values, this, [this](bool is_kept) {
        post_message(APP_MSG_SAVE_SETTINGS, [is_kept](QDataStream &out) { out << is_kept; });
    });
    keep();
}

void third_party_app_base_c::reset_settings()
{
    if (!is_in_monitor())
        return post_message(APP_MSG_RESET);
    m_search.stop();
    m_working_values.clear();
    disconnect_app();
    std::fill(m_values.begin(), m_values.end(), QString());
    save_settings();
    forget();
    set_state(app_unlinked);
}

// The outside program

bool third_party_app_base_c::start()
{
    if (!is_in_monitor())
        return false;
    m_is_wanted = true;
    if (!m_search.isActive()) {
        connect_again();
        look_for_program();
    }
    return true;
}

void third_party_app_base_c::stop()
{
    m_is_wanted = false;
    m_search.stop();
    disconnect_app();
}

void third_party_app_base_c::connect_again()
{
    if (m_is_wanted && m_state == app_linked)
        m_search.start(real_ms(1000));
}

void third_party_app_base_c::look_for_program()
{
    if (needs_program() && !is_process_running(m_row.program))
        return;
    m_search.stop();
    connect_app();
}

// The twin

void third_party_app_base_c::start_authorize_procedure()
{
    if (!is_in_monitor())
        post_message(APP_MSG_AUTHORIZE, [this](QDataStream &out) { write_values(out); });
}

void third_party_app_base_c::write_values(QDataStream &out) const
{
    for (const QString &value : m_values)
        out << value;
}

void third_party_app_base_c::read_values(QDataStream &in)
{
    for (QString &value : m_values)
        in >> value;
}

void third_party_app_base_c::write_state(QDataStream &out)
{
    const qint32_le state(m_state);
    out << raw_bytes(state);
    write_details(out);
}

void third_party_app_base_c::read_state(QDataStream &in)
{
    qint32_le state(0);
    read_raw_value(in, state);
    m_state = state;
    read_details(in);
}

void third_party_app_base_c::set_state(int state)
{
    m_state = state;
    post_message(APP_MSG_STATE_CHANGED, [this](QDataStream &out) { write_state(out); });
    tell_of_state();
    if (state == app_connecting || state == app_wants_code)
        return;
    const QStringList working = std::exchange(m_working_values, {});
    if (state == app_linked || working.isEmpty())
        return;
    m_values = working; // what was tried has been refused
    set_state(app_linked);
}

void third_party_app_base_c::tell_of_state()
{
    m_listeners.notify(&third_party_app_function_listener_i::on_app_setup_changed, m_row.id);
    emit state_reported();
}

void third_party_app_base_c::notify_data_changed()
{
    m_listeners.notify(&third_party_app_function_listener_i::on_app_state_changed, m_row.id);
    if (is_in_monitor())
        post_message(APP_MSG_DATA_CHANGED, [this](QDataStream &out) { write_data(out); });
}

void third_party_app_base_c::post_message(app_msg_type_e type, const std::function<void(QDataStream &)> &fill)
{
    if (!m_manager)
        return;
    QByteArray data;
    QDataStream out(&data, QIODevice::WriteOnly);
    out.setVersion(record_stream_version);
    if (fill)
        fill(out);
    keydeck_ipc_data_s message{quint16(m_row.id), type};
    if (!data.isEmpty())
        qstrncpy(message.data,
            qPrintable(m_pool.share(get_name() + (is_in_monitor() ? "Monitor" : "Plexa"), data)),
            sizeof message.data);
    m_manager->send_message(message);
}

void third_party_app_base_c::try_values(QDataStream &in)
{
    if (m_state == app_locked_away)
        return load();
    m_search.stop();
    disconnect_app();
    const QStringList former = m_values;
    if (!in.atEnd())
        read_values(in);
    if (m_state == app_linked && m_values != former)
        m_working_values = former;
    m_state = app_unlinked;
    authorize();
}

void third_party_app_base_c::on_message(keydeck_ipc_data_s message)
{
    QDataStream in(read_share_memory(message.key()));
    in.setVersion(record_stream_version);
    if (is_in_monitor() && message.message == APP_MSG_AUTHORIZE) {
        try_values(in);
    } else if (is_in_monitor() && message.message == APP_MSG_RESET) {
        reset_settings();
    } else if (is_in_monitor() && message.message == APP_MSG_SAVE_SETTINGS) {
        save_settings();
    } else if (message.message == APP_MSG_SAVE_SETTINGS && !in.atEnd()) {
        bool is_kept = false;
        in >> is_kept;
        emit saved(is_kept);
    } else if (message.message == APP_MSG_DATA_CHANGED && !in.atEnd()) {
        read_data(in);
        notify_data_changed();
    } else if (message.message == APP_MSG_STATE_CHANGED && !in.atEnd()) {
        read_state(in);
        tell_of_state();
    }
}
