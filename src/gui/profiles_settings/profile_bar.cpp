#include "gui/profiles_settings/profile_bar.h"

#include "contracts/product_kernel.h"
#include "gui/profiles_settings/manager_buttons.h"
#include "gui/profiles_settings/profile_menu.h"
#include "gui/profiles_settings/profile_slot.h"
#include "kit/host.h"
#include "persistence/settings.h"
#include "persistence/suite_settings.h"
#include "platform/clock.h"
#include "profile_view/small_widgets.h"

#include <QApplication>
#include <QGridLayout>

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
    bands->addWidget(make_footer());
    show_product(nullptr);

    // An apply dims the window: not under the user's hand, and not behind a question.
    connect(&m_auto_apply, &QTimer::timeout, this, [this] {
        if (!m_typing.is_typing() && !QApplication::mouseButtons() && !QApplication::activeModalWidget()
            && !QApplication::activePopupWidget())
            emit auto_apply_due();
    });
    attach_to_host(this);
}

QWidget *profile_bar::make_title()
{
    constexpr int text_game_profiles = 3103;
    QWidget *band = make_band("wd_back1", 37);
    QLabel *title = make_label("lb_game_profile", "title", text_game_profiles, "EurostileExtBla 16");
    title->setFixedWidth(295);
    auto *row = new QHBoxLayout(band);
    row->setContentsMargins(12, 0, 0, 0);
    row->setSpacing(0);
    row->addWidget(title);
    row->addWidget(m_managers, 1);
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
        connect(
            slot, &profile_slot::chosen, this, [this, index] { m_product->activate_profile(quint8(index)); });
        connect(slot, &profile_slot::menu_wanted, this, [this, index] { toggle_menu(index); });
    }
    m_plus = make_button("bt_plus_slot", nullptr);
    m_plus->setParent(band);
    m_plus->setProperty("tip_id", text_add_profile);
    m_plus->setFixedSize(25, 24);
    connect(m_plus, &QPushButton::clicked, this, [this] { m_product->add_profile(); });
    return band;
}

QWidget *profile_bar::make_footer()
{
    constexpr int text_ok = 0, text_cancel = 1, text_apply = 457, text_auto_apply = 458;
    QWidget *band = make_band("wd_back5", 45);
    auto *row = new QHBoxLayout(band);
    row->setContentsMargins(11, 0, 11, 0);
    row->setSpacing(8);
    row->addStretch();

    QPushButton *automatic = make_button("bt_auto_apply", nullptr);
    automatic->setCheckable(true);
    automatic->setFixedSize(36, 16);
    row->addWidget(make_label("lb_auto_apply", "hint", text_auto_apply, "EurostileBla 13"));
    row->addWidget(automatic);
    row->addSpacing(15);

    const auto add_button = [&](const char *name, const char *look, int text, void (profile_bar::*signal)()) {
        QPushButton *button = make_button(name, look, text);
        button->setProperty("font_role", "EurostileBla 14");
        button->setMinimumSize(100, 29);
        row->addWidget(button);
        connect(button, &QPushButton::clicked, this, signal);
        return button;
    };
    add_button("bt_ok", nullptr, text_ok, &profile_bar::accepted);
    m_apply = add_button("bt_apply", "action", text_apply, &profile_bar::apply_wanted);
    add_button("bt_cancel", nullptr, text_cancel, &profile_bar::cancelled);

    bool is_automatic = false;
    read_setting(suite_settings_path(), "auto_apply", is_automatic);
    automatic->setChecked(is_automatic);
    set_auto_apply(is_automatic);
    connect(automatic, &QPushButton::toggled, this, [this](bool on) {
        set_auto_apply(on);
        write_setting_later(suite_settings_path(), "auto_apply", on);
    });
    return band;
}

void profile_bar::set_auto_apply(bool on)
{
    constexpr int interval = 5000; // ms
    m_apply->setHidden(on);
    if (on)
        m_auto_apply.start(real_ms(interval));
    else
        m_auto_apply.stop();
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

void profile_bar::set_title_font(const QFont &font)
{
    m_title->findChild<QLabel *>("lb_game_profile")->setFont(font);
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
