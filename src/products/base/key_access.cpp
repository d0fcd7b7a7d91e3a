#include "products/base/key_access.h"

#include "persistence/macro_limits.h"

key_access::key_access(product_state &state, key_table table, sources from)
    : m_state(state)
    , m_table(std::move(table))
    , m_from(std::move(from))
{
}

key_layout key_access::layout() const
{
    key_layout layout = m_from.layout();
    for (layout_key &key : layout.keys)
        key.is_fixed = !m_table.find(key.id);
    return layout;
}

function_word key_access::function(int profile, const key_entry &entry) const
{
    return m_table.read(m_from.record(entry.record, profile), entry);
}

void key_access::set_function(int profile, const key_entry &entry, function_word function)
{
    m_table.write(m_from.record(entry.record, profile), entry, function);
    const function_kind kind = kind_of(function.code);
    if (kind != function_kind::path)
        launches(profile, entry).remove(entry.slot);
    if (kind != function_kind::timer)
        timers(profile, entry).remove(entry.slot);
    if (kind != function_kind::partner)
        partners(profile, entry).remove(entry.slot);
}

quick_launches &key_access::launches(int profile, const key_entry &entry) const
{
    return entry.group < 0 ? m_state.m_quick_launches[profile]
                           : m_from.groups->m_group_launches[profile][entry.group];
}

button_timers &key_access::timers(int profile, const key_entry &entry) const
{
    return entry.group < 0 ? m_state.m_button_timers[profile]
                           : m_from.groups->m_group_timers[profile][entry.group];
}

parl_key_infos &key_access::partners(int profile, const key_entry &entry) const
{
    return entry.group < 0 ? m_state.m_parl_key_infos[profile]
                           : m_from.groups->m_group_partners[profile][entry.group];
}

// A click that needs Flip-Shift does not count: nobody could work with that alone.
bool key_access::is_last_click(int profile, const key_entry &entry) const
{
    const quint16 code = function(profile, entry).code;
    if (!m_table.keeps_clicks || (code != function_code::click && code != function_code::right_click))
        return false;
    QVector<int> slots_with_it;
    for (const key_row &key : m_table.keys)
        if (key.primary && function(profile, *key.primary).code == code)
            slots_with_it.append(key.primary->slot);
    return slots_with_it == QVector{entry.slot};
}

quint8 key_access::usage(int profile, const key_row &key) const
{
    return key.usage_at ? quint8(m_from.record(m_table.key_map, profile).at(key.usage_at)) : 0;
}

void key_access::set_usage(int profile, const key_row &key, quint8 usage)
{
    if (key.usage_at)
        m_from.record(m_table.key_map, profile)[key.usage_at] = char(usage);
}

QString key_access::macro_group(int profile, const key_entry &entry) const
{
    const void *record = entry.takes_macro ? m_from.macro(profile, entry.macro_slot()) : nullptr;
    return record ? m_from.macros->group(record) : QString();
}

QString key_access::macro_name(int profile, const key_entry &entry) const
{
    const void *record = entry.takes_macro ? m_from.macro(profile, entry.macro_slot()) : nullptr;
    return record ? m_from.macros->name(record) : QString();
}

bool key_access::set_macro(
    int profile, const key_entry &entry, const QString &group, const macro_record_t &macro)
{
    void *record = entry.takes_macro ? m_from.macro(profile, entry.macro_slot()) : nullptr;
    if (!record || !macro_fits_product(macro, m_state.type()))
        return false;
    m_from.macros->encode(group, macro, record);
    const int shared = m_from.share_macro ? m_from.share_macro(profile, entry, record) : 0;
    if (shared < 0)
        return false;
    set_function(profile, entry, {});
    m_table.write_macro(m_from.record(entry.record, profile), entry, macro.type, shared);
    return true;
}

void key_access::restore_all(int profile)
{
    m_table.write_factory([&](int record) -> QByteArray & { return m_from.record(record, profile); });
    m_state.m_quick_launches[profile].clear();
    m_state.m_button_timers[profile].clear();
    m_state.m_parl_key_infos[profile].clear();
    if (!m_from.groups)
        return;
    m_from.groups->m_group_launches[profile].clear();
    m_from.groups->m_group_timers[profile].clear();
    m_from.groups->m_group_partners[profile].clear();
}

bool key_access::each_entry_with(quint16 code, const std::function<bool(int, const key_entry &)> &change)
{
    bool has_changed = false;
    for (int profile = 0; profile < m_state.max_profiles(); ++profile)
        for (const key_row &key : m_table.keys)
            for (const std::optional<key_entry> &entry : {key.primary, key.second})
                if (entry && function(profile, *entry).code == code)
                    has_changed |= change(profile, *entry);
    return has_changed;
}

// A key whose macro is gone, or too long by now, does again what it did when it was new.
bool key_access::follow_macro(const macro_change_t &change)
{
    return each_entry_with(function_code::macro, [&](int profile, const key_entry &entry) {
        void *record = entry.takes_macro ? m_from.macro(profile, entry.macro_slot()) : nullptr;
        const int type = m_table.macro_type(m_from.record(entry.record, profile), entry);
        if (!record
            || m_from.macros->refresh(change, m_state.type(), type, record) == macro_refresh::unaffected)
            return false;
        set_function(profile, entry, entry.factory);
        if (!change.removed)
            set_macro(profile, entry, change.new_group, change.new_macro);
        return true;
    });
}

void key_access::drop_empty_launches(int profile)
{
    for (const key_row &key : m_table.keys)
        for (const std::optional<key_entry> &entry : {key.primary, key.second})
            if (entry && kind_of(function(profile, *entry).code) == function_kind::path
                && launches(profile, *entry).value(entry->slot).isEmpty())
                set_function(profile, *entry, entry->factory);
}

bool key_access::forget_timer(int id)
{
    return each_entry_with(function_code::timer, [&](int profile, const key_entry &entry) {
        if (timers(profile, entry).value(entry.slot).timer_id != id)
            return false;
        set_function(profile, entry, entry.factory);
        return true;
    });
}
