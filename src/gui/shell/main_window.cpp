#include "gui/shell/main_window.h"

#include "contracts/run_record.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "foundation/system_helpers.h"
#include "foundation/ui_text.h"
#include "gui/profiles_settings/profile_bar.h"
#include "gui/settings/firmware_wait.h"
#include "gui/settings/settings_dialog.h"
#include "gui/shell/apply_bar.h"
#include "gui/shell/control_center.h"
#include "gui/shell/dim_overlay.h"
#include "gui/shell/header_bar.h"
#include "gui/shell/migration_dialog.h"
#include "gui/shell/page_host.h"
#include "gui/shell/product_strip.h"
#include "gui/shell/settings_link.h"
#include "gui/shell/window_edges.h"
#include "kit/message_box.h"
#include "kit/number_box.h"
#include "kit/typing.h"
#include "kit/windows.h"
#include "persistence/settings.h"
#include "persistence/suite_settings.h"
#include "platform/desktop.h"
#include "platform/input.h"
#include "platform/processes.h"
#include "platform/session.h"

#include <QApplication>
#include <QFileInfo>
#include <QMouseEvent>
#include <QScreen>
#include <QVBoxLayout>
#include <QWindow>

static constexpr int notice = 370; // a title
static constexpr QSize usual_size(1024, 768);
static constexpr QSize least_size(512, 480); // pages scroll; larger, desktops could not fit it to each screen
static constexpr int until_arranged = 300; // ms without a change: desktops take several steps

static void tell_of_no_room(int text)
{
    show_message(get_ui_text(notice), get_ui_text(text).arg(QFileInfo(get_runtime_file({})).path()));
}

main_window::main_window(control_center &center)
    : m_center(center)
    , m_header(new header_bar(*this))
    , m_pages(new page_host(*this))
    , m_buttons(new apply_bar)
    , m_settings(std::make_unique<settings_link>(*this))
{
    setObjectName("MainWindow");
    setWindowTitle("Vexlor Plexa");
    setWindowFlag(Qt::FramelessWindowHint);
    keep_true_place(this);
    m_settling.setSingleShot(true);
    m_settling.setInterval(until_arranged);
    m_settling.callOnTimeout(this, &main_window::settle);
    setMinimumSize(least_size);
    resize(usual_size);

    auto *central = new QWidget;
    central->setObjectName("centralWidget");
    auto *bands = new QVBoxLayout(central);
    bands->setContentsMargins(0, 0, 0, 0);
    bands->setSpacing(0);
    bands->addWidget(m_header);
    bands->addWidget(m_pages, 1);
    add_foot(*bands);
    setCentralWidget(central);
    new window_edges(this);
    restore_place();
    setFocus(); // until the user takes up the keyboard

    m_center.set_page_parent(m_pages->page_parent());
    connect(&m_center, &control_center::dark_changed, this, &main_window::show_darkness);
    connect(&m_center, &control_center::settings_wanted, this, &main_window::open_settings);
    m_center.on_command(
        MSC_OPEN_UPDATE, this, [this](const QByteArray &) { open_settings(CSetting::update_center); });
    connect(&m_center, &control_center::successor_offered, this, &main_window::offer_successor);
    m_center.on_command(MSC_HARDWARE_NOTICE, this, [](const QByteArray &data) {
        qint32 product = 0;
        record_reader in(data);
        get_record(in, &product, sizeof product);
        write_log(QString("[type: %1 has hardware issue").arg(product));
        show_message(global_func_c::get_disp_name(product),
            get_ui_text_by_key(
                "Important: Device HID cannot be detected. Please reconnect your device directly "
                "with the computer and try again.<br>If the problem persists, please contact the "
                "Vexlor support team "));
    });
    m_center.on_command(MSC_SAVE_FAILURE, this,
        [](const QByteArray &reason) { tell_of_save_failure(QString::fromUtf8(reason)); });
    connect(&m_center, &control_center::monitor_has_no_room, this, [] {
        constexpr int not_shown = 5621;
        tell_of_no_room(not_shown);
    });
    connect(&m_center, &control_center::monitor_lost, this, [this](bool while_applying) {
        tell_of_lost_monitor(while_applying);
        end();
    });
    connect(m_pages, &page_host::firmware_update_ended, this, [this] {
        if (m_is_ending && !QApplication::activeModalWidget()) // the user first reads how it went
            close();
    });
    connect(qApp, &QGuiApplication::commitDataRequest, this, &main_window::apply_the_rest);
    hold_logout_while(this, [this] { return m_center.is_applying() || m_pages->is_updating_firmware(); });
}

main_window::~main_window()
{
    m_settings.reset(); // its dialog dims this window
    save_place();
    m_center.release_products();
    m_center.set_slot_widgets({});
}

void main_window::add_foot(QVBoxLayout &bands)
{
    auto *profiles = new profile_bar;
    bands.addWidget(profiles);
    bands.addWidget(m_buttons);
    m_tab_order = {{m_header->findChild<product_strip *>()}, {m_pages->tab_row()}, {m_pages},
        {profiles, true}, {m_buttons}};
    m_center.set_slot_widgets([profiles](int slot) { return profiles->slot_widget(slot); });
    const auto follow = [this, profiles] {
        product_kernel_i *shown = pages().shows_notice() ? nullptr : m_center.get_current_product_kernel();
        profiles->show_product(shown);
        m_buttons->setVisible(shown);
    };
    m_buttons->hide();
    connect(&m_center, &control_center::current_product_changed, profiles, follow);
    connect(&m_center, &control_center::profiles_changed, profiles, follow);
    connect(&m_center, &control_center::devices_changed, profiles, follow);
    connect(m_buttons, &apply_bar::apply_wanted, this, &main_window::apply);
    connect(m_buttons, &apply_bar::auto_apply_due, this, [this] {
        if (m_center.is_main_form_dark())
            return;
        // Pages come from modules, which have meta objects of their own: qobject_cast would find nothing.
        if (auto *typed = dynamic_cast<number_box *>(QApplication::focusWidget()))
            typed->keep_typed();
        m_center.apply_changes();
    });
    connect(&m_center, &control_center::product_left, this, [this](int type) {
        if (m_buttons->is_automatic())
            m_center.apply_later({type});
    });
    connect(&m_center, &control_center::applied, this,
        [this] { m_knows_of_left_out &= m_center.has_left_out(); });
    connect(m_buttons, &apply_bar::cancelled, this, &main_window::cancel);
    connect(m_buttons, &apply_bar::accepted, this, &main_window::apply_and_close);
}

void main_window::tell_of_lost_monitor(bool while_applying)
{
    constexpr int crashed = 5340;
    if (while_applying)
        show_message(get_ui_text(notice),
            get_ui_text_by_key("The background service has ended while it applied your settings. Your device "
                               "may not have all of them. Please start PLEXA again."));
    else if (has_crashed())
        show_message(get_ui_text(notice), get_ui_text(crashed));
}

void main_window::tell_of_save_failure(const QString &reason)
{
    constexpr int warning = 732, not_saved = 4400;
    show_message(
        get_ui_text(warning), get_ui_text(not_saved).arg(global_func_c::get_maker_data_root(), reason));
}

void main_window::apply()
{
    m_center.apply_all();
    when_applied([this] {
        if (!m_is_closing) // or else the closing tells it
            tell_of_left_out();
    });
}

void main_window::apply_and_close()
{
    m_center.apply_all();
    close_when_applied();
}

void main_window::cancel()
{
    m_center.take_back_live_values();
    when_applied([this] {
        m_is_closing = true;
        close();
    });
}

// What AUTO APPLY has not come to yet is not lost when the window closes. True when there is something to
// wait for, or to tell.
bool main_window::apply_the_rest()
{
    if (!m_buttons->is_automatic() || !m_center.has_monitor())
        return m_center.is_applying();
    finish_typing(this);
    m_center.apply_changes();
    return m_center.is_applying() || (m_center.has_left_out() && !m_knows_of_left_out);
}

void main_window::when_applied(const std::function<void()> &act)
{
    if (!m_center.is_applying())
        return act();
    auto *waiting = new QObject(this);
    connect(&m_center, &control_center::applied, waiting, [waiting, act] {
        waiting->deleteLater();
        act();
    });
}

bool main_window::tell_of_left_out()
{
    constexpr int not_applied = 5620;
    m_knows_of_left_out = m_center.has_left_out();
    if (m_knows_of_left_out)
        tell_of_no_room(not_applied);
    return m_knows_of_left_out;
}

// The window stays open when a device has not taken its settings: the user is being told so.
void main_window::close_when_applied()
{
    when_applied([this] {
        m_is_closing = m_is_ending || (!tell_of_left_out() && !QApplication::activeModalWidget());
        if (m_is_closing)
            close();
    });
}

void main_window::end()
{
    m_is_ending = true;
    close();
}

product_list &main_window::products() const
{
    return m_header->products();
}

void main_window::open_settings(int page)
{
    m_settings->open(page);
}

void main_window::offer_successor(const successor_offer &offer)
{
    if (m_successor)
        return m_successor->set_offer(offer);
    m_offer = offer;
    show_offer();
}

// A dialog that the user is in keeps the keyboard: the offer waits for its end.
void main_window::show_offer()
{
    if (!m_offer || QApplication::activeModalWidget())
        return;
    m_successor = new migration_dialog_c(*std::exchange(m_offer, {}), this);
    m_successor->setModal(true); // with open(), a click beside the dialog would take its keyboard away
    m_successor->show();
}

void main_window::toggle_maximized()
{
    setWindowState(windowState() ^ Qt::WindowMaximized);
}

// The program ends with its window, but not before all devices have what was applied, unless it is closed a
// second time. A device whose firmware is half written would not start any more.
void main_window::closeEvent(QCloseEvent *event)
{
    if (m_pages->is_updating_firmware()) {
        event->ignore();
        m_is_closing = false;
        if (!m_is_ending) // asked in here, it would keep everybody else from closing the window
            QTimer::singleShot(0, this, &ask_to_wait_for_firmware);
    } else if (!std::exchange(m_is_closing, true) && apply_the_rest()) {
        event->ignore();
        QTimer::singleShot(0, this, &main_window::close_when_applied); // which may close it
    } else {
        QApplication::quit();
    }
}

// Its place on the screen

void main_window::restore_place()
{
    QByteArray place;
    read_setting(suite_settings_path(), "window_place", place);
    const bool is_restored = restoreGeometry(place);
    const Qt::WindowStates state = windowState();
    setWindowState(Qt::WindowNoState); // a maximised window gets the place that it will return to
    if (!is_restored)
        move(screen()->availableGeometry().center() - rect().center());
    // Qt leaves room for a title bar above the window, and a tall one would end below the screen. Since it
    // was saved, a panel may have come, or the screen's size may have changed.
    keep_on_screen(this);
    m_last_size = size();
    m_scale = devicePixelRatioF();
    setWindowState(state);
}

// Between pixels and points, desktops give a window a little more or less than it asks for.
static bool is_alike(const QSize &one, const QSize &other)
{
    constexpr int slip = 2;
    return qAbs(one.width() - other.width()) <= slip && qAbs(one.height() - other.height()) <= slip;
}

void main_window::follow_desktop()
{
    m_is_rearranged = true;
    m_settling.start();
}

// Desktops themselves fit maximised windows and halves to their screen. Any other that is too large is made
// to fit here, and gets its own size back when there is room again, unless it has got another one by then.
void main_window::settle()
{
    connect(screen(), &QScreen::availableGeometryChanged, this, &main_window::follow_desktop,
        Qt::UniqueConnection);
    connect(screen(), &QScreen::logicalDotsPerInchChanged, this, &main_window::follow_desktop,
        Qt::UniqueConnection); // often all that Qt tells of a screen that gets smaller
    if (is_button_held()) // Plasma ignores what a window asks for while the user moves it
        return m_settling.start();
    tell_true_size(this);
    update(); // Qt may show it as it was at a size that the desktop has refused
    if (windowState() & (Qt::WindowMaximized | Qt::WindowMinimized | Qt::WindowFullScreen))
        return;
    const QSize room = screen()->availableSize();
    const QSize own = get_own_size(room), fitting = own.boundedTo(room);
    // One half of the screen changes neither: when that ends, the desktop may bring back the forced size.
    if (fitting != own || own == m_own_size) {
        m_own_size = own;
        m_forced_size = fitting;
    }
    m_last_size = fitting;
    m_scale = devicePixelRatioF();
    setMinimumSize(least_size.boundedTo(room));
    if (!std::exchange(m_is_rearranged, false) && is_alike(size(), fitting))
        return; // the user may have moved it beyond the edge
    resize(fitting);
    keep_on_screen(this);
}

// Not every new size is the user's: Plasma makes some windows fit by itself, and Qt keeps the pixels of one
// that comes to a screen of another scale.
QSize main_window::get_own_size(const QSize &room) const
{
    const bool is_kept =
        is_alike(size().boundedTo(room), m_last_size.boundedTo(room)) || devicePixelRatioF() != m_scale;
    const QSize wanted = is_kept ? m_last_size : size();
    return is_alike(wanted, m_forced_size) ? m_own_size : wanted;
}

void main_window::save_place() const
{
    write_setting_later(suite_settings_path(), "window_place", saveGeometry());
}

bool main_window::event(QEvent *event)
{
    if (event->type() == QEvent::WinIdChange && windowHandle())
        connect(windowHandle(), &QWindow::screenChanged, &m_settling, qOverload<>(&QTimer::start),
            Qt::UniqueConnection);
    if (event->type() == QEvent::Move || event->type() == QEvent::Resize
        || event->type() == QEvent::WindowStateChange) {
        m_is_rearranged |= isMaximized();
        m_settling.start();
    }
    if (event->type() == QEvent::WindowBlocked || event->type() == QEvent::WindowUnblocked)
        m_center.dim_behind_dialog(event->type() == QEvent::WindowBlocked);
    if (event->type() == QEvent::WindowUnblocked) { // the last dialog has closed
        const bool is_in_use = QGuiApplication::applicationState() == Qt::ApplicationActive;
        QTimer::singleShot(0, this, [this, is_in_use] {
            if (is_in_use)
                take_idle_keyboard();
            m_is_ending ? void(close()) : show_offer();
        });
    }
    return QMainWindow::event(event);
}

// When two dialogs close at once, some desktops give the keyboard to nobody. Only then the window takes it:
// the user may be in another program by now.
void main_window::take_idle_keyboard()
{
    if (QApplication::activeWindow() || QApplication::activeModalWidget())
        return;
    const foreground_program front = get_foreground_program();
    if (front.is_desktop && front.path.isEmpty())
        activateWindow();
    else if (front.path == program_of_process(QCoreApplication::applicationPid()))
        QTimer::singleShot(20, this, &main_window::take_idle_keyboard); // the desktop is busy with the dialog
}

// Presses that no widget takes move the window.
void main_window::keyPressEvent(QKeyEvent *event)
{
    if (!press_button_by_key(*this, *event))
        QWidget::keyPressEvent(event);
}

// During an apply darkness covers the X. There the press counts, as the release is lost when the apply ends
// before it. Further clicks do not cut the apply short.
void main_window::mousePressEvent(QMouseEvent *event)
{
    if (event->button() != Qt::LeftButton || !m_header->is_close_button(event->pos()))
        m_grip = event->pos();
    else if (!m_is_closing)
        close();
}

void main_window::mouseMoveEvent(QMouseEvent *event)
{
    constexpr int least_way = 4; // the pointer gets ahead of the window by so much
    if (!m_grip || event->buttons() != Qt::LeftButton
        || (event->pos() - *m_grip).manhattanLength() < least_way)
        return;
    m_grip.reset();
    windowHandle()->startSystemMove();
    // The desktop keeps the release for itself. Without one, Qt lights up no button beneath the pointer.
    QMouseEvent release(
        QEvent::MouseButtonRelease, event->windowPos(), Qt::LeftButton, Qt::NoButton, event->modifiers());
    QCoreApplication::sendEvent(windowHandle(), &release);
}

void main_window::mouseReleaseEvent(QMouseEvent *)
{
    m_grip.reset();
}

void main_window::mouseDoubleClickEvent(QMouseEvent *event)
{
    if (event->button() == Qt::LeftButton && m_header->geometry().contains(event->pos())
        && !m_header->is_close_button(event->pos()))
        toggle_maximized();
}

// What disappears or is switched off leaves the keyboard to the window, not to the next control, which would
// light up and take the next key.
bool main_window::focusNextPrevChild(bool next)
{
    if (const QWidget *focused = focusWidget(); focused && !(focused->isVisible() && focused->isEnabled()))
        setFocus();
    else
        focus_next_stop(*this, m_tab_order, next);
    return true;
}

// Waiting

void main_window::show_darkness()
{
    const darkness &dark = m_center.dark();
    if (m_overlay && (!dark.is_on || dark.has_animation != m_overlay->has_animation()))
        delete std::exchange(m_overlay, nullptr);
    if (!dark.is_on)
        return;
    if (m_overlay)
        m_overlay->set_darkness(dark);
    else
        m_overlay = new dim_overlay(this, dark);
    place_overlay();
    m_overlay->show();
}

void main_window::place_overlay()
{
    const int top = m_center.dark().covers_header ? 0 : m_header->height();
    m_overlay->place(rect().adjusted(0, top, 0, 0));
}

void main_window::resizeEvent(QResizeEvent *event)
{
    QMainWindow::resizeEvent(event);
    if (m_overlay)
        place_overlay();
}
