#pragma once

#include "foundation/form_base.h"
#include "kit/callout.h"

#include <memory>

namespace Ui
{
class CUpdate_Notify_Prompt;
}

// Says under the bell of the title bar that there are newer versions.
class update_prompt final : public callout, public form_base_c
{
    Q_OBJECT
public:
    update_prompt();
    ~update_prompt();

    void show_below(const QWidget *bell);
    void retranslate() override;

private:
    std::unique_ptr<Ui::CUpdate_Notify_Prompt> m_form;
};
