#pragma once

#include "contracts/macro_manager.h"
#include "utility/macro/macro_dialog.h"
#include "utility/macro/macro_draft.h"

namespace Ui
{
class macro_manager_fm_c;
}

// All the user's macros at the left, the chosen one in the recorder at the right.
class macro_manager_fm_c final : public macro_dialog, public macro_mgr_fm_i
{
public:
    macro_manager_fm_c();
    ~macro_manager_fm_c() override;

    void *query_interface(const guid &id) override
    {
        return id == macro_mgr_fm_i::iid ? static_cast<macro_mgr_fm_i *>(this)
                                         : macro_dialog::query_interface(id);
    }
    void release() override { delete this; }
    using QDialog::exec;
    int exec(macro_mgr_fm_client_i *client, const QVector<macro_group_t> *macros) override;
    QList<macro_change_t> get_macro_changes() override { return m_draft.changes(); }
    void close() override { cut_short(); }

    void retranslate() override;
    void on_recording_state_changed(bool recording) override;
    void on_macro_member_saved(const macro_record_t &macro) override;

private:
    bool has_changes() const override { return m_draft.is_changed(); }
    void connect_controls();
    void show_chosen_macro();
    void export_macros();
    void import_macros();
    void save_side_files(const QVector<macro_group_t> &edited) const;

    const std::unique_ptr<Ui::macro_manager_fm_c> m_form;
    QWidget *const m_content;
    info_fm_c *const m_info;
    macro_draft m_draft;
};
