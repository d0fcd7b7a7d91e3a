#include "utility/function_controls/choice_button.h"

#include "foundation/ui_text.h"
#include "kit/host.h"
#include "utility/function_controls/control_panel.h"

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
    for (const choice &one : m_choices) {
        const QString text = one.text ? get_ui_text(one.text) : QString();
        m_list.set_item_text(one.value, text.contains("%1") ? text.arg(one.suffix) : text + one.suffix);
    }
    show_value(m_shown);
}

void choice_button::show_value(int value)
{
    m_list.set_current_item(value);
    setText(m_list.item_text(value));
}

QVector<QWidget *> add_timed_choice(
    QGridLayout *grid, int row, QLabel *caption, choice_button *what, setting<int> &time)
{
    QVector<choice_button::choice> times;
    for (int value = 1; value <= 30; ++value)
        times.append({value, 0, QString::number(value)});

    auto *after = make_widget<QLabel>("lb_after", 398, ":");
    auto *arrow = make_picture("Dimmer-Timeout-Screensaver_arrow.png");
    auto *when = new choice_button("btn_time", times, time);
    when->setFixedWidth(77);

    grid->addWidget(caption, row, 0);
    grid->addWidget(after, row, 2);
    grid->addWidget(what, row + 1, 0);
    grid->addWidget(arrow, row + 1, 1);
    grid->addWidget(when, row + 1, 2);
    grid->setColumnStretch(0, 1);
    return {after, arrow, when};
}
