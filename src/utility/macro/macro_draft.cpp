#include "utility/macro/macro_draft.h"

#include "persistence/macro_sync.h"
#include "utility/macro/macro_names.h"

namespace
{
template <class List> auto *find_id(List &list, int id)
{
    const auto found = std::ranges::find(list, id, [](const auto &entry) { return entry.id; });
    return found == list.end() ? nullptr : &*found;
}

template <class List> void remove_ids(List &list, const QSet<int> &ids)
{
    const auto is_chosen = [&](const auto &entry) { return ids.contains(entry.id); };
    list.erase(std::remove_if(list.begin(), list.end(), is_chosen), list.end());
}
} // namespace

QStringList macro_draft::group::macro_names(int except) const
{
    QStringList names;
    for (const macro &macro : macros)
        if (macro.id != except)
            names.append(macro.record.name());
    return names;
}

QStringList macro_draft::group_names(int except) const
{
    QStringList names;
    for (const group &group : m_groups)
        if (group.id != except)
            names.append(group.name);
    return names;
}

void macro_draft::load(const QVector<macro_group_t> &list)
{
    m_groups.clear();
    for (const macro_group_t &given : list) {
        m_groups.append({++m_last_id, given.name});
        for (const macro_record_t &record : given.macros)
            m_groups.last().macros.append({++m_last_id, record});
    }
    m_first_groups = m_groups;
}

macro_record_t *macro_draft::find_macro(int id)
{
    for (group &group : m_groups)
        if (macro *found = find_id(group.macros, id))
            return &found->record;
    return nullptr;
}

// --- edits ---

int macro_draft::add_group()
{
    m_groups.prepend(
        {.id = ++m_last_id, .name = settle_name({}, group_names(), group_naming), .is_own = true});
    return m_last_id;
}

int macro_draft::add_macro(int group_id)
{
    group *owner = find_id(m_groups, group_id);
    macro_record_t record;
    record.set_name(settle_name({}, owner->macro_names(), macro_naming));
    owner->macros.append({++m_last_id, record});
    return m_last_id;
}

QString macro_draft::rename(int id, const QString &typed)
{
    for (group &group : m_groups) {
        if (group.id == id) {
            const QString name = settle_name(typed, group_names(id), group_naming);
            group.is_own |= name != group.name;
            return group.name = name;
        }
        if (macro *found = find_id(group.macros, id)) {
            found->record.set_name(settle_name(typed, group.macro_names(id), macro_naming));
            return found->record.name();
        }
    }
    return {};
}

void macro_draft::remove(const selection &chosen)
{
    remove_ids(m_groups, chosen);
    for (group &group : m_groups)
        remove_ids(group.macros, chosen);
}

// A whole group is copied beside itself, single macros within their group.
void macro_draft::duplicate(const selection &chosen)
{
    QVector<macro_group_t> copies;
    for (const group &group : std::as_const(m_groups)) {
        const bool is_whole = chosen.contains(group.id);
        macro_group_t copy = {group.name};
        for (int number = 1; is_whole && group_names().contains(copy.name); ++number)
            copy.name = group.name + QString(" [%1]").arg(number);
        QStringList taken = is_whole ? QStringList() : group.macro_names();
        for (auto [id, record] : group.macros) {
            if (!chosen.contains(id))
                continue;
            taken.append(find_free_name(record.name(), taken, macro_naming.most_bytes));
            record.set_name(taken.last());
            copy.macros.append(record);
        }
        if (is_whole || !copy.macros.isEmpty())
            copies.append(copy);
    }
    merge(copies);
}

void macro_draft::merge(const QVector<macro_group_t> &imported)
{
    QVector<macro_group_t> list = to_list();
    int new_groups = 0;
    for (const macro_group_t &added : merge_macro_groups(imported, list)) {
        int at = group_names().indexOf(added.name);
        if (at < 0)
            m_groups.insert(at = new_groups++, {++m_last_id, added.name});
        m_groups[at].is_own = true;
        for (const macro_record_t &record : added.macros)
            m_groups[at].macros.append({++m_last_id, record});
    }
}

// --- results ---

QVector<macro_group_t> macro_draft::collect(const selection &chosen) const
{
    QVector<macro_group_t> list;
    for (const group &group : m_groups) {
        macro_group_t part = {group.name};
        for (const macro &macro : group.macros)
            if (chosen.contains(macro.id))
                part.macros.append(macro.record);
        if (chosen.contains(group.id) || !part.macros.isEmpty())
            list.append(part);
    }
    return list;
}

QVector<macro_group_t> macro_draft::to_list() const
{
    selection all;
    for (int id = 1; id <= m_last_id; ++id)
        all.insert(id);
    return collect(all);
}

QList<macro_change_t> macro_draft::changes() const
{
    QList<macro_change_t> changes;
    for (const group &first : m_first_groups) {
        const group *owner = find_id(m_groups, first.id);
        for (const auto &[id, record] : first.macros) {
            const macro *now = owner ? find_id(owner->macros, id) : nullptr;
            if (!now)
                changes.append({true, first.name, record});
            else if (owner->name != first.name || now->record != record)
                changes.append({false, first.name, record, owner->name, now->record});
        }
    }
    return changes;
}

QStringList macro_draft::update_own_groups(const QStringList &names) const
{
    QStringList updated;
    for (const QString &name : names) {
        const auto first = std::ranges::find(m_first_groups, name, &group::name);
        if (first == m_first_groups.end())
            updated.append(name);
        else if (const group *now = find_id(m_groups, first->id))
            updated.append(now->name);
    }
    for (const group &group : m_groups)
        if (group.is_own)
            updated.append(group.name);
    updated.removeDuplicates();
    return updated;
}
