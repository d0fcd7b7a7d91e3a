#include "utility/function_controls/choice_button.h"

#include "foundation/ui_text.h"
#include "kit/host.h"

choice_button::choice_button(const char *name, const QVector<choice> &choices, setting<int> &shown)
    : m_choices(choices)
    , m_shown(shown)
{
    setObjectName(name);
    setFixedHeight(26);
    setProperty("look", "drop_down");
    setProperty("font_role", "EurostileHea 14");
    setProperty("elide_mode", Qt::ElideRight);
    m_list.init(this, this);
    for (const choice &one : choices)
        m_list.add_item(one.suffix, {}, {}, one.value, 0);
    m_shown.show_on(this, [this](int value) { show_value(value); });
    attach_to_host(this);
}

void choice_button::retranslate()
{
    for (const choice &one : m_choices)
        m_list.set_item_text(one.value, (one.text ? get_ui_text(one.text) : QString()) + one.suffix);
    show_value(m_shown);
}

void choice_button::show_value(int value)
{
    m_list.set_current_item(value);
    setText(m_list.item_text(value));
}
