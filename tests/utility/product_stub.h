#pragma once

#include "contracts/product_kernel.h"

#include <QList>
#include <QPixmap>

// A product of which a control needs next to nothing: its type, its page of favourites, its profile's keys.
class product_stub : public product_kernel_i, public product_function_page_i
{
public:
    int type = 0;
    bool has_favorites_page = true;
    const void *key_record = nullptr;
    QList<ctrl_funcs_i *> favorites;
    QList<ctrl_funcs_i *> resets;

    void *query_interface(const guid &id) override
    {
        return find_interface<product_kernel_i, product_function_page_i>(this, id);
    }
    void release() override { }

    int get_product_type() override { return type; }
    product_function_page_i *find_page(int id) override
    {
        return id == 4 && has_favorites_page ? this : nullptr;
    }
    void add_favorite(ctrl_funcs_i *control) override { favorites.append(control); }
    void remove_favorite(ctrl_funcs_i *control) override { favorites.removeAll(control); }
    const void *key_parl_record(quint8, int) override { return key_record; }
    void reset_control(ctrl_funcs_i *control) override { resets.append(control); }

    void init(ctrl_center_kernel_i *, QWidget *) override { }
    ctrl_center_kernel_i *get_ctrl_center() override { return nullptr; }
    int has_profile_manager() override { return 0; }
    bool has_macros() override { return false; }
    int get_page_count() override { return 0; }
    product_function_page_i *get_page(int) override { return nullptr; }
    void show_page(int) override { }
    void hide_page() override { }
    void open_profile_manager() override { }
    quint8 max_profile_count() override { return 1; }
    quint8 profile_count() override { return 1; }
    int current_profile() override { return 0; }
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
    bool import_profile(QIODevice *, quint8) override { return false; }
    bool is_finished() override { return true; }
    int reserved_39() override { return 0; }
    int reserved_40(int) override { return 0; }
    bool apply() override { return false; }
    void send_command(quint32, const QString &) override { }
    void on_monitor_record(const ipc_data_s *) override { }
    QString put_share_memory(QBuffer *) override { return {}; }

    void init() override { }
    int get_id() override { return 4; }
    int reserved_4() override { return 0; }
    void set_parent(QWidget *) override { }
    void reserved_7() override { }
    void reserved_8() override { }
    QPushButton *get_tab_button() override { return nullptr; }
    void show() override { }
    void hide() override { }
};
