#include "gui/shell/uninstall_question.h"

#include "foundation/product_registry.h"
#include "foundation/ui_text.h"
#include "kit/host.h"
#include "kit/windows.h"
#include "ui_uninstall_device_module.h"

uninstall_question::uninstall_question(int type, QWidget *parent, const std::function<void()> &on_yes)
    : callout(top, centred, parent)
    , m_form(std::make_unique<Ui::CUninstall_Device_Module>())
    , m_type(type)
{
    make_frameless(this, Qt::Popup);
    setAttribute(Qt::WA_DeleteOnClose);
    set_up_form(*m_form, this);
    connect(m_form->bt_cancel, &QPushButton::clicked, this, &QWidget::close);
    connect(m_form->bt_ok, &QPushButton::clicked, this, [this, on_yes] {
        close();
        on_yes();
    });
    attach_to_host(this);
}

uninstall_question::~uninstall_question() = default;

void uninstall_question::retranslate()
{
    const QString name = global_func_c::get_disp_name(m_type);
    m_form->lb_title->setText(get_ui_text_by_key("UNINSTALL %1 MODULE").arg(name.toUpper()));
    m_form->lb_comment->setText(
        get_ui_text_by_key("Are you sure you want to uninstall the %1 module ?").arg(name));
}

void uninstall_question::ask(QPoint global)
{
    adjustSize();
    point_at(global);
    show();
    m_form->bt_cancel->setFocus();
}
