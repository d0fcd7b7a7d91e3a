#pragma once

#include "foundation/form_base.h"
#include "kit/fading_notice.h"

namespace Ui
{
class update_notify_fm_c;
}

// Tells in the corner of the screen that there is something to install.
class update_notify_fm_c final : public fading_notice, public form_base_c
{
    Q_OBJECT
public:
    explicit update_notify_fm_c(interface_i *host);
    ~update_notify_fm_c();

signals:
    void clicked();

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    std::unique_ptr<Ui::update_notify_fm_c> m_form;
};
