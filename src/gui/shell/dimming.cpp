#include "gui/shell/dimming.h"

#include "foundation/log.h"

#include <QGuiApplication>

dimming::~dimming()
{
    if (has(reset))
        QGuiApplication::restoreOverrideCursor();
}

bool dimming::has(reason why) const
{
    return std::ranges::find(m_looks, why, &look::why) != m_looks.end();
}

void dimming::add(reason why, bool covers_header, bool has_animation)
{
    write_log("set_main_form_dark 1", false);
    if (has(why))
        return;
    if (why == reset)
        QGuiApplication::setOverrideCursor(Qt::WaitCursor);
    m_looks.push_back({why, covers_header, has_animation});
    show();
}

void dimming::remove(reason why)
{
    if (!has(why))
        return;
    if (why == reset)
        QGuiApplication::restoreOverrideCursor();
    std::erase_if(m_looks, [why](const look &one) { return one.why == why; });
    if (m_looks.empty())
        write_log("set_main_form_dark 0", false);
    show();
}

void dimming::show()
{
    darkness wanted = {.text = m_shown.text};
    if (!m_looks.empty()) {
        wanted = m_shown;
        wanted.is_on = true;
        wanted.covers_header = m_looks.front().covers_header;
        wanted.has_animation = m_looks.front().has_animation;
    }
    if (std::exchange(m_shown, wanted) != wanted)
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
