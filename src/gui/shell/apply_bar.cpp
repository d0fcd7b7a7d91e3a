#include "gui/shell/apply_bar.h"

#include "gui/shell/control_center.h"
#include "kit/host.h"
#include "kit/style.h"

#include <QHBoxLayout>
#include <QPushButton>

apply_bar::apply_bar(control_center &center)
{
    constexpr int text_apply = 457;

    setObjectName("wg_apply_bar");
    setAttribute(Qt::WA_StyledBackground);
    auto *apply = new QPushButton;
    apply->setObjectName("btn_apply");
    apply->setMinimumSize(140, 32);
    set_look(apply, "action");
    apply->setProperty("font_role", "EurostileHea 14");
    apply->setProperty("text_id", text_apply);
    auto *row = new QHBoxLayout(this);
    row->setContentsMargins(24, 10, 24, 10);
    row->addStretch();
    row->addWidget(apply);

    hide();
    connect(apply, &QPushButton::clicked, &center, &control_center::apply_all);
    const auto show_when_useful = [this, &center] { setVisible(center.get_current_product_kernel()); };
    connect(&center, &control_center::current_product_changed, this, show_when_useful);
    connect(&center, &control_center::devices_changed, this, show_when_useful, Qt::QueuedConnection);
    attach_to_host(this);
}
