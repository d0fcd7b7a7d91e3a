#pragma once

#include "foundation/form_base.h"
#include "keydeck/core/smart_function.h"

#include <QWidget>

class QLabel;
class QPushButton;
class list_button;

// Which outside program a function follows, whether it is linked, and what it says of itself.
class app_selection_fm_c final : public QWidget,
                                 public form_base_c,
                                 public third_party_app_function_listener_i
{
public:
    app_selection_fm_c(keydeck_mgr_i &manager, smart_function &function);
    ~app_selection_fm_c() override;

    void *query_interface(const guid &id) override
    {
        return find_interface<listener_i, language_listener_i, third_party_app_function_listener_i>(this, id);
    }
    void release() override { delete this; }
    void retranslate() override { show_app(); }

private:
    void on_app_authorized(int) override { show_app(); }
    void on_app_state_changed(int) override { show_app(); }
    void on_app_setup_changed(int) override { show_app(); }

    void show_app();
    void open_setup();

    keydeck_mgr_i &m_manager;
    smart_function &m_function;
    const QList<third_party_app_function_i *> m_apps;
    QLabel *m_caption;
    QLabel *m_icon;
    list_button *m_choice;
    QPushButton *m_link;
    QLabel *m_warning;
    QLabel *m_description;
};
