#include "gui/shell/product_list.h"

#include "contracts/agent_request.h"
#include "foundation/chip_headsets.h"
#include "foundation/log.h"
#include "foundation/product_pairs.h"
#include "foundation/product_registry.h"
#include "gui/shell/control_center.h"
#include "gui/shell/main_window.h"
#include "gui/shell/page_host.h"
#include "gui/shell/product_menu.h"
#include "gui/shell/product_strip.h"
#include "persistence/settings.h"
#include "platform/clock.h"
#include "platform/hid_bus.h"

#include <QApplication>
#include <QEvent>

product_list::product_list(main_window &window, product_strip &strip)
    : QObject(&strip)
    , m_window(window)
    , m_center(window.center())
    , m_strip(strip)
    , m_shelf(m_center.known_products())
{
    constexpr int longest_swap = 10000; // ms
    m_swap_limit.setSingleShot(true);
    m_swap_limit.setInterval(real_ms(longest_swap));
    connect(&m_swap_limit, &QTimer::timeout, this, &product_list::follow_devices);
    connect(&m_center, &control_center::devices_changed, this, &product_list::follow_devices);
    connect(&m_center, &control_center::product_wanted, this, &product_list::select);
    connect(&m_strip, &product_strip::picked, this, &product_list::select);
    connect(&m_strip, &product_strip::menu_wanted, this, &product_list::open_menu);
    connect(&m_strip, &product_strip::dropped, this, [this](int type, int on) {
        m_shelf.swap(type, on);
        show_places();
    });
    qApp->installEventFilter(this);
    show_places();
}

// Devices come and go

void product_list::follow_devices()
{
    const QSet<int> before = m_connected;
    QSet<int> devices, features, staying = m_held;
    if (awaits_other_half())
        staying += m_swapping;
    for (const int type : m_center.devices().connected + (staying & before))
        if (!is_builtin_product(type))
            devices += type;
        else if (m_center.get_product_kernel(type))
            features += type;
    m_connected = devices + features;
    if (m_connected != before)
        close_product_menu(&m_strip); // the places move, and its product may be back
    m_shelf.show_connected(devices, features);

    add_kernels();
    keep_selection(m_connected - before);
    for (const int type : before - m_connected)
        if (!is_builtin_product(type))
            m_center.remove_product(type);
    show_places();
}

// When a cable is plugged in or out, the monitor serves neither it nor the receiver for a moment. The page
// stays, dimmed, until the other half takes its place.
bool product_list::awaits_other_half()
{
    const QSet<int> &served = m_center.devices().connected;
    const int current = m_center.current_product(), rival = get_rival(current);
    const bool has_waited = current && std::exchange(m_swapping, 0) == current;
    const bool waits = rival && !m_held.contains(current) && !served.intersects({current, rival})
        && (!has_waited || m_swap_limit.isActive())
        && !hid_collections(maker_vendor_id, global_func_c::get_pid(rival)).isEmpty();
    if (waits && !has_waited)
        m_swap_limit.start();
    if (waits || has_waited)
        m_center.wait_for_page(waits);
    m_swapping = waits ? current : 0;
    return waits;
}

void product_list::add_kernels()
{
    const device_list &devices = m_center.devices();
    const auto is_in_console_mode = [&](int type) {
        return is_tobu_orva(type) && devices.ids.value(type).product == global_func_c::get_updating_pid(type);
    };
    for (const int type : m_connected &devices.ready)
        if (!is_in_console_mode(type))
            m_center.add_product(type);
}

// Whoever has just written a device's firmware leaves its id here, so that the program opens with it.
static int get_burned_product()
{
    quint16 pid = 0;
    read_setting(global_func_c::get_product_setting_name(product::firmware_updater), "auto_burn_pid", pid);
    if (!pid)
        return product::none;
    const int type = global_func_c::get_product_type(pid);
    return type ? type : global_func_c::get_updating_product_type(pid);
}

// An unplugged device hands over to its other half, else to what was just plugged in, else to the first that
// is there, until it is back: after a screen lock the devices return one by one.
void product_list::keep_selection(const QSet<int> &newcomers)
{
    const int current = m_center.current_product();
    const bool stays = can_open(current);
    if (!stays && !m_awaited && m_window.pages().shows_update_result() && !can_open(get_partner(current))
        && std::all_of(newcomers.begin(), newcomers.end(), is_builtin_product))
        return; // he has it in his hand, or it starts anew
    if (current && !stays && !m_awaited)
        m_awaited = current;
    for (const int half : {m_awaited, get_partner(m_awaited)})
        if (can_open(half)) {
            m_awaited = 0;
            return select(half);
        }
    if (stays) {
        if (!m_held.contains(current)
            && (newcomers.contains(current) || m_window.pages().shows_old_news(current)))
            open(current);
        return;
    }
    const int preferred = current ? get_partner(current) : get_burned_product();
    int next = can_open(preferred) ? preferred : find_first(newcomers, false);
    if (!next)
        next = find_first(m_connected, is_builtin_product(current));
    if (next)
        open(next);
    else
        clear_selection();
}

bool product_list::can_open(int type) const
{
    return m_connected.contains(type) && m_shelf.places().contains(type);
}

// Who works with another device meanwhile is not called away from it. Answering a message is no such work.
bool product_list::eventFilter(QObject *watched, QEvent *event)
{
    const bool is_input = event->type() == QEvent::MouseButtonPress || event->type() == QEvent::KeyPress;
    if (is_input && m_window.isAncestorOf(qobject_cast<QWidget *>(watched)))
        m_awaited = 0;
    return false;
}

// Only a feature of the program hands over to another: a device that comes back must find its place free.
int product_list::find_first(const QSet<int> &types, bool with_features) const
{
    for (const int type : m_shelf.places())
        if (types.contains(type) && (with_features || !is_builtin_product(type)))
            return type;
    return 0;
}

void product_list::release(int type)
{
    m_held -= type;
    if (type == m_center.current_product())
        open(type); // says what to do now
    follow_devices();
}

// The selected product

void product_list::clear_selection()
{
    m_window.pages().leave_product();
    m_center.set_current_product(product::none);
    m_window.pages().show_welcome();
    m_center.wait_for_page(false);
}

void product_list::select(int type)
{
    if (!can_open(type))
        m_awaited = type;
    else if (type != m_center.current_product())
        open(type);
}

void product_list::open(int type)
{
    product_kernel_i *previous = m_center.get_current_product_kernel();
    m_window.pages().leave_product();
    m_center.set_current_product(type);
    show_places();

    product_kernel_i *product = m_center.get_current_product_kernel();
    const bool has_pages = m_window.pages().can_show(type);
    m_center.set_dark_text({});
    m_center.announce_current_product(previous);
    if (!has_pages || !product) {
        m_center.wait_for_page(false);
        return;
    }
    const bool is_finished = m_center.has_settings(*product), is_active = product->is_active();
    write_log(QString("set_current_product, finish: %1 active: %2").arg(is_finished).arg(is_active), false);
    m_center.wait_for_page(!is_finished || !is_active);
    m_window.pages().show_current_page();
}

// The strip

void product_list::show_places()
{
    const device_list &devices = m_center.devices();
    const bool can_uninstall = is_agent_installed();
    QVector<product_place> places;
    for (const int type : m_shelf.places())
        places.append({
            .type = type,
            .name = global_func_c::get_disp_name(type),
            .is_connected = m_connected.contains(type),
            .needs_update = !devices.ready.contains(type) && type != m_swapping,
            .has_menu = !m_connected.contains(type) && can_uninstall,
        });
    m_strip.show_products(places, m_center.current_product());
}

void product_list::open_menu(int type)
{
    const QRect place = m_strip.get_place(type);
    const QPoint below = m_strip.mapToGlobal({place.center().x(), place.bottom()});
    open_product_menu(type, below, &m_strip, [this, type] { remove_product(type); });
}

void product_list::remove_product(int type)
{
    QVector<int> package = {type};
    if (const product_pair *pair = find_product_pair(type); pair && pair->one_package)
        package = {pair->device, pair->partner};
    for (const int member : package)
        if (m_connected.contains(member)) // it came back meanwhile
            return;
    if (!uninstall_products(package))
        return;
    m_shelf.remove(package);
    show_places();
}
