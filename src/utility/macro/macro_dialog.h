#pragma once

#include "contracts/ctrl_center_kernel.h"
#include "kit/popup_frame.h"
#include "utility/macro/macro_recorder.h"

// A dialog with a recorder. It cannot be left while that records, but closes when its product is unplugged.
class macro_dialog : public popup_frame, public macro_recording_fm_client_i, public ctrl_center_listener_i
{
public:
    void *query_interface(const guid &id) override
    {
        return find_interface<macro_recording_fm_client_i, ctrl_center_listener_i, listener_i,
            language_listener_i>(this, id);
    }
    void release() override { delete this; }
    void on_recording_state_changed(bool recording) override { set_buttons_enabled(!recording); }
    void on_product_removed(int product_type) override;
    void on_current_product_changed(product_kernel_i *) override { }
    void on_lock_changed(int) override { }

protected:
    macro_dialog();

    bool edit(QWidget *content, int title_text, int product_type); // true when there is something to save
    void cut_short(); // by another than the user: his work is saved
    virtual bool has_changes() const = 0; // which Escape must not throw away
    static void log_saved_macro(const QString &group, const QString &name);
    void keyPressEvent(QKeyEvent *event) override;

    macro_recording_fm_c *const m_recorder;

private:
    int m_product_type = 0;
};
