#pragma once

#include "contracts/product_kernel.h"
#include "foundation/listener.h"

#include <QStringList>

// A product kernel without pages. Writes down what happens to it, and applies when told to.
class simulated_product : public product_kernel_i, public listener_mgr_i
{
public:
    simulated_product(int type, QStringList &diary)
        : m_type(type)
        , m_diary(diary)
    {
    }
    ~simulated_product() override { note("gone"); }

    bool has_changes = false;
    listener_list listeners;

    void *query_interface(const guid &id) override
    {
        return find_interface<product_kernel_i, listener_mgr_i>(this, id);
    }
    void release() override { delete this; }
    void attach_listener(listener_i *listener) override { listeners.attach(listener); }
    void detach_listener(listener_i *listener) override { listeners.detach(listener); }

    void init(ctrl_center_kernel_i *host, QWidget *) override { m_host = host; }
    ctrl_center_kernel_i *get_ctrl_center() override { return m_host; }
    int get_product_type() override { return m_type; }
    bool apply() override
    {
        note(has_changes ? "apply" : "nothing to apply");
        return std::exchange(has_changes, false);
    }
    void on_monitor_record(const ipc_data_s *) override { note("record"); }
    quint8 profile_count() override { return 3; }
    int current_profile() override { return 2; }

    int has_profile_manager() override { return 0; }
    bool has_macros() override { return false; }
    product_function_page_i *find_page(int) override { return nullptr; }
    int get_page_count() override { return 0; }
    product_function_page_i *get_page(int) override { return nullptr; }
    void show_page(int) override { }
    void hide_page() override { }
    void open_profile_manager() override { }
    quint8 max_profile_count() override { return 5; }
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
    int is_active() override { return 1; }
    bool has_custom_image(int) override { return false; }
    void export_profile(QIODevice *, quint8) override { }
    void import_profile(QIODevice *, quint8) override { }
    bool is_finished() override { return true; }
    void add_favorite(ctrl_funcs_i *) override { }
    void remove_favorite(ctrl_funcs_i *) override { }
    int reserved_39() override { return 0; }
    int reserved_40(int) override { return 0; }
    void send_command(quint32, const QString &) override { }
    QString put_share_memory(QBuffer *) override { return {}; }
    const void *key_parl_record(quint8, int) override { return nullptr; }

private:
    void note(const char *what) { m_diary.append(QString("%1 %2").arg(m_type).arg(what)); }

    int m_type;
    QStringList &m_diary;
    ctrl_center_kernel_i *m_host = nullptr;
};
