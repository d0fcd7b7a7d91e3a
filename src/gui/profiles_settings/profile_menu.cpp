#include "gui/profiles_settings/profile_menu.h"

#include "contracts/ctrl_center_kernel.h"
#include "contracts/product_kernel.h"
#include "gui/profiles_settings/profile_slot.h"
#include "kit/host.h"
#include "products/base/profile_layout.h"
#include "profile_view/profile_files.h"
#include "profile_view/program_strip.h"
#include "profile_view/running_programs.h"
#include "profile_view/small_widgets.h"

#include <QApplication>
#include <QKeyEvent>
#include <QVBoxLayout>

profile_menu::profile_menu(QWidget *window)
    : QWidget(window)
    , m_programs(new program_strip("btn_icon_del"))
    , m_picker(new running_programs(*m_programs, window))
{
    constexpr int text_add = 3109, text_export = 3110, text_import = 734, text_delete = 3111;
    constexpr int text_desktop = 719, text_switch = 378, text_share = 725;

    setObjectName("CProfile_Dialog");
    setProperty("look", "popup");
    setAttribute(Qt::WA_StyledBackground);
    setAttribute(Qt::WA_NoMousePropagation);
    hide();
    m_picker->hide();
    auto *rows = new QVBoxLayout(this);
    rows->setContentsMargins(4, 8, 4, 8);
    rows->setSpacing(4);
    const auto add_divider = [&] {
        m_for_several += make_divider();
        rows->addWidget(m_for_several.last());
    };

    m_add = add_entry("bt_add_programm", text_add);
    auto *strip_row = new QHBoxLayout;
    strip_row->setContentsMargins(6, 0, 0, 0);
    strip_row->addWidget(m_programs, 0, Qt::AlignLeft);
    rows->addLayout(strip_row);
    add_divider();
    m_export = add_entry("bt_export_profile", text_export);
    connect(m_export, &QPushButton::clicked, this, [this] { export_profile_file(this, m_profile); });
    connect(add_entry("bt_import_profile", text_import), &QPushButton::clicked, this,
        &profile_menu::import_profile);
    m_delete = add_entry("bt_delete_profile", text_delete);
    add_entry("bt_share", text_share)->hide(); // there is nowhere to share a profile yet
    add_divider();
    m_desktop = add_entry("bt_set_as_desktop_profile", text_desktop);
    m_switch = add_entry("bt_activate_auto_switch", text_switch);
    m_desktop->setCheckable(true);
    m_switch->setCheckable(true);
    m_for_several += {m_add, m_programs, m_delete, m_desktop, m_switch};

    const auto enter_picker = [this] {
        show_picker();
        m_picker->take_keys();
    };
    connect(m_add, &QPushButton::clicked, this, enter_picker);
    connect(m_programs, &program_strip::program_wanted, this, enter_picker);
    connect(m_delete, &QPushButton::clicked, this, &profile_menu::delete_profile, Qt::QueuedConnection);
    connect(m_desktop, &QPushButton::clicked, this, [this](bool on) { m_profile.set_for_desktop(on); });
    connect(m_switch, &QPushButton::clicked, this, [this](bool on) { m_profile.set_switches_itself(on); });
    attach_to_host(this);
}

QPushButton *profile_menu::add_entry(const char *name, int text)
{
    QPushButton *entry = make_button(name, "entry", text);
    layout()->addWidget(entry);
    return entry;
}

void profile_menu::open(profile_slot &slot, const shown_profile &profile)
{
    close_menu();
    m_slot = &slot;
    m_profile = profile;
    for (QWidget *widget : std::as_const(m_for_several))
        widget->setVisible(profile.kernel->max_profile_count() > 1);
    refresh();
    slot.set_menu_open(true);

    ensurePolished();
    layout()->activate();
    resize(sizeHint().expandedTo({slot.width(), 0}));
    const QPoint corner = slot.mapTo(parentWidget(), QPoint());
    move(std::min(corner.x(), parentWidget()->width() - width()), corner.y() - height() - 2);
    show();
    raise();
    (m_add->isVisible() && m_add->isEnabled() ? m_add : m_export)->setFocus();
    qApp->installEventFilter(this);
}

void profile_menu::refresh()
{
    m_programs->show_profile(m_profile);
    if (!m_profile.kernel)
        return;
    m_add->setEnabled(m_profile.can_add_program());
    m_desktop->setChecked(m_profile.is_for_desktop());
    m_switch->setChecked(m_profile.switches_itself());
    m_delete->setEnabled(
        m_profile.kernel->profile_count() > 1 && !has_fixed_profiles(m_profile.kernel->get_product_type()));
}

void profile_menu::close_menu()
{
    if (!m_slot)
        return;
    qApp->removeEventFilter(this);
    hide_picker();
    if (isAncestorOf(window()->focusWidget()))
        m_slot->arrow()->setFocus();
    std::exchange(m_slot, nullptr)->set_menu_open(false);
    m_profile = {};
    refresh();
    close_file_dialogs(this);
    m_question.cancel();
    hide();
}

void profile_menu::show_picker()
{
    const int left = x() + 1, right = parentWidget()->width() - geometry().right();
    const int width = std::min(running_programs::usual_size.width(), std::max(left, right));
    m_picker->setFixedSize(width, height());
    m_picker->move(right >= width ? geometry().right() : left - width, y());
    m_picker->show();
    m_picker->raise();
}

void profile_menu::hide_picker()
{
    if (m_picker->isAncestorOf(window()->focusWidget()))
        m_add->setFocus();
    m_picker->hide();
}

void profile_menu::import_profile()
{
    choose_profile_file(this, m_profile.kernel->get_product_type(),
        [this](QIODevice &stream) { m_profile.kernel->import_profile(&stream, quint8(m_profile.index)); });
}

void profile_menu::delete_profile()
{
    const shown_profile profile = m_profile;
    if (!profile.kernel || !m_question.ask(profile.name()))
        return;
    close_menu();
    profile.kernel->delete_profile(quint8(profile.index));
    profile.kernel->get_ctrl_center()->apply_all();
}

bool profile_menu::focusNextPrevChild(bool next)
{
    return move_focus_within(*this, next) || QWidget::focusNextPrevChild(next);
}

// The dialogs that it opens are windows of their own.
bool profile_menu::is_elsewhere(const QWidget *pressed) const
{
    const auto is_in = [pressed](const QWidget *widget) {
        return widget == pressed || widget->isAncestorOf(pressed);
    };
    return pressed->window() == window() && !is_in(this) && !is_in(m_picker) && pressed != m_slot->arrow();
}

bool profile_menu::eventFilter(QObject *watched, QEvent *event)
{
    const auto *widget = qobject_cast<QWidget *>(watched);
    if (!widget || !m_slot)
        return false;
    switch (event->type()) {
    case QEvent::MouseButtonPress:
        if (is_elsewhere(widget))
            close_menu();
        break;
    case QEvent::KeyPress:
        if (widget->window() == window() && static_cast<QKeyEvent *>(event)->key() == Qt::Key_Escape)
            close_menu();
        break;
    case QEvent::Resize:
        if (widget == window())
            close_menu();
        break;
    case QEvent::Enter:
        if (widget == m_add && m_add->isEnabled())
            show_picker();
        else if (widget->parent() == this && widget->property("look") == "entry")
            hide_picker();
        break;
    default:
        break;
    }
    return false;
}
