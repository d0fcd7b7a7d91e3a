#include "gui/shell/migration_dialog.h"

#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "foundation/ui_text.h"
#include "kit/colours.h"
#include "kit/host.h"
#include "kit/windows.h"
#include "persistence/settings.h"
#include "persistence/suite_settings.h"
#include "platform/desktop.h"
#include "ui_migration_dialog.h"

static constexpr auto download_address =
    "https://" SUCCESSOR_HOST "/support/generated/software/0-319/Plexa-II.zip";

migration_dialog_c::migration_dialog_c(const successor_offer &offer, QWidget *window)
    : QDialog(window)
    , m_form(std::make_unique<Ui::migration_dialog_c>())
    , m_offer(offer)
{
    make_frameless(this, Qt::Dialog, 6);
    setAttribute(Qt::WA_DeleteOnClose);
    set_up_form(*m_form, this);
    for (vexlor_button_c *button : {m_form->download_button, m_form->next_button}) {
        button->set_hover_color(colour::accent);
        button->set_press_color(colour::accent);
        button->setIconSize({24, 24});
    }
    m_form->dont_show_check->set_checked_color(colour::accent_dark);
    m_form->download_button->set_style(vexlor_button_c::LEFT);
    m_form->next_button->set_style(vexlor_button_c::RIGHT);

    connect(m_form->close_button, &QPushButton::clicked, this, &QDialog::reject);
    connect(m_form->next_button, &QPushButton::clicked, this, &migration_dialog_c::go_on);
    connect(m_form->download_button, &QPushButton::clicked, this, &migration_dialog_c::download);
    connect(this, &QDialog::finished, this, &migration_dialog_c::save_settings);
    attach_to_host(this);
    m_form->next_button->setFocus();
}

migration_dialog_c::~migration_dialog_c() = default;

void migration_dialog_c::set_offer(const successor_offer &offer)
{
    m_offer = offer;
    retranslate();
}

// Texts

static QString list_products(int heading, const QList<int> &types)
{
    QString list = get_ui_text(heading);
    for (const int type : types)
        list += "\n • " + global_func_c::get_disp_name(type);
    return list;
}

static QString capitalize(const QString &text)
{
    return text.left(1).toUpper() + text.mid(1).toLower();
}

void migration_dialog_c::retranslate()
{
    const bool serves_all = m_offer.unsupported.isEmpty();
    constexpr int introduction = 1115, all_supported = 5040, some_supported = 5041;
    const int result = serves_all ? all_supported : some_supported;
    m_form->lb_home_description->setText(get_ui_text(m_shows_devices ? result : introduction));
    m_form->lb_supported_devices->setText(list_products(1121, m_offer.supported)
        + (serves_all ? QString() : "\n\n" + list_products(1122, m_offer.unsupported)));
    m_form->scrollArea_support->setVisible(m_shows_devices);

    m_form->download_button->setText(get_ui_text_by_key("Download PLEXA II"));
    m_form->download_button->setVisible(m_shows_devices);
    m_form->next_button->setText(m_shows_devices ? get_ui_text(1116) : capitalize(get_ui_text(764)));
    m_form->next_button->setIcon(
        QIcon(m_shows_devices ? ":/graphics/Plexa2/check.png" : ":/graphics/Plexa2/arrow-right.png"));
    fit();
}

// In the middle of the window, whatever its size.
void migration_dialog_c::fit()
{
    for (vexlor_button_c *button : {m_form->download_button, m_form->next_button})
        button->setFixedWidth(button->fontMetrics().horizontalAdvance(button->text()) + 70);
    layout()->activate();
    resize(minimumWidth(), layout()->totalHeightForWidth(minimumWidth()));
    move(parentWidget()->geometry().center() - rect().center());
}

// Buttons

void migration_dialog_c::go_on()
{
    if (m_shows_devices)
        return reject();
    m_shows_devices = true;
    retranslate();
}

void migration_dialog_c::download()
{
    if (open_address(download_address)) // otherwise the user may try again
        accept();
}

void migration_dialog_c::save_settings() const
{
    settings_file settings(suite_settings_path());
    settings.write("MigrationEnable", m_form->dont_show_check->isChecked());
    settings.write("MigrationSupport", m_offer.supported);
    settings.write("MigrationUnsupport", m_offer.unsupported);
}
