#pragma once

#include "persistence/macros.h"

// See merge.h. Of two new macros with one name, the sender's gets another. A set that was deleted stays with
// those macros that the other side has added to it or edited.
QVector<macro_group_t> merge_macros(const QVector<macro_group_t> &told, const QVector<macro_group_t> &sent,
    const QVector<macro_group_t> &now);
