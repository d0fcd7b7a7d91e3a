#pragma once

#include "foundation/form_base.h"
#include "kit/callout.h"

#include <memory>

namespace Ui
{
class CUninstall_Device_Module;
}

// A bubble under a product: shall its module really go? Deletes itself.
class uninstall_question final : public callout, public form_base_c
{
    Q_OBJECT
public:
    uninstall_question(int type, QWidget *parent, const std::function<void()> &on_yes);
    ~uninstall_question();

    void ask(QPoint global);
    void retranslate() override;

private:
    std::unique_ptr<Ui::CUninstall_Device_Module> m_form;
    int m_type;
};
