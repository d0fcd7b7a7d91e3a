#include "persistence/macro_merge.h"

#include "persistence/macro_sync.h"
#include "persistence/merge.h"

#include <algorithm>

using macro_list = QVector<macro_record_t>;

static QStringList names_of(const macro_list &macros)
{
    QStringList names;
    for (const macro_record_t &macro : macros)
        names.append(macro.name());
    return names;
}

// Both sides may have given a name to a new macro: the sender's gets another one. Where it has one there
// already, from an earlier merge, it is known by its keys.
static macro_list with_names_of_their_own(const macro_list &told, macro_list sent, const macro_list &now)
{
    const QStringList old_names = names_of(told), other_names = names_of(now);
    QStringList own_names = names_of(sent);
    for (int place = 0; place < sent.size(); ++place) {
        const int other = other_names.indexOf(own_names[place]);
        if (old_names.contains(own_names[place]) || other < 0 || now[other].plays_like(sent[place]))
            continue;
        const auto is_moved = [&](const macro_record_t &macro) {
            return macro.plays_like(sent[place]) && !(old_names + own_names).contains(macro.name());
        };
        const auto moved = std::ranges::find_if(now, is_moved);
        own_names[place] = moved != now.end()
            ? moved->name()
            : find_free_name(own_names[place], own_names + other_names, macro_layout::longest_name);
        sent[place].set_name(own_names[place]);
    }
    return sent;
}

static macro_list merge_set(const macro_list &told, const macro_list &sent, const macro_list &now)
{
    return merge_lists(told, with_names_of_their_own(told, sent, now), now,
        std::mem_fn(&macro_record_t::name), merge_entry<macro_record_t>);
}

QVector<macro_group_t> merge_macros(
    const QVector<macro_group_t> &told, const QVector<macro_group_t> &sent, const QVector<macro_group_t> &now)
{
    const auto merge_groups = [](const macro_group_t *told, const macro_group_t *sent,
                                  const macro_group_t *now) -> std::optional<macro_group_t> {
        const auto macros = [](const macro_group_t *group) { return group ? group->macros : macro_list(); };
        const macro_group_t merged = {
            (sent ? sent : now)->name, merge_set(macros(told), macros(sent), macros(now))};
        const bool is_deleted = told && !(sent && now);
        return is_deleted && merged.macros.isEmpty() ? std::nullopt : std::optional(merged);
    };
    return merge_lists(told, sent, now, std::mem_fn(&macro_group_t::name), merge_groups);
}
