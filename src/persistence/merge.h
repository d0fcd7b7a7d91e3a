#pragma once

#include <QHash>
#include <QVector>

#include <optional>

// Several programs and dialogs hold copies of the same list. Whoever gives his copy back changes only what he
// has changed: what he was told is compared with what he sends, and the difference goes into what there is
// now. An edit wins over a deletion, and the sender's edit over another one.

template <class Entry>
std::optional<Entry> merge_entry(const Entry *told, const Entry *sent, const Entry *now)
{
    const auto same = [](const Entry *one, const Entry *other) {
        return one && other ? *one == *other : one == other;
    };
    const bool is_from_sender = !same(sent, told) && (sent || same(now, told));
    const Entry *merged = is_from_sender ? sent : now;
    return merged ? std::optional(*merged) : std::nullopt;
}

// id_of finds an entry in the other lists; of several with one id, the first belongs to the first there.
// The order is the sender's; what he does not have stays behind its neighbour.
template <class Entry, class Id, class Merge>
QVector<Entry> merge_lists(const QVector<Entry> &told, const QVector<Entry> &sent, const QVector<Entry> &now,
    const Id &id_of, const Merge &merge)
{
    if (sent == told)
        return now;
    if (now == told)
        return sent;

    using id = std::decay_t<decltype(id_of(told[0]))>;
    using place = QPair<id, int>;
    struct copy {
        QVector<place> order;
        QHash<place, const Entry *> entries;
        const Entry *find(const place &wanted) const { return entries.value(wanted); }
    };
    const auto look_at = [&](const QVector<Entry> &list) {
        copy found;
        QHash<id, int> count;
        for (const Entry &entry : list) {
            found.order.append({id_of(entry), count[id_of(entry)]++});
            found.entries.insert(found.order.last(), &entry);
        }
        return found;
    };
    const copy first = look_at(told), theirs = look_at(sent), ours = look_at(now);

    QVector<place> order = theirs.order;
    int neighbour = -1;
    for (const place &one : ours.order)
        if (theirs.find(one))
            neighbour = order.indexOf(one);
        else
            order.insert(++neighbour, one);

    QVector<Entry> merged;
    for (const place &one : std::as_const(order))
        if (const std::optional<Entry> entry = merge(first.find(one), theirs.find(one), ours.find(one)))
            merged.append(*entry);
    return merged;
}
