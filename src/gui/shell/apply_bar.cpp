#include "gui/shell/apply_bar.h"

#include "kit/host.h"
#include "persistence/settings.h"
#include "persistence/suite_settings.h"
#include "platform/clock.h"
#include "profile_view/small_widgets.h"

#include <QApplication>
#include <QHBoxLayout>

apply_bar::apply_bar()
{
    constexpr int text_ok = 0, text_cancel = 1, text_apply = 457;
    setObjectName("wd_back5");
    setAttribute(Qt::WA_StyledBackground);
    setFixedHeight(45);
    auto *row = new QHBoxLayout(this);
    row->setContentsMargins(11, 0, 11, 0);
    row->setSpacing(8);
    row->addStretch();
    QPushButton *automatic = add_auto_apply();
    add_button("bt_ok", nullptr, text_ok, &apply_bar::accepted);
    m_apply = add_button("bt_apply", "action", text_apply, &apply_bar::apply_wanted);
    add_button("bt_cancel", nullptr, text_cancel, &apply_bar::cancelled);

    bool is_automatic = false;
    read_setting(suite_settings_path(), "auto_apply", is_automatic);
    automatic->setChecked(is_automatic);
    set_auto_apply(is_automatic);
    connect(automatic, &QPushButton::toggled, this, [this](bool on) {
        if (!on)
            emit auto_apply_due(); // for what has changed since the last time
        set_auto_apply(on);
        write_setting_later(suite_settings_path(), "auto_apply", on);
    });

    // An apply dims the window: not under the user's hand, and not behind a question.
    connect(&m_auto_apply, &QTimer::timeout, this, [this] {
        if (!m_typing.is_typing() && !QApplication::mouseButtons() && !QApplication::activeModalWidget()
            && !QApplication::activePopupWidget())
            emit auto_apply_due();
    });
    attach_to_host(this);
}

QPushButton *apply_bar::add_auto_apply()
{
    constexpr int text_auto_apply = 458;
    auto *row = static_cast<QHBoxLayout *>(layout());
    QPushButton *automatic = make_button("bt_auto_apply", nullptr);
    automatic->setCheckable(true);
    automatic->setFixedSize(36, 16);
    row->addWidget(make_label("lb_auto_apply", "hint", text_auto_apply, "EurostileBla 13"));
    row->addWidget(automatic);
    row->addSpacing(15);
    return automatic;
}

QPushButton *apply_bar::add_button(const char *name, const char *look, int text, void (apply_bar::*signal)())
{
    QPushButton *button = make_button(name, look, text);
    button->setProperty("font_role", "EurostileBla 14");
    button->setMinimumSize(100, 29);
    layout()->addWidget(button);
    connect(button, &QPushButton::clicked, this, signal);
    return button;
}

void apply_bar::set_auto_apply(bool on)
{
    constexpr int interval = 5000; // ms
    m_apply->setHidden(on);
    if (on)
        m_auto_apply.start(real_ms(interval));
    else
        m_auto_apply.stop();
}
