#include "profile_view/small_widgets.h"

QPushButton *make_button(const QString &name, const char *look, int text)
{
    auto *button = new QPushButton;
    button->setObjectName(name);
    button->setAutoDefault(look == QByteArray("entry")); // Return chooses from a menu
    button->setFocusPolicy(Qt::TabFocus);
    if (look)
        button->setProperty("look", look);
    if (text >= 0) {
        button->setProperty("text_id", text);
        button->setProperty("font_role", "EurostileHea 13");
    }
    return button;
}

QLabel *make_label(const QString &name, const char *look, int text, const char *font)
{
    auto *label = new QLabel;
    label->setObjectName(name);
    label->setProperty("look", look);
    label->setProperty("text_id", text);
    label->setProperty("font_role", font);
    return label;
}

QWidget *make_divider()
{
    auto *line = new QWidget;
    line->setProperty("look", "divider");
    line->setFixedHeight(1);
    return line;
}

bool move_focus_within(const QWidget &panel, bool next)
{
    QWidget *const focused = panel.window()->focusWidget();
    if (!panel.isVisible() || !panel.isAncestorOf(focused))
        return false;
    const auto takes_focus = [&](const QWidget &widget) {
        return panel.isAncestorOf(&widget) && widget.isVisible() && widget.isEnabled()
            && widget.focusPolicy() & Qt::TabFocus;
    };
    QWidget *widget = focused;
    do
        widget = next ? widget->nextInFocusChain() : widget->previousInFocusChain();
    while (widget != focused && !takes_focus(*widget));
    widget->setFocus(next ? Qt::TabFocusReason : Qt::BacktabFocusReason);
    return true;
}
