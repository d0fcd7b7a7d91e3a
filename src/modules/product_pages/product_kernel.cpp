#include "modules/product_pages/product_kernel.h"

#include "contracts/common_data.h"
#include "contracts/ipc.h"
#include "foundation/product_registry.h"
#include "kit/host.h"
#include "modules/product_pages/page_table.h"
#include "products/base/key_access.h"
#include "products/base/state_profiles.h"

#include <QBuffer>
#include <QScopedValueRollback>

product_kernel::product_kernel(std::unique_ptr<product_state> state, std::unique_ptr<product_state> known)
    : kernel_with_profiles(std::move(state))
    , m_known(std::move(known))
{
}

product_kernel::~product_kernel()
{
    hide_page();
    detach_listener_from(m_host, static_cast<listener_i *>(this));
    detach_listener_from(get_common_data_mgr(), static_cast<listener_i *>(this));
}

void *product_kernel::query_interface(const guid &id)
{
    if (id == product_keydeck_i::iid)
        return m_state->ability<smart_key_ability>() ? static_cast<product_keydeck_i *>(this) : nullptr;
    void *found = find_interface<product_kernel_i, listener_mgr_i, listener_i, ctrl_center_listener_i,
        live_values_i, unapplied_changes_i, profile_changes_i>(this, id);
    for (const auto &page : m_pages)
        if (!found && id != product_function_page_i::iid)
            found = page->query_interface(id);
    return found;
}

void product_kernel::init(ctrl_center_kernel_i *host, QWidget *page_parent)
{
    m_host = host;
    m_panels.create(*this, *m_state);
    const page_context product{*this, *m_state, m_panels};
    m_pages = make_pages(product);
    m_away_page = make_away_page(product);
    m_away_page->set_parent(page_parent);
    for (const auto &page : m_pages) {
        page->set_parent(page_parent);
        page->init();
    }
    attach_listener_to(m_host, static_cast<listener_i *>(this));
    attach_listener_to(get_common_data_mgr(), static_cast<listener_i *>(this));
    send_command(CSC_GET_ALL_DATA, {});
}

// --- pages ---

product_function_page_i *product_kernel::find_page(int page_id)
{
    for (const auto &page : m_pages)
        if (page->get_id() == page_id)
            return page.get();
    return nullptr;
}

product_function_page_i *product_kernel::get_page(int index)
{
    return index >= 0 && index < get_page_count() ? m_pages[index].get() : nullptr;
}

void product_kernel::show_page(int page_id)
{
    m_wanted = static_cast<product_page *>(find_page(page_id));
    refresh_page();
}

void product_kernel::hide_page()
{
    m_wanted = nullptr;
    refresh_page();
}

// A page that stays keeps its form: the user may be at work on it.
void product_kernel::refresh_page()
{
    product_page *page = m_wanted && m_state->is_away() ? m_away_page.get() : m_wanted;
    product_page *before = std::exchange(m_shown, page);
    if (before && before != page)
        before->hide();
    if (page && page == before)
        page->refresh();
    else if (page)
        page->show();
}

const void *product_kernel::key_parl_record(quint8 profile, int key_code)
{
    for (const auto &page : m_pages)
        if (const void *record = page->key_parl_record(profile, key_code))
            return record;
    return nullptr;
}

// --- to the monitor ---

void product_kernel::send_command(quint32 command, const QString &key)
{
    if (command == CSC_DRIVERRESET)
        drop_changes();
    if (m_host)
        m_host->send_to_monitor(this, command, key);
}

void product_kernel::send_at_once(quint32 command, const QByteArrayList &names)
{
    if (!m_is_known || m_state->m_profile != m_known->m_profile) // the device is not in the profile on show
        return;
    if (command != CSC_APPLY_SETTINGS)
        for (const QByteArray &name : names)
            m_tried_out.try_emplace(
                {m_known->profile(), name}, m_known->find_value(name)->get(m_known->profile()));
    note_sent(names);
    send_command(command, share(m_known->write_answer()));
}

bool product_kernel::take_back()
{
    const auto tried_out = m_tried_out;
    if (tried_out.empty())
        return false;
    drop_changes();
    for (const auto &[place, value] : tried_out)
        m_state->find_value(place.second)->set(place.first, value);
    return has_changes();
}

void product_kernel::note_sent(const QByteArrayList &names)
{
    const int profile = m_state->profile();
    m_outdated += qHash(m_known->fields().write_answer());
    for (const QByteArray &name : names)
        m_known->find_value(name)->set(profile, m_state->find_value(name)->get(profile));
}

// Stored profiles are none of the device's settings.
void product_kernel::drop_changes()
{
    keep();
    m_outdated.clear();
    m_is_applying = false;
    const QByteArray stored = m_state->m_stored_profiles;
    m_state->read(m_known->write());
    m_state->m_stored_profiles = stored;
    show_state();
}

QString product_kernel::share(const QByteArray &bytes)
{
    static share_memory_pool_c blocks; // the monitor may read the last ones when the product has left
    return blocks.share(global_func_c::get_alias_name(get_product_type()), bytes);
}

QString product_kernel::put_share_memory(QBuffer *data)
{
    return share(data->data());
}

bool product_kernel::has_changes()
{
    return !get_changes().is_empty();
}

unapplied_changes product_kernel::get_changes()
{
    if (!m_is_known)
        return m_brought_back;
    take_stored_profiles();
    unapplied_changes changes{m_known->write_answers(), m_state->write_answers()};
    if (m_known->profile() != m_state->profile()) {
        const QScopedValueRollback in_use(m_known->m_profile);
        select_profile(*m_known, m_state->profile());
        changes.is_only_a_look = m_known->write_answers() == changes.wanted;
    }
    return changes;
}

void product_kernel::repeat_changes(const unapplied_changes &changes)
{
    const QByteArrayList &before = changes.before, &wanted = changes.wanted;
    QByteArrayList shown = m_state->write_answers();
    if (before.size() != shown.size() || wanted.size() != shown.size())
        return;
    for (int value = 0; value < shown.size(); ++value)
        if (wanted[value] != before[value])
            shown[value] = wanted[value];
    m_state->read_answer(shown.join());
}

// Without news only the product on show is told again: it may have missed the last time, and the monitor
// writes no more than what is missing.
bool product_kernel::apply()
{
    keep();
    if (!m_is_known)
        return apply_brought_back();
    const bool is_on_show = m_host && m_host->get_current_product_kernel() == this && !m_state->is_away();
    if (!has_changes() && !is_on_show)
        return false;
    const QByteArray wanted = m_state->write_answer();
    const QString key = share(wanted);
    if (key.isEmpty())
        return false;
    send_command(CSC_APPLY_SETTINGS, key);
    m_is_applying = true;
    m_known->read_answer(wanted);
    return true;
}

bool product_kernel::apply_brought_back()
{
    const QString key = m_brought_back.is_empty() ? QString() : share(m_brought_back.settings());
    if (key.isEmpty())
        return false;
    m_brought_back = {};
    send_command(CSC_APPLY_SETTINGS, key);
    send_command(CSC_GET_ALL_DATA, {}); // the settings that are on the way are older
    return true;
}

// --- from the monitor ---

void product_kernel::on_monitor_record(const ipc_data_s *record)
{
    const QByteArray data = read_share_memory(record->text());
    const bool was_away = m_state->is_away();
    if (record->command == MSC_GET_ALL_DATA)
        on_all_data(data);
    else if (record->command == MSC_GET_PROFILE_SETTING)
        on_profile(data);
    if (record->command != MSC_GET_ALL_DATA)
        m_state->take_news(record->command, data, *m_known);
    for (const auto &page : m_pages)
        page->on_record(record->command, data);
    for (const auto &panel : m_panels.all())
        panel->on_record(record->command, data);
    if (record->command == MSC_WIRELESS_STATUS && was_away == m_state->is_away())
        show_readings();
    else
        show_state();
}

// Battery and signal may come every second, and must not take away what the user is typing.
void product_kernel::show_readings()
{
    for (const auto &panel : m_panels.all())
        if (std::ranges::count(panel->row().box.rows, plain_row::reading, &plain_row::kind))
            panel->refresh();
}

// What the user is at work on belongs to the profile on show.
void product_kernel::prepare_page_for(int profile)
{
    if (m_shown && profile != m_state->profile())
        m_shown->end_edits();
}

// What the user has changed and not applied yet stays. All else is as the device has it now.
void product_kernel::on_all_data(const QByteArray &bytes)
{
    take_stored_profiles();
    const QByteArrayList before = m_known->write_answers();
    if (!m_known->read(bytes))
        return;
    prepare_page_for(m_known->profile());
    QByteArrayList shown = m_state->write_answers();
    QByteArrayList now = m_known->write_answers();
    // It may have crossed an apply or a live change.
    if (m_is_applying || m_outdated.contains(qHash(m_known->fields().write_answer()))) {
        m_has_missed_news = m_is_applying && now != before;
        m_known->read_answer(before.join());
        now = before;
    }
    for (int value = 0; value < now.size(); ++value)
        if (!m_is_known || shown[value] == before[value])
            shown[value] = now[value];
    m_state->read(bytes);
    m_state->read_answer(shown.join());
    if (!std::exchange(m_is_known, true))
        repeat_changes(std::exchange(m_brought_back, {}));
}

// What the device has told during an apply was older than it, or newer: the monitor knows.
void product_kernel::on_lock_changed(int)
{
    m_is_applying = false;
    if (std::exchange(m_has_missed_news, false))
        send_command(CSC_GET_ALL_DATA, {});
}

// A device also reports the profile that an apply has given it, and may do so after the next one was sent.
void product_kernel::on_profile(const QByteArray &bytes)
{
    profile_setting_t &known = m_known->m_profile;
    profile_setting_t now = known;
    if (!read_all(bytes, now) || !product_state::is_valid(now) || now.count != known.count || now == known)
        return;
    known = now;
    profile_setting_t &shown = m_state->m_profile;
    prepare_page_for(now.current);
    if (shown.count == now.count || now.current < shown.count) // or else the user has deleted it meanwhile
        shown.current = now.current;
}
