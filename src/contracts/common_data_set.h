#pragma once

#include "contracts/common_data.h"
#include "persistence/macros.h"

#include <optional>

// All that products share, as the monitor and the configuration program tell each other.
struct common_data_set {
    common_data_t desktop;
    QVector<timer_data_t> timers;
    QVector<macro_group_t> macros;

    bool operator==(const common_data_set &) const = default;
};

QByteArray write_common_data(const common_data_set &data);
std::optional<common_data_set> read_common_data(const QByteArray &bytes); // none when they are damaged

// See persistence/merge.h: value by value, timers by their ids, macros by set and name.
common_data_set merge_common_data(
    const common_data_set &told, const common_data_set &sent, const common_data_set &now);
