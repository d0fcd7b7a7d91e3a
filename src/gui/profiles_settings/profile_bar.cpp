#include "gui/profiles_settings/profile_bar.h"

#include "contracts/product_kernel.h"
#include "gui/profiles_settings/manager_buttons.h"
#include "gui/profiles_settings/profile_menu.h"
#include "gui/profiles_settings/profile_slot.h"
#include "kit/host.h"
#include "profile_view/small_widgets.h"

#include <QGridLayout>
#include <QKeyEvent>

static QWidget *make_band(const char *name, int height)
{
    auto *band = new QWidget;
    band->setObjectName(name);
    band->setFixedHeight(height);
    return band;
}

profile_bar::profile_bar()
    : m_managers(new manager_buttons)
{
    setObjectName("CProfile");
    auto *bands = new QVBoxLayout(this);
    bands->setContentsMargins(0, 0, 0, 0);
    bands->setSpacing(0);
    bands->addWidget(m_title = make_title());
    bands->addWidget(m_slot_row = make_slots());
    for (QAbstractButton *button : findChildren<QAbstractButton *>())
        button->installEventFilter(this);
    show_product(nullptr);
    attach_to_host(this);
}

QWidget *profile_bar::make_title()
{
    constexpr int text_game_profiles = 3103;
    QWidget *band = make_band("wd_back1", 37);
    QLabel *title = make_label("lb_game_profile", "title", text_game_profiles, "EurostileExtBla 16");
    title->setMaximumWidth(295);
    title->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Preferred);
    auto *row = new QHBoxLayout(band);
    row->setContentsMargins(12, 0, 0, 0);
    row->setSpacing(0);
    row->addWidget(title);
    row->addWidget(m_managers);
    return band;
}

QWidget *profile_bar::make_slots()
{
    constexpr int text_add_profile = 3105;
    QWidget *band = make_band("wd_back3", 82);
    auto *row = new QGridLayout(band);
    row->setContentsMargins(11, 0, 11, 0);
    row->setSpacing(9);
    for (int index = 0; index < profile_count; ++index) {
        profile_slot *slot = m_slots[index] = new profile_slot(index);
        row->addWidget(slot, 0, index);
        row->setColumnStretch(index, 1);
        connect(slot, &profile_slot::pressed, this,
            [this, index] { m_product->activate_profile(quint8(index)); });
        connect(slot, &profile_slot::menu_wanted, this, [this, index] { toggle_menu(index); });
    }
    m_plus = make_button("bt_plus_slot", nullptr);
    m_plus->setParent(band);
    m_plus->setProperty("tip_id", text_add_profile);
    m_plus->setFixedSize(25, 24);
    connect(m_plus, &QPushButton::clicked, this, [this] { m_product->add_profile(); });
    return band;
}

void profile_bar::show_product(product_kernel_i *product)
{
    m_product = product;
    const int count = product ? std::min<int>(product->profile_count(), profile_count) : 0;
    const int most = product ? std::min<int>(product->max_profile_count(), profile_count) : 0;
    if (m_menu && (m_menu->profile().kernel != product || m_menu->profile().index >= count))
        m_menu->close_menu();
    if (m_menu)
        m_menu->refresh();

    for (int index = 0; index < profile_count; ++index)
        m_slots[index]->show_profile(index < count ? shown_profile{product, index} : shown_profile(),
            index < count && index == product->current_profile());

    auto *row = static_cast<QGridLayout *>(m_slot_row->layout());
    const bool can_add = count > 0 && count < most;
    if (can_add && m_plus->property("column") != count) {
        m_plus->setProperty("column", count);
        row->removeWidget(m_plus);
        row->addWidget(m_plus, 0, count, Qt::AlignLeft | Qt::AlignVCenter);
    }
    m_plus->setVisible(can_add);

    const bool has_managers = m_managers->show_product(product);
    m_slot_row->setVisible(most > 0);
    m_title->setVisible(most > 0 || has_managers);
    setVisible(product);
}

QWidget *profile_bar::slot_widget(int index) const
{
    return index >= 0 && index < profile_count ? m_slots[index] : nullptr;
}

void profile_bar::toggle_menu(int index)
{
    if (!m_menu)
        m_menu = new profile_menu(window());
    if (m_menu->is_open_for(*m_slots[index]))
        m_menu->close_menu();
    else
        m_menu->open(*m_slots[index], {m_product, index});
}

// Its buttons are one stop of the tabulator key.
bool profile_bar::eventFilter(QObject *, QEvent *event)
{
    const int key = event->type() == QEvent::KeyPress ? static_cast<QKeyEvent *>(event)->key() : 0;
    if (key == Qt::Key_Left || key == Qt::Key_Up)
        return move_focus_within(*this, false);
    return (key == Qt::Key_Right || key == Qt::Key_Down) && move_focus_within(*this, true);
}
