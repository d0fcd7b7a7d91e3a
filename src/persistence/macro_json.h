#pragma once

#include "persistence/macros.h"

// The user's macros as the maker's other lighting application reads them: one JSON object in each line.
QByteArray to_macro_json(const QVector<macro_group_t> &groups);
