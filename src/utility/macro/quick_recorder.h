#pragma once

#include "contracts/macro_manager.h"
#include "utility/macro/macro_dialog.h"

// The recorder alone, for one new macro that goes onto a key at once.
class macro_quick_recording_fm_c final : public macro_dialog, public macro_quick_recording_fm_i
{
public:
    void *query_interface(const guid &id) override
    {
        return id == macro_quick_recording_fm_i::iid ? static_cast<macro_quick_recording_fm_i *>(this)
                                                     : macro_dialog::query_interface(id);
    }
    void release() override { delete this; }
    using QDialog::exec;
    int exec(const QVector<macro_group_t> *macros, int product_type) override;
    int saved_group_index() override { return m_group_index; }
    int saved_macro_index() override { return m_macro_index; }
    void close() override { cut_short(); }

    void on_macro_member_saved(const macro_record_t &macro) override { m_macro = macro; }

private:
    bool has_changes() const override { return !m_macro.keys.isEmpty(); }
    void add_macro_to(QVector<macro_group_t> &groups);

    macro_record_t m_macro;
    int m_group_index = -1;
    int m_macro_index = -1;
};
