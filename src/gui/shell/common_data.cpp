#include "gui/shell/common_data.h"

#include "foundation/input_settings.h"
#include "foundation/log.h"
#include "gui/shell/control_center.h"
#include "kit/host.h"
#include "persistence/macro_files.h"
#include "persistence/macro_merge.h"
#include "persistence/record.h"

static void try_repeat_delay(const kernel_kb_common_data_t &keyboard)
{
    try_input_setting(input_setting::repeat_delay, 3 - keyboard.repeat_delay); // counted the other way round
}

static void try_repeat_rate(const kernel_kb_common_data_t &keyboard)
{
    try_input_setting(input_setting::repeat_speed, keyboard.repeat_rate);
}

static void try_caret_blink(const kernel_kb_common_data_t &keyboard)
{
    try_input_setting(input_setting::caret_blink_ms, caret_blink_times.value(keyboard.caret_blink));
}

common_data_mgr_c::common_data_mgr_c(control_center &center)
    : m_center(center)
    , m_macros(m_data.macros,
          [this](const QVector<macro_group_t> &) { m_center.send_command(CSC_UPDATE_MACRO_LIST); })
{
}

common_data_mgr_c::~common_data_mgr_c()
{
    take_back_tried_settings();
    if (m_macro_manager)
        m_macro_manager->close();
    m_listeners.release(this);
}

bool common_data_mgr_c::load(const QByteArray &data)
{
    const std::optional<common_data_set> news = read_common_data(data);
    if (!news)
        return false;
    const common_data_set before = m_data;
    const common_data_set told =
        m_told.value_or(common_data_set{m_data.desktop, m_data.timers, m_macros.known});
    m_macros.known = merge_macros(told.macros, m_macros.known, news->macros);
    m_data = merge_common_data(told, m_data, *news);
    m_sent = m_told ? merge_common_data(*m_told, m_sent, *news) : *news;
    m_told = news;
    return m_data != before;
}

bool common_data_mgr_c::send_changes()
{
    if (!has_news())
        return false;
    write_log("Sending common data apply command");
    if (!m_center.send_shared(CSC_APPLY_SETTINGS, write_common_data(m_data)))
        return false;
    m_sent = m_data;
    return true;
}

// Macros

void common_data_mgr_c::show_macro_manager()
{
    if (m_macro_manager)
        return;
    if (!m_told)
        m_macros.take_over(read_user_macros(m_macros.known));
    m_macro_manager = create_component<macro_mgr_fm_i>(component::macro_manager);
    if (m_macro_manager)
        m_macro_manager->exec(this, &m_data.macros);
    m_macro_manager.reset();
}

void common_data_mgr_c::apply_macro_list(const QVector<macro_group_t> *groups)
{
    const QVector<macro_group_t> changed = *groups; // it may be our own
    const QList<macro_change_t> changes =
        m_macro_manager ? m_macro_manager->get_macro_changes() : QList<macro_change_t>();
    m_data.macros = changed;
    m_macros.save();
    tell_of_macros(changes);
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
    return index >= 0 && index < m_data.timers.size() ? &m_data.timers[index] : nullptr;
}

timer_data_t *common_data_mgr_c::find_timer(int id)
{
    for (timer_data_t &timer : m_data.timers)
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
    m_data.timers.append(timer);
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
    m_data.timers.removeAt(int(timer - m_data.timers.constData()));
    m_listeners.notify(&timer_listener_i::on_timer_removed, id);
}

// Mouse and keyboard

void common_data_mgr_c::on_value_changed(int type, int value)
{
    mouse_common_data_t &mouse = m_data.desktop.mouse;
    switch (type) {
    case control_type::pointer_speed:
        mouse.pointer_speed = quint8(value);
        break;
    case control_type::vertical_scroll:
        mouse.vertical_scroll = quint8(value);
        break;
    case control_type::horizontal_tilt:
        mouse.horizontal_tilt = quint8(value);
        break;
    case control_type::double_click:
        mouse.double_click = quint8(value);
        break;
    }
}

void common_data_mgr_c::on_repeat_delay_changed(int position)
{
    kernel_kb_common_data_t &keyboard = m_data.desktop.keyboard;
    keyboard.repeat_delay = quint8(position);
    try_repeat_delay(keyboard);
}

void common_data_mgr_c::on_repeat_rate_changed(int position)
{
    kernel_kb_common_data_t &keyboard = m_data.desktop.keyboard;
    keyboard.repeat_rate = quint8(position);
    try_repeat_rate(keyboard);
}

void common_data_mgr_c::on_blink_rate_changed(int position)
{
    kernel_kb_common_data_t &keyboard = m_data.desktop.keyboard;
    keyboard.caret_blink = quint8(position);
    try_caret_blink(keyboard);
}

void common_data_mgr_c::reset_to_default(int type)
{
    auto &[mouse, keyboard] = m_data.desktop;
    switch (type) {
    case control_type::pointer_speed:
        mouse.pointer_speed = mouse.pointer_trails = mouse.pointer_acceleration = 0;
        break;
    case control_type::vertical_scroll:
        mouse.vertical_scroll = 3;
        mouse.scroll_by_page = 0;
        break;
    case control_type::horizontal_tilt:
        mouse.horizontal_tilt = 3;
        break;
    case control_type::double_click:
        mouse.double_click = 7;
        break;
    case control_type::character_repeat:
        keyboard = {};
        try_repeat_delay(keyboard);
        try_repeat_rate(keyboard);
        try_caret_blink(keyboard);
        break;
    }
}
