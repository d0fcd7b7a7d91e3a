#include "persistence/shared_macros.h"

#include "persistence/macro_files.h"
#include "persistence/macro_merge.h"
#include "persistence/settings.h"

#include <QCoreApplication>

shared_macros::shared_macros(list &own, const std::function<void(const list &file)> &on_saved)
    : m_own(own)
    , m_on_saved(on_saved)
{
}

shared_macros::~shared_macros()
{
    while (m_is_saving) {
        wait_for_savings();
        QCoreApplication::sendPostedEvents(this, QEvent::MetaCall);
    }
    if (m_own != known)
        finish(known, m_own, save_user_macros(known, m_own));
}

void shared_macros::save()
{
    m_is_due = m_is_saving;
    if (std::exchange(m_is_saving, true))
        return;
    save_later([this, before = known, sent = m_own] {
        const std::optional<list> file = save_user_macros(before, sent);
        QMetaObject::invokeMethod(
            this, [=, this] { finish(before, sent, file); }, Qt::QueuedConnection);
    });
}

void shared_macros::finish(const list &before, const list &sent, const std::optional<list> &file)
{
    m_is_saving = false;
    if (file) {
        known = merge_macros(before, sent, known);
        m_on_saved(*file);
    }
    if (m_is_due)
        save();
}

bool shared_macros::take_over(const list &file)
{
    const list before = std::exchange(m_own, merge_macros(known, file, m_own));
    known = file;
    return m_own != before;
}
