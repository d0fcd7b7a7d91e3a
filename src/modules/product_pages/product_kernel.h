#pragma once

#include "contracts/ctrl_center_kernel.h"
#include "contracts/unapplied_changes.h"
#include "foundation/share_memory.h"
#include "modules/product_pages/kernel_with_profiles.h"
#include "modules/product_pages/product_page.h"
#include "modules/product_pages/setting_panels.h"

// A product in the configuration program: shows on its pages what the monitor reports, and sends back what
// the user changed. What kind of product it is, only its state knows.
class product_kernel final : public kernel_with_profiles,
                             public listener_i,
                             public ctrl_center_listener_i,
                             public live_values_i,
                             public unapplied_changes_i,
                             public product_keydeck_i
{
public:
    // Two states of the same product: one for the pages, one that stays as the monitor has it.
    product_kernel(std::unique_ptr<product_state> state, std::unique_ptr<product_state> known);
    ~product_kernel() override;

    void *query_interface(const guid &id) override;
    void release() override { delete this; }
    void on_mgr_released(listener_mgr_i *) override { }
    void on_product_removed(int) override { }
    void on_current_product_changed(product_kernel_i *) override { }
    void on_lock_changed(int) override;

    void init(ctrl_center_kernel_i *host, QWidget *page_parent) override;
    ctrl_center_kernel_i *get_ctrl_center() override { return m_host; }
    int get_product_type() override { return m_state->type(); }
    bool has_macros() override { return m_state->has_macros(); }
    int is_active() override { return m_state->m_is_active; }
    bool is_finished() override { return m_is_known; }

    product_function_page_i *find_page(int page_id) override;
    int get_page_count() override { return int(m_pages.size()); }
    product_function_page_i *get_page(int index) override;
    void show_page(int page_id) override;
    void hide_page() override;

    void add_favorite(ctrl_funcs_i *control) override { m_panels.set_favorite(control, true); }
    void remove_favorite(ctrl_funcs_i *control) override { m_panels.set_favorite(control, false); }
    int reserved_39() override { return 0; }
    int reserved_40(int) override { return 0; }

    bool has_changes() override;
    unapplied_changes get_changes() override;
    void bring_back_changes(const unapplied_changes &changes) override { m_brought_back = changes; }
    bool apply() override;
    void send_command(quint32 command, const QString &key) override;
    void send_at_once(quint32 command, const QByteArrayList &names) override;
    void note_sent(const QByteArrayList &names) override;
    bool take_back() override;
    void keep() override { m_tried_out.clear(); }
    void on_monitor_record(const ipc_data_s *record) override;
    QString put_share_memory(QBuffer *data) override;
    const void *key_parl_record(quint8 profile, int key_code) override;

private:
    void refresh_page() override;
    void show_readings();
    void prepare_page_for(int profile);
    void on_all_data(const QByteArray &bytes);
    void on_profile(const QByteArray &bytes);
    void drop_changes();
    void repeat_changes(const unapplied_changes &changes);
    bool apply_brought_back();
    QString share(const QByteArray &bytes);

    const std::unique_ptr<product_state> m_known;
    bool m_is_known = false;
    bool m_is_applying = false; // until the monitor answers
    bool m_has_missed_news = false; // the monitor sent some during the apply
    unapplied_changes m_brought_back; // see unapplied_changes_i; empty once the settings are there
    std::map<std::pair<int, QByteArray>, int> m_tried_out; // by profile and name: the values before
    QSet<uint> m_outdated; // hashes of the settings that live changes have replaced
    ctrl_center_kernel_i *m_host = nullptr;

    setting_panels m_panels;
    std::vector<std::unique_ptr<product_page>> m_pages;
    std::unique_ptr<product_page> m_away_page;
    product_page *m_wanted = nullptr; // by its tab
    product_page *m_shown = nullptr;
};
