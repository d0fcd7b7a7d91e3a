#include "dormant/gui/pairing_dialog.h"

#include "kit/host.h"
#include "kit/windows.h"
#include "ui_pairing_dialog.h"

app_pairing_fm_c::app_pairing_fm_c()
{
    Ui::app_pairing_fm_c form;
    form.setupUi(this);
    m_name = form.lb_dev_name;
    make_frameless(this, Qt::Dialog, 8);
    new window_mover(this);
    connect(form.btn_yes, &QPushButton::clicked, this, [this] { done(APP_CLIENT_ACCEPT); });
    for (QPushButton *no : {form.btn_no, form.btn_close})
        connect(no, &QPushButton::clicked, this, [this] { done(APP_CLIENT_REFUSE); });
    attach_to_host(this);
}

app_client_action app_pairing_fm_c::ask(const phone &asking)
{
    m_client_id = asking.id;
    m_name->setText(asking.name);
    m_name->setToolTip({});
    adjustSize();
    place_over_main_window(this);
    const int answer = exec();
    return answer == Rejected ? APP_CLIENT_WITHDRAWN : app_client_action(answer);
}
