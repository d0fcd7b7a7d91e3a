#include "gui/profiles_settings/profile_slot.h"

#include "foundation/ui_text.h"
#include "gui/profiles_settings/three_piece.h"
#include "kit/colours.h"
#include "kit/text_fit.h"
#include "profile_view/profile_name_edit.h"
#include "profile_view/profile_picture_button.h"
#include "profile_view/small_widgets.h"

#include <QGridLayout>
#include <QPainter>

static constexpr int text_slot = 3104;

profile_slot::profile_slot(int index)
    : m_index(index)
    , m_picture(new profile_picture_button(QString("btn_icon_%1").arg(index + 1), 46))
    , m_name(new profile_name_edit(QString("ed_name_%1").arg(index + 1)))
    , m_arrow(make_button(QString("bt_profile_dialog_%1").arg(index + 1), "slot_arrow"))
{
    setObjectName(QString("wd_slot_%1").arg(index + 1));
    setProperty("font_role", "EurostileConHea 13");
    setAttribute(Qt::WA_Hover);
    setFocusPolicy(Qt::TabFocus);
    setFixedHeight(66);
    QSizePolicy policy(QSizePolicy::Ignored, QSizePolicy::Fixed);
    policy.setRetainSizeWhenHidden(true);
    setSizePolicy(policy);
    m_arrow->setCheckable(true);
    m_arrow->setFixedSize(22, 20);
    m_name->setFixedHeight(24);

    auto *grid = new QGridLayout(this);
    grid->setContentsMargins(10, 8, 8, 10);
    grid->setHorizontalSpacing(8);
    grid->setVerticalSpacing(2);
    grid->addWidget(m_picture, 0, 0, 2, 1, Qt::AlignBottom);
    grid->addWidget(m_arrow, 0, 1, Qt::AlignRight);
    grid->addWidget(m_name, 1, 1);
    connect(m_arrow, &QPushButton::clicked, this, &profile_slot::menu_wanted);
}

QWidget *profile_slot::arrow() const
{
    return m_arrow;
}

void profile_slot::show_profile(const shown_profile &profile, bool is_current)
{
    m_picture->show_profile(profile);
    m_name->show_profile(profile);
    setVisible(profile.kernel);
    if (std::exchange(m_is_current, is_current) != is_current)
        update();
}

void profile_slot::set_menu_open(bool is_open)
{
    m_arrow->setChecked(is_open);
    update();
}

const char *profile_slot::look() const
{
    return m_is_current ? "down" : m_arrow->isChecked() ? "drop" : underMouse() ? "hover" : "normal";
}

void profile_slot::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    painter.drawPixmap(
        0, 0, make_three_piece(QString(":/graphics/profile/slot/background/") + look(), width()));
    const QRect caption(m_name->x() + 1, m_arrow->y(), m_arrow->x() - m_name->x(), m_arrow->height());
    painter.setPen(m_is_current ? colour::title : underMouse() ? colour::text : colour::hint);
    const QString title = get_ui_text(text_slot).arg(m_index + 1);
    painter.setFont(shrink_to_fit(font(), title, {caption.width(), height()}));
    painter.drawText(
        caption, Qt::AlignVCenter, painter.fontMetrics().elidedText(title, Qt::ElideMiddle, caption.width()));
    if (!hasFocus())
        return;
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(colour::title);
    painter.drawRoundedRect(QRectF(rect()).adjusted(0.5, 0.5, -0.5, -0.5), 3, 3);
}
