#pragma once

#include "contracts/product_kernel.h"
#include "foundation/listener.h"

#include <QPointer>
#include <QWidget>

#include <functional>
#include <memory>

// A product without a device, which the configuration program brings itself: it has pages, but neither
// profiles nor settings to send.
class local_kernel : public product_kernel_i, public listener_mgr_i
{
public:
    explicit local_kernel(int type);
    ~local_kernel() override;

    void *query_interface(const guid &id) override
    {
        return find_interface<product_kernel_i, listener_mgr_i>(this, id);
    }
    void release() override { delete this; }
    void attach_listener(listener_i *listener) override { m_listeners.attach(listener); }
    void detach_listener(listener_i *listener) override { m_listeners.detach(listener); }

    void init(ctrl_center_kernel_i *host, QWidget *page_parent) override;
    ctrl_center_kernel_i *get_ctrl_center() override { return m_host; }
    int get_product_type() override { return m_type; }
    product_function_page_i *find_page(int page_id) override;
    int get_page_count() override { return int(m_pages.size()); }
    product_function_page_i *get_page(int index) override;
    void show_page(int page_id) override; // the first for an unknown one
    void hide_page() override;

    int is_active() override { return true; }
    bool is_finished() override { return true; }
    bool apply() override { return false; }
    void on_monitor_record(const ipc_data_s *) override { }

    int has_profile_manager() override { return 0; }
    bool has_macros() override { return false; }
    void open_profile_manager() override { }
    quint8 max_profile_count() override { return 0; }
    quint8 profile_count() override { return 0; }
    int current_profile() override { return -1; }
    int desktop_profile() override { return -1; }
    void activate_profile(quint8) override { }
    void add_profile() override { }
    void insert_profile(int) override { }
    void delete_profile(quint8) override { }
    void set_desktop_profile(quint8) override { }
    void rename_profile(int, const QString &) override { }
    void set_auto_switch(int, bool) override { }
    void set_program_path(int, int, const QString &) override { }
    void set_profile_image(int, const QPixmap *) override { }
    void reserved_26(int) override { }
    void reset_profile_image(int) override { }
    QString profile_name(int) override { return {}; }
    bool auto_switch(int) override { return false; }
    QString program_path(int, int) override { return {}; }
    const QPixmap *profile_image(int) override { return nullptr; }
    bool has_custom_image(int) override { return false; }
    void export_profile(QIODevice *, quint8) override { }
    bool import_profile(QIODevice *, quint8) override { return false; }
    void add_favorite(ctrl_funcs_i *) override { }
    void remove_favorite(ctrl_funcs_i *) override { }
    int reserved_39() override { return 0; }
    int reserved_40(int) override { return 0; }
    void send_command(quint32, const QString &) override { }
    QString put_share_memory(QBuffer *) override { return {}; }
    const void *key_parl_record(quint8, int) override { return nullptr; }

protected:
    // The title is the number of a text. The form is made anew for each visit.
    void add_page(int id, int title, std::function<QWidget *()> make_form);

    listener_list m_listeners;

private:
    class page;

    const int m_type;
    ctrl_center_kernel_i *m_host = nullptr;
    QPointer<QWidget> m_page_parent;
    std::vector<std::unique_ptr<page>> m_pages;
    product_function_page_i *m_shown = nullptr;
};
