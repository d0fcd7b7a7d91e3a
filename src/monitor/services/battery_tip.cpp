#include "monitor/services/battery_tip.h"

#include "monitor/services/monitor_text.h"
#include "products/base/battery_table.h"
#include "ui_battery_tip.h"

#include <QEvent>

battery_tip_fm_c::battery_tip_fm_c(interface_i *host, const QString &picture)
    : fading_notice(until_clicked)
    , m_form(std::make_unique<Ui::battery_tip_fm_c>())
    , m_minutes(unknown_minutes)
{
    set_up_form(*m_form, this);
    give_shadow(m_form->widget);
    m_form->wg_dev->setPixmap(picture);
    m_form->wg_center->installEventFilter(this);
    attach_host(host);
}

battery_tip_fm_c::~battery_tip_fm_c() = default;

void battery_tip_fm_c::set_battery_percent(int percent)
{
    m_percent = percent;
    retranslate();
}

void battery_tip_fm_c::set_time_left(int minutes)
{
    m_minutes = minutes;
    retranslate();
}

void battery_tip_fm_c::set_disconnected()
{
    m_percent.reset();
    m_minutes = unknown_minutes;
    retranslate();
}

void battery_tip_fm_c::retranslate()
{
    m_form->lb_battery->setText(m_percent ? QString("%1%").arg(*m_percent) : get_monitor_text("Disconnect"));
    m_form->lb_time_remaining->setText(get_monitor_text("%1 Hour left").arg(std::max(m_minutes / 60, 1)));
    m_form->lb_time_remaining->setVisible(m_minutes != unknown_minutes);
}

void battery_tip_fm_c::set_image_min_height(int pixels)
{
    m_form->wg_dev->setMinimumHeight(pixels);
}

// A click into the middle closes the pop-up at once; one on the frame lets it fade.
bool battery_tip_fm_c::eventFilter(QObject *, QEvent *event)
{
    if (event->type() != QEvent::MouseButtonRelease)
        return false;
    hide();
    return true;
}
