#include "gui/shell/header_bar.h"

#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "foundation/ui_text.h"
#include "gui/settings/settings_dialog.h"
#include "gui/shell/control_center.h"
#include "gui/shell/main_window.h"
#include "gui/shell/pending_updates.h"
#include "gui/shell/product_list.h"
#include "gui/shell/update_prompt.h"
#include "kit/clickable_label.h"
#include "kit/host.h"
#include "ui_header.h"

static constexpr int logo_frames = 32;

header_bar::header_bar(main_window &window)
    : m_window(window)
    , m_center(window.center())
    , m_form(std::make_unique<Ui::CHeader>())
{
    set_up_form(*m_form, this);
    setAttribute(Qt::WA_StyledBackground);
    product_strip *strip = m_form->wd_product_show;
    m_products = new product_list(window, *strip);

    for (QPushButton *arrow : {m_form->bt_left_arrow, m_form->bt_right_arrow}) {
        QSizePolicy policy = arrow->sizePolicy();
        policy.setRetainSizeWhenHidden(true);
        arrow->setSizePolicy(policy);
    }
    connect(strip, &product_strip::scrolled, this, &header_bar::show_arrows);
    connect(m_form->bt_left_arrow, &QPushButton::clicked, strip, [strip] { strip->scroll_places(-1); });
    connect(m_form->bt_right_arrow, &QPushButton::clicked, strip, [strip] { strip->scroll_places(1); });
    connect(m_form->bt_minimized, &QPushButton::clicked, &window, &QWidget::showMinimized);
    connect(m_form->bt_maximized, &QPushButton::clicked, &window, &main_window::toggle_maximized);
    connect(m_form->bt_normal, &QPushButton::clicked, &window, &main_window::toggle_maximized);
    connect(m_form->bt_close, &QPushButton::clicked, &window, &QWidget::close);
    connect(m_form->bt_setting, &QPushButton::clicked, &window,
        [&window] { window.open_settings(CSetting::general); });
    connect(m_form->bt_update_notify, &QPushButton::clicked, &window,
        [&window] { window.open_settings(CSetting::update_center); });
    connect(
        m_form->lb_update_count, &clickable_label_c::clicked, m_form->bt_update_notify, &QPushButton::click);
    connect(&m_center, &control_center::current_product_changed, this, &header_bar::show_versions);
    connect(&m_center, &control_center::devices_changed, this, &header_bar::show_versions);
    connect(&m_center, &control_center::devices_changed, this, &header_bar::show_updates);
    m_center.on_command(MSC_SEARCH_UPDATE_FINISH, this, [this](const QByteArray &) { show_updates(); });

    m_logo.setDuration(2000);
    m_logo.setFrameRange(0, logo_frames);
    connect(&m_logo, &QTimeLine::frameChanged, this, &header_bar::show_logo);
    m_form->bt_update_notify->installEventFilter(this);
    window.installEventFilter(this);
    m_form->bt_normal->hide();
    show_updates();
    show_arrows();
    attach_to_host(this);
}

header_bar::~header_bar() = default;

bool header_bar::is_close_button(const QPoint &point) const
{
    return childAt(point) == m_form->bt_close;
}

void header_bar::retranslate()
{
    show_versions();
    if (isVisible() && m_logo.state() == QTimeLine::NotRunning)
        m_logo.start();
}

void header_bar::show_arrows()
{
    const product_strip *strip = m_form->wd_product_show;
    const bool all_fit = !strip->can_scroll(-1) && !strip->can_scroll(1);
    for (QPushButton *arrow : {m_form->bt_left_arrow, m_form->bt_right_arrow})
        arrow->setVisible(!all_fit);
    m_form->bt_left_arrow->setEnabled(strip->can_scroll(-1));
    m_form->bt_right_arrow->setEnabled(strip->can_scroll(1));
}

// A version 105 reads 1.05.
void header_bar::show_versions()
{
    QString text =
        get_ui_text_by_key("DRIVER") + " V" + global_func_c::get_product_version_text(product::suite);
    if (const int version = m_center.devices().versions.value(m_center.current_product()))
        text += " | " + get_ui_text_by_key("FIRMWARE") + ' '
            + QString("%1").arg(version, 3, 10, QChar('0')).insert(1, '.');
    m_form->lb_ver_info->setText(text);
}

void header_bar::show_updates()
{
    const int count = count_pending_updates(m_center.devices().connected);
    m_form->bt_update_notify->setVisible(count > 0);
    m_form->lb_update_count->setVisible(count > 0);
    m_form->lb_update_count->setNum(count);
}

// The logo comes to life when the window opens.
void header_bar::showEvent(QShowEvent *)
{
    if (m_logo.state() == QTimeLine::NotRunning)
        m_logo.start();
}

// Where not even one product would fit beside the logo, that goes.
void header_bar::resizeEvent(QResizeEvent *)
{
    constexpr int least_width = 616;
    m_form->wd_left_back->setVisible(width() >= least_width);
}

void header_bar::show_logo(int frame)
{
    m_form->lb_logo->setPixmap(
        QPixmap(QString(":/graphics/header/%1logo_animation/%2.png")
                    .arg(language::is_chinese(m_center.get_language()) ? "chinese_" : "")
                    .arg(frame, 2, 10, QChar('0'))));
}

bool header_bar::eventFilter(QObject *object, QEvent *event)
{
    if (object == &m_window && event->type() == QEvent::WindowStateChange) {
        m_form->bt_normal->setVisible(m_window.isMaximized());
        m_form->bt_maximized->setVisible(!m_window.isMaximized());
    } else if (object == m_form->bt_update_notify && event->type() == QEvent::Enter) {
        m_prompt = std::make_unique<update_prompt>();
        m_prompt->show_below(m_form->bt_update_notify);
    } else if (object == m_form->bt_update_notify && event->type() == QEvent::Leave)
        m_prompt.reset();
    return false;
}
