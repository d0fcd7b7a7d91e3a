#pragma once

#include "foundation/form_base.h"
#include "kit/drop_down.h"
#include "utility/macro/key_recording.h"
#include "utility/macro/step_menu.h"

namespace Ui
{
class macro_recording_fm_c;
}
class info_fm_c;
class step_view;

// The dialog around a recorder.
class macro_recording_fm_client_i : public interface_i
{
public:
    static constexpr guid iid{"{FCDE24C4-2591-4848-A714-5C2491617D5E}"};

    virtual void on_recording_state_changed(bool recording) = 0;
    virtual void on_macro_member_saved(const macro_record_t &macro) = 0; // after every edit; without a name
};

// Where one macro is recorded and edited step by step.
class macro_recording_fm_c final : public QWidget, public form_base_c, public combobox_fm_client_i
{
public:
    explicit macro_recording_fm_c(macro_recording_fm_client_i &client);
    ~macro_recording_fm_c() override;

    void *query_interface(const guid &id) override
    {
        return find_interface<combobox_fm_client_i, listener_i, language_listener_i>(this, id);
    }
    void release() override { delete this; }
    void retranslate() override;
    void on_selection_changed(combobox_fm_i *, int type) override;

    // Offers the ways to play that the product knows; all of them for product::suite.
    void set_macro(const macro_record_t &macro, int product_type);
    void detach_macro(); // nothing can be edited until the next one

    void set_macro_name(const QString &name); // shows the field for it
    QString macro_name() const;

protected:
    void hideEvent(QHideEvent *) override { stop_recording(); }

private:
    void connect_controls();
    void on_record_clicked();
    void start_recording(int index);
    void stop_recording();
    void apply_fixed_delay();
    void commit_macro();
    void show_state();
    void show_compatibility();

    macro_recording_fm_client_i &m_client;
    const std::unique_ptr<Ui::macro_recording_fm_c> m_form;
    info_fm_c *const m_info;
    QVector<step_view *> m_views;
    combobox_fm_c m_types;
    macro_steps m_steps;
    step_menu m_menu{m_steps, this};
    std::optional<macro_record_t> m_macro;
    std::unique_ptr<key_recording> m_recording;
};
