#pragma once

#include "persistence/macros.h"

#include <optional>

// Macro list files: "VEXLOR01" and the groups. The older format, without this mark, is still read.

// False, with the list as it was, when the file is damaged or holds no macros of either format.
bool load_macro_dat(const QString &path, QVector<macro_group_t> &groups);

// For an import: sets without macros are left out. False, too, when nothing remains.
bool load_macros_to_import(const QString &path, QVector<macro_group_t> &groups);

// Replaces the file in one step; a failure is logged and leaves the old one.
bool save_macro_dat(const QString &path, const QVector<macro_group_t> &groups);

QString user_macro_path(); // of the user's own list

// Saves what a program has changed in its copy of the user's list: `known` is what the copy and the file had
// in common before. What others have changed in the file stays. Gives what the file holds now, or nothing
// when it cannot be written. The maker's other lighting application reads a copy, so it gets one, too.
std::optional<QVector<macro_group_t>> save_user_macros(
    const QVector<macro_group_t> &known, const QVector<macro_group_t> &changed);

// The user's list as the file has it now, or what is known when that cannot be read, or not all of it.
QVector<macro_group_t> read_user_macros(const QVector<macro_group_t> &known);

// Loads the user's own list, which is going to be saved over: an older file is brought up to date, a
// damaged or unknown one is kept under another name beside it. Of a damaged one the list gets what is whole.
bool open_macro_list(const QString &path, QVector<macro_group_t> &groups);

// One file for each group in the folder of presets, and nothing else there.
void write_preset_macros(const QVector<macro_group_t> &groups);
