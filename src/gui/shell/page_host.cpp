#include "gui/shell/page_host.h"

#include "foundation/fonts.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "gui/shell/control_center.h"
#include "gui/shell/firmware_host.h"
#include "gui/shell/main_window.h"
#include "gui/shell/page_notice.h"
#include "gui/shell/product_list.h"
#include "kit/host.h"
#include "persistence/settings.h"
#include "persistence/suite_settings.h"
#include "ui_control.h"

#include <QScrollBar>
#include <QWheelEvent>
#include <QWindow>

static constexpr int wheel_step = 100;
static constexpr int least_page_width = 948; // on one half of a Full HD screen, beside the scroll bar

// The pages get darker where there is more to scroll to.
static QWidget *make_fade(const char *name, QWidget *parent)
{
    auto *fade = new QLabel(parent);
    fade->setObjectName(name);
    fade->setPixmap(QPixmap(QString(":/graphics/control/%1.png").arg(name)));
    fade->setScaledContents(true);
    fade->setAttribute(Qt::WA_TransparentForMouseEvents);
    fade->hide();
    return fade;
}

page_host::page_host(main_window &window)
    : m_center(window.center())
    , m_form(std::make_unique<Ui::CControl>())
{
    set_up_form(*m_form, this);
    setAttribute(Qt::WA_StyledBackground);
    m_bar = m_form->scrollArea->verticalScrollBar();
    m_bar->setObjectName("control_scroll");
    m_sideways = m_form->scrollArea->horizontalScrollBar();
    for (QScrollBar *bar : {m_bar, m_sideways})
        bar->setContextMenuPolicy(Qt::NoContextMenu);
    m_bar->installEventFilter(this);
    m_form->scrollArea->viewport()->installEventFilter(this);
    page_parent()->setMinimumWidth(least_page_width);
    m_fade_top = make_fade("fade_top", this);
    m_fade_bottom = make_fade("fade_bottom", this);
    m_notice = new page_notice(window, this);
    m_firmware = new firmware_host(m_center, this);
    m_form->wd_prompt->hide();

    connect(m_bar, &QScrollBar::rangeChanged, this, [this] {
        restore_scroll();
        update_prompt();
        update_fades();
    });
    connect(m_bar, &QScrollBar::valueChanged, this, [this](int position) {
        m_wanted_scroll = position;
        update_fades();
        m_rest.start();
    });
    connect(m_sideways, &QScrollBar::valueChanged, this, [this] { m_rest.start(); });
    m_rest.setSingleShot(true);
    m_rest.setInterval(50);
    connect(&m_rest, &QTimer::timeout, this, &page_host::point_again);
    connect(m_bar, &QScrollBar::actionTriggered, this, [this] {
        m_glide.stop();
        on_user_scrolled(m_bar->sliderPosition());
    });
    m_glide.setDuration(180);
    m_glide.setEasingCurve(QEasingCurve::OutCubic);
    connect(&m_glide, &QVariantAnimation::valueChanged, m_bar,
        [this](const QVariant &value) { m_bar->setValue(value.toInt()); });
    connect(m_form->bt_prompt_arrow, &QPushButton::clicked, this, [this] {
        m_bar->setValue(m_bar->maximum());
        leave_prompt();
    });
    connect(m_firmware, &firmware_host::update_started, this,
        [&window](int type) { window.products().hold(type); });
    connect(m_firmware, &firmware_host::update_finished, this, [this, &window](int type) {
        window.products().release(type);
        emit firmware_update_ended();
    });
    connect(&m_center, &control_center::current_product_changed, this, &page_host::build_tabs);
    connect(&m_center, &control_center::kernels_changed, this, [this] {
        if (m_center.current_product() == product::gui_lighting) // its level counts the kinds of devices
            page_parent()->update();
    });
    connect(&m_center, &control_center::wheel_switched, this,
        [this](bool enabled) { m_wheel_enabled = enabled; });
    connect(&m_center, &control_center::shared_settings_changed, this, &page_host::refresh_page);
    show_welcome();
    attach_to_host(this);
}

page_host::~page_host() = default;

QWidget *page_host::page_parent() const
{
    return m_form->scrollAreaWidgetContents_7;
}

QWidget *page_host::tab_row() const
{
    return m_form->wd_button_back;
}

// The selected product

static QString get_page_key(int type)
{
    return "control_page_" + global_func_c::get_alias_name(type);
}

static QString get_scroll_key(int type, int page)
{
    return QString("scroll_pos_%1_%2").arg(global_func_c::get_alias_name(type)).arg(page);
}

void page_host::leave_product()
{
    if (product_kernel_i *product = m_center.get_current_product_kernel())
        product->hide_page();
    clear_tabs();
    show_notice(false);
    m_firmware->hide();
}

bool page_host::can_show(int type)
{
    const page_obstacle obstacle = find_obstacle(m_center, type);
    if (obstacle != page_obstacle::none)
        m_notice->show_obstacle(obstacle, type);
    if (obstacle == page_obstacle::old_firmware || obstacle == page_obstacle::firmware_failed)
        m_firmware->show_product(type);
    show_notice(obstacle != page_obstacle::none);
    return obstacle == page_obstacle::none;
}

bool page_host::shows_old_news(int type) const
{
    return shows_notice() && find_obstacle(m_center, type) != m_notice->shown_obstacle();
}

bool page_host::shows_update_result() const
{
    const page_obstacle shown = m_notice->shown_obstacle();
    return shows_notice()
        && (shown == page_obstacle::firmware_updated || shown == page_obstacle::firmware_failed);
}

void page_host::show_welcome()
{
    m_notice->show_obstacle(m_center.misses_monitor() ? page_obstacle::no_monitor
            : m_center.knows_devices()                ? page_obstacle::no_device
                                                      : page_obstacle::searching,
        product::none);
    show_notice(true);
}

bool page_host::shows_notice() const
{
    return !m_notice->isHidden();
}

bool page_host::is_updating_firmware() const
{
    return m_firmware->is_updating();
}

void page_host::show_notice(bool shown)
{
    m_notice->setVisible(shown);
    m_form->wd_button_back->setVisible(!shown);
    m_form->scrollArea->setVisible(!shown);
    if (shown)
        m_form->wd_prompt->hide();
    update_fades();
}

void page_host::show_current_page()
{
    if (product_kernel_i *product = m_center.get_current_product_kernel())
        product->show_page(m_page);
    if (window()->focusWidget() == window())
        m_form->scrollArea->setFocus(); // keys scroll the page
    update_prompt();
}

void page_host::refresh_page()
{
    if (m_notice->isHidden())
        show_current_page();
}

// Tabs

void page_host::clear_tabs()
{
    for (const page_tab &tab : m_tabs)
        delete tab.button;
    m_tabs.clear();
}

void page_host::build_tabs()
{
    clear_tabs();
    product_kernel_i *product = m_center.get_current_product_kernel();
    if (!product)
        return;
    m_page = page_id::settings;
    read_setting(suite_settings_path(), get_page_key(m_center.current_product()), m_page);
    if (!product->find_page(m_page) && product->get_page_count() > 0 && product->get_page(0))
        m_page = product->get_page(0)->get_id();
    m_wanted_scroll = 0;
    m_bar->setValue(0);

    for (int i = 0; i < product->get_page_count(); ++i) {
        product_function_page_i *page = product->get_page(i);
        QPushButton *button = page ? page->get_tab_button() : nullptr;
        if (!button)
            continue;
        const int id = page->get_id();
        button->setProperty("look", "tab");
        button->setCheckable(true);
        button->setAutoExclusive(true);
        connect(button, &QPushButton::toggled, button,
            [button](bool is_open) { button->setFocusPolicy(is_open ? Qt::TabFocus : Qt::NoFocus); });
        button->setFocusPolicy(Qt::NoFocus);
        button->setChecked(id == m_page);
        button->setSizePolicy(QSizePolicy::Minimum, QSizePolicy::Expanding);
        m_form->horizontalLayout->insertWidget(m_tabs.size(), button);
        connect(button, &QPushButton::clicked, this, [this, id] { open_tab(id); });
        m_tabs.append({id, button});
    }
    fit_tabs();
}

void page_host::on_language_applied()
{
    m_firmware->set_language(m_center.get_language());
    fit_tabs();
    refresh_page(); // some of its texts are made from values
}

void page_host::fit_tabs()
{
    const int language = m_center.get_language();
    const QFont font = get_font(
        {.family = "EurostileBla", .pixel_size = language::is_chinese(language) ? 13 : 14}, language);
    for (const page_tab &tab : m_tabs) {
        tab.button->setFont(font);
        if (const QString text = tab.button->text(); !text.isEmpty())
            tab.button->setFixedWidth(QFontMetrics(font).horizontalAdvance(text) + 48);
    }
}

void page_host::open_tab(int page)
{
    if (page == m_page)
        return;
    const int type = m_center.current_product();
    settings_file settings(suite_settings_path());
    settings.write(get_scroll_key(type, m_page), m_bar->value());
    settings.write(get_page_key(type), page);
    m_wanted_scroll = 0;
    settings.read(get_scroll_key(type, page), m_wanted_scroll);
    settings.save_later();
    m_page = page;
    show_current_page();
    restore_scroll();
}

// Scrolling

// A page gets its height some time after it was shown.
void page_host::restore_scroll()
{
    m_glide.stop();
    const int wanted = m_wanted_scroll;
    m_bar->setValue(wanted);
    m_wanted_scroll = wanted;
}

void page_host::on_user_scrolled(int position)
{
    if (position == m_bar->maximum())
        leave_prompt();
}

QString page_host::prompt_key() const
{
    return QString("prompt_arrow_%1_%2").arg(m_center.current_product()).arg(m_page);
}

// An arrow below the page says that it goes on, until the user has been there.
void page_host::update_prompt()
{
    const int hidden_height = page_parent()->height() + m_form->wd_button_back->height() - height();
    quint8 is_wanted = hidden_height > m_bar->singleStep() && m_center.get_current_product_kernel();
    if (is_wanted)
        read_setting(suite_settings_path(), prompt_key(), is_wanted);
    m_form->bt_prompt_arrow->setVisible(is_wanted);
    m_form->wd_prompt->setVisible(is_wanted && m_notice->isHidden());
}

// Its room stays for now: the page shall not move under the user's eyes.
void page_host::leave_prompt()
{
    if (m_form->bt_prompt_arrow->isHidden())
        return;
    m_form->bt_prompt_arrow->hide();
    settings_file settings(suite_settings_path());
    settings.write(prompt_key(), quint8(0));
    settings.save_later();
}

void page_host::update_fades()
{
    const int below = m_sideways->maximum() > 0 ? m_sideways->sizeHint().height() : 0;
    const QRect area = m_form->scrollArea->geometry().adjusted(0, 0, -m_bar->sizeHint().width(), -below);
    m_fade_top->setGeometry(area.left(), area.top(), area.width(), m_fade_top->sizeHint().height());
    QRect bottom = m_fade_top->geometry();
    bottom.moveBottom(area.bottom());
    m_fade_bottom->setGeometry(bottom);
    const bool has_pages = m_notice->isHidden();
    m_fade_top->setVisible(has_pages && m_bar->value() > 0);
    m_fade_bottom->setVisible(has_pages && m_bar->value() < m_bar->maximum());
}

// The page has moved below the pointer: what is there now lights up, and nothing else.
void page_host::point_again()
{
    QWindow *screen_window = window()->windowHandle();
    const QPoint pointer = QCursor::pos();
    if (screen_window && m_form->scrollArea->underMouse() && !QGuiApplication::mouseButtons())
        QCoreApplication::postEvent(screen_window,
            new QMouseEvent(QEvent::MouseMove, screen_window->mapFromGlobal(pointer),
                screen_window->mapFromGlobal(pointer), pointer, Qt::NoButton, Qt::NoButton, Qt::NoModifier,
                Qt::MouseEventSynthesizedByApplication));
}

// The wheel moves a page smoothly.
bool page_host::eventFilter(QObject *object, QEvent *event)
{
    if (event->type() != QEvent::Wheel || (object != m_bar && object != m_form->scrollArea->viewport()))
        return false;
    const auto *wheel = static_cast<QWheelEvent *>(event);
    const int turn = wheel->angleDelta().y();
    if (m_sideways->maximum() > 0
        && (wheel->modifiers() & Qt::ShiftModifier || qAbs(wheel->angleDelta().x()) > qAbs(turn))) {
        if (m_wheel_enabled)
            QCoreApplication::sendEvent(m_sideways, event);
        return true;
    }
    const bool is_gliding = m_glide.state() == QAbstractAnimation::Running;
    const int from = is_gliding ? m_glide.endValue().toInt() : m_bar->value();
    const int to = qBound(0, from - turn * wheel_step / QWheelEvent::DefaultDeltasPerStep, m_bar->maximum());
    if (!m_wheel_enabled || to == from)
        return true;
    m_glide.stop();
    m_glide.setStartValue(m_bar->value());
    m_glide.setEndValue(to);
    m_glide.start();
    on_user_scrolled(to);
    return true;
}

void page_host::resizeEvent(QResizeEvent *)
{
    m_notice->setGeometry(rect());
    m_firmware->setGeometry(rect());
    update_prompt();
    update_fades();
}
