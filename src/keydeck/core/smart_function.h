#pragma once

#include "foundation/share_memory.h"
#include "keydeck/core/function_table.h"

#include <QTimer>

class keydeck_mgr_c;

// A smart-key function: its settings, which it shares with its twin in the other program, and the keyboards
// that show it. In the monitor it runs while a key is bound. A kind of function says what its keys look like
// now, and calls refresh() when that may have changed.
class smart_function : public QObject, public keydeck_function_i
{
    Q_OBJECT
public:
    smart_function(const smart_key_row &row, keydeck_mgr_c &manager);

    void *query_interface(const guid &id) override { return find_interface<keydeck_function_i>(this, id); }
    void release() override { } // it belongs to its manager

    int get_func_id() override { return m_row.id; }
    QString get_name() override;
    QString get_detail() override;
    void reset_to_default() override;
    bool is_running() override { return m_is_running; }
    bool is_active() override { return m_is_running && is_lit(nullptr); }
    int get_effect() override { return look(nullptr).effect; }
    int get_speed() override { return look(nullptr).speed; }
    int get_brightness() override { return look(nullptr).brightness; }
    QColor get_color() override { return look(nullptr).color; }

    const smart_key_row &row() const { return m_row; }
    const function_settings &settings() const { return m_settings; }
    void edit(const function_settings &settings); // by the user; the twin follows
    void take_over(const function_settings &settings); // from the twin or the file
    void send_waiting_edit();
    void on_message(quint32 type, QDataStream &data);

    void add_listener(keydeck_listener_i *keyboard);
    void remove_listener(keydeck_listener_i *keyboard);
    void remove_listeners();
    virtual void set_value(int value, keydeck_listener_i *keyboard); // a key moved, or a state is reported

signals:
    void settings_changed();

protected:
    virtual void start_function() { }
    virtual void stop_function() { }
    virtual void on_bound(keydeck_listener_i *) { }
    virtual void on_twin_state(QDataStream &) { }
    // For one keyboard, or with null for the function as such.
    virtual bool is_lit(keydeck_listener_i *) { return true; }
    virtual level_look look(keydeck_listener_i *) { return m_settings.levels.first(); }

    void refresh();
    void send_to_twin(keydeck_msg_type_e type, const QByteArray &data);

    keydeck_mgr_c &m_manager;

private:
    QString segment_name() const;
    void send_settings();

    const smart_key_row &m_row;
    function_settings m_settings;
    QVector<keydeck_listener_i *> m_keyboards;
    bool m_is_running = false;
    QTimer m_send_timer;
    share_memory_pool_c m_pool;
};
