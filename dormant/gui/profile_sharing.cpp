#include "dormant/gui/profile_sharing.h"

#include "kit/host.h"
#include "products/base/stored_profile.h"
#include "profile_view/small_widgets.h"
#include "utility/profile_manager/profile_row.h"
#include "utility/profile_manager/row_popups.h"

#include <QCheckBox>
#include <QVBoxLayout>

namespace
{
struct share_popup final : QWidget, form_base_c {
    explicit share_popup(QWidget *button)
        : QWidget(button)
    {
        setObjectName("profile_share_fm_c");
        setProperty("look", "popup");
        auto *rows = new QVBoxLayout(this);
        rows->setContentsMargins(10, 8, 10, 8);
        rows->setSpacing(10);
    }
};
} // namespace

// Which parts of a profile are shared. A stored profile keeps the choice as its option.
static void open_share_popup(QWidget *button, const shown_profile &profile)
{
    constexpr int text_share = 725, text_macros = 735, text_complete = 736, text_settings = 737;

    auto *popup = new share_popup(button);
    const auto add_box = [popup](const char *name, int text, bool is_checked) {
        auto *box = new QCheckBox;
        box->setObjectName(name);
        box->setProperty("text_id", text);
        box->setProperty("font_role", "EurostileHea 12");
        box->setChecked(is_checked);
        popup->layout()->addWidget(box);
        return box;
    };
    const int flags = profile.stored ? profile.stored->get_profile_option() : 0;
    QCheckBox *complete = add_box("cb_complete_profile", text_complete, (flags & 3) == 3);
    popup->layout()->addWidget(make_divider());
    QCheckBox *settings = add_box("cb_profile_settings", text_settings, flags & 1);
    QCheckBox *macros = add_box("cb_macro_sets", text_macros, flags & 2);
    QPushButton *share = make_button("btn_share", "action", text_share);
    popup->layout()->addWidget(share);

    const auto keep = [=] {
        complete->setChecked(settings->isChecked() && macros->isChecked());
        if (profile.stored)
            profile.stored->set_profile_option(quint8(settings->isChecked() | macros->isChecked() << 1));
    };
    QObject::connect(settings, &QCheckBox::clicked, keep);
    QObject::connect(macros, &QCheckBox::clicked, keep);
    QObject::connect(complete, &QCheckBox::clicked, [=](bool on) {
        settings->setChecked(on);
        macros->setChecked(on);
        keep();
    });
    QObject::connect(share, &QPushButton::clicked, popup, &QWidget::close);
    attach_to_host(popup);
    open_below(button, popup);
}

void offer_sharing(profile_row &row)
{
    QPushButton *share = make_button("btn_share", nullptr);
    share->setParent(&row);
    share->setGeometry(profile_row::remove - 43, 0, 43, profile_row::row_height);
    QObject::connect(
        share, &QPushButton::clicked, &row, [&row, share] { open_share_popup(share, row.profile()); });
    share->show();
}
