#pragma once

#include "contracts/common_data.h"
#include "contracts/ctrl_center_kernel.h"
#include "contracts/function_controls.h"
#include "contracts/partner_devices.h"
#include "foundation/form_base.h"
#include "utility/key_assignment/assignment_view.h"
#include "utility/key_assignment/function_list.h"
#include "utility/key_assignment/key_editor.h"

#include <QTimer>

class QGridLayout;
class QPushButton;
class QStackedLayout;
class elide_label_c;
class key_item;
class key_list_view;
struct key_look;

// The page of keys: the functions at the left, and at the right the device as a picture or as a list.
class assignment_page final : public QWidget,
                              public form_base_c,
                              public macro_listener_i,
                              public timer_listener_i,
                              public parl_fx_kernel_listener_i,
                              public ctrl_center_listener_i
{
public:
    assignment_page(std::unique_ptr<assignment_model> model, const function_catalogue &catalogue,
        const device_picture &picture, ctrl_funcs_box_fm_i &box);
    ~assignment_page() override;

    void reload_picture();
    void reload_functions();
    void refresh(); // what the keys do
    function_list &functions() { return *m_functions; }

    void *query_interface(const guid &id) override;
    void release() override { delete this; }
    void on_mgr_released(listener_mgr_i *manager) override;
    void retranslate() override;
    void on_language_applied() override { reload_picture(); }

    bool on_macros_changed(QList<macro_change_t>) override;
    void on_timer_renamed(int, const QString &) override { m_reload.start(); }
    void on_timer_added(int) override { m_reload.start(); }
    void on_timer_removed(int) override { m_reload.start(); }
    void on_device_added(quint16) override { m_reload.start(); }
    void on_device_removed(quint16) override { m_reload.start(); }
    void on_device_modified(quint16) override { m_reload.start(); }
    void on_product_removed(int product_type) override;
    void on_current_product_changed(product_kernel_i *) override { }
    void on_lock_changed(int) override { }

private:
    QLayout *make_view_choice();
    QWidget *make_function_column();
    QWidget *make_picture_side();
    void connect_picture();
    void show_list(bool as_list);
    quint16 selected_key() const; // or no_key
    void show_selection();
    void mark_keys(const QVector<function_entry> &entries);
    key_look look_of(quint16 key) const;
    const kb_layout_key_c *assignable_key(int id) const;
    std::optional<function_place> place_for(quint16 key, const function_entry &entry);
    void on_pointer_rested();

    const std::unique_ptr<assignment_model> m_model;
    const function_catalogue m_catalogue;
    const device_picture &m_source;
    ctrl_funcs_box_fm_i &m_box;
    key_editor m_editor;
    QVector<listener_mgr_i *> m_sources; // of macros, timers and partners
    QVector<QPair<quint16, key_function>> m_used; // by key

    function_list *const m_functions;
    assignment_view *const m_picture;
    QGridLayout *m_grid = nullptr;
    QWidget *m_picture_side = nullptr;
    QStackedLayout *m_selection = nullptr; // a hint, or the selected key
    QPushButton *m_picture_button = nullptr;
    key_list_view *m_list = nullptr; // while it is shown
    key_item *m_selected = nullptr;
    elide_label_c *m_flip_shift = nullptr; // says how its second function is reached
    key_item *m_popup = nullptr;

    int m_pointed_key = no_key;
    QTimer m_rest; // of the pointer, before the popup follows it
    QTimer m_reload; // many changes, one new list; and a partner that leaves is gone by then
};
