#include "gui/shell/common_data.h"

#include "foundation/log.h"
#include "foundation/system_helpers.h"
#include "gui/shell/control_center.h"
#include "kit/host.h"
#include "persistence/macro_files.h"
#include "persistence/record.h"
#include "persistence/settings.h"

#include <QCoreApplication>
#include <QPointer>

static void set_repeat_delay(const kernel_kb_common_data_t &keyboard)
{
    set_keyboard_param(KP_DELAY, keyboard.repeat_delay);
}

static void set_repeat_rate(const kernel_kb_common_data_t &keyboard)
{
    set_keyboard_param(KP_SPEED, keyboard.repeat_rate);
}

static void set_caret_blink(const kernel_kb_common_data_t &keyboard)
{
    set_keyboard_param(KP_CARET_BLINK, caret_blink_times.value(keyboard.caret_blink));
}

common_data_mgr_c::~common_data_mgr_c()
{
    if (m_keyboard.repeat_delay != m_applied_keyboard.repeat_delay)
        set_repeat_delay(m_applied_keyboard);
    if (m_keyboard.repeat_rate != m_applied_keyboard.repeat_rate)
        set_repeat_rate(m_applied_keyboard);
    if (m_keyboard.caret_blink != m_applied_keyboard.caret_blink)
        set_caret_blink(m_applied_keyboard);
    if (m_macro_manager)
        m_macro_manager->close();
    m_listeners.release(this);

    wait_for_savings();
    QCoreApplication::sendPostedEvents(qApp, QEvent::MetaCall); // the monitor is told of saved macros
}

bool common_data_mgr_c::has_changes() const
{
    return write_all(m_mouse, m_timers, m_keyboard) != m_sent || m_macros != m_sent_macros;
}

bool common_data_mgr_c::load(const QByteArray &data)
{
    mouse_common_data_t mouse;
    kernel_kb_common_data_t keyboard;
    QVector<timer_data_t> timers;
    QVector<macro_group_t> macros;
    if (!read_all(data, mouse, timers, keyboard, macros))
        return false;
    const QByteArray news = write_all(mouse, timers, keyboard);
    if (!data.startsWith(news)) // a record of another length
        return false;
    const QByteArray before = write_all(m_mouse, m_keyboard);
    const QVector<macro_group_t> macros_before = m_macros;
    if (m_sent.isEmpty() || !has_changes()) {
        m_mouse = mouse;
        m_timers = timers;
        m_keyboard = keyboard;
    }
    m_applied_keyboard = keyboard;
    m_sent = news;
    if (std::exchange(m_told_macros, macros) != macros) // the same again may have crossed our own on the way
        m_sent_macros = m_macros = macros; // the monitor's are the newest: keyboards record some
    return write_all(m_mouse, m_keyboard) != before || m_macros != macros_before;
}

bool common_data_mgr_c::send_changes()
{
    if (!has_news())
        return false;
    write_log("Sending common data apply command");
    if (!m_center.send_shared(CSC_APPLY_SETTINGS, write_all(m_mouse, m_timers, m_keyboard, m_macros)))
        return false;
    m_sent = write_all(m_mouse, m_timers, m_keyboard);
    m_sent_macros = m_macros;
    m_applied_keyboard = m_keyboard;
    return true;
}

// Macros

void common_data_mgr_c::show_macro_manager()
{
    if (m_macro_manager)
        return;
    m_macro_manager = create_component<macro_mgr_fm_i>(component::macro_manager);
    if (m_macro_manager)
        m_macro_manager->exec(this, &m_macros);
    m_macro_manager.reset();
}

void common_data_mgr_c::apply_macro_list(const QVector<macro_group_t> *groups)
{
    m_macros = *groups;
    save_later([groups = m_macros, center = QPointer(&m_center)] {
        const auto tell_monitor = [center] {
            if (center)
                center->send_command(CSC_UPDATE_MACRO_LIST);
        };
        if (save_user_macros(groups))
            QMetaObject::invokeMethod(qApp, tell_monitor, Qt::QueuedConnection);
    });
    if (m_macro_manager)
        tell_of_macros(m_macro_manager->get_macro_changes());
}

// Products with copies of these macros send the new ones to their devices.
void common_data_mgr_c::tell_of_macros(const QList<macro_change_t> &changes)
{
    QVector<int> affected;
    m_listeners.visit<macro_listener_i>([&](macro_listener_i *listener) {
        if (!listener->on_macros_changed(changes))
            return;
        if (auto *product = query<product_kernel_i>(listener))
            affected += product->get_product_type();
    });
    m_center.apply_later(affected);
}

// Timers

timer_data_t *common_data_mgr_c::timer_at(int index)
{
    return index >= 0 && index < m_timers.size() ? &m_timers[index] : nullptr;
}

timer_data_t *common_data_mgr_c::find_timer(int id)
{
    for (timer_data_t &timer : m_timers)
        if (timer.id == id)
            return &timer;
    return nullptr;
}

static QByteArray to_timer_name(const QString &name)
{
    return cut_text(name, sizeof timer_data_t::name);
}

void common_data_mgr_c::add_timer(int id, const QString &name, int value)
{
    timer_data_t timer{.value = value, .id = id};
    write_text(timer.name, sizeof timer.name, to_timer_name(name));
    m_timers.append(timer);
    m_listeners.notify(&timer_listener_i::on_timer_added, id);
}

void common_data_mgr_c::rename_timer(int id, const QString &name)
{
    timer_data_t *timer = find_timer(id);
    if (!timer || read_text(timer->name, sizeof timer->name) == name)
        return;
    write_text(timer->name, sizeof timer->name, to_timer_name(name));
    m_listeners.notify(&timer_listener_i::on_timer_renamed, id, name);
}

void common_data_mgr_c::remove_timer(int id)
{
    const timer_data_t *timer = find_timer(id);
    if (!timer)
        return;
    m_timers.removeAt(int(timer - m_timers.constData()));
    m_listeners.notify(&timer_listener_i::on_timer_removed, id);
}

// Mouse and keyboard

void common_data_mgr_c::on_value_changed(int type, int value)
{
    switch (type) {
    case control_type::pointer_speed:
        m_mouse.pointer_speed = quint8(value);
        break;
    case control_type::vertical_scroll:
        m_mouse.vertical_scroll = quint8(value);
        break;
    case control_type::horizontal_tilt:
        m_mouse.horizontal_tilt = quint8(value);
        break;
    case control_type::double_click:
        m_mouse.double_click = quint8(value);
        break;
    }
}

void common_data_mgr_c::on_repeat_delay_changed(int position)
{
    m_keyboard.repeat_delay = quint8(position);
    set_repeat_delay(m_keyboard);
}

void common_data_mgr_c::on_repeat_rate_changed(int position)
{
    m_keyboard.repeat_rate = quint8(position);
    set_repeat_rate(m_keyboard);
}

void common_data_mgr_c::on_blink_rate_changed(int position)
{
    m_keyboard.caret_blink = quint8(position);
    set_caret_blink(m_keyboard);
}

void common_data_mgr_c::reset_to_default(int type)
{
    switch (type) {
    case control_type::pointer_speed:
        m_mouse.pointer_speed = m_mouse.pointer_trails = m_mouse.pointer_acceleration = 0;
        break;
    case control_type::vertical_scroll:
        m_mouse.vertical_scroll = 3;
        m_mouse.scroll_by_page = 0;
        break;
    case control_type::horizontal_tilt:
        m_mouse.horizontal_tilt = 3;
        break;
    case control_type::double_click:
        m_mouse.double_click = 7;
        break;
    case control_type::character_repeat:
        m_keyboard = {};
        set_repeat_delay(m_keyboard);
        set_repeat_rate(m_keyboard);
        set_caret_blink(m_keyboard);
        break;
    }
}
