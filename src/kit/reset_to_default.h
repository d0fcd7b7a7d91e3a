#pragma once

#include "contracts/bubbles.h"
#include "foundation/form_base.h"
#include "kit/callout.h"

// The question that drops from a reset button. Anything but OK means no.
class reset_to_default_fm_c final : public callout, public form_base_c, public reset_to_default_fm_i
{
public:
    reset_to_default_fm_c();

    void *query_interface(const guid &id) override
    {
        return find_interface<reset_to_default_fm_i, listener_i, language_listener_i>(this, id);
    }
    void release() override { delete this; }
    void show_reset_panel(QWidget *anchor, reset_to_default_fm_client_i *client) override;
    void close_reset_panel() override { close(); }

protected:
    void closeEvent(QCloseEvent *event) override;

private:
    void answer(int answer);

    reset_to_default_fm_client_i *m_client = nullptr;
    int m_answer = 0;
};
