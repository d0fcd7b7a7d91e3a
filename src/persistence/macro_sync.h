#pragma once

#include "persistence/macro_layouts.h"

#include <optional>

constexpr char own_macro_group[] = "My Macros"; // in every language

// Every macro on a device also stands in the user's list, under a name that is unique within its group.

// Puts a device's macro into the list, unless it is there already. True when it had to be renamed: the
// record then holds the new name and belongs written back to the device. The mode is the byte of the
// button's assignment that says how the macro is played.
bool sync_macro_to_database(QVector<macro_group_t> &groups, macro_data_t &record);
bool sync_mouse_macro_to_database(QVector<macro_group_t> &groups, mouse_macro_info_t &record, int mode);
bool sync_mcu_macro_to_database(QVector<macro_group_t> &groups, mouse_macro_info_t &record, int mode);
bool sync_kb_macro_to_database(QVector<macro_group_t> &groups, kaldor_macro_t &record, int mode);

// The name itself when it is free, else with "[1]", "[2]" and so on; a long one is cut to make room for that.
QString find_free_name(const QString &name, const QStringList &taken, int most_bytes);

// The free name under which a macro can join others. None when the very same macro is there already.
std::optional<QString> check_macro_name(const QVector<macro_record_t> &macros, const macro_record_t &macro);

// Adds imported groups to the list and returns what was new.
QVector<macro_group_t> merge_macro_groups(
    const QVector<macro_group_t> &imported, QVector<macro_group_t> &groups);

// The first of this name, or null.
QVector<macro_record_t> *find_macro_group(QVector<macro_group_t> &groups, const QString &group);
const macro_record_t *find_macro_member(
    const QVector<macro_group_t> &groups, const QString &group, const QString &name);
bool macro_member_exists(const QVector<macro_group_t> &groups, const QString &group, const QString &name);
int count_macros(const QVector<macro_group_t> &groups);

// The last number of "My Macro 001", "My Macro 002", ... before a free one.
int last_default_member_number(const QVector<macro_group_t> &groups, const QString &group);
