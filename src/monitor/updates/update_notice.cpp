#include "monitor/updates/update_notice.h"

#include "ui_update_notice.h"

#include <QEvent>

update_notify_fm_c::update_notify_fm_c(interface_i *host)
    : m_form(std::make_unique<Ui::update_notify_fm_c>())
{
    set_up_form(*m_form, this);
    give_shadow(m_form->widget);
    m_form->wg_center->installEventFilter(this);
    m_form->wg_center->setCursor(Qt::PointingHandCursor);
    attach_host(host);
}

update_notify_fm_c::~update_notify_fm_c() = default;

bool update_notify_fm_c::eventFilter(QObject *, QEvent *event)
{
    if (event->type() != QEvent::MouseButtonRelease)
        return false;
    hide();
    emit clicked();
    return true;
}
