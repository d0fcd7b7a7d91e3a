#include "gui/shell/dimming.h"

#include "foundation/log.h"

#include <QGuiApplication>

dimming::~dimming()
{
    if (has(reset))
        QGuiApplication::restoreOverrideCursor();
}

void dimming::add(reason why, bool covers_header, bool has_animation)
{
    write_log("set_main_form_dark 1", false);
    if (m_reasons.insert(why).second && why == reset)
        QGuiApplication::setOverrideCursor(Qt::WaitCursor);
    if (m_shown.is_on)
        return;
    m_shown = {
        .is_on = true, .covers_header = covers_header, .has_animation = has_animation, .text = m_shown.text};
    emit changed();
}

void dimming::remove(reason why)
{
    if (!m_reasons.erase(why))
        return;
    if (why == reset)
        QGuiApplication::restoreOverrideCursor();
    if (!m_reasons.empty())
        return;
    write_log("set_main_form_dark 0", false);
    m_shown.is_on = false;
    emit changed();
}

void dimming::set_text(const QString &text)
{
    m_shown.text = text;
    emit changed();
}

void dimming::set_alpha(int alpha)
{
    m_shown.alpha = alpha;
    emit changed();
}
