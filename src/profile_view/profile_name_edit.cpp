#include "profile_view/profile_name_edit.h"

#include "contracts/profile_records.h"
#include "foundation/ui_text.h"
#include "kit/typing.h"
#include "platform/clock.h"

#include <QAction>
#include <QKeyEvent>
#include <QRegularExpressionValidator>

static constexpr int text_desktop_profile = 3116;

profile_name_edit::profile_name_edit(const QString &object_name)
{
    setObjectName(object_name);
    setProperty("font_role", "EurostileHea 14");
    setMaxLength(longest_profile_name);
    setContextMenuPolicy(Qt::NoContextMenu);
    setFocusPolicy(Qt::ClickFocus);
    static const QRegularExpression allowed(R"([^\\/?:*"><|]*)"); // compiled once for all names
    setValidator(new QRegularExpressionValidator(allowed, this));
    connect(this, &QLineEdit::textEdited, this, [this](const QString &name) {
        m_name = name.trimmed().isEmpty() ? default_profile_name(m_profile.index) : name;
        m_profile.rename(m_name);
        constexpr int pause = 1000; // ms
        m_pause.start(real_ms(pause));
    });
    m_pause.setSingleShot(true);
    connect(&m_pause, &QTimer::timeout, this, &profile_name_edit::tell_edited);
}

void profile_name_edit::show_profile(const shown_profile &profile)
{
    if (profile != m_profile)
        finish_typing(this); // the next letters are not meant for another profile
    show_desktop_mark(profile.is_for_desktop());
    const bool is_same = std::exchange(m_profile, profile) == profile && profile.name() == m_name;
    if (is_same)
        return; // the user may be typing
    m_name = profile.name();
    setText(m_name);
    setCursorPosition(0);
}

void profile_name_edit::show_desktop_mark(bool is_shown)
{
    if (!is_shown) {
        delete std::exchange(m_desktop_mark, nullptr);
        return;
    }
    if (!m_desktop_mark) {
        m_desktop_mark = addAction(QIcon(":/graphics/profile/desktop_profile.png"), TrailingPosition);
        m_desktop_mark->setObjectName("lb_desktop_profile");
    }
    m_desktop_mark->setToolTip(get_ui_text(text_desktop_profile)); // the language may be another by now
}

// Return must not reach the button of a dialog around it.
void profile_name_edit::keyPressEvent(QKeyEvent *event)
{
    if (event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter)
        clearFocus();
    else
        QLineEdit::keyPressEvent(event);
}

void profile_name_edit::focusOutEvent(QFocusEvent *event)
{
    QLineEdit::focusOutEvent(event);
    tell_edited();
    setText(m_name);
    setCursorPosition(0);
}

void profile_name_edit::tell_edited()
{
    m_pause.stop();
    if (!isModified())
        return;
    setModified(false);
    emit edited();
}
