#include "contracts/common_data_set.h"

#include "persistence/macro_merge.h"
#include "persistence/merge.h"

#include <array>
#include <bit>

QByteArray write_common_data(const common_data_set &data)
{
    return write_all(data.desktop.mouse, data.timers, data.desktop.keyboard, data.macros);
}

std::optional<common_data_set> read_common_data(const QByteArray &bytes)
{
    common_data_set data;
    const bool is_whole =
        read_all(bytes, data.desktop.mouse, data.timers, data.desktop.keyboard, data.macros);
    const auto head = [&] { return write_all(data.desktop.mouse, data.timers, data.desktop.keyboard); };
    return is_whole && bytes.startsWith(head()) ? std::optional(data) : std::nullopt; // no longer records
}

static common_data_t merge_values(
    const common_data_t &told, const common_data_t &sent, const common_data_t &now)
{
    using values = std::array<quint8, sizeof(common_data_t)>; // each byte is one
    const auto first = std::bit_cast<values>(told), theirs = std::bit_cast<values>(sent);
    auto merged = std::bit_cast<values>(now);
    for (size_t at = 0; at < merged.size(); ++at)
        if (theirs[at] != first[at])
            merged[at] = theirs[at];
    return std::bit_cast<common_data_t>(merged);
}

common_data_set merge_common_data(
    const common_data_set &told, const common_data_set &sent, const common_data_set &now)
{
    return {merge_values(told.desktop, sent.desktop, now.desktop),
        merge_lists(
            told.timers, sent.timers, now.timers, std::mem_fn(&timer_data_t::id), merge_entry<timer_data_t>),
        merge_macros(told.macros, sent.macros, now.macros)};
}
