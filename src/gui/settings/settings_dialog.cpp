#include "gui/settings/settings_dialog.h"

#include "foundation/ui_text.h"
#include "gui/settings/settings_pages.h"
#include "gui/settings/software_update.h"
#include "kit/host.h"
#include "kit/message_box.h"
#include "kit/windows.h"
#include "ui_settings_dialog.h"

#include <QScreen>
#include <QScrollArea>
#include <QScrollBar>

CSetting::CSetting(settings_host &host, software_update &update, QWidget *parent)
    : QDialog(parent)
    , m_form(std::make_unique<Ui::CSetting>())
    , m_update(update)
{
    m_form->setupUi(this);
    make_frameless(this, Qt::Dialog, 8);
    new window_mover(this);
    setSizeGripEnabled(true);
    setMinimumSize(QSize(1010, 660).boundedTo(screen()->availableSize()));
    resize(minimumSize());

    update.look_at_files();
    add_page(m_form->bt_general, [&] { return make_general_page(host, update); });
    add_page(m_form->bt_update_center, [&] { return make_update_center(host, update); });
    add_page(m_form->bt_help, [&] { return make_help_page(host); });
    m_form->bt_monitor->hide(); // its page is dormant
    connect(m_form->bt_ok, &QPushButton::clicked, this, &CSetting::reject);
    connect(m_form->btn_close, &QPushButton::clicked, this, &CSetting::reject);
    connect(&update, &software_update::failed, this, &CSetting::show_failure, Qt::QueuedConnection);
    connect(&update, &software_update::changed, this, &CSetting::lock_while_installing);
    attach_to_host(this);
    setWindowTitle(m_form->lb_caption->text());
    setFocus(); // until the user takes up the keyboard
}

CSetting::~CSetting() = default;

// A page is made when it is first wanted, and then keeps what the user has typed or unfolded.
void CSetting::add_page(QAbstractButton *button, std::function<QWidget *()> make)
{
    auto *area = new QScrollArea;
    area->setObjectName("scrollArea");
    area->setWidgetResizable(true);
    area->setFocusPolicy(Qt::NoFocus);
    area->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    area->setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOn);
    area->verticalScrollBar()->setContextMenuPolicy(Qt::NoContextMenu);
    m_form->wg_setting_content->addWidget(area);
    connect(button, &QAbstractButton::clicked, this, [=, this] {
        if (!area->widget())
            area->setWidget(make());
        m_form->wg_setting_content->setCurrentWidget(area);
    });
}

void CSetting::select_page_button(int row)
{
    const QVector<QAbstractButton *> buttons = {
        m_form->bt_general, m_form->bt_update_center, m_form->bt_monitor, m_form->bt_help};
    if (QAbstractButton *button = buttons.value(row))
        button->click();
}

void CSetting::show_failure(int title, int text)
{
    if (std::exchange(m_shows_message, true))
        return;
    const QPointer<CSetting> alive = this;
    show_message(get_ui_text(title), get_ui_text(text));
    if (alive)
        m_shows_message = false;
}

void CSetting::lock_while_installing()
{
    const bool is_installing = m_update.state() == software_update::installing;
    m_form->widget_setting->setAttribute(Qt::WA_TransparentForMouseEvents, is_installing);
    setCursor(is_installing ? Qt::WaitCursor : Qt::ArrowCursor);
}

void CSetting::reject()
{
    if (m_update.state() != software_update::installing)
        QDialog::reject();
}
