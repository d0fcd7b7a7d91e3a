#pragma once

#include "contracts/common_data_set.h"
#include "contracts/function_controls.h"
#include "contracts/macro_manager.h"
#include "contracts/product_kernel.h"
#include "foundation/component_registry.h"
#include "foundation/listener.h"
#include "persistence/shared_macros.h"

class control_center;

// The program's copy of the settings that products share. The monitor owns them: it sends them all when the
// program connects and after each change, and gets back what the user has changed here.
class common_data_mgr_c final : public common_data_mgr_i,
                                public listener_mgr_i,
                                public listener_i,
                                public macro_mgr_fm_client_i,
                                public value_ctrl_funcs_listener_i,
                                public v_scroll_ctrl_funcs_listener_i,
                                public pointer_speed_ctrl_funcs_listener_i,
                                public product_kernel_listener_i,
                                public character_repeat_ctrl_funcs_listener_i
{
public:
    explicit common_data_mgr_c(control_center &center);
    ~common_data_mgr_c() override;

    // From the monitor. Damaged data change nothing, and what the user has changed but not applied stays.
    // True when something is different now.
    bool load(const QByteArray &data);
    bool is_told() const { return m_told.has_value(); } // before that, none of these are the user's
    bool has_news() const { return m_told && m_data != m_sent; } // for the monitor
    bool send_changes(); // false when there are none, or nobody to send them to

    void *query_interface(const guid &id) override
    {
        return find_interface<common_data_mgr_i, listener_mgr_i, listener_i, macro_mgr_fm_client_i,
            value_ctrl_funcs_listener_i, v_scroll_ctrl_funcs_listener_i, pointer_speed_ctrl_funcs_listener_i,
            product_kernel_listener_i, character_repeat_ctrl_funcs_listener_i>(this, id);
    }
    void release() override { delete this; }

    void show_macro_manager() override;
    QVector<macro_group_t> *macro_groups() override { return &m_data.macros; }
    mouse_common_data_t *mouse_common_data() override { return &m_data.desktop.mouse; }
    kernel_kb_common_data_t *kb_common_data() override { return &m_data.desktop.keyboard; }
    int timer_count() override { return m_data.timers.size(); }
    timer_data_t *timer_at(int index) override;
    timer_data_t *find_timer(int id) override;
    void rename_timer(int id, const QString &name) override;
    void add_timer(int id, const QString &name, int value) override;
    void remove_timer(int id) override;
    void reset_to_default(int control_type) override;

    void attach_listener(listener_i *listener) override { m_listeners.attach(listener); }
    void detach_listener(listener_i *listener) override { m_listeners.detach(listener); }
    void on_mgr_released(listener_mgr_i *) override { }

    void apply_macro_list(const QVector<macro_group_t> *groups) override;

    void on_value_changed(int type, int value) override;
    void on_scroll_page_changed(bool on) override { m_data.desktop.mouse.scroll_by_page = on; }
    void on_acceleration_changed(bool on) override { m_data.desktop.mouse.pointer_acceleration = on; }
    void on_display_changed(bool on) override { m_data.desktop.mouse.pointer_trails = on; }
    void on_current_profile_changed() override { }
    void reserved_3() override { }
    void on_apply_common_data() override { send_changes(); }

    // These take effect at once; they stay when they are applied.
    void on_repeat_delay_changed(int position) override;
    void on_repeat_rate_changed(int position) override;
    void on_blink_rate_changed(int position) override;

private:
    void tell_of_macros(const QList<macro_change_t> &changes);

    control_center &m_center;
    component_ptr<macro_mgr_fm_i> m_macro_manager; // while it is shown
    common_data_set m_data;
    common_data_set m_sent; // what the monitor has when everything that is on the way has arrived
    std::optional<common_data_set> m_told; // by the monitor, the last time
    listener_list m_listeners;
    shared_macros m_macros;
};
