#include "gui/shell/update_prompt.h"

#include "foundation/ui_text.h"
#include "kit/host.h"
#include "kit/windows.h"
#include "ui_update_notify_prompt.h"

update_prompt::update_prompt()
    : callout(top, 128)
    , m_form(std::make_unique<Ui::CUpdate_Notify_Prompt>())
{
    make_frameless(this, Qt::ToolTip);
    set_up_form(*m_form, this);
    attach_to_host(this);
}

update_prompt::~update_prompt() = default;

void update_prompt::retranslate()
{
    m_form->lb_title->setText(get_ui_text_by_key("Update available!"));
    m_form->lb_comment->setText(get_ui_text_by_key("Click for download the update"));
}

void update_prompt::show_below(const QWidget *bell)
{
    adjustSize();
    point_at(bell->mapToGlobal({bell->width() / 2, bell->height() + 4}));
    show();
}
