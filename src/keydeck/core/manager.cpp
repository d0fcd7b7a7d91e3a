#include "keydeck/core/manager.h"

#include "foundation/log.h"
#include "foundation/message_center.h"
#include "keydeck/core/function_storage.h"
#include "keydeck/core/functions.h"
#include "persistence/settings.h"
#include "platform/audio.h"

#include <bit>

namespace
{
function_maker *maker_of(function_source source)
{
    using enum function_source;
    switch (source) {
    case profile:
    case cycle_profile:
        return make_profile_function;
    case mute:
    case volume:
        return make_sound_function;
    case battery:
    case load:
        return make_measuring_function;
    case update:
        return make_update_function;
    default:
        return make_app_function;
    }
}
} // namespace

keydeck_mgr_c::keydeck_mgr_c(keydeck_side_e side, manager_parts parts)
    : m_side(side)
    , m_parts(std::move(parts))
{
    for (const auto &app : m_parts.apps) {
        app->set_mgr(this);
        attach_listener_to(app.get(), static_cast<listener_i *>(this));
    }
    for (const smart_key_row &row : smart_key_rows()) {
        m_functions[row.id] = maker_of(row.source)(row, *this);
        m_active[row.id] = false;
    }
    if (side == SK_PLEXA) {
        use_link(new record_channel("vexlor_keydeck", this));
        return;
    }
    const auto file = open_ini(keydeck_settings_path());
    for (const auto &[id, function] : m_functions)
        function->take_over(load_settings(function->row(), *file));
    m_knows_settings = true;
    connect(new record_server("vexlor_keydeck", nullptr, this), &record_server::joined, this,
        [this](record_channel *link) {
            use_link(link);
            on_peer_connected();
        });
}

keydeck_mgr_c::~keydeck_mgr_c()
{
    emit ending();
    if (m_link)
        m_link->disconnect(this);
    if (m_side == SK_MONITOR || m_is_editing)
        save();
    if (m_side == SK_PLEXA) {
        write_log("Disconnecting smart key socket.");
        delete m_link;
        write_log("Disconnecting smart key socket finish.");
    }
    m_animator.stop_all();
    for (const auto &[id, function] : m_functions)
        function->remove_listeners();
    m_functions.clear();
    for (auto &app : m_parts.apps) {
        const QString name = app->get_name();
        write_log(QString("Start release %1").arg(name));
        detach_listener_from(app.get(), static_cast<listener_i *>(this));
        app.reset();
        write_log(QString("Release %1 finish.").arg(name));
    }
}

// Functions

smart_function *keydeck_mgr_c::find(int function) const
{
    const auto found = m_functions.find(function);
    return found == m_functions.end() ? nullptr : found->second.get();
}

void keydeck_mgr_c::add_key(int function, keydeck_listener_i *keyboard)
{
    if (keyboard && find(function))
        find(function)->add_listener(keyboard);
}

void keydeck_mgr_c::remove_key(int function, keydeck_listener_i *keyboard)
{
    if (find(function))
        find(function)->remove_listener(keyboard);
}

void keydeck_mgr_c::remove_key_from_all(keydeck_listener_i *keyboard)
{
    for (const auto &[id, function] : m_functions)
        function->remove_listener(keyboard);
}

QColor keydeck_mgr_c::get_function_color(int function)
{
    return find(function) ? find(function)->get_color() : QColor(101, 195, 247);
}

void keydeck_mgr_c::reset_all_functions()
{
    for (const auto &[id, function] : m_functions)
        function->reset_to_default();
}

void keydeck_mgr_c::reset_function(int function)
{
    if (find(function))
        find(function)->reset_to_default();
}

void keydeck_mgr_c::set_function_value(int function, int value, keydeck_listener_i *caller)
{
    if (find(function))
        find(function)->set_value(value, caller);
}

message_center_i *keydeck_mgr_c::get_message_center()
{
    auto *owner = query<message_center_owner_i>(m_parts.host);
    return owner ? owner->get_message_center() : nullptr;
}

audio_control &keydeck_mgr_c::audio()
{
    if (!m_audio)
        m_audio = std::make_unique<audio_control>();
    return *m_audio;
}

void keydeck_mgr_c::show_editor()
{
    if (!m_parts.run_editor || std::exchange(m_is_editing, true))
        return;
    const QPointer alive(this); // the program may end while the editor is open
    const auto run_editor = m_parts.run_editor;
    run_editor(*this);
    if (!alive)
        return;
    m_is_editing = false;
    for (const auto &[id, function] : m_functions)
        function->send_waiting_edit();
    save();
}

// A mirror that was never filled holds defaults, which must not replace what the user has set.
void keydeck_mgr_c::save() const
{
    if (!m_knows_settings)
        return;
    settings_file file(keydeck_settings_path());
    for (const auto &[id, function] : m_functions)
        save_settings(function->row(), function->settings(), file);
}

// Outside programs

third_party_app_function_i *keydeck_mgr_c::get_app(int index)
{
    return index >= 0 && index < get_app_count() ? m_parts.apps[size_t(index)].get() : nullptr;
}

third_party_app_function_i *keydeck_mgr_c::find_app(int app)
{
    for (const auto &client : m_parts.apps)
        if (client && client->get_app_id() == app)
            return client.get();
    return nullptr;
}

QList<third_party_app_function_i *> keydeck_mgr_c::get_apps_for_function(int function)
{
    QList<third_party_app_function_i *> found;
    for (const auto &client : m_parts.apps)
        if (client->get_function_ids().contains(function))
            found.append(client.get());
    return found;
}

bool keydeck_mgr_c::is_in_use(int app) const
{
    return std::any_of(m_functions.begin(), m_functions.end(), [app](const auto &entry) {
        return entry.second->is_running() && entry.second->settings().app == app;
    });
}

// From the event loop: at each change of profile a keyboard unbinds all its keys and binds them again.
void keydeck_mgr_c::connect_apps_in_use()
{
    QTimer::singleShot(0, this, [this] {
        for (const auto &client : m_parts.apps) {
            const int app = client->get_app_id();
            if (!is_in_use(app) && m_connected_apps.remove(app))
                client->stop();
            if (is_in_use(app) && !m_connected_apps.contains(app) && client->get_state() == app_linked) {
                m_connected_apps.insert(app);
                client->start();
            }
        }
    });
}

void keydeck_mgr_c::on_app_setup_changed(int app)
{
    if (third_party_app_function_i *client = find_app(app);
        is_in_use(app) && client->get_state() == app_linked) {
        m_connected_apps.insert(app);
        client->start();
    }
}

// The link

void keydeck_mgr_c::use_link(record_channel *link)
{
    if (m_link)
        m_link->disconnect(this);
    m_link = link;
    connect(link, &record_channel::received, this, &keydeck_mgr_c::on_record);
}

void keydeck_mgr_c::send(quint16 target, keydeck_msg_type_e type, const QString &key)
{
    if (has_twin())
        m_link->send(target, type, key);
}

void keydeck_mgr_c::send_message(keydeck_ipc_data_s message)
{
    send(message.target, keydeck_msg_type_e(message.message), message.key());
}

void keydeck_mgr_c::on_record(const ipc_message &received)
{
    const auto message = std::bit_cast<keydeck_ipc_data_s>(received.record());
    if (message.target == SK_MGR_TARGET) {
        on_mgr_message(message);
    } else if (smart_function *function = find(message.target)) {
        QDataStream in(read_share_memory(message.key()));
        in.setVersion(record_stream_version);
        if (!in.atEnd())
            function->on_message(message.message, in);
    } else if (third_party_app_function_i *app = find_app(message.target)) {
        app->on_message(message);
    }
}

void keydeck_mgr_c::on_peer_connected()
{
    if (m_side != SK_MONITOR)
        return;
    QByteArray snapshot;
    QDataStream out(&snapshot, QIODevice::WriteOnly);
    out.setVersion(record_stream_version);
    for (const auto &[id, function] : m_functions)
        write_settings(function->row(), function->settings(), out);
    for (const auto &app : m_parts.apps)
        app->write_state(out);
    send(SK_MGR_TARGET, SKM_SNAPSHOT, m_pool.share("MonitorKeydeckMgr", snapshot));
}

void keydeck_mgr_c::on_mgr_message(keydeck_ipc_data_s message)
{
    if (m_side != SK_PLEXA || message.message != SKM_SNAPSHOT)
        return;
    QDataStream in(read_share_memory(message.key()));
    in.setVersion(record_stream_version);
    for (const auto &[id, function] : m_functions) {
        function_settings settings = function->settings();
        if (!read_settings(function->row(), settings, in))
            return;
        function->take_over(settings);
    }
    m_knows_settings = true;
    for (const auto &app : m_parts.apps)
        app->read_state(in);
}
