#include "utility/profile_manager/profile_row.h"

#include "kit/colours.h"
#include "kit/host.h"
#include "kit/sharp_pictures.h"
#include "profile_view/profile_name_edit.h"
#include "profile_view/profile_picture_button.h"
#include "profile_view/program_strip.h"
#include "profile_view/running_programs.h"
#include "profile_view/small_widgets.h"
#include "utility/profile_manager/row_popups.h"

#include <QPainter>

profile_row::profile_row(QWidget *parent)
    : QWidget(parent)
    , m_picture(new profile_picture_button("btn_profile_icon", 26))
    , m_name(new profile_name_edit("edit_name"))
    , m_programs(new program_strip("btn_icon_edit"))
    , m_switch(make_button("cb_switch", nullptr))
    , m_remove(make_button("btn_del", nullptr))
{
    setObjectName("profile_fm_c");
    setProperty("font_role", "EurostileConHea 20");
    setAttribute(Qt::WA_Hover);
    setCursor(Qt::OpenHandCursor);
    m_name->setFixedSize(programs - name - 24, 26);
    m_name->setFocusPolicy(Qt::StrongFocus);
    m_switch->setCheckable(true);
    QPushButton *arrow = make_button("btn_dropdown", nullptr);
    for (QPushButton *button : {m_switch, m_remove, arrow}) {
        button->setFixedSize(43, row_height);
        button->setCursor(Qt::ArrowCursor);
    }
    m_programs->setCursor(Qt::ArrowCursor);
    place(m_picture, picture, name);
    place(m_name, name, programs);
    place(m_programs, programs, auto_switch);
    place(m_switch, auto_switch, remove);
    place(m_remove, remove, menu);
    place(arrow, menu, menu + 43);

    connect(m_switch, &QPushButton::clicked, this, [this](bool on) { m_profile.set_switches_itself(on); });
    connect(m_programs, &program_strip::program_wanted, this, &profile_row::pick_program);
    connect(
        m_programs, &program_strip::edited, this, [this] { show_profile(m_profile, m_remove->isEnabled()); });
    connect(m_picture, &profile_picture_button::edited, this, &profile_row::edited);
    connect(m_name, &profile_name_edit::edited, this, &profile_row::edited);
    connect(m_programs, &program_strip::edited, this, &profile_row::edited);
    connect(m_switch, &QPushButton::clicked, this, &profile_row::edited);
    connect(m_remove, &QPushButton::clicked, this, &profile_row::remove_wanted);
    connect(arrow, &QPushButton::clicked, this, [this, arrow] { emit menu_wanted(arrow); });
    attach_to_host(this);
}

void profile_row::place(QWidget *widget, int from, int to)
{
    widget->setParent(this);
    widget->move((from + to - widget->width()) / 2, (row_height - widget->height()) / 2);
}

void profile_row::show_profile(const shown_profile &profile, bool can_remove)
{
    if (std::exchange(m_profile, profile) != profile) {
        for (QWidget *popup : findChildren<QWidget *>())
            if (popup->windowType() == Qt::Popup)
                popup->close();
        update();
    }
    m_picture->show_profile(profile);
    m_name->show_profile(profile);
    m_programs->show_profile(profile);
    m_switch->setChecked(profile.switches_itself());
    m_remove->setEnabled(can_remove);
    setVisible(profile.kernel);
}

void profile_row::pick_program()
{
    auto *picker = new running_programs(*m_programs, this);
    connect(picker, &running_programs::picked, picker, &QWidget::close);
    open_below(m_programs, picker, Qt::AlignLeft);
}

void profile_row::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    painter.fillRect(rect(), underMouse() ? colour::raised_hover : colour::raised);
    const QRect cell(number, 0, picture, row_height);
    if (m_profile.stored) {
        draw_around(painter, cell.center(), QPixmap(":/graphics/profile/Profile-Slot/Slot_folder_icon.png"));
    } else {
        painter.setPen(colour::hint);
        painter.drawText(cell, Qt::AlignCenter, QString::number(m_profile.index + 1));
    }
    painter.setPen(colour::window);
    for (const int edge : {picture, name, programs, auto_switch, remove, menu})
        painter.drawLine(edge, 0, edge, row_height);
}
