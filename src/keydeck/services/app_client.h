#pragma once

#include "foundation/listener.h"
#include "foundation/share_memory.h"
#include "keydeck/core/interfaces.h"
#include "keydeck/services/secret_store.h"

#include <QTimer>

struct setup_row;

struct app_row {
    int id;
    const char *name;
    QList<int> functions;
    const char *program; // its file, as the list of processes has it
    const char *installed_as;
    QStringList keys; // of its secrets, in the group of KeydeckSettings.ini
    const char *group = name;
    int description = 0; // a text number
    const char *help = ""; // the setting with the address of its article
    const setup_row *setup = nullptr;
};

// The client of an outside program or service. The one in the monitor does the work; its twin in the
// configuration program shows the setup page, passes on what the user asks for, and mirrors what it is told.
class third_party_app_base_c : public QObject, public listener_mgr_i, public third_party_app_function_i
{
    Q_OBJECT
public:
    third_party_app_base_c(const app_row &row, const shared_secrets &secrets);
    ~third_party_app_base_c() override;

    void *query_interface(const guid &id) override
    {
        return find_interface<third_party_app_function_i, listener_mgr_i>(this, id);
    }
    void release() override { delete this; }
    void attach_listener(listener_i *listener) final { m_listeners.attach(listener); }
    void detach_listener(listener_i *listener) final { m_listeners.detach(listener); }

    void set_mgr(keydeck_mgr_i *manager) final;
    QString get_name() final { return m_row.name; }
    QString get_description() final;
    bool is_installed() override;
    int get_app_id() final { return m_row.id; }
    int get_state() final { return m_state; }
    void start_authorize_procedure() final;
    QList<int> get_function_ids() final { return m_row.functions; }
    void write_state(QDataStream &out) final;
    void read_state(QDataStream &in) final;
    void on_message(keydeck_ipc_data_s message) final;
    bool start() final;
    void stop() final;
    void show_setup_dialog(int page) override;

    // For the setup page. The values stand in the order of the row's keys.
    const app_row &row() const { return m_row; }
    const QStringList &values() const { return m_values; }
    void set_values(const QStringList &values) { m_values = values; }
    void save_settings(); // ends in saved
    void reset_settings(); // erases the secrets

signals:
    void saved(bool is_kept);
    void state_reported();
    void ending();

protected:
    // In the monitor.
    virtual void load(); // the secrets; ends in on_loaded
    virtual void on_loaded() = 0;
    virtual void connect_app() = 0; // harmless while connected or connecting
    virtual void disconnect_app() = 0;
    virtual void authorize() = 0; // with new values; ends in set_state, however it goes
    virtual void keep() { } // stores secrets that are not among the values
    virtual void forget() { }
    virtual bool needs_program() const { return true; }

    // Between the twins.
    virtual void write_values(QDataStream &out) const;
    virtual void read_values(QDataStream &in);
    virtual void write_details(QDataStream &out) const { write_values(out); } // behind the state
    virtual void read_details(QDataStream &in) { read_values(in); }
    virtual void write_data(QDataStream &out) const = 0;
    virtual void read_data(QDataStream &in) = 0;

    void set_state(int state); // and tells the twin and the listeners
    void notify_data_changed();
    void connect_again(); // after a pause, once the program runs, if a key still wants it
    bool is_wanted() const { return m_is_wanted; }
    bool is_replacing() const { return !m_working_values.isEmpty(); } // the values of a link that works

    listener_list m_listeners;
    const shared_secrets m_secrets;
    QStringList m_values;

private:
    enum app_msg_type_e {
        APP_MSG_AUTHORIZE = 1,
        APP_MSG_DATA_CHANGED,
        APP_MSG_RESET,
        APP_MSG_SAVE_SETTINGS,
        APP_MSG_STATE_CHANGED
    };

    bool is_in_monitor() const { return m_manager && m_manager->get_side() == SK_MONITOR; }
    void post_message(app_msg_type_e type, const std::function<void(QDataStream &)> &fill = {});
    void tell_of_state();
    void look_for_program();
    void try_values(QDataStream &in);

    const app_row &m_row;
    keydeck_mgr_i *m_manager = nullptr;
    share_memory_pool_c m_pool;
    int m_state = app_unlinked;
    bool m_is_wanted = false;
    bool m_is_setting_up = false;
    QStringList m_working_values; // to return to when the new ones fail
    QTimer m_search;
};

// A client with one more face.
template <class Face, class Base = third_party_app_base_c> class app_client : public Base, public Face
{
public:
    using Base::Base;
    void *query_interface(const guid &id) override
    {
        return id == Face::iid ? static_cast<Face *>(this) : Base::query_interface(id);
    }
    void release() override { delete this; }
};

third_party_app_base_c *create_discord_c(const shared_secrets &secrets);
third_party_app_base_c *create_obs_c(const shared_secrets &secrets);
