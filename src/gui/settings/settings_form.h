#pragma once

#include "foundation/form_base.h"
#include "gui/settings/settings_host.h"
#include "kit/host.h"
#include "kit/list_button.h"

// The round "i" of a card. The numbers of its texts are the dynamic properties "title_id" and "comment_id".
class info_icon final : public QWidget, public form_base_c
{
public:
    explicit info_icon(QWidget *parent);

protected:
    void showEvent(QShowEvent *) override { retranslate(); }

private:
    void retranslate() override;

    class info_fm_c *m_panel;
};

// A widget with its designer form. Its constructor ends with attach_to_host(this).
template <class Form> class settings_form : public QWidget, public form_base_c
{
protected:
    settings_form()
    {
        m_form.setupUi(this);
        setAttribute(Qt::WA_StyledBackground);
    }

    Form m_form;
};

// Lets the user choose among the suite, which comes first, and his devices, as they come and go. It keeps
// `type` at his choice, also when that device has gone.
list_button *make_product_chooser(const settings_host &host, int &type);

QString format_version(int version); // 104 reads V1.04
