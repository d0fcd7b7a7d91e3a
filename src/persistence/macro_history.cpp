#include "persistence/macro_history.h"

#include "foundation/product_registry.h"
#include "persistence/macro_sync.h"
#include "persistence/settings.h"

#include <QCryptographicHash>

#include <algorithm>

using step = macro_history::step;

static void put(QDataStream &out, const step &step)
{
    out << step.before << step.hashes << step.is_removed << step.now;
}

static void get(record_reader &in, step &step)
{
    in >> step.before >> step.hashes >> step.is_removed >> step.now;
}

static QString history_path()
{
    return global_func_c::get_macro_path() + "macro_history.dat";
}

static QByteArray hash_of(const macro_record_t &macro)
{
    return QCryptographicHash::hash(write_all(macro.type, macro.keys), QCryptographicHash::Sha256);
}

static step to_step(const macro_change_t &change)
{
    step step = {.before = {change.old_group, change.old_macro.name()},
        .is_removed = change.removed,
        .now = {change.new_group, change.new_macro.name()}};
    for (const macro_layout *layout :
        {&macro_data_layout, &mouse_macro_layout, &mcu_macro_layout, &kb_macro_layout})
        step.hashes.append(hash_of(layout->as_stored(change.old_macro)));
    return step;
}

void macro_history::add(const QList<macro_change_t> &changes)
{
    constexpr int most_edits = 500;
    if (changes.isEmpty())
        return;
    QVector<step> edit;
    for (const macro_change_t &change : changes)
        edit.append(to_step(change));
    QVector<QVector<step>> edits = read().m_edits;
    edits.append(edit);
    write_data_file(history_path(), edits.mid(std::max(0, edits.size() - most_edits)));
}

macro_history macro_history::read()
{
    macro_history history;
    if (QFile::exists(history_path()))
        read_data_file(history_path(), history.m_edits);
    return history;
}

static bool is_current(
    const macro_layout &layout, const void *record, int type, const QVector<macro_group_t> &list)
{
    return std::ranges::any_of(list, [&](const macro_group_t &group) {
        return std::ranges::any_of(group.macros, [&](const macro_record_t &macro) {
            return layout.has_name(record, group.name, macro.name()) && layout.equals(record, macro, type);
        });
    });
}

std::optional<macro_change_t> macro_history::find_change(
    const macro_layout &layout, const void *record, int type, const QVector<macro_group_t> &list) const
{
    if (is_current(layout, record, type, list))
        return {};
    const macro_record_t copy = layout.decode(record, type);
    const auto is_of_copy = [&, hash = hash_of(copy)](const step &step) {
        return layout.has_name(record, step.before.first, step.before.second) && step.hashes.contains(hash);
    };
    std::optional<step> last;
    const auto is_next = [&](const step &step) {
        return is_of_copy(step) || (last && !last->is_removed && step.before == last->now);
    };
    for (const QVector<step> &edit : m_edits)
        if (const auto next = std::ranges::find_if(edit, is_next); next != edit.end())
            last = *next;
    if (!last)
        return {};

    macro_change_t change = {last->is_removed, layout.group(record), copy, last->now.first, {}};
    if (change.removed)
        return change;
    const macro_record_t *now = find_macro_member(list, last->now.first, last->now.second);
    if (!now) // the list was lost, or is an older one
        return {};
    change.new_macro = *now;
    return change;
}
