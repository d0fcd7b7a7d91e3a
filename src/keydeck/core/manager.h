#pragma once

#include "contracts/record_channel.h"
#include "foundation/component_registry.h"
#include "foundation/listener.h"
#include "keydeck/core/key_animator.h"
#include "keydeck/core/load_meters.h"
#include "keydeck/core/smart_function.h"

#include <QPointer>

class audio_control;
class keydeck_mgr_c;

// What the module gives its manager from the folders above.
struct manager_parts {
    interface_i *host = nullptr; // the kernel of the program
    std::vector<component_ptr<third_party_app_function_i>> apps;
    std::function<void(keydeck_mgr_c &)> run_editor; // returns when it is closed
    std::function<load_meters::meter(int function, int reading)> make_meter = machine_meter;
};

// Each program has one manager with all functions. The monitor's runs them; the one of the configuration
// program mirrors their settings for the editor. The two are linked by a socket of their own.
class keydeck_mgr_c final : public QObject,
                            public keydeck_mgr_i,
                            public listener_i,
                            public third_party_app_function_listener_i
{
    Q_OBJECT
public:
    keydeck_mgr_c(keydeck_side_e side, manager_parts parts);
    ~keydeck_mgr_c() override;

    void *query_interface(const guid &id) override
    {
        return find_interface<keydeck_mgr_i, listener_i, third_party_app_function_listener_i>(this, id);
    }
    void release() override { delete this; }

    int get_side() override { return m_side; }
    bool is_function_supported(int function) override { return find(function); }
    void add_key(int function, keydeck_listener_i *keyboard) override;
    void remove_key(int function, keydeck_listener_i *keyboard) override;
    void remove_key_from_all(keydeck_listener_i *keyboard) override;
    keydeck_function_i *get_function(int function) override { return find(function); }
    keydeck_effect_mgr_i *get_effect_mgr() override { return &m_animator; }
    message_center_i *get_message_center() override;
    QColor get_function_color(int function) override;
    QMap<int, bool> get_active_map() override { return m_active; }
    void set_function_active(int function, bool active) override { m_active[function] = active; }
    void reset_all_functions() override;
    void reset_function(int function) override;
    void set_function_value(int function, int value, keydeck_listener_i *caller) override;
    void send_message(keydeck_ipc_data_s message) override;
    void show_editor() override;
    int get_app_count() override { return int(m_parts.apps.size()); }
    third_party_app_function_i *get_app(int index) override;
    third_party_app_function_i *find_app(int app) override;
    QList<third_party_app_function_i *> get_apps_for_function(int function) override;
    void on_peer_connected() override;
    void on_mgr_message(keydeck_ipc_data_s message) override;

    smart_function *find(int function) const; // null when there is none
    bool knows_settings() const { return m_knows_settings; } // the mirror, once the monitor has told them

    // For the functions.
    const manager_parts &parts() const { return m_parts; }
    key_animator &animator() { return m_animator; }
    load_meters &meters() { return m_meters; }
    audio_control &audio();
    bool has_twin() const { return m_link && m_link->is_connected(); }
    void send(quint16 target, keydeck_msg_type_e type, const QString &key);
    void connect_apps_in_use(); // and lets go of the others

signals:
    void ending();

private:
    void on_mgr_released(listener_mgr_i *) override { }
    void on_app_authorized(int app) override { on_app_setup_changed(app); }
    void on_app_state_changed(int) override { }
    void on_app_setup_changed(int app) override;

    void use_link(record_channel *link);
    void on_record(const ipc_message &message);
    bool is_in_use(int app) const;
    void save() const;

    const keydeck_side_e m_side;
    manager_parts m_parts;
    key_animator m_animator;
    load_meters m_meters;
    std::unique_ptr<audio_control> m_audio; // once a key needs it
    std::map<int, std::unique_ptr<smart_function>> m_functions;
    QMap<int, bool> m_active;
    QSet<int> m_connected_apps;
    QPointer<record_channel> m_link;
    share_memory_pool_c m_pool;
    bool m_knows_settings = false;
    bool m_is_editing = false;
};
