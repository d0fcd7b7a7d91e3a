#pragma once

#include "foundation/share_memory.h"
#include "modules/product_pages/control_page.h"
#include "modules/product_pages/product_controls.h"

// A product in the configuration program: shows the settings that the monitor reports, and sends back what
// the user changed. What kind of product it is, only its controls know.
class product_kernel final : public product_kernel_i, public listener_mgr_i
{
public:
    explicit product_kernel(std::unique_ptr<product_controls> controls);
    ~product_kernel() override;

    void *query_interface(const guid &id) override
    {
        return find_interface<product_kernel_i, listener_mgr_i>(this, id);
    }
    void release() override { delete this; }
    void attach_listener(listener_i *listener) override { m_listeners.attach(listener); }
    void detach_listener(listener_i *listener) override { m_listeners.detach(listener); }

    void init(ctrl_center_kernel_i *host, QWidget *page_parent) override;
    ctrl_center_kernel_i *get_ctrl_center() override { return m_host; }
    int has_profile_manager() override { return 0; }
    bool has_macros() override { return false; }
    int get_product_type() override { return m_controls->product_type(); }

    product_function_page_i *find_page(int page_id) override;
    int get_page_count() override { return int(m_pages.size()); }
    product_function_page_i *get_page(int index) override;
    void show_page(int page_id) override;
    void hide_page() override;

    void open_profile_manager() override { }
    quint8 max_profile_count() override { return m_controls->has_profiles() ? ::profile_count : 1; }
    quint8 profile_count() override { return quint8(m_state.used_profiles()); }
    int current_profile() override { return m_state.m_profile.current; }
    int desktop_profile() override { return m_state.m_main_sub_data.desktop_profile; }
    void activate_profile(quint8 index) override;
    void add_profile() override;
    void insert_profile(int) override { }
    void delete_profile(quint8) override { }
    void set_desktop_profile(quint8 index) override;
    void rename_profile(int index, const QString &name) override;
    void set_auto_switch(int index, bool on) override;
    void set_program_path(int index, int place, const QString &path) override;
    void set_profile_image(int index, const QPixmap *image) override;
    void reserved_26(int) override { }
    void reset_profile_image(int index) override;
    QString profile_name(int index) override { return get_text(m_state.m_profile_datas[index].name); }
    bool auto_switch(int index) override { return m_state.m_profile_datas[index].auto_switch; }
    QString program_path(int index, int place) override
    {
        return get_text(m_state.m_game_file_names[index].path[place]);
    }
    const QPixmap *profile_image(int index) override { return &m_state.m_icons[index]; }

    int is_active() override { return m_state.m_is_active; }
    bool has_custom_image(int index) override { return m_state.m_profile_datas[index].custom_image; }
    void export_profile(QIODevice *, quint8) override { }
    bool import_profile(QIODevice *, quint8) override { return false; }
    bool is_finished() override { return m_is_known; }

    void add_favorite(ctrl_funcs_i *control) override;
    void remove_favorite(ctrl_funcs_i *control) override;
    int reserved_39() override { return 0; }
    int reserved_40(int) override { return 0; }

    bool apply() override;
    void send_command(quint32 command, const QString &key) override;
    void on_monitor_record(const ipc_data_s *record) override;
    QString put_share_memory(QBuffer *data) override;
    const void *key_parl_record(quint8, int) override { return nullptr; }

private:
    void on_all_data(const QByteArray &bytes);
    void on_profile(const QByteArray &bytes);
    void show_state();
    void reset_product();
    QString favorites_key() const;
    void save_favorites();

    ctrl_center_kernel_i *m_host = nullptr;
    listener_list m_listeners;
    share_memory_pool_c m_pool;

    std::vector<std::unique_ptr<control_page>> m_pages;
    control_page *m_shown = nullptr;
    std::unique_ptr<product_controls> m_controls; // go before the pages
    product_state &m_state; // with what the user has changed
    product_state &m_known; // as the monitor has it
    bool m_is_known = false;

    QList<int> m_favorites; // component numbers
    QObject m_life; // ends questions that are still open
};
